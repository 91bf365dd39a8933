#include "engine/storage/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "tests/support/KilledProgram.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
namespace fs = std::filesystem;

class PreferencesTest : public testing::Test {
 protected:
  PreferencesTest() { Restart(); }
  ~PreferencesTest() override { ResetStatics(); }
  void Restart() {
    ResetStatics();
    Folders::SetData(folder.path);
  }
  TemporaryFolder folder;
};

TEST_F(PreferencesTest, EveryKindOfValueOutlastsTheApplication) {
  std::string text("{\"name\": \"Zoë\"}\0end", 20);
  Preferences::SetText("text", text);
  Preferences::SetText("empty", "");
  Preferences::SetWhole("whole", std::numeric_limits<int64_t>::min());
  Preferences::SetReal("real", 0.1);
  Preferences::SetWhole("gone", 1);
  EXPECT_TRUE(Preferences::Save());
  Preferences::Delete("gone");
  EXPECT_TRUE(Preferences::Save());
  Preferences::SetWhole("whole", 7);  // not saved

  Restart();
  EXPECT_EQ(Preferences::Text("text"), text);
  EXPECT_TRUE(Preferences::Has("empty"));
  EXPECT_EQ(Preferences::Whole("whole"), std::numeric_limits<int64_t>::min());
  EXPECT_EQ(Preferences::Real("real"), 0.1);
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::Text("whole", "another kind"), "another kind");

  Preferences::DeleteAll();
  Preferences::Save();
  Restart();
  EXPECT_FALSE(Preferences::Has("text"));
}

struct Errors : LogHandler {
  Errors() { SetLogHandler(this); }
  ~Errors() override { SetLogHandler(nullptr); }
  void Write(const LogEntry& entry) override { count += entry.level == LogLevel::Error; }
  int count = 0;
};

TEST_F(PreferencesTest, ADamagedFileIsPutAsideAndTheGameGoesOn) {
  fs::path file = folder.path / "preferences.db";
  for (int i = 0; i < 100; ++i) Preferences::SetText(std::to_string(i), std::string(1000, 'x'));
  Preferences::Save();
  ResetStatics();  // closes it
  std::string content = Files::Read(file);

  for (size_t damagedFrom : {content.size() / 2, size_t(0)}) {
    fs::remove(file);
    Files::Write(file, content.substr(0, damagedFrom) + std::string(content.size() - damagedFrom, '\xff'));
    Restart();
    Errors errors;
    EXPECT_EQ(Preferences::Has("0"), damagedFrom > 0) << "what can be read is kept";
    EXPECT_EQ(errors.count, 1);
    Preferences::SetWhole("new", 1);
    EXPECT_TRUE(Preferences::Save());
    Restart();
    EXPECT_EQ(Preferences::Whole("new"), 1);
    EXPECT_TRUE(fs::exists(folder.path / "preferences.db.damaged"));
  }
}

TEST_F(PreferencesTest, WhatTheDiskRefusesIsSavedLater) {
  Preferences::SetWhole("number", 1);
  Preferences::Save();
  Preferences::SetWhole("number", 2);
  rlimit before, none;
  getrlimit(RLIMIT_FSIZE, &before);
  none = {.rlim_cur = 0, .rlim_max = before.rlim_max};
  signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &none);
  Errors errors;
  EXPECT_FALSE(Preferences::Save());
  setrlimit(RLIMIT_FSIZE, &before);
  EXPECT_EQ(errors.count, 1);
  EXPECT_TRUE(Preferences::Save());
  Restart();
  EXPECT_EQ(Preferences::Whole("number"), 2);
}

TEST_F(PreferencesTest, AreSavedOnPauseAndOnQuit) {
  auto changed = [&](auto change) {
    Restart();
    Application::Start({.window = false, .picture = false, .dataFolder = folder.path});
    Preferences::SetWhole("runs", Preferences::Whole("runs") + 1);
    change();
    ResetStatics();  // as good as killed
    Folders::SetData(folder.path);
    int64_t runs = Preferences::Whole("runs");
    Application::End();
    return runs;
  };
  EXPECT_EQ(changed([] {}), 0);
  EXPECT_EQ(changed([] { Application::SetPaused(true); }), 1);
  EXPECT_EQ(changed([] { Application::End(); }), 2);
}

// ---- A program that is killed ----

TEST(KilledProgram, SavesNumbers) {
  std::optional<fs::path> folder = KilledProgram::Folder();
  if (!folder) return;
  Folders::SetData(*folder);
  for (int64_t number = Preferences::Whole("number") + 1;; ++number) {
    Preferences::SetWhole("number", number);
    Preferences::SetText("profile", std::string(number % 50'000, 'p'));
    Preferences::SetText("last", std::to_string(number));
    if (!Preferences::Save()) return;
    KilledProgram::Tell(number);
  }
}

static void KillAndLookAgain(int times) {
  TemporaryFolder folder;
  std::minstd_rand random(times);
  for (int i = 0; i < times; ++i) {
    int64_t told = KilledProgram::Run("KilledProgram.SavesNumbers", folder.path, random);
    ASSERT_GT(told, 0);
    ResetStatics();
    Folders::SetData(folder.path);
    int64_t number = Preferences::Whole("number");
    ASSERT_GE(number, told);
    ASSERT_LE(number, told + 1);
    ASSERT_EQ(Preferences::Text("last"), std::to_string(number));
    ASSERT_EQ(Preferences::Text("profile").size(), size_t(number % 50'000));
  }
  ResetStatics();
}
TEST(KilledProgram, LosesNothingThatItSaved) { KillAndLookAgain(20); }
TEST(KilledProgram, LongLosesNothingThatItSaved) { KillAndLookAgain(200); }
