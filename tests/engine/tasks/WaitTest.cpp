/*
 * Checks when each kind of wait ends, counted in frames. Frames moves the time on by 0.02 s a
 * frame unless a test gives another length, and FramesOf steps until a task is done. Tests about
 * order let coroutines append to the shared order string, which they set anew first, as the
 * fixture doesn't clear it. Lambdas that are coroutines take what they need as parameters, because
 * captures live in the lambda and not in the coroutine.
 */
#include "engine/tasks/Wait.h"

#include "tests/engine/Running.h"

using namespace engine;

namespace {

class WaitTest : public Running {
 protected:
  /// How many frames of 0.02 s a task takes.
  int FramesOf(const Task<>& task, int most = 1000) {
    for (int frames = 0; frames < most; ++frames) {
      if (task.Done()) return frames;
      Frames(1);
    }
    return most;
  }
};

std::string order;
Task<> Note(Task<> wait, std::string name) {
  co_await wait;
  order += name;
}

TEST_F(WaitTest, LargeWorkIsSpreadOverFramesAsLongAsItsStepsTake) {
  auto work = [](ManualClock* clock, double seconds) -> Task<> {
    for (const char* step : {"a", "b", "c", "d"}) {
      co_await SpareTime();
      order += step;
      clock->Advance(seconds);
    }
  };
  Frames(2);
  const struct {
    double step;
    std::string inFrames;
  } cases[] = {{0, "abcd|"}, {0.004, "ab|cd|"}, {1, "a|b|c|d|"}};
  for (const auto& [step, inFrames] : cases) {
    order.clear();
    // The bar marks the end of each turn. Two steps of 0.004 s fit into a frame's spare time and a
    // third doesn't, which gives ab|cd|; a step of 1 s uses it up alone, yet one step still runs
    // per frame.
    for (Task<> task = work(&clock, step);; Frames(1)) {
      order += "|";
      if (task.Done()) break;
    }
    EXPECT_EQ(order, inFrames) << step;
    Frames(1);
  }
}

TEST_F(WaitTest, DelaysEndWithTheirTimeAndNeverInTheSameFrame) {
  EXPECT_EQ(FramesOf(Delay(1)), 50);
  EXPECT_EQ(FramesOf(Delay(0.05)), 3);
  EXPECT_EQ(FramesOf(Delay(0)), 1);
  EXPECT_EQ(FramesOf(Delay(-3)), 1);

  static Task<> begun;
  auto begin = []() -> Task<> {
    co_await NextFrame(Point::Early);
    begun = Delay(0);  // its point of this frame is still to come
  };
  begin().Forget();
  Frames(1);
  EXPECT_FALSE(begun.Done());
  Frames(1);
  EXPECT_TRUE(begun.Done());
  // A static outlives the test, so the task is let go here.
  begun = {};
}

TEST_F(WaitTest, APausedGameHoldsBackItsOwnTimeOnly) {
  Time::SetScale(0);
  Task<> game = Delay(0.1), unscaled = Delay(0.1, TimeFlow::Unscaled), real = Delay(0.1, TimeFlow::Real);
  Frames(100);
  EXPECT_FALSE(game.Done());
  EXPECT_TRUE(unscaled.Done() && real.Done());
  // At double speed a frame counts 0.04 s, so 0.1 s take 3 frames.
  Time::SetScale(2);
  EXPECT_EQ(FramesOf(game), 3);
}

TEST_F(WaitTest, TasksGoOnAtTheirPointOfTheNextFrameInTheOrderInWhichTheyBegan) {
  order.clear();
  Note(NextFrame(Point::End), "e").Forget();
  Note(NextFrame(Point::Late), "l").Forget();
  Note(NextFrame(), "u").Forget();
  Note(NextFrame(), "v").Forget();
  Note(NextFrame(Point::Physics), "p").Forget();
  Note(NextFrame(Point::Early), "a").Forget();
  Note(EndOfFrame(), "f").Forget();
  Frames(1);
  // u and v share a point and keep the order of their beginning; the points order the rest, and f
  // comes ahead of e though it began last.
  EXPECT_EQ(order, "apuvlfe");
}

TEST_F(WaitTest, PhysicsWaitsCountPhysicsSteps) {
  auto count = [](int* steps) -> Task<> {
    while (true) {
      co_await NextFrame(Point::Physics);
      ++*steps;
    }
  };
  int steps = 0;
  count(&steps).Forget();
  // This one long frame holds five physics steps, and the wait ends once in each.
  Frames(1, 0.101);
  EXPECT_EQ(steps, 5);
  Time::SetPhysicsStep(0);
  Frames(3);
  EXPECT_EQ(steps, 5);
}

TEST_F(WaitTest, TheEndOfTheFrameIsThisOneUnlessItIsThere) {
  auto twice = []() -> Task<> {
    co_await NextFrame();
    order = "in " + std::to_string(Time::Frame());
    co_await EndOfFrame();
    order += ", end of " + std::to_string(Time::Frame());
    co_await EndOfFrame();
    order += " and " + std::to_string(Time::Frame());
  };
  twice().Forget();
  Frames(2);
  EXPECT_EQ(order, "in 1, end of 1 and 2");
}

TEST_F(WaitTest, AConditionEndsTheWaitInTheFrameInWhichItComesTrue) {
  bool open = false;
  EXPECT_TRUE(Until([] { return true; }).Done());
  order.clear();
  Note(Until([&open] { return open; }), "through").Forget();
  auto opens = [](bool* door) -> Task<> {
    co_await NextFrame();
    *door = true;
  };
  opens(&open).Forget();
  Frames(1);
  EXPECT_EQ(order, "through");

  Task<> failing = Until([count = 0]() mutable { return ++count > 2 ? throw StateError("no door") : false; });
  // Asked once at the call and once in each of two frames, the condition throws at the third
  // count; the error stays in failing until Forget.
  Frames(2);
  failing.Forget();
  EXPECT_EQ(TakeLog(), "StateError: no door\n");
}

TEST_F(WaitTest, AConditionThatNobodyWaitsForIsNotAskedAgain) {
  int asked = 0;
  auto first = [](int* count) -> Task<size_t> {
    co_return co_await WhenAny({Delay(0.02), Until([count] { return ++*count > 1000; })});
  };
  Task<size_t> task = first(&asked);
  Frames(3);
  EXPECT_TRUE(task.Done());
  const int before = asked;
  Frames(3);
  EXPECT_EQ(asked, before);
}

TEST_F(WaitTest, ATaskMayEndWhatItsOwnConditionWaitsFor) {
  struct Door : Object {
    Task<> waiting;
  };
  auto door = New<Door>();
  door->waiting = Until([&door] {
    // At the call the frame is 0, and door must stay, since the task is stored in it only
    // afterwards.
    if (Time::Frame() > 0) door = nullptr;  // with it goes the condition that is being asked
    return false;
  });
  Frames(2);
  EXPECT_FALSE(door);
}

TEST_F(WaitTest, WhenAllEndsWithTheLastOrTheFirstFailureWhileTheOthersRunOn) {
  EXPECT_TRUE(WhenAll({}).Done());
  EXPECT_EQ(FramesOf(WhenAll({Delay(0.04), Delay(0.1), Delay(0.02)})), 5);

  auto fail = [](double seconds, std::string text) -> Task<> {
    co_await Delay(seconds);
    order += text;
    throw StateError(text);
  };
  order.clear();
  Task<> all = WhenAll({fail(0.02, "first"), Delay(1), fail(0.04, "second")});
  Frames(1);
  EXPECT_TRUE(all.Done());
  Frames(1);
  EXPECT_EQ(order, "firstsecond");
  // Nobody awaits the second failure any more, so it goes to the log at once; the first one is
  // kept by all until that is let go.
  EXPECT_EQ(TakeLog(), "StateError: second\n");
  all = {};
  EXPECT_EQ(TakeLog(), "StateError: first\n");
}

TEST_F(WaitTest, WhenAnySaysWhichWasFirst) {
  auto first = [](size_t* which) -> Task<> {
    *which = co_await WhenAny({Delay(0.1), Delay(0.06), Delay(0.2)});
  };
  size_t which = 9;
  EXPECT_EQ(FramesOf(first(&which)), 3);
  EXPECT_EQ(which, 1u);
  WhenAny({}).Forget();
  EXPECT_EQ(TakeLog(), "ArgumentError: waiting for the first of no tasks\n");
}

TEST_F(WaitTest, ADayOfGameTimePassesInNoTime) {
  // Lets a frame last 60 s; 1440 of them make 86'400 s, or 24 waits of 3600 s. Physics is switched
  // off, as it would step many times in each.
  Time::SetLongestStep(60);
  Time::SetPhysicsStep(0);
  auto tick = [](int* hours) -> Task<> {
    while (true) {
      co_await Delay(3600);
      ++*hours;
    }
  };
  int hours = 0;
  tick(&hours).Forget();
  Frames(24 * 60, 60);
  EXPECT_EQ(hours, 24);
}

}  // namespace
