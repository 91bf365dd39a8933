/*
 * Plays a list of animations one after another and calls back once at the end. Each entry starts
 * its animation only when its turn comes, and that animation's Completed event leads to the next
 * entry.
 */
#include "Sources/Common/Animations/AnimationSequence.h"

#include "engine/scene/Transform.h"

namespace Ortavia::Animations {

engine::Ref<AnimationBase> TransformMovementAnimationParameters::StartAnimation(IUpdater& updater) {
  engine::Ref<MovementAnimation> animation = engine::New<MovementAnimation>(target);
  animation->Start(time, animationCurve, LerpDataExtensions::GetLerpToData(startValue, targetValue),
                   animateLocalPosition, updater, true);
  return animation;
}

void AnimationSequence::Start(const engine::Action<>& completeCallback) {
  // A sequence that is playing ignores a second start. An empty one never calls its callback.
  if (isStarted || animationParametersSequence.empty()) return;
  isStarted = true;
  onCompletedCallback = completeCallback;
  playingIndex = 0;
  PlayCurrent();
}

void AnimationSequence::PlayCurrent() {
  playingAnimation = animationParametersSequence[playingIndex]->StartAnimation(*updater);
  // Subscribed after the start, so StartAnimation must not raise Completed itself.
  playingAnimation->Completed.Subscribe<&AnimationSequence::StartNextAnimation>(this);
}

void AnimationSequence::StartNextAnimation() {
  // With three entries the index runs 0, 1, 2; reaching 3 ends the sequence.
  if (++playingIndex < animationParametersSequence.size()) return PlayCurrent();
  onCompletedCallback();
  isStarted = false;
  onCompletedCallback = {};
  playingAnimation = nullptr;
}

void AnimationSequence::Stop() {
  if (!isStarted) return;
  isStarted = false;
  // Stopping drops the handlers of Completed, so neither the next entry nor the callback follows.
  playingAnimation->Stop();
  playingAnimation = nullptr;
}
void AnimationSequence::StopAndClear() {
  Stop();
  animationParametersSequence.clear();
}

}  // namespace Ortavia::Animations
