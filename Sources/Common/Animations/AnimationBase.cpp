/*
 * Runs a timed animation from start to end on an update layer. Begin shows the start value and
 * joins the layer, each tick then advances the timer and shows the value for the curve's progress,
 * and the tick that ends the timer raises Completed. Tracked runs are also counted in
 * AnimationsTracker.
 */
#include "Sources/Common/Animations/AnimationBase.h"

#include "Sources/Common/Animations/AnimationsTracker.h"

namespace Ortavia::Animations {

void AnimationBase::OnCompleted() {
  Completed();
  Completed.Clear();
}

void LerpAnimationBase::Begin(float time, engine::Curve curve, IUpdater& updater, bool tracked) {
  registerToTracker = tracked;
  animationCurve = std::move(curve);
  timer->Start(time);
  if (registerToTracker) AnimationsTracker::Instance()->OnAnimationStarted();
  // Progress 0 bypasses the curve, so the start value itself shows before the first tick.
  ShowAt(0);
  updater.AddToUpdate(engine::Ref<::IUpdatable>(this));
}

void LerpAnimationBase::Stop() {
  // Keeps a finished run from being taken off the tracker's count twice.
  if (!IsActive()) return;
  if (registerToTracker) AnimationsTracker::Instance()->OnAnimationCompleted();
  Completed.Clear();
  timer->Stop();
}

void LerpAnimationBase::UpdateObject(float deltaTime) {
  timer->Update(deltaTime);
  // Shown before the end is tested, so handlers of Completed find the last value in place.
  ShowAt(animationCurve.At(timer->NormalizedProgress()));
  if (timer->IsActive()) return;
  bool tracked = registerToTracker;  // a handler may start it again
  OnCompleted();
  // Comes after the handlers: if one starts another tracked animation, the count goes from 1 to 2
  // and back to 1, and those who wait keep waiting.
  if (tracked) AnimationsTracker::Instance()->OnAnimationCompleted();
}

}  // namespace Ortavia::Animations
