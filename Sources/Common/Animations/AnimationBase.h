// Values of objects that run from here to there, on an update layer.
#pragma once

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Values/LerpableData.h"
#include "engine/core/Callback.h"
#include "engine/core/Curve.h"

namespace Ortavia::Animations {

class AnimationBase : public engine::Object {
 public:
  /// Drops its handlers once it was raised, and when the animation is stopped.
  engine::Event<> Completed;
  virtual void Stop() = 0;

 protected:
  virtual void OnCompleted();
};

/// The part that knows nothing of the value. A tracked one counts in AnimationsTracker.
class LerpAnimationBase : public AnimationBase, public ::IUpdatable {
 public:
  /// The value stays as the last tick left it, and nobody hears of it.
  void Stop() override;
  bool IsActive() const { return timer->IsActive(); }

  void UpdateObject(float deltaTime) override;
  /// An animation whose target has gone leaves its layer without an end.
  bool CanBeRemovedFromUpdate() override { return !IsActive() || !HasTarget(); }

 protected:
  void Begin(float time, engine::Curve curve, IUpdater& updater, bool registerToTracker);
  virtual bool HasTarget() const = 0;
  virtual void ShowAt(float progress) = 0;

 private:
  const engine::Ref<BaseTimer> timer = engine::New<BaseTimer>();
  engine::Curve animationCurve;
  bool registerToTracker = false;
};

/// Target: a class or interface that is held by a reference.
template <class Target, class Value>
class LerpByCurveAnimationBase : public LerpAnimationBase {
 public:
  using Data = engine::Ref<ILerpableData<Value>>;

  explicit LerpByCurveAnimationBase(engine::Ref<Target> target) : target(std::move(target)) {}
  void SetTarget(engine::Ref<Target> to) { target = std::move(to); }

  /// Again, when it runs already. The target shows the start value at once.
  void Start(float time, Data lerpData, IUpdater& updater, bool registerToTracker) {
    Start(time, engine::Curve::Linear(), std::move(lerpData), updater, registerToTracker);
  }
  void Start(float time, engine::Curve curve, Data lerpData, IUpdater& updater, bool registerToTracker) {
    lerpableData = std::move(lerpData);
    Begin(time, std::move(curve), updater, registerToTracker);
  }

 protected:
  virtual void Assign(Target& target, const Value& value) = 0;
  bool HasTarget() const override { return bool(target); }
  void ShowAt(float progress) override { Assign(*target, lerpableData->Lerp(progress)); }

  engine::Ref<Target> target;

 private:
  Data lerpableData;
};

}  // namespace Ortavia::Animations
