/*
 * Follows log entries from the call that writes them to a listener and to the text that TakeLog
 * returns. The fixture subscribes an object that collects what it hears, so tests can compare both
 * ends. Entries of the main thread arrive at once, while those of other threads wait for the next
 * frame or the end of the application. TakeLog empties the log, so each count covers what was
 * written since the last call.
 */
#include "engine/core/Log.h"

#include <thread>

#include "engine/core/Callback.h"
#include "engine/core/Static.h"
#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

using namespace engine;

namespace {

struct Talker : Object {
  std::vector<LogEntry> heard;

  // Entries that arise in here, by logging or by throwing, go to the log but don't come back to
  // this method.
  void Hear(const LogEntry& entry) {
    heard.push_back(entry);
    if (entry.text == "reply") LogInfo("a listener that logs is not told of it");
    if (entry.text == "fail") throw StateError("a listener failed");
  }
  void InMethod() { LogInfo("method"); }
  // The parameter type brings parentheses of its own into the signature, and the warning comes
  // from a lambda; the entry must still name InClosure.
  void InClosure(std::function<void(int)>) const {
    [] { LogWarning("closure"); }();
  }
  Task<> InTask() {
    co_await NextFrame();
    LogError("task");
  }
  // Inlined into its caller, a method could lose its own frame, which the test looks for in the
  // stack.
  __attribute__((noinline)) void Buy(int price) {
    try {
      Pay(price);
    } catch (...) {
      throw StateError("nothing bought", std::current_exception());
    }
  }
  __attribute__((noinline)) void Pay(int price) {
    if (price > 0) throw ArgumentError("no money");
  }
};

class LogTest : public Running {
 protected:
  Ref<Talker> talker = New<Talker>();
  LogTest() { LogListeners().Subscribe<&Talker::Hear>(talker); }
  // This body runs before the destructor of Running, so the talker is released and the log emptied
  // while the base still stands.
  ~LogTest() override {
    talker = nullptr;
    TakeLog();
  }
};

TEST_F(LogTest, AnEntryKnowsWhoWroteIt) {
  talker->InMethod();
  talker->InClosure({});
  talker->InTask().Forget();
  Frames(1);
  std::string who;
  for (const LogEntry& entry : talker->heard) {
    EXPECT_EQ(entry.at.File(), "tests/engine/core/LogTest.cpp");
    EXPECT_TRUE(entry.stack.starts_with(std::string(entry.at.Method()) + " (tests/engine/core/LogTest.cpp:"));
    who += entry.text + " " + std::string(entry.at.Method()) + " " + std::to_string(int(entry.level)) + ", ";
  }
  EXPECT_EQ(who, "method InMethod 0, closure InClosure 1, task InTask 3, ");
}

TEST_F(LogTest, AnExceptionIsLoggedWithWhereItCameFromAndItsCauses) {
  try {
    talker->Buy(5);
  } catch (const Error& error) {
    EXPECT_EQ(error.TypeName(), "StateError");
    LogException(std::current_exception(), "Shop");
  }
  ASSERT_EQ(talker->heard.size(), 1u);
  const LogEntry& entry = talker->heard[0];
  EXPECT_EQ(entry.level, LogLevel::Exception);
  EXPECT_EQ(entry.text, "Shop: StateError: nothing bought");
  // The stack begins where the exception was thrown, not where it was logged.
  EXPECT_TRUE(
      entry.stack.starts_with("(anonymous namespace)::Talker::Buy(int) (tests/engine/core/LogTest.cpp:"))
      << entry.stack;
  EXPECT_NE(
      entry.stack.find("\ncaused by ArgumentError: no money\n(anonymous namespace)::Talker::Pay(int) ("),
      std::string::npos)
      << entry.stack;

  LogException(std::make_exception_ptr(std::out_of_range("row 7")));
  EXPECT_EQ(talker->heard[1].text, "out_of_range: row 7");
  EXPECT_EQ(ErrorInfo(std::make_exception_ptr(std::out_of_range(""))).fullTypeName, "std::out_of_range");
}

TEST_F(LogTest, ListenersHearOfOtherThreadsInTheNextFrameAndLoseNothingAtTheEnd) {
  auto write = [](int from) {
    std::jthread([from] {
      for (int i = from; i < from + 100; ++i) LogInfo(std::to_string(i));
    }).join();
  };
  write(0);
  EXPECT_TRUE(talker->heard.empty());
  Frames(1);
  // No frame follows these hundred, so End has to deliver them.
  write(100);
  Application::End();
  ASSERT_EQ(talker->heard.size(), 200u);
  for (int i = 0; i < 200; ++i) EXPECT_EQ(talker->heard[size_t(i)].text, std::to_string(i));
}

TEST_F(LogTest, OtherThreadsMayLogFaultsWhileTheApplicationEnds) {
  Application::End();
  std::atomic<int> lines = 0;
  // The main thread keeps resetting statics until this one has counted to 50,000, so that logging
  // and resetting overlap.
  std::jthread other([&lines] {
    while (++lines < 50'000) LogWarning("line " + std::to_string(lines % 100));
  });
  while (lines < 50'000) ResetStatics();
  other.join();
  DeliverLog();
}

TEST_F(LogTest, AListenerMayLogAndMayFail) {
  LogInfo("reply");
  LogInfo("fail");
  LogInfo("last");
  EXPECT_EQ(talker->heard.size(), 3u);
  EXPECT_EQ(TakeLog(),
            "reply\na listener that logs is not told of it\nfail\nStateError: a listener failed\nlast\n");
}

TEST_F(LogTest, WhatFailsInEveryFrameIsWrittenOnceAndThenCounted) {
  auto logged = [&] { return std::ranges::count(TakeLog(), '\n'); };
  for (int i = 0; i < 150; ++i) LogError("no wheel");
  EXPECT_EQ(TakeLog(), "no wheel\n10 times: no wheel\n100 times: no wheel\n");
  LogError("no wheel");  // from elsewhere
  for (const char* wheel : {"left", "right"}) LogWarning(wheel);
  for (int i = 0; i < 9; ++i) LogInfo("news");
  // One error, two warnings with different texts and nine news make 12. Plain information is
  // written each time, however often it repeats.
  EXPECT_EQ(logged(), 12);

  // All are caught in one place; it is what threw them that tells them apart.
  auto fail = [] { throw StateError("no road"); };
  // A call through std::function leaves another stack than a direct one, so the same throw counts
  // as two sources. Nine times each stays below the tenth, which leaves two lines.
  const std::function<void()> elsewhere = fail;
  for (int i = 0; i < 18; ++i) {
    try {
      i % 2 ? fail() : elsewhere();
    } catch (...) {
      LogException(std::current_exception());
    }
  }
  EXPECT_EQ(logged(), 2);
  // Each text is new, so counting equal texts would hold nothing back; the place itself has to be
  // limited.
  for (int i = 0; i < 100'000; ++i) LogError("car at " + std::to_string(i));
  EXPECT_LT(logged(), 1010);

  // Counts end with the run: afterwards the first error is written again and the second is held
  // back.
  Application::End();
  Application::Start({.window = false, .picture = false});
  TakeLog();
  for (int i = 0; i < 2; ++i) LogError("each run tells it anew");
  EXPECT_EQ(logged(), 1);
}

}  // namespace
