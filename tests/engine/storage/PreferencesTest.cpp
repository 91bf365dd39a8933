/*
 * Checks that preferences outlast the application, and what becomes of them when the disk, the
 * file rights, another process or a kill gets in the way. The values are held in memory, are read
 * from the database at first use and reach the disk with Save(). ResetStatics() drops that memory
 * without saving, which stands for the end of a program; after it the data folder must be set
 * again before preferences are used. The last part starts a second program, kills it at random
 * moments and compares the file with what the program had reported.
 */
#include "engine/storage/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "tests/support/FullDisk.h"
#include "tests/support/KilledProgram.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
namespace fs = std::filesystem;

class PreferencesTest : public testing::Test {
 protected:
  PreferencesTest() { Restart(); }
  // This runs before the member folder is destroyed, so the database is closed before its files
  // go.
  ~PreferencesTest() override { ResetStatics(); }
  void Restart() {
    ResetStatics();
    Folders::SetData(folder.path);
  }
  TemporaryFolder folder;
};

TEST_F(PreferencesTest, EveryKindOfValueOutlastsTheApplication) {
  // The 20 bytes are 16 of JSON, in which ë takes two, then a zero byte and "end". The length
  // keeps what follows the zero.
  std::string text("{\"name\": \"Zoë\"}\0end", 20);
  Preferences::SetText("text", text);
  Preferences::SetText("empty", "");
  Preferences::SetWhole("whole", std::numeric_limits<int64_t>::min());
  Preferences::SetReal("real", 0.1);
  Preferences::SetWhole("gone", 1);
  EXPECT_TRUE(Preferences::Save());
  Preferences::Delete("gone");
  EXPECT_TRUE(Preferences::Save());
  // Restart() must forget this, and the smallest whole number saved before must come back.
  Preferences::SetWhole("whole", 7);  // not saved

  Restart();
  EXPECT_EQ(Preferences::Text("text"), text);
  EXPECT_TRUE(Preferences::Has("empty"));
  EXPECT_EQ(Preferences::Whole("whole"), std::numeric_limits<int64_t>::min());
  EXPECT_EQ(Preferences::Real("real"), 0.1);
  EXPECT_FALSE(Preferences::Has("gone"));
  // The name exists but holds a whole number, so the text asked for falls back to the default.
  EXPECT_EQ(Preferences::Text("whole", "another kind"), "another kind");

  Preferences::DeleteAll();
  Preferences::Save();
  Restart();
  EXPECT_FALSE(Preferences::Has("text"));
}

struct Errors : LogHandler {
  // Counts the errors logged while it lives. The destructor sets no handler rather than the one
  // before, so two of these must not overlap.
  Errors() { SetLogHandler(this); }
  ~Errors() override { SetLogHandler(nullptr); }
  void Write(const LogEntry& entry) override { count += entry.level == LogLevel::Error; }
  int count = 0;
};

TEST_F(PreferencesTest, ADamagedFileIsPutAsideAndTheGameGoesOn) {
  fs::path file = folder.path / "preferences.db";
  // 89 texts of 3000 bytes make about 267000 bytes, enough to reach well past the damage that
  // begins at 40 * 4096 = 163840.
  for (int i = 10; i < 99; ++i) Preferences::SetText(std::to_string(i), std::string(3000, 'x'));
  Preferences::Save();
  ResetStatics();  // closes it
  // Read after closing, when the file holds it all by itself.
  const std::string content = Files::Read(file);

  struct Case {
    size_t from, count;
    bool keepsFirst, keepsLast;
  };
  // The cases spoil 4096 bytes in the middle, everything from there on, and the whole file. What
  // lies outside the damage has to be rescued: both ends, the first alone, or nothing.
  for (const Case& c : {Case{40 << 12, 1 << 12, true, true},
                        {40 << 12, content.size(), true, false},
                        {0, content.size(), false, false}}) {
    SCOPED_TRACE(c.from);
    fs::remove(file);
    std::string damaged = content;
    // The count is cut to what is left after from, so a case may name the whole size and not run
    // past the end.
    std::fill_n(damaged.begin() + ptrdiff_t(c.from), std::min(c.count, content.size() - c.from), '\xff');
    Files::Write(file, damaged);
    Restart();
    // Made after Restart(), and still in time: the file is opened by the first Has().
    Errors errors;
    EXPECT_EQ(Preferences::Has("10"), c.keepsFirst);
    EXPECT_EQ(Preferences::Has("98"), c.keepsLast);
    EXPECT_EQ(errors.count, 1);
    // The damage may cost old values, but new ones must be saved and found again.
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
  Errors errors;
  {
    FullDisk disk(0);
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(Preferences::Save());
  }
  EXPECT_EQ(errors.count, 1) << "once is enough";
  // Nothing is set again here: the 2 that the disk refused is still waiting to be saved.
  EXPECT_TRUE(Preferences::Save());
  Restart();
  EXPECT_EQ(Preferences::Whole("number"), 2);
}

TEST_F(PreferencesTest, ADiskThatFillsUpStillHasTheRoomOfEarlierSaves) {
  auto save = [](int number) {
    Preferences::SetText("profile", std::to_string(number) + std::string(30'000, 'p'));
    return Preferences::Save();
  };
  // These saves let the log grow to the size that later ones need.
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(save(i));
  // From here on, the size of the log after three saves is the limit. Fifty more saves of 30000
  // bytes fit only if the log uses its room again instead of growing.
  FullDisk disk(fs::file_size(folder.path / "preferences.db-wal"));
  for (int i = 0; i < 50; ++i) ASSERT_TRUE(save(i)) << i;
  Restart();
  EXPECT_TRUE(Preferences::Text("profile").starts_with("49p"));
}

TEST_F(PreferencesTest, AFolderThatCantBeMadeIsTriedAgain) {
  fs::path inTheWay = folder.path / "home";
  // A file stands where a folder is needed, so the data folder below it can't be made.
  Files::Write(inTheWay, "");
  ResetStatics();
  Folders::SetData(inTheWay / "velodash");
  Errors errors;
  EXPECT_EQ(Preferences::Whole("races"), 0);
  Preferences::SetWhole("races", 1);
  EXPECT_FALSE(Preferences::Save());
  // The failed read and the failed save share one error.
  EXPECT_EQ(errors.count, 1);
  fs::remove(inTheWay);
  // The folder is tried again with each save, so no restart is needed once the way is free.
  EXPECT_TRUE(Preferences::Save());
  // Not Restart(), which would set the temporary folder itself and not the one below it.
  ResetStatics();
  Folders::SetData(inTheWay / "velodash");
  EXPECT_EQ(Preferences::Whole("races"), 1);
}

/// Rights count for this user, also when the tests run as root.
struct PlainUser {
  PlainUser() {
    // Root may read and write whatever the rights say, and would make the checks below
    // meaningless.
    if (root) EXPECT_EQ(seteuid(65534), 0);
  }
  ~PlainUser() {
    if (root) EXPECT_EQ(seteuid(0), 0);
  }
  // Set before the constructor's body changes the user, and kept because the destructor can no
  // longer ask.
  const bool root = geteuid() == 0;
};

TEST_F(PreferencesTest, WhatBelongsToSomebodyElseIsReadAndLeftAlone) {
  const fs::path file = folder.path / "preferences.db";
  auto setRights = [&](fs::perms folderRights, fs::perms fileRights) {
    for (const auto& entry : fs::directory_iterator(folder.path)) fs::permissions(entry, fileRights);
    fs::permissions(folder.path, folderRights);
  };
  const auto all = fs::perms::all, look = fs::perms(0555), read = fs::perms(0444), none = fs::perms::none;
  Preferences::SetWhole("races", 7);
  EXPECT_TRUE(Preferences::Save());
  // As after a kill: all of it is still in the log.
  const std::string killed = Files::Read(file), log = Files::Read(file.string() + "-wal");
  for (bool hasLog : {false, true}) {
    SCOPED_TRACE(hasLog);
    ResetStatics();
    // Without this the file is as it was closed. With it, the values have to be found in a log
    // that can't be worked off, since neither file nor folder may be written.
    if (hasLog) {
      Files::Write(file, killed);
      Files::Write(file.string() + "-wal", log);
    }
    setRights(look, read);
    {
      // Lasts to the end of the block, so the rights are changed back by the user who owns the
      // files.
      PlainUser user;
      Restart();
      Errors errors;
      EXPECT_EQ(Preferences::Whole("races"), 7);
      EXPECT_FALSE(Preferences::Save()) << "nothing has changed, but nothing could be saved";
      EXPECT_TRUE(Preferences::AreRead());
      EXPECT_EQ(errors.count, 1);
    }
    setRights(all, all);
    EXPECT_TRUE(Preferences::Save()) << "it goes on trying";
  }

  ResetStatics();
  // The folder may be written but its files can't be read, so a careless save could put a new file
  // in place of the old one.
  setRights(all, none);
  {
    PlainUser user;
    Restart();
    Errors errors;
    EXPECT_EQ(Preferences::Whole("races"), 0);
    // This tells a real 0 from a value that couldn't be looked up.
    EXPECT_FALSE(Preferences::AreRead());
    Preferences::SetWhole("races", 1);
  }
  setRights(all, all);
  Errors errors;
  // The rights are back, but this run began without the saved values. It must not save until a
  // restart has read them.
  EXPECT_FALSE(Preferences::Save()) << "it would replace what nobody has seen";
  Restart();
  EXPECT_EQ(Preferences::Whole("races"), 7);
}

TEST_F(PreferencesTest, OneProcessAtATimeHasThem) {
  // Closes the database before the fork, so the child doesn't inherit it open.
  ResetStatics();
  int ends[2];
  ASSERT_EQ(pipe(ends), 0);
  const pid_t other = fork();
  if (other == 0) {
    Folders::SetData(folder.path);
    Preferences::SetWhole("races", 5);
    // Tells the parent that the save is done, then holds on to the preferences until it is killed.
    if (Preferences::Save() && write(ends[1], "!", 1) == 1) pause();
    // Leaves the child without running the rest of the tests or the cleanup that belongs to the
    // parent.
    _exit(1);
  }
  char saved = 0;
  // Waits for the child's byte; before it the child might not have the preferences yet.
  ASSERT_EQ(read(ends[0], &saved, 1), 1);
  Restart();
  Errors errors;
  EXPECT_EQ(Preferences::OtherUser(), other);
  Preferences::SetWhole("races", 1);
  EXPECT_FALSE(Preferences::Save());
  kill(other, SIGKILL);
  // After this the child is surely gone, and its hold on the file with it.
  waitpid(other, nullptr, 0);
  for (int end : ends) close(end);
  // The way is free, but the 1 was set without having seen the 5. Only a restart reads it.
  EXPECT_FALSE(Preferences::Save()) << "it would replace the other's";
  Restart();
  EXPECT_EQ(Preferences::OtherUser(), std::nullopt);
  EXPECT_EQ(Preferences::Whole("races"), 5);
}

TEST_F(PreferencesTest, AreSavedOnPauseAndOnQuit) {
  // Adds one to the runs, lets change() happen and returns what is found on the disk after that.
  // The folder is the same for the three calls, so the count goes on.
  auto changed = [&](auto change) {
    Restart();
    Application::Start({.window = false, .picture = false, .dataFolder = folder.path});
    Preferences::SetWhole("runs", Preferences::Whole("runs") + 1);
    change();
    ResetStatics();  // as good as killed
    Folders::SetData(folder.path);
    // Read before End(), which would save by itself.
    int64_t runs = Preferences::Whole("runs");
    Application::End();
    return runs;
  };
  // The first run is lost, so the second starts from 0 again and saves 1, and the third makes it
  // 2.
  EXPECT_EQ(changed([] {}), 0);
  EXPECT_EQ(changed([] { Application::SetPaused(true); }), 1);
  EXPECT_EQ(changed([] { Application::End(); }), 2);
}

// ---- A program that is killed ----

TEST(KilledProgram, SavesNumbers) {
  std::optional<fs::path> folder = KilledProgram::Folder();
  // In an ordinary test run there is no folder and nothing to do. KilledProgram::Run starts this
  // test by name in a process of its own.
  if (!folder) return;
  Folders::SetData(*folder);
  for (int64_t number = Preferences::Whole("number") + 1;; ++number) {
    Preferences::SetWhole("number", number);
    // The three values belong together and the text changes its size from save to save, so a save
    // that was cut in half would show.
    Preferences::SetText("profile", std::string(number % 50'000, 'p'));
    Preferences::SetText("last", std::to_string(number));
    if (!Preferences::Save()) return;
    // Told after the save, so a number that was told must be on the disk.
    KilledProgram::Tell(number);
  }
}

static void KillAndLookAgain(int times) {
  TemporaryFolder folder;
  // The seed is fixed, so a run uses the same sequence of random numbers again.
  std::minstd_rand random(times);
  for (int i = 0; i < times; ++i) {
    ResetStatics();  // or the program can't have them
    int64_t told = KilledProgram::Run("KilledProgram.SavesNumbers", folder.path, random);
    ASSERT_GT(told, 0);
    Folders::SetData(folder.path);
    int64_t number = Preferences::Whole("number");
    ASSERT_GE(number, told);
    // The kill may fall between Save() and Tell(). If 41 was told, the disk may hold 41 or 42.
    ASSERT_LE(number, told + 1);
    ASSERT_EQ(Preferences::Text("last"), std::to_string(number));
    ASSERT_EQ(Preferences::Text("profile").size(), size_t(number % 50'000));
  }
  ResetStatics();
}
TEST(KilledProgram, LosesNothingThatItSaved) { KillAndLookAgain(20); }
TEST(KilledProgram, LongLosesNothingThatItSaved) { KillAndLookAgain(200); }
