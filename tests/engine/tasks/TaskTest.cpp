/*
 * Checks how tasks start, wait, finish, fail and are dropped. A task runs at its call up to its
 * first wait; after that the tests move it on with Frames, Set or a posted call, and read what it
 * did from trace, which the fixture clears before each test. Errors that reach no waiter are read
 * with TakeLog. The small coroutines at the top take their arguments by value, since what they
 * read after a wait must live in the coroutine.
 */
#include "engine/tasks/Task.h"

#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"
#include "tests/engine/Running.h"

using namespace engine;

namespace {

std::string trace;

class TaskTest : public Running {
 protected:
  TaskTest() { trace.clear(); }
};

struct Parameters {  // as every window has them
  std::string title;
  int stars = 0;
};
Task<int> Show(Parameters parameters) {
  co_await NextFrame();
  co_return int(parameters.title.size()) + parameters.stars;
}
Task<bool> Ask(bool answer) {
  co_await NextFrame();
  co_return answer;
}
Task<std::string> Load(std::string name) {  // local content: there at the next point, never inside the call
  Completion<> loaded;
  PostToMain([loaded] { loaded.Set(); });
  co_await loaded;
  trace += name;
  co_return name;
}
Task<> FailAfter(double seconds, std::string text) {
  co_await Delay(seconds);
  throw StateError(text);
}
Task<> Follow(Task<> task) { co_await task; }

struct Race : Object {
  std::string name = "a race whose name needs the heap";
  Task<> running;
  Completion<> finished;
  void Start() { running = Run(); }
  Task<> Run() {
    co_await finished;
    trace += name.substr(0, 6);
  }
};

struct Farewell {
  ~Farewell() { trace += "bye "; }
};

struct Service : Object {
  std::string name = "a service with a name that needs the heap";
  // Begin reaches its end before New has returned a reference. If the task's hold on its object
  // were the only one, letting go of it would destroy the Service while it is still being
  // constructed.
  Service() { Begin().Forget(); }
  Task<> Begin() {
    trace += "began";
    co_return;
  }
};

TEST_F(TaskTest, ATaskThatEndsInTheConstructorDoesNotEndItsObject) {
  auto service = New<Service>();
  EXPECT_EQ(trace, "began");
  EXPECT_TRUE(service->name.starts_with("a service"));
}

TEST_F(TaskTest, AMemberTaskKeepsItsObjectUntilItEndsAlsoWhenTheObjectHoldsTheTask) {
  auto race = New<Race>();
  // Copied out so that the test can still end the wait once race is null; Set then resumes Run,
  // which reads name before the last hold on the Race goes.
  auto finished = race->finished;
  Weak<Race> watched = race;
  race->Start();
  race = nullptr;
  EXPECT_TRUE(watched.Lock());
  finished.Set();
  EXPECT_EQ(trace, "a race");
  EXPECT_FALSE(watched.Lock());
}

TEST_F(TaskTest, AllWhoWaitGetTheValueBeforeSetReturnsAndTheFirstValueWins) {
  Completion<int> answer;
  auto wait = [](Task<int> task) -> Task<> { trace += std::to_string(co_await task) + " "; };
  wait(answer).Forget();
  wait(answer).Forget();
  EXPECT_TRUE(answer.Set(4));
  EXPECT_EQ(trace, "4 4 ");
  EXPECT_FALSE(answer.Set(5));
  wait(answer).Forget();
  EXPECT_EQ(trace, "4 4 4 ");
}

TEST_F(TaskTest, ATaskMayBeReplacedWhileOthersWaitForIt) {
  Task<> task = Delay(1);
  Task<> follower = Follow(task);
  task = {};
  // 0.3 s of the 1 s have passed here, and 1.2 s after the next three frames; follower holds the
  // delay although task has let it go.
  Frames(1, 0.3);
  EXPECT_FALSE(follower.Done());
  Frames(3, 0.3);
  EXPECT_TRUE(follower.Done());
}

TEST_F(TaskTest, AChainOfLocalLoadsEndsWithinItsFrame) {
  auto chain = []() -> Task<> {
    for (const char* name : {"a", "b", "c"}) co_await Load(name);
    co_await NextFrame(Point::Late);
    trace += "d";
  };
  chain().Forget();
  EXPECT_EQ(trace, "");
  // b and c are posted while the frame is running and still get their turn in it; the late point
  // waited for afterwards belongs to the next frame.
  Frames(1);
  EXPECT_EQ(trace, "abc");
  Frames(1);
  EXPECT_EQ(trace, "abcd");
}

TEST_F(TaskTest, AnErrorReachesWhoWaitsOrElseTheLog) {
  struct Case {
    const char* what;
    Task<> (*run)(Task<> failing);
    std::string log;
  };
  const Case cases[] = {
      {"awaited",
       [](Task<> failing) -> Task<> {
         try {
           co_await failing;
         } catch (const StateError&) {
         }
       },
       ""},
      {"dropped", [](Task<>) -> Task<> { co_return; }, "StateError: dropped\n"},
      {"passed on", [](Task<> failing) -> Task<> { co_await failing; }, "StateError: passed on\n"},
  };
  for (const Case& each : cases) {
    each.run(FailAfter(0.01, each.what)).Forget();
    Frames(2);
    EXPECT_EQ(TakeLog(), each.log) << each.what;
  }

  Task<> held = FailAfter(0.01, "held");
  Frames(2);
  EXPECT_EQ(TakeLog(), "");
  // The held task keeps its error to itself until Forget gives up the chance of someone awaiting
  // it.
  held.Forget();
  EXPECT_EQ(TakeLog(), "StateError: held\n");
}

TEST_F(TaskTest, AnErrorCostsNoOtherTaskItsTurn) {
  auto step = [](int number) -> Task<> {
    co_await NextFrame();
    if (number == 1) throw StateError("one");
    trace += std::to_string(number);
  };
  for (int i = 0; i < 4; ++i) step(i).Forget();
  PostToMain([] { throw StateError("posted"); });
  PostToMain([] { trace += "p"; });
  Frames(1);
  // Posted calls run ahead of the tasks that wait for the next frame, and 1 is absent because its
  // step threw.
  EXPECT_EQ(trace, "p023");
  EXPECT_EQ(TakeLog(), "StateError: posted\nStateError: one\n");
}

TEST_F(TaskTest, ALongChainEndsWithoutADeepStack) {
  Completion<> first;
  Task<> last = first;
  for (int i = 0; i < 100'000; ++i) last = Follow(last);
  // Set ends 100'000 tasks one after another before it returns; resuming each from within the one
  // before could use up the stack.
  first.Set();
  EXPECT_TRUE(last.Done());
}

// Some compilers free the temporaries of these twice.
TEST_F(TaskTest, EverydayFormsOfWaiting) {
  auto forms = [](std::string text) -> Task<std::string> {
    int frames = 0;
    // 40 characters and 3 stars give 43, which is more than 3, so the next title is text twice: 2
    // * 47 = 94, and shown ends at 137.
    int shown = co_await Show({.title = "a title that is long enough for the heap", .stars = 3});
    shown += co_await Show(shown > 3 ? Parameters{.title = text + text} : Parameters());
    co_await Until([text, &frames] { return ++frames > 2 && !text.empty(); });
    if (co_await Ask(true) && !co_await Ask(false)) trace += std::to_string(shown);
    std::string joined = "x" + co_await Load(text) + std::string(40, 'y');
    while (co_await Ask(frames < 5)) ++frames;
    for (const std::string& name : co_await WhenAll(std::vector{Load("1"), Load("2")})) joined += name;
    try {
      co_await FailAfter(0, "caught");
    } catch (const StateError& error) {
      joined += error.what();
    }
    co_return co_await Ask(joined.size() > 40) ? joined : std::string();
  };
  const std::string text = "a text that is long enough for the heap as well";
  Task<std::string> task = forms(text);
  Frames(20);
  ASSERT_TRUE(task.Done());
  EXPECT_EQ(trace, "137" + text + "12");
  std::string result;
  auto read = [](Task<std::string> from, std::string* to) -> Task<> { *to = co_await from; };
  // task is done, so read goes through without a wait and result is filled when the call returns.
  read(task, &result).Forget();
  EXPECT_EQ(result, "x" + text + std::string(40, 'y') + "12caught");
}

TEST_F(TaskTest, WhatStillWaitsWhenTheApplicationEndsIsDropped) {
  auto wait = [](Task<> task) -> Task<> {
    Farewell farewell;
    try {
      co_await task;
    } catch (...) {
    }
    trace += "must not run";
  };
  auto race = New<Race>();  // holds a task that keeps the race: a circle, until the task goes
  race->Start();
  wait(race->running).Forget();
  wait(Delay(5)).Forget();
  Weak<Race> watched = race;
  race = nullptr;
  // The waiting coroutines are destroyed where they stand: their locals are destructed, hence two
  // byes, but nothing is thrown into them, so neither the catch nor the line after it runs.
  Application::End();
  EXPECT_EQ(trace, "bye bye ");
  EXPECT_FALSE(watched.Lock());
}

TEST_F(TaskTest, TheApplicationCannotEndInsideOne) {
  auto end = []() -> Task<> {
    co_await NextFrame();
    Application::End();
  };
  end().Forget();
  Frames(1);
  EXPECT_EQ(TakeLog(), "StateError: the application can't end inside a frame: Quit asks for it\n");
  EXPECT_TRUE(Application::IsRunning());
}

}  // namespace
