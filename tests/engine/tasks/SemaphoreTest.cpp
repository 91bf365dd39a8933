/*
 * Checks how a counted gate hands its places to coroutines that wait for them. Load takes a place,
 * notes its name and holds the place over a delay, so the shared trace records the order of entry.
 * The tests step the frames by hand and compare trace and Free.
 */
#include "engine/tasks/Semaphore.h"

#include "engine/tasks/Routine.h"
#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

using namespace engine;

namespace {

using SemaphoreTest = Running;
std::string trace;

Task<> Load(Semaphore gate, std::string name, double seconds, CancelToken token = {}) {
  auto place = co_await gate.Enter(token);
  trace += name;
  co_await Delay(seconds);
}

TEST_F(SemaphoreTest, FirstComeFirstServed) {
  trace.clear();
  Semaphore gate(2);
  CancelSource impatient;
  Load(gate, "a", 0.1).Forget();
  Load(gate, "b", 0.02).Forget();
  Load(gate, "c", 0.02, impatient.Token()).Forget();
  Load(gate, "d", 0.02).Forget();
  Load(gate, "e", 0.02).Forget();
  EXPECT_EQ(trace, "ab");
  // c is next in line, so b's place must pass over it to d in the first frame, and d's to e in the
  // second.
  impatient.Cancel();
  Frames(1);
  EXPECT_EQ(trace, "abd");
  Frames(1);
  EXPECT_EQ(trace, "abde");
  Frames(10);
  EXPECT_EQ(gate.Free(), 2);
}

TEST_F(SemaphoreTest, APlaceIsNotLostWithWhoWasGivenIt) {
  Semaphore gate;
  CancelSource source;
  auto place = std::make_optional(gate.Enter());
  Load(gate, "", 0, source.Token()).Forget();
  place.reset();    // given to the one who waits,
  source.Cancel();  // who is cancelled before it can take it
  Frames(1);
  EXPECT_EQ(gate.Free(), 1);
}

TEST_F(SemaphoreTest, ThousandsMayPassInOneFrame) {
  Semaphore gate;
  auto pass = [](Semaphore through, int* passed) -> Task<> {
    auto place = co_await through.Enter();
    ++*passed;
  };
  int passed = 0;
  {
    auto first = gate.Enter();
    // Each one that passes frees the place for the next, 50'000 times in one frame; resuming each
    // inside the release before it would nest the calls as deep.
    for (int i = 0; i < 50'000; ++i) pass(gate, &passed).Forget();
    EXPECT_EQ(passed, 0);
  }
  Frames(1);
  EXPECT_EQ(passed, 50'000);
}

}  // namespace
