// Values that glide after a target.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "Sources/Common/Values/FloatRange.h"
#include "engine/core/Curve.h"
#include "engine/core/Object.h"

namespace Ortavia {

/// On an update layer, or moved by its owner.
class FloatValueSmoothDamper : public engine::Object, public IRegisterableUpdatable {
 public:
  // Starts at rest: Reset makes value and target equal, so nothing moves until another target is
  // set.
  FloatValueSmoothDamper(float initialValue, float smoothDampTime, float maxSpeed)
      : maxSpeed(maxSpeed), smoothDampTime(smoothDampTime) {
    Reset(initialValue);
  }
  // Jumps without a glide. The old speed has to go too, or it would carry the value away from its
  // new place.
  void Reset(float initialValue) {
    currentVelocity = 0;
    currentValue = targetValue = initialValue;
  }
  void SetTargetValue(float value) { targetValue = value; }
  float CurrentValue() const { return currentValue; }

  void UpdateObject(float deltaTime) override;
  void UpdateObject(float smoothingTime, float deltaTime);
  // The number of floats picks the overload, and the delta time comes last. Whatever else is
  // passed stays in force for later updates.
  void UpdateObject(float targetValue, float smoothingTime, float deltaTime);
  void UpdateObject(float targetValue, float smoothingTime, float maxSpeed, float deltaTime);

  // False even when the value has reached its target.
  bool CanBeRemovedFromUpdate() override { return false; }
  bool IsRegistered() const override { return isRegistered_; }
  void SetIsRegistered(bool registered) override { isRegistered_ = registered; }

 protected:
  // Called from UpdateObject, also when the value stayed the same, but not from Reset or
  // SetTargetValue.
  virtual void OnValueChanged() {}  // after every update

 private:
  float maxSpeed, smoothDampTime, currentVelocity = 0, currentValue = 0, targetValue = 0;
  bool isRegistered_ = false;
};

// The same glide for a point, moved by its owner through Update. SetInitialValue and Reset each do
// one half of a fresh start; a jump to a standstill takes both.
class Vector3SmoothDamp {
 public:
  Vector3SmoothDamp(engine::Vec3 initialValue, float smoothingTime, float maxSpeed)
      : currentValue(initialValue),
        targetValue(initialValue),
        maxSpeed(maxSpeed),
        smoothingTime(smoothingTime) {}
  void SetInitialValue(engine::Vec3 value) { currentValue = targetValue = value; }  // keeps its speed
  void SetTargetValue(engine::Vec3 value) { targetValue = value; }
  void Reset() { velocity = engine::Vec3(0); }  // keeps its place
  engine::Vec3 CurrentValue() const { return currentValue; }
  void Update(float deltaTime) {
    currentValue =
        engine::SmoothDamp(currentValue, targetValue, velocity, smoothingTime, deltaTime, maxSpeed);
  }
  // The target and the smoothing are kept for later calls with a delta time alone.
  void Update(engine::Vec3 target, float smoothing, float deltaTime) {
    targetValue = target;
    smoothingTime = smoothing;
    Update(deltaTime);
  }

 private:
  engine::Vec3 currentValue, targetValue;
  float maxSpeed, smoothingTime;
  engine::Vec3 velocity{0};
};

}  // namespace Ortavia

struct FadeParamsBase {
  engine::Curve fadeCurve;
  float Evaluate(float progress) const { return fadeCurve.At(progress); }
  REFLECTED(FadeParamsBase);
};

/// The curve's height chooses a value of the range.
struct FadeParamsWithLerp {
  engine::Curve fadeCurve;
  FloatRange valueRange;
  // Lerp clamps the height to 0..1, so a curve that overshoots stays within the range. A height of
  // 0.25 in a range from 2 to 10 gives 4; with the ends swapped, a rising curve gives a falling
  // value.
  float Evaluate(float progress) const { return valueRange.Lerp(fadeCurve.At(progress)); }
  void ChangeRange(float min, float max) { valueRange = {min, max}; }
  REFLECTED(FadeParamsWithLerp);
};
