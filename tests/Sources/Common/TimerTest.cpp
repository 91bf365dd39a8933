/*
 * Drives timers and condition waits, some by calling Update by hand with chosen steps and some
 * through the update layers with frames of a fixed length. The fixture's shared action counts in
 * `ended` how often something finished, and the tests compare that count. The layers manager has
 * to exist before anything is added to a layer.
 */
#include "Sources/Common/Timers/BaseTimer.h"

#include "Sources/Common/Update/UpdatesSystem.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;

class TimerTest : public Running {
 protected:
  TimerTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }
  Ref<Object> owner = New<Object>();
  int ended = 0;
  Action<> end = {owner, [this] { ++ended; }};
};

TEST_F(TimerTest, EndsOnTheFirstTickThatReachesItsTime) {
  Ref<BaseTimer> timer = New<BaseTimer>(1.f, true, end);
  EXPECT_FALSE(timer->Update(0.4f));
  EXPECT_FALSE(timer->Update(0.4f));
  EXPECT_TRUE(timer->Update(0.4f));
  EXPECT_EQ(ended, 1);
  // Three ticks of 0.4 make 1.2, so the time left is 1 - 1.2 = -0.2: the overshoot is kept, not
  // cut to zero.
  EXPECT_NEAR(timer->TimeLeft(), -0.2f, 1e-5f);
  // A finished timer goes on reporting that it is done but does not call back again.
  EXPECT_TRUE(timer->Update(5));
  EXPECT_EQ(ended, 1);
}

TEST_F(TimerTest, ACallbackMayStartItAgain) {
  Ref<BaseTimer> timer = New<BaseTimer>(0.1f, true, end);
  timer->AddCompletionCallback({owner, [&] {
                                  // `end` has already counted when this runs, so the timer
                                  // restarts at 1 and 2 and stays stopped at 3.
                                  if (ended < 3) timer->Start();
                                }});
  AddToUpdate(EUpdateLayer::Common, timer);
  Frames(50, 0.05);
  EXPECT_EQ(ended, 3);
  EXPECT_FALSE(timer->IsActive());
}

TEST_F(TimerTest, ADelayedActionCountsInItsLayersTimeAndCanBeCancelled) {
  // With time standing still the first action never comes due, the second runs on unscaled time,
  // and the third is stopped before its first tick.
  Time::SetScale(0);
  CallActionDelayed(EUpdateLayer::Common, end, 0.1f);
  CallActionDelayed(EUpdateLayer::UnscaledTime, end, 0.1f);
  CallActionDelayed(EUpdateLayer::UnscaledTime, end, 0.1f)->Stop();
  Frames(20, 0.05);
  EXPECT_EQ(ended, 1);
}

TEST_F(TimerTest, ProgressIsThatOfTheTickBefore) {
  std::vector<float> told;
  Ref<TimerWithUpdateCallBack> timer = New<TimerWithUpdateCallBack>(
      1.f, Action<float>(owner, [&](float progress) { told.push_back(progress); }), true, end);
  for (int i = 0; i < 4; ++i) timer->Update(0.5f);
  // The callback gets the progress before the step is added: 0, then 0.5. The second tick reaches
  // the end, so the last two say nothing.
  EXPECT_EQ(told, (std::vector<float>{0, 0.5f}));
}

TEST_F(TimerTest, AWaitActsOnceWhenItsConditionHolds) {
  bool holds = false;
  Ref<WaitProcess> wait = New<WaitProcess>();
  wait->Start({owner, [&] { return holds; }}, end, GetUpdater(EUpdateLayer::Common));
  Frames(3);
  EXPECT_EQ(ended, 0);
  holds = true;
  Frames(3);
  EXPECT_EQ(ended, 1);
  wait->Start({owner, [&] { return holds; }}, end, GetUpdater(EUpdateLayer::Common));
  wait->Stop();
  Frames(3);
  EXPECT_EQ(ended, 1);
}

TEST_F(TimerTest, AWaitWhoseActionFailsIsOver) {
  Ref<WaitProcess> wait = New<WaitProcess>();
  Action<> fail = {owner, [&] {
                     ++ended;
                     throw StateError("the door is stuck");
                   }};
  wait->Start({owner, [] { return true; }}, fail, GetUpdater(EUpdateLayer::Common));
  // The condition still holds in all three frames, so a count of 1 shows that the throwing action
  // was not tried again.
  Frames(3);
  EXPECT_EQ(ended, 1);
  EXPECT_NE(TakeLog().find("the door is stuck"), std::string::npos);
}
