/*
 * Checks the text of log lines, which of them are written and when. Lines printed on the main
 * thread appear at once, while those of other threads wait in a queue that frames empty in
 * portions and End empties completely. TakeLog returns what was written since it was last called,
 * so the order of these calls decides what a check sees.
 */
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

#include <thread>

#include "tests/engine/Running.h"

using namespace engine;
using namespace RiruzuraVozav::Base;

class DecoratedLoggerTest : public Running {
 protected:
  // Each line has two '#' signs, one before its kind and one in the colour of the area. The count
  // therefore holds only for loggers with the coloured prefix of this fixture.
  static auto Lines(const std::string& log) {
    return std::ranges::count(log, '#') / 2;
  }  // the colour has one
  Ref<DecoratedLogger> logger = MakeAreaLogger("<b><color=#22FFEE>[Startup]</color></b>", "", "00.000");
};

struct Shop : Object {
  // Goes through Open so that the log has to name the function that prints, not the constructor
  // behind it.
  explicit Shop(ILogger& logger) { Open(logger); }
  void Open(ILogger& logger) { logger.Print("abc"); }
};

TEST_F(DecoratedLoggerTest, ALineSaysWhenAndFromWhere) {
  // The format "00.000" rounds 12.3456 to 12.346.
  clock.Advance(12.3456);
  New<Shop>(*logger);
  EXPECT_EQ(TakeLog(),
            "#LOG  [12.346]  <b><color=#22FFEE>[Startup]</color></b>    "
            "packages/base/DecoratedLoggerTest.Open    \nabc\n\n");
  logger->Exception(std::make_exception_ptr(StateError("no fuel")), "abc");
  std::string log = TakeLog();
  EXPECT_NE(log.find("#EXCEPTION"), log.npos);
  EXPECT_NE(log.find("    \nWith Exception: no fuel\nabc\n"), log.npos);
  // A condition that holds writes nothing.
  logger->Assert(true, "never");
  logger->SetIsEnabled(false);
  logger->Error("never");
  EXPECT_EQ(TakeLog(), "");
}

// 27 reports leave three lines: repeats are recognised although the clock moves on, while two
// exceptions of one type with different texts stay apart.
TEST_F(DecoratedLoggerTest, AFaultIsTheSameAtAnyTime) {
  for (int i = 0; i < 9; ++i) {
    clock.Advance(1);
    logger->Error("no fuel");
    for (const char* what : {"no road", "no car"}) {
      logger->Exception(std::make_exception_ptr(std::out_of_range(what)), "abc");
    }
  }
  const std::string log = TakeLog();
  EXPECT_EQ(Lines(log), 3) << log;
}

TEST_F(DecoratedLoggerTest, TextsThatNobodyWantsAreNotBuilt) {
  int built = 0;
  // Counts its own calls, which shows whether the logger asked for the text or left the function
  // alone.
  auto text = [&] { return std::to_string(++built); };
  logger->PrintFiltered(text, ILogger::EEnableMode::Debug);
  logger->PrintFiltered(text, ILogger::EEnableMode::None);
  EXPECT_EQ(built, 0);
  logger->PrintFiltered(text, ILogger::EEnableMode::AnyDebug);
  EXPECT_EQ(built, 1);
  TakeLog();
}

TEST_F(DecoratedLoggerTest, AStormFromFourThreadsLosesNothingAndKeepsEachOrder) {
  constexpr int lines = 500;
  {
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 4; ++thread) {
      threads.emplace_back([&, thread] {
        for (int i = 0; i < lines; ++i) logger->Print(std::to_string(thread) + ":" + std::to_string(i) + ";");
      });
    }
  }
  EXPECT_EQ(TakeLog(), "");
  // At ten lines a frame this writes about 500 of the 2000, and the rest is left for End.
  Frames(50);
  std::string log = TakeLog();
  EXPECT_TRUE(log.starts_with("Thread: "));
  logger = nullptr;
  End();  // what still waits is written then
  log += TakeLog();
  for (int thread = 0; thread < 4; ++thread) {
    size_t at = 0;
    for (int i = 0; i < lines; ++i) {
      // Each search starts at the previous hit, so a line out of order is not found. The line
      // break and the semicolon keep "1:1" from matching inside "1:11".
      at = log.find("\n" + std::to_string(thread) + ":" + std::to_string(i) + ";", at);
      ASSERT_NE(at, log.npos) << thread << ":" << i;
    }
  }
}

TEST_F(DecoratedLoggerTest, LinesOfOtherThreadsWaitOnlyWhereThereAreFrames) {
  // The temporary thread joins as the statement ends, so the line is already queued when this
  // returns.
  auto printElsewhere = [&] { std::jthread([&] { logger->Print("abc"); }); };
  for (int i = 0; i < 12; ++i) printElsewhere();
  EXPECT_EQ(TakeLog(), "");
  // Switching the logger off holds the queue back without dropping it: the 12 lines come later as
  // 10 and 2.
  logger->SetIsEnabled(false);
  Frames(2);
  EXPECT_EQ(TakeLog(), "");
  logger->SetIsEnabled(true);
  Frames(1);
  EXPECT_EQ(Lines(TakeLog()), 10);  // so that a storm costs no frame much
  logger = nullptr;
  End();
  EXPECT_EQ(Lines(TakeLog()), 2);

  logger = MakeAreaLogger("[Tool]", "");
  // No frames run after End, so a line from another thread is written directly.
  printElsewhere();
  EXPECT_NE(TakeLog().find("abc"), std::string::npos);
  logger = nullptr;
}

TEST_F(DecoratedLoggerTest, TheCallersPathIsShort) {
  // The file loses its extension and keeps at most two folders, so "A/B/C/D.ext" is shown as
  // "B/C/D.M".
  for (auto [path, shown] : {std::pair{"A/B/C/D.ext", "B/C/D.M"},
                             {"A/B/C.ext", "B/C.M"},
                             {"B/C.ext", "B/C.M"},
                             {"A/B/C/D", "B/C/D.M"},
                             {"A.b/C", "A.M"}}) {
    logger->Print("", {.file = path, .function = "M"});
    EXPECT_NE(TakeLog().find("</b>    " + std::string(shown) + "    \n"), std::string::npos) << path;
  }
}
