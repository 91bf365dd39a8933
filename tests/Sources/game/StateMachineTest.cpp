/*
 * Drives a state machine by hand, a frame at a time, and compares the calls that its states
 * receive. The steps write to one shared text, in which "+1" is an Enter, "-1" an Exit and a bare
 * "1" an Update. Frame runs the machine once and returns what was written since the last reading,
 * so the order within a frame can be read from a single string.
 */
#include "Sources/game/Startup/StateMachine.h"

#include <gtest/gtest.h>

#include "tests/driver/Driver.h"

using namespace engine;
using namespace RiruzuraVozav::MainFSM;

namespace {

struct Step final : BaseFSMState {
  Step(StateMachine& machine, int id, int next, std::string& told)
      : BaseFSMState(machine, next), id(id), told(told) {}
  const int id;
  std::string& told;
  bool endsAtOnce = false;

  void Tell(const char* what) { told += what + std::to_string(id) + " "; }
  int StateID() const override { return id; }
  void Enter() override {
    Tell("+");
    if (endsAtOnce) EndState();
  }
  void Exit() override { Tell("-"); }
  void Update() override { Tell(""); }
  void End() { EndState(); }
};

struct Way final : Object, ITransition {
  explicit Way(int to) : to(to) {}
  const int to;
  bool ready = false;
  int ToState() const override { return to; }
  bool IsReady() override { return ready; }
};

class StateMachineTest : public testing::Test, protected Driver {
 protected:
  StateMachineTest() {
    // The default ways form a ring: 1 to 2, 2 to 3 and 3 back to 1.
    for (int id : {1, 2, 3}) machine.AddState(steps[id - 1] = New<Step>(machine, id, id % 3 + 1, told));
  }
  std::string Frame() {
    machine.UpdateLocal();
    return std::exchange(told, {});
  }
  // Stands before the machine and the steps, so it is destroyed after them; the steps hold a
  // reference to it.
  std::string told;
  StateMachine machine;
  Ref<Step> steps[3];
};

}  // namespace

TEST_F(StateMachineTest, ChangesOnceAFrame) {
  EXPECT_THROW(machine.AddState(steps[0]), KeyError);
  steps[0]->endsAtOnce = true;
  machine.ChangeState(1);
  EXPECT_EQ(Frame(), "+1 1 ");
  // Wishes are queued and not merged: step 1 asked for 2 in Enter, and this asks again, so 2 is
  // left and entered once more a frame later.
  machine.ChangeState(2);  // once more, after the state's own wish
  EXPECT_EQ(Frame(), "-1 +2 2 ");
  EXPECT_EQ(Frame(), "-2 +2 2 ");
  EXPECT_EQ(Frame(), "2 ");
  EXPECT_EQ(machine.PreviousState(), 2);
}

TEST_F(StateMachineTest, StandsStillAtOnceButGoesWhereItWasToldBefore) {
  machine.ChangeState(1);
  Frame();
  machine.ChangeState(2);
  // 0 takes hold at once and without an Exit for step 1, yet it is queued behind 2 as well. So 2
  // is entered, then left for 0.
  machine.ChangeState(0);
  EXPECT_EQ(machine.CurrentState(), 0);
  EXPECT_EQ(machine.PreviousState(), 1);
  EXPECT_EQ(Frame(), "+2 2 ");
  EXPECT_EQ(Frame(), "-2 ");
  EXPECT_EQ(machine.CurrentState(), 0);
  // The end of a step that isn't current moves nothing.
  steps[0]->End();
  EXPECT_EQ(Frame(), "");
}

TEST_F(StateMachineTest, AnUnknownStateIsNamed) {
  machine.ChangeState(1);
  Frame();
  machine.ChangeState(999);
  try {
    Frame();
    FAIL();
  } catch (const KeyError& error) {
    EXPECT_STREQ(error.what(), "[StateMachine] We dont have state for key 999");
  }
  // The old state is left before the new one is looked up. After the error it is still current and
  // is updated again without a new Enter.
  EXPECT_EQ(std::exchange(told, {}), "-1 ");
  EXPECT_EQ(Frame(), "1 ");
}

TEST_F(StateMachineTest, TheFirstReadyTransitionGoesBeforeTheDefault) {
  auto second = New<Way>(3);
  machine.AddTransition(1, New<Way>(2));
  machine.AddTransition(1, second);
  // In the first round neither way is ready and the default leads to 2. In the second the way to 3
  // is ready, and the one added before it is passed over.
  for (int expected : {2, 3}) {
    machine.ChangeState(1);
    Frame();
    steps[0]->End();
    Frame();
    EXPECT_EQ(machine.CurrentState(), expected);
    second->ready = true;
  }
}
