/*
 * Turns a weapon's holder towards a target over many frames, and back to its first rotation once
 * the target is released. The follower keeps the rule of one target at a time and hands the
 * turning to the rotator, which runs one routine for following and one for returning. Both
 * routines write the rotation of the same holder, so one has to be stopped before the other
 * starts. The rotator's event for a finished turn is passed on by the follower to its own
 * listeners.
 */
#include "Sources/game/SpecialLevels/Weapons/CarWeaponTargetFollower.h"

#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarWeaponTargetFollowerRotator) {
  BASE(Component);
  FIELD(holderPivotTransform);
  FIELD(rotationSpeed);
}
REFLECT(CarWeaponTargetFollower) {
  BASE(Component);
  FIELD(rotator);
}

void CarWeaponTargetFollowerRotator::OnCreate() {
  // Kept in local space, so that the way back stays right when the car has turned meanwhile.
  defaultHolderLocalRotation = holderPivotTransform->LocalRotation();
}

void CarWeaponTargetFollowerRotator::StartFollowTarget(const Ref<Transform>& target) {
  StopFollowTarget();
  StopRotateToDefaultRotation();
  following_ = Follow(target);
}
void CarWeaponTargetFollowerRotator::RotateToDefaultRotation() {
  StopRotateToDefaultRotation();
  returning_ = Return();
}

Routine CarWeaponTargetFollowerRotator::Follow(Ref<Transform> target) {
  // 0.98 is an angle of about 11.5 degrees, so firing may begin slightly before the barrels point
  // straight at the target.
  constexpr float aligned = 0.98f;  // the cosine between the barrels and the way to the target
  Transform& holder = *holderPivotTransform;
  for (bool isTurning = true; target; co_await NextFrame()) {
    const Vec3 way = Normalize(target->Position() - holder.Position());
    // The holder is exactly at the target and there is no direction to turn to. The continue still
    // passes through the loop's co_await, so it waits a frame and doesn't spin.
    if (way == Vec3(0)) continue;
    if (isTurning && dot(way, holder.Forward()) > aligned) {
      // Cleared so that the event comes once for each Follow; the turning itself goes on as the
      // target moves.
      isTurning = false;
      RotationToTargetCompleted();
    }
    holder.SetRotation(RotateTowards(holder.Rotation(), LookRotation(way), rotationSpeed * Time::Step()));
  }
}

Routine CarWeaponTargetFollowerRotator::Return() {
  Transform& holder = *holderPivotTransform;
  const Quat from = holder.LocalRotation();
  const float way = Angle(from, defaultHolderLocalRotation);
  // At 100 degrees a second, a way of 50 takes half a second. If the holder is already at rest,
  // way is 0 and the loop is skipped, so turned / way never divides by zero.
  for (float turned = 0; turned < way; turned += rotationSpeed * Time::Step()) {
    holder.SetLocalRotation(Slerp(from, defaultHolderLocalRotation, turned / way));
    co_await NextFrame();
  }
}

void CarWeaponTargetFollower::OnCreate() {
  if (!rotator) rotator = Get<CarWeaponTargetFollowerRotator>();
  listens_.To<&CarWeaponTargetFollower::OnRotationCompleted>(rotator->RotationToTargetCompleted, this);
}
void CarWeaponTargetFollower::OnDestroy() { listens_.Clear(); }

bool CarWeaponTargetFollower::TrySetTargetToFollow(const Ref<ICarWeaponTargetable>& target) {
  if (isFollowingTarget_) return false;
  isFollowingTarget_ = true;
  rotator->StartFollowTarget(&target->Transform());
  return true;
}

bool CarWeaponTargetFollower::TryReleaseTargetToFollow() {
  if (!isFollowingTarget_) return false;
  // Cleared before the event is raised: a listener may call TrySetTargetToFollow from within it,
  // and that would be refused while the flag is set.
  isFollowingTarget_ = false;
  rotator->StopFollowTarget();
  FollowTargetReleased();
  // Who heard of it may have given it another target, to which it turns already.
  if (!isFollowingTarget_) rotator->RotateToDefaultRotation();
  return true;
}

}  // namespace Ortavia::Velodash
