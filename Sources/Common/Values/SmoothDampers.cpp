/*
 * Moves a float towards its target. The longer overloads store a target, a smoothing time or a top
 * speed and hand on to the next shorter one, so that every update ends in the one with a delta
 * time alone, which then calls OnValueChanged.
 */
#include "Sources/Common/Values/SmoothDampers.h"

REFLECT(FadeParamsBase) { FIELD(fadeCurve); }
REFLECT(FadeParamsWithLerp) {
  FIELD(fadeCurve);
  FIELD(valueRange);
}

namespace Ortavia {

void FloatValueSmoothDamper::UpdateObject(float deltaTime) {
  currentValue =
      engine::SmoothDamp(currentValue, targetValue, currentVelocity, smoothDampTime, deltaTime, maxSpeed);
  OnValueChanged();
}
void FloatValueSmoothDamper::UpdateObject(float smoothingTime, float deltaTime) {
  smoothDampTime = smoothingTime;
  UpdateObject(deltaTime);
}
void FloatValueSmoothDamper::UpdateObject(float target, float smoothingTime, float deltaTime) {
  targetValue = target;
  UpdateObject(smoothingTime, deltaTime);
}
void FloatValueSmoothDamper::UpdateObject(float target, float smoothingTime, float speed, float deltaTime) {
  maxSpeed = speed;
  UpdateObject(target, smoothingTime, deltaTime);
}

}  // namespace Ortavia
