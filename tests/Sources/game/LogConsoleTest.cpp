// The log inside the game.
#include <gtest/gtest.h>

#include "Sources/Common/Logger/LoggerGUI.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Format.h"
#include "engine/net/HttpRequest.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "tests/Sources/game/DeveloperGame.h"
#include "tests/Sources/game/OnlineGame.h"

using namespace engine;
using namespace Ortavia::Common;
using namespace Ortavia::Velodash;

namespace {

// Starts with an empty log and without stack traces, so that the lines and counters in the tests
// come from their own messages alone.
struct ConsoleGame : DeveloperGame {
  ConsoleGame() {
    The::OVLogger()->ShouldLogStackTrace = false;
    Console().OnClearLogButtonClicked();
  }
  LoggerGUI& Console() { return *Get<LoggerGUI>("Logger"); }
  void Open() { OpenPage("Log"); }
  static void Warn(int from, int to) {
    for (int i = from; i < to; ++i) LogWarning(Format("warning {0}", i));
  }
  /// From the top.
  std::vector<std::string> SeenLines() {
    // The order of the children needn't be the order on the screen, so the active rows are sorted
    // by their height, the greatest y first. Two rows at the same height would count as one.
    std::map<float, std::string, std::greater<>> lines;
    for (const Ref<SceneObject>& row : Find("Lines/Content").transform().Children()) {
      if (row->ActiveSelf())
        lines[row->Get<RectTransform>()->AnchoredPosition().y] = row->GetInChildren<Text>()->PlainText();
    }
    std::vector<std::string> texts;
    for (const auto& [y, text] : lines) texts.push_back(text);
    return texts;
  }
};

}  // namespace

TEST(LogConsoleTest, ALongLogFillsItInAFewFrames) {
  ConsoleGame game;
  game.Warn(0, 600);
  game.Open();
  const auto progress = [] {
    const Ref<SceneObject> bar = Scene::FindObject("Console/Progress");
    // -1 means that there is no bar, which is how the loop below learns that the filling is over.
    return bar ? bar->transform().LocalScale().x : -1;
  };
  std::vector<float> seen{progress()};
  // Logged before the console has taken in the 600 warnings. It must be neither lost nor put
  // before them, so it has to end up as the last line.
  LogWarning("while it fills");
  while (seen.back() >= 0) {
    game.Frames(1);
    seen.push_back(progress());
  }
  // The first reading was taken before any frame, so four readings mean three frames at most.
  EXPECT_LE(seen.size(), 4u);
  game.Frames(2);
  const std::vector<std::string> lines = game.SeenLines();
  EXPECT_GT(lines.size(), 10u);
  // There are more than 600 entries but fewer than 120 rows: rows exist only for the part around
  // what is seen. The same limit holds after scrolling.
  EXPECT_LT(game.Find("Lines/Content").transform().ChildCount(), 120);
  EXPECT_EQ(lines.back(), "while it fills");
  EXPECT_EQ(lines[lines.size() - 2], "warning 599");
  game.Look("debug-log");

  game.Drag({500, 1500}, {500, 500});
  game.Seconds(1);
  const std::vector<std::string> older = game.SeenLines();
  EXPECT_NE(older.back(), "while it fills");
  // One line fewer is allowed, since a row can be cut off at the edge after scrolling.
  EXPECT_GE(older.size(), lines.size() - 1);
  EXPECT_LT(game.Find("Lines/Content").transform().ChildCount(), 120);
}

TEST(LogConsoleTest, FiltersHideAndCountersCount) {
  ConsoleGame game;
  LogInfo("an information");
  LogWarning("a warning");
  LogError("an error");
  game.TakeLog();
  EXPECT_EQ(game.Words("Logger/NewErrors"), "(1)");
  game.Press("Logger/NewErrors");
  EXPECT_FALSE(Scene::FindObject("Logger/NewErrors"));
  // The information is hidden from the start, so two of the three messages are seen.
  EXPECT_EQ(game.SeenLines(), (std::vector<std::string>{"a warning", "an error"}));
  game.Press("Console/Warnings");
  EXPECT_EQ(game.SeenLines(), std::vector<std::string>{"an error"});
  // Filters apply to the view alone: the copy and the saved file hold the hidden information, too,
  // and the counter still says 1 while warnings are hidden.
  game.Press("Console/Copy");
  const std::string copied = Device::Clipboard();
  EXPECT_TRUE(copied.starts_with("Logs: ")) << copied;
  EXPECT_NE(copied.find("Warnings: 1, Errors: 1 \n\n"), copied.npos) << copied;
  EXPECT_NE(copied.find("an information\n"), copied.npos);
  game.Press("Console/Save");
  std::string saved;
  for (const auto& file : std::filesystem::directory_iterator(Folders::Data())) {
    // Only the beginning of the file's name is known, so the folder is searched for it.
    if (file.path().filename().string().starts_with("debuglogs_")) saved = Files::Read(file);
  }
  EXPECT_NE(saved.find("an information\n"), saved.npos);
  EXPECT_EQ(game.Words("Console/Warnings"), "Warnings (1)");
  game.Press("Console/Clear");
  EXPECT_EQ(game.Words("Console/Warnings"), "Warnings (0)");
  EXPECT_TRUE(game.SeenLines().empty());
  game.Press("Console/Close");
  EXPECT_FALSE(Scene::FindObject("Logger/Console"));
}

TEST(LogConsoleTest, ItsCollectorOutlivesIt) {
  ConsoleGame game;
  // Destroys the console with its whole object. The entries are kept by the logger, so a later
  // warning is still recorded, with its colour tags.
  DestroyNow(Ref<SceneObject>(&game.Find("Logger")));
  LogWarning("nobody looks");
  EXPECT_EQ(The::OVLogger()->LogEntries().back().Message, "<color=yellow>nobody looks</color>");
}

TEST(LogConsoleTest, WithoutTheServerNothingIsUploaded) {
  ConsoleGame game;
  // Something to recognise: a failed upload must leave the player's clipboard as it was.
  Device::SetClipboard("mine");
  game.Open();
  game.Press("Console/Upload");
  game.Frames(3);
  EXPECT_EQ(Device::Clipboard(), "mine");
  EXPECT_NE(game.TakeLog().find("error while requesting, response:"), std::string::npos);
}

TEST(LogConsoleTest, AnUploadGivesItsAddress) {
  OnlineGame game({.firstScene = "Startup", .device = {.developmentBuild = true}});
  game.WaitForLogin();
  game.WaitUntil([] { return bool(Scene::FindFirst<LoggerGUI>()); }, "the console");
  LogInfo("to be read elsewhere");
  // Emptied first, so that whatever appears there can only be the address of this upload.
  Device::SetClipboard("");
  Scene::FindFirst<LoggerGUI>()->OnServerUploadLogsButtonClicked();
  game.WaitUntil([] { return !Device::Clipboard().empty(); }, "the address");
  const Ref<HttpRequest> download = New<HttpRequest>("GET", Device::Clipboard());
  download->Start();
  game.WaitUntil([&] { return download->Done(); }, "the archive");
  EXPECT_EQ(download->Status(), 200);
  // Zip archives begin with these two letters, so this tells the archive from an error page that
  // came with status 200.
  EXPECT_TRUE(download->Text().starts_with("PK"));
}
