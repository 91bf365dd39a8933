/*
 * Checks the components that pass engine events on to plain services. UpdateComponent forwards
 * frames and can hold back only its pauseable event, and AppLifecycleComponent reports pauses of
 * the application. Each handler is tied to an owner object and counts or writes down what it
 * hears.
 */
#include "packages/base/Runtime/Lifecycle/AppLifecycleComponent.h"
#include "packages/base/Runtime/Lifecycle/UpdateComponent.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace RiruzuraVozav::Base;

using LifecycleTest = Running;

TEST_F(LifecycleTest, FramesReachServicesAndPausingStopsOnlyThePauseableEvents) {
  Ref<UpdateComponent> sender = SceneObject::Make("Sender")->Add<UpdateComponent>();
  Ref<Object> service = New<Object>();
  int plain = 0, pauseable = 0;
  Ref<IUpdateSender> frames = sender;
  // Each frame adds 1 here and 100 in the fixed update, so one number shows both: 202 after two
  // frames, 505 after five.
  frames->OnUpdate() += {service, [&](float step) { plain += step > 0; }};
  frames->OnFixedUpdate() += {service, [&](float) { plain += 100; }};
  sender->OnPauseableUpdate() += {service, [&](float) { ++pauseable; }};
  Frames(2);
  EXPECT_EQ(plain, 202);
  sender->SetIsPaused(true);
  Frames(3);
  EXPECT_EQ(plain, 505);
  EXPECT_EQ(pauseable, 2);
  EXPECT_NEAR(sender->UnscaledTimeWithoutPause(), 0.1f, 1e-5f);
  sender->Dispose();
  // Disposing twice has to do no harm.
  sender->Dispose();
  // Events may still arrive during the frame after Dispose, so the count is cleared only after it.
  Frames(1);  // its last
  plain = 0;
  Frames(2);
  EXPECT_EQ(plain, 0);
  // The reference tests as empty once the component is destroyed, although the variable was never
  // reset.
  EXPECT_FALSE(sender);
}

TEST_F(LifecycleTest, AServiceHearsOfPausesAfterTheLogDid) {
  Ref<AppLifecycleComponent> lifecycle = SceneObject::Make("Lifecycle")->Add<AppLifecycleComponent>();
  Ref<Object> service = New<Object>();
  std::string heard;
  // The handler takes the log while it runs, so the line is found only if it was written before
  // the event was raised.
  lifecycle->OnAppPause() +=
      {service, [&](bool paused) { heard += paused ? "paused: " + TakeLog() : "resumed"; }};
  Application::SetPaused(true);
  Application::SetPaused(false);
  EXPECT_EQ(
      heard,
      "paused: AppLifecycleComponent.OnApplicationPause: OnApplicationPause  pauseStatus: True\nresumed");
  TakeLog();
  DestroyNow(Ref<SceneObject>(&lifecycle->sceneObject()));
}
