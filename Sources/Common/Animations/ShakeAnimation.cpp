/*
 * Moves a transform in short legs between random offsets until its timer runs out. Start records
 * the resting position and joins the updater, UpdateObject glides along the current leg, and
 * SetNewOffset picks the next one from wherever the target stands. Stopping and restarting both
 * pass through Leave, which restores the resting position.
 */
#include "Sources/Common/Animations/ShakeAnimation.h"

#include "Sources/Common/Update/BaseUpdateSystem.h"
#include "engine/scene/Transform.h"

using namespace engine;

void ShakeAnimation::Start(Ref<Transform> what, Vec3 axis, FloatRange range, float offsetTime,
                           float shakeTime, Curve power, Ref<Ortavia::IUpdater> layer) {
  // Ends a shake still running first, so that initialPosition isn't read from a target in
  // mid-swing.
  Leave();
  target = std::move(what);
  shakeAxis = axis;
  offsetRange = range;
  offsetAnimTime = offsetTime;
  offsetAnimTimer = 0;
  shakePowerOverTimeCurve = std::move(power);
  for (bool& positive : lastOffsetPositive) positive = Random::Effects().Chance(0.5f);
  initialPosition = target->LocalPosition();
  shakeTimer->Start(shakeTime);
  SetNewOffset();
  updater = std::move(layer);
  updater->AddToUpdate(Ref<IUpdatable>(this));
}

void ShakeAnimation::Stop() {
  Leave();
  Completed.Clear();
}
void ShakeAnimation::Leave() {
  shakeTimer->Stop();
  if (updater) std::exchange(updater, nullptr)->RemoveFromUpdate(Ref<IUpdatable>(this));
  if (target) target->SetLocalPosition(initialPosition);
  target = nullptr;
}

void ShakeAnimation::SetNewOffset() {
  offsetStartPosition = target->LocalPosition();
  offsetTargetPosition = initialPosition;
  float power = shakePowerOverTimeCurve.At(shakeTimer->NormalizedProgress());
  for (int axis = 0; axis < 3; ++axis) {
    if (shakeAxis[axis] <= 0) continue;
    bool& positive = lastOffsetPositive[size_t(axis)];
    float offset = Random::Effects().Range(offsetRange.min, offsetRange.max);
    // With power 0.5, a drawn offset of 2 and an axis of 1, the goal lies 1 from rest; the flag
    // then flips, which reverses the sign for the next leg.
    offsetTargetPosition[axis] += power * (positive ? -offset : offset) * shakeAxis[axis];
    positive = !positive;
  }
}

void ShakeAnimation::UpdateObject(float deltaTime) {
  if (!target) return Stop();
  if (shakeTimer->Update(deltaTime)) {
    Completed();
    return Stop();
  }
  offsetAnimTimer += deltaTime;
  float way = offsetAnimTime > 0 ? offsetAnimTimer / offsetAnimTime : 1;
  target->SetLocalPosition(Lerp(offsetStartPosition, offsetTargetPosition, way));
  if (offsetAnimTimer <= offsetAnimTime) return;
  // Keeps the overrun: 0.06 into a leg of 0.05 starts the next at 0.01.
  offsetAnimTimer -= offsetAnimTime;
  SetNewOffset();
}
