// Turns a weapon to its target, and back.
#pragma once

#include "Sources/game/SpecialLevels/Weapons/CarWeaponTarget.h"
#include "engine/core/Maths.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class CarWeaponTargetFollowerRotator final : public engine::Component {
 public:
  engine::Event<> RotationToTargetCompleted;  // once for each target

  engine::Ref<engine::Transform> holderPivotTransform;
  float rotationSpeed = 100;  // degrees a second

  // Stops both routines first, so it may be called while the holder still follows another target
  // or is on its way back.
  void StartFollowTarget(const engine::Ref<engine::Transform>& target);
  void StopFollowTarget() { following_.Stop(); }
  // Doesn't stop a running follow. Call StopFollowTarget first, as TryReleaseTargetToFollow does,
  // or both routines turn the holder.
  void RotateToDefaultRotation();
  void StopRotateToDefaultRotation() { returning_.Stop(); }

 protected:
  void OnCreate() override;

 private:
  engine::Routine Follow(engine::Ref<engine::Transform> target);
  engine::Routine Return();
  // Taken from the holder in OnCreate; Return turns back to it.
  engine::Quat defaultHolderLocalRotation = engine::noTurn;
  engine::Routine following_, returning_;
  REFLECTED(CarWeaponTargetFollowerRotator);
};

/// One target at a time.
class CarWeaponTargetFollower final : public engine::Component {
 public:
  // The second is raised when the follower is free again, so a listener can set the next target
  // right there.
  engine::Event<> RotationToTargedCompleted, FollowTargetReleased;

  engine::Ref<CarWeaponTargetFollowerRotator> rotator;  // unset: its own

  /// False while it follows another.
  bool TrySetTargetToFollow(const engine::Ref<ICarWeaponTargetable>& target);
  // False if there was no target; then no event is raised and the holder isn't turned back.
  bool TryReleaseTargetToFollow();
  bool IsFollowingTarget() const { return isFollowingTarget_; }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OnRotationCompleted() { RotationToTargedCompleted(); }
  // Stays true from a successful set until the release, even if the target dies meanwhile.
  bool isFollowingTarget_ = false;
  engine::Subscriptions listens_;
  REFLECTED(CarWeaponTargetFollower);
};

}  // namespace Ortavia::Velodash
