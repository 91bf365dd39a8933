/*
 * Checks the life of routines, coroutines that belong to an object and run while its Routines are
 * open. A routine runs inside the call up to its first wait and goes on in later frames; closing
 * the Routines or calling Stop() ends it at a wait. Farewell writes "bye " to trace when the
 * variables of a routine are destroyed, so the order of the words shows what ended and when. The
 * exception is a routine that waits for a task, which has to live until the task is done.
 */
#include "engine/tasks/Routine.h"

#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"
#include "tests/engine/Running.h"

using namespace engine;

namespace {

std::string trace;

struct Farewell {
  ~Farewell() { trace += "bye "; }
};

/// As much of a component as routines know.
class Turret : public Object {
 public:
  // Without this the routines of the turret would refuse to start.
  Turret() { routines().Open(); }
  Routines& routines() { return routines_; }

  Routine Fire(int shots) {
    Farewell farewell;
    for (int i = 0; i < shots; ++i) {
      // Reads a member at each shot, so a routine that outlived its turret would touch memory that
      // is gone.
      trace += name_.substr(0, 1);
      co_await Delay(0.1);
    }
  }
  Routine HideAfterAFrame() {
    Farewell farewell;
    co_await EndOfFrame();
    co_await EndOfFrame();
    routines().Close();  // as a routine does that deactivates its own object
    trace += "hidden ";
    // The routine closed its own object while running. It isn't cut off in mid-step but ends here,
    // at its next wait.
    co_await NextFrame();
    trace += "must not run";
  }
  Routine FireTwice() {
    Farewell farewell;
    co_await Fire(2);
    co_await Fire(2);
  }
  Routine Read(Completion<>* reading) {
    std::string text = "a text that lives in the routine";
    // Fill holds a pointer to a variable of this routine, so the routine's frame must stay until
    // Fill has finished.
    co_await Fill(&text, reading);
    trace += "must not run";
  }
  Task<> Fill(std::string* text, Completion<>* reading) {
    co_await *reading;
    *text += "!";
    trace += "read ";
  }

 private:
  Routines routines_;
  // Too long to be kept inside the string object itself. The trace gets just its first letter,
  // "+".
  std::string name_ = "+ a name that needs the heap of the process";
};

// The body doesn't use the turret, yet the routines here all get one, as this or as an argument.
Routine CallLater(Ref<Turret>, double seconds) {
  co_await Delay(seconds);
  trace += "called ";
}

class RoutineTest : public Running {
 protected:
  RoutineTest() { trace.clear(); }
  Ref<Turret> turret = New<Turret>();
  ~RoutineTest() override { turret = nullptr; }
};

TEST_F(RoutineTest, BeginsInsideTheCallAndGoesWithTheActivityOfItsObject) {
  Routine firing = turret->Fire(100);
  CallLater(turret, 0.1);
  EXPECT_EQ(trace, "+");
  Frames(6);
  // Six frames pass 0.1 seconds once but not twice. The two waits are due together and go on in
  // the order in which they began.
  EXPECT_EQ(trace, "++called ");
  turret->routines().Close();
  // Close() destroys the waiting routine inside the call, with no frame in between.
  EXPECT_EQ(trace, "++called bye ");
  EXPECT_FALSE(firing.Running());
  Frames(20);
  EXPECT_EQ(trace, "++called bye ");

  // The refused routine never enters its body, so there is no "+" and no "bye ", only a line in
  // the log.
  EXPECT_FALSE(turret->Fire(1).Running());
  EXPECT_EQ(TakeLog(), "a routine can't start while its component's object is inactive\n");
  EXPECT_EQ(trace, "++called bye ");
  turret->routines().Open();
  turret->Fire(1);
  EXPECT_EQ(trace, "++called bye +");
}

TEST_F(RoutineTest, MayDeactivateItsOwnObjectAndGoesOnToItsNextWait) {
  turret->HideAfterAFrame();
  Frames(3);
  EXPECT_EQ(trace, "hidden bye ");
}

TEST_F(RoutineTest, StoppingEndsWhatItWaitsForAndTellsWhoWaits) {
  auto wait = [](Routine routine) -> Task<> {
    try {
      co_await routine;
    } catch (const Cancelled&) {
      trace += "cancelled ";
    }
  };
  Routine firing = turret->FireTwice();
  wait(firing).Forget();
  Frames(11);
  // The first Fire has shot twice and ended, and the second has shot once.
  EXPECT_EQ(trace, "++bye +");
  firing.Stop();
  // Stopping again does nothing.
  firing.Stop();
  // One "bye " is from the inner Fire and one from FireTwice, both inside Stop(). The waiting task
  // hears of it in a later frame.
  EXPECT_EQ(trace, "++bye +bye bye ");
  Frames(20);
  EXPECT_EQ(trace, "++bye +bye bye cancelled ");
}

TEST_F(RoutineTest, KeepsItsVariablesForATaskThatUsesThem) {
  Completion<> reading;
  Routine read = turret->Read(&reading);
  turret->routines().Close();
  // Still running although closed: the task uses its text.
  EXPECT_TRUE(read.Running());
  Frames(1);
  // The task ends inside Set() and the routine goes with it, without reaching the line after its
  // wait.
  reading.Set();
  EXPECT_FALSE(read.Running());
  EXPECT_EQ(trace, "read ");
}

TEST_F(RoutineTest, AnErrorIsLogged) {
  auto fail = [](Ref<Turret>) -> Routine {
    co_await NextFrame();
    // Thrown after a wait, so there is no caller left to catch it and the log is where it shows.
    throw StateError("no shells");
  };
  fail(turret);
  Frames(1);
  EXPECT_EQ(TakeLog(), "StateError: no shells\n");
}

}  // namespace
