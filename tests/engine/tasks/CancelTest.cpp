/*
 * Checks how a cancelled token ends the code that waits on it. Cancelling marks the token at once,
 * but the waiting task hears of it in a later turn, as a Cancelled thrown from its co_await. Words
 * in trace show when that happens: the destructor of Farewell writes "bye " as a task is unwound,
 * and the line after a wait writes something if it is reached. The tests also link, time and renew
 * sources.
 */
#include "engine/tasks/Cancel.h"

#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

using namespace engine;

namespace {

std::string trace;

class CancelTest : public Running {
 protected:
  CancelTest() { trace.clear(); }
};

// A local of this type shows that the variables of a coroutine are destroyed, and when.
struct Farewell {
  ~Farewell() { trace += "bye "; }
};
Task<> WaitLong(CancelToken token) {
  Farewell farewell;
  co_await Delay(100, token);
  trace += "must not run";
}

TEST_F(CancelTest, ArrivesAtTheNextTurnOfEveryKindOfWaitAndIsNotLogged) {
  using Wait = Task<> (*)(CancelToken);
  const std::pair<const char*, Wait> waits[] = {
      {"delay", [](CancelToken token) { return Delay(100, token); }},
      {"due delay", [](CancelToken token) { return Delay(0.02, token); }},
      {"frame", [](CancelToken token) { return NextFrame(Point::Late, token); }},
      {"end of frame", [](CancelToken token) { return EndOfFrame(token); }},
      {"condition", [](CancelToken token) { return Until([] { return false; }, token); }},
      {"task", [](CancelToken token) { return Cancellable<void>(Completion<>(), token); }},
  };
  auto wait = [](Wait begin, CancelToken token) -> Task<> {
    Farewell farewell;
    co_await begin(token);
    trace += "must not run";
  };
  // The token is cancelled either before the wait begins or while it lasts, with the same result.
  for (bool before : {false, true}) {
    for (const auto& [name, begin] : waits) {
      trace.clear();
      CancelSource source;
      if (before) source.Cancel();
      Task<> task = wait(begin, source.Token());
      source.Cancel();
      // Still silent: neither beginning the wait nor Cancel() may unwind the task inside the call.
      EXPECT_EQ(trace, "") << name;
      Frames(1);
      EXPECT_EQ(trace, "bye ") << name;
    }
  }
}

TEST_F(CancelTest, ALoopAroundACancelledWaitDoesNotHang) {
  CancelSource source;
  source.Cancel();
  auto stubborn = [](CancelToken token) -> Task<> {
    while (true) {
      try {
        // If a cancelled token threw here at once, the loop would go round for ever inside the
        // first call. Each wait takes a turn instead, which makes one dot a frame.
        co_await Delay(1, token);
      } catch (const Cancelled&) {
        trace += ".";
      }
    }
  };
  stubborn(source.Token()).Forget();
  Frames(3);
  EXPECT_EQ(trace, "...");
}

TEST_F(CancelTest, SourcesAreLinkedTimedAndRenewed) {
  CancelSource first, second, timed;
  // The further source hangs on linked, which hangs on the first two, so cancelling has to pass
  // through two links.
  CancelSource linked({first.Token(), second.Token()}), further({linked.Token()});
  timed.CancelAfter(0.05);
  WaitLong(further.Token()).Forget();
  WaitLong(timed.Token()).Forget();
  second.Cancel();
  EXPECT_TRUE(further.IsCancelled());
  // Cancelling goes from a token to the sources linked to it and not back to its neighbours.
  EXPECT_FALSE(first.IsCancelled());
  // A source linked to a token that is already cancelled begins cancelled.
  EXPECT_TRUE(CancelSource({second.Token()}).IsCancelled());
  Frames(1);
  // One frame is shorter than the 0.05 seconds, so just the linked task has ended. The timed one
  // follows within two more.
  EXPECT_EQ(trace, "bye ");
  Frames(2);
  EXPECT_EQ(trace, "bye bye ");

  // The old token is taken before Renew(), which cancels it and gives the source a new one.
  CancelToken old = first.Token(), renewed = first.Renew();
  EXPECT_TRUE(old.IsCancelled());
  EXPECT_FALSE(renewed.IsCancelled());
  first.Cancel();
  EXPECT_TRUE(renewed.IsCancelled());
  EXPECT_THROW(renewed.ThrowIfCancelled(), Cancelled);
  // A token without a source has nobody to cancel it.
  EXPECT_FALSE(CancelToken().IsCancelled());
}

TEST_F(CancelTest, AWaitThatIsCancelledLeavesTheTaskRunning) {
  Completion<int> answer;
  CancelSource source;
  auto ask = [](Task<int> task, CancelToken token) -> Task<> {
    // Cancellable gives up the wait but not the task behind it, which others may still need.
    trace += std::to_string(co_await Cancellable(task, token));
  };
  ask(answer, source.Token()).Forget();
  ask(answer, {}).Forget();
  source.Cancel();
  Frames(1);
  // Resumes the second asker inside the call. The first has been cancelled, or there would be two
  // sevens.
  answer.Set(7);
  EXPECT_EQ(trace, "7");
}

}  // namespace
