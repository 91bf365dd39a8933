// Animations one after another.
#pragma once

#include "Sources/Common/Animations/CurveAnimations.h"

namespace Ortavia::Animations {

/// Makes and starts one animation.
class AnimationParametersBase : public engine::Object {
 public:
  // Must return a running animation, never null: the sequence subscribes to its Completed event
  // right away.
  virtual engine::Ref<AnimationBase> StartAnimation(IUpdater& updater) = 0;
};

// Holds all that a move needs until its turn comes. Each StartAnimation makes a new
// MovementAnimation, so the same parameters can be played again. The move is always tracked.
class TransformMovementAnimationParameters final : public AnimationParametersBase {
 public:
  TransformMovementAnimationParameters(engine::Ref<engine::Transform> target, engine::Vec3 startValue,
                                       engine::Vec3 targetValue, float time, bool animateLocalPosition)
      : TransformMovementAnimationParameters(std::move(target), startValue, targetValue, time,
                                             engine::Curve::Linear(), animateLocalPosition) {}
  TransformMovementAnimationParameters(engine::Ref<engine::Transform> target, engine::Vec3 startValue,
                                       engine::Vec3 targetValue, float time, engine::Curve animationCurve,
                                       bool animateLocalPosition)
      : target(std::move(target)),
        startValue(startValue),
        targetValue(targetValue),
        time(time),
        animationCurve(std::move(animationCurve)),
        animateLocalPosition(animateLocalPosition) {}
  engine::Ref<AnimationBase> StartAnimation(IUpdater& updater) override;

 private:
  engine::Ref<engine::Transform> target;
  // Fixed when the parameters are made; the move begins at startValue wherever the target stands
  // by then.
  engine::Vec3 startValue, targetValue;
  float time;
  engine::Curve animationCurve;
  // True moves the target within its parent, false in the world.
  bool animateLocalPosition;
};

// Entries stay in the list after playing, so the sequence can be started again until StopAndClear
// empties it.
class AnimationSequence final : public engine::Object {
 public:
  explicit AnimationSequence(engine::Ref<IUpdater> updater) : updater(std::move(updater)) {}

  // An entry added during play is still played, as the size is read again after each animation.
  void AddAnimationParameters(const engine::Ref<AnimationParametersBase>& animationParameters) {
    animationParametersSequence.push_back(animationParameters);
  }
  bool IsPlaying() const { return isStarted; }
  void Start(const engine::Action<>& completeCallback);
  void Stop();
  void StopAndClear();

 private:
  void PlayCurrent();
  void StartNextAnimation();

  engine::Ref<IUpdater> updater;
  bool isStarted = false;
  // Index of the entry that plays now; has a meaning only while isStarted is true.
  size_t playingIndex = 0;
  engine::Action<> onCompletedCallback;
  // Set while the sequence plays, so that Stop can reach the running animation.
  engine::Ref<AnimationBase> playingAnimation;
  std::vector<engine::Ref<AnimationParametersBase>> animationParametersSequence;
};

}  // namespace Ortavia::Animations
