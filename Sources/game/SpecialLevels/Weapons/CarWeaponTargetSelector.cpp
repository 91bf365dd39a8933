/*
 * Decides which target a weapon fires at, and fires when the weapon is ready. Trigger sectors
 * report targets that enter and leave, the base class drops those meant for other weapons, and the
 * selector makes the rest its current target or queues them. Its update then shoots until the
 * weapon reckons that the target can't be alive any more, and goes on to the next. The following
 * variant puts a turn of the holder between choosing and shooting: it is enabled when the turn
 * completes, and it takes the next target from the follower's release event.
 */
#include "Sources/game/SpecialLevels/Weapons/CarWeaponTargetSelector.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponTargetFollower.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarWeaponTriggerSector) { BASE(Component); }
REFLECT(CarWeaponTargetSelectorBase) {
  BASE(Component);
  FIELD(carWeaponTargetTriggerSectors);
}
REFLECT(CarWeaponTargetSelector) {
  BASE(CarWeaponTargetSelectorBase);
  FIELD(weaponType);
  FIELD(weaponShooting);
}
REFLECT(CarWeaponTargetFollowingSelector) {
  BASE(CarWeaponTargetSelector);
  FIELD(targetFollower);
}

void CarWeaponTriggerSector::OnTriggerEnter(Collider& other) {
  if (auto target = other.Get<ICarWeaponTargetable>()) TargetSectorEnter(target);
}
void CarWeaponTriggerSector::OnTriggerExit(Collider& other) {
  if (!other.sceneObject().ActiveInTree()) return;  // it was destroyed, and hasn't moved
  if (auto target = other.Get<ICarWeaponTargetable>()) TargetSectorExit(target);
}

void CarWeaponTargetSelectorBase::OnCreate() {
  using Self = CarWeaponTargetSelectorBase;
  for (const auto& sector : carWeaponTargetTriggerSectors) {
    sector->TargetSectorEnter.Subscribe<&Self::OnTargetSectorEnter>(this);
    sector->TargetSectorExit.Subscribe<&Self::OnTargetSectorExit>(this);
  }
}
bool CarWeaponTargetSelectorBase::IsForThisWeapon(const ICarWeaponTargetable& target) const {
  const int own = int(WeaponType()), shared = int(target.TargetGunType()) & own;
  // The target has to allow the weapon's whole type: target 3 with weapon 1 shares 1 and passes,
  // target 1 with weapon 3 shares 1 and doesn't. The test for 0 turns away a weapon of type None,
  // for which 0 == 0 would hold.
  return shared != 0 && shared == own;
}
void CarWeaponTargetSelectorBase::OnTargetSectorEnter(const Target& target) {
  if (IsForThisWeapon(*target)) TargetFound(target);
}
void CarWeaponTargetSelectorBase::OnTargetSectorExit(const Target& target) {
  if (IsForThisWeapon(*target)) TargetLost(target);
}

// ---- One after another ----

static bool IsPlayerRespawning() {
  auto car = The::PlayerCar();
  return car && car->IsRespawning();
}

void CarWeaponTargetSelector::OnCreate() {
  CarWeaponTargetSelectorBase::OnCreate();
  if (!weaponShooting) weaponShooting = Get<CarWeaponBase>();
  weaponShooting->SetWeaponType(weaponType);
}
void CarWeaponTargetSelector::OnEnable() { JoinLayer(EUpdateLayer::LateUpdate); }

void CarWeaponTargetSelector::TargetFound(const Target& target) {
  if (IsPlayerRespawning() || !target->IsAlive() || !weaponShooting->IsTargetCanBeStillAlive(target)) {
    return;
  }
  if (IsBusy()) {
    targetQueue.AddElement(target);
  } else {
    SetCurrentTarget(target);
  }
}
void CarWeaponTargetSelector::TargetLost(const Target& target) {
  // Taken out of the queue before the next one is chosen, because a target that entered two
  // sectors can be the current one and queued as well.
  targetQueue.RemoveElement(target);
  if (target == currentTarget) OnTargetSpent();
}

void CarWeaponTargetSelector::SetCurrentTarget(const Target& target) {
  currentTarget = target;
  // The update switches the selector off when it has nothing to shoot at, so each new target has
  // to switch it on again.
  SetEnabled(true);
  TargetIsSet(this, target);
}
void CarWeaponTargetSelector::ReleaseTarget() { currentTarget = nullptr; }
void CarWeaponTargetSelector::TrySetNextTarget() {
  if (targetQueue.IsEmpty()) {
    ReleaseTarget();
  } else {
    // The target may have died while it waited. It isn't checked here; UpdateObject asks the
    // weapon before it shoots and moves on if need be.
    SetCurrentTarget(targetQueue.Dequeue());
  }
}

void CarWeaponTargetSelector::UpdateObject(float) {
  // With the target dropped, the next test switches the selector off. In the following variant the
  // release may bring up a queued target at once, but that one isn't turned to yet, so the result
  // is the same.
  if (IsPlayerRespawning()) ReleaseTarget();
  if (!currentTarget || !IsReadyToShoot()) {
    SetEnabled(false);
  } else if (weaponShooting->IsOnCooldown()) {
    // Stays enabled, to ask again at the next update.
    return;
  } else if (weaponShooting->IsTargetCanBeStillAlive(currentTarget)) {
    // Passes a copy of its own, so that the argument stays valid if currentTarget is changed or
    // cleared during the shot.
    weaponShooting->ShootAtTarget(Target(currentTarget));
  } else {
    OnTargetSpent();
  }
}

// ---- With a holder that turns ----

void CarWeaponTargetFollowingSelector::OnCreate() {
  using Self = CarWeaponTargetFollowingSelector;
  CarWeaponTargetSelector::OnCreate();
  targetFollower->FollowTargetReleased.Subscribe<&Self::OnFollowTargetReleased>(this);
  targetFollower->RotationToTargedCompleted.Subscribe<&Self::OnRotationCompleted>(this);
}
void CarWeaponTargetFollowingSelector::OnDestroy() {
  using Self = CarWeaponTargetFollowingSelector;
  if (!targetFollower) return;
  targetFollower->FollowTargetReleased.Unsubscribe<&Self::OnFollowTargetReleased>(this);
  targetFollower->RotationToTargedCompleted.Unsubscribe<&Self::OnRotationCompleted>(this);
}

// Goes by the follower and not by currentTarget, since the follower would refuse a second target.
bool CarWeaponTargetFollowingSelector::IsBusy() const { return targetFollower->IsFollowingTarget(); }

void CarWeaponTargetFollowingSelector::SetCurrentTarget(const Target& target) {
  // Reset before the follower starts, so that a turn finished for the previous target doesn't
  // count for this one.
  rotatedToTarget = false;
  currentTarget = target;
  targetFollower->TrySetTargetToFollow(target);
  TargetIsSet(this, target);
}
void CarWeaponTargetFollowingSelector::ReleaseTarget() {
  currentTarget = nullptr;
  // Raises FollowTargetReleased, which leads through OnFollowTargetReleased to the next target.
  // This is why currentTarget is cleared first: afterwards it would wipe out the new one.
  targetFollower->TryReleaseTargetToFollow();
}
void CarWeaponTargetFollowingSelector::TrySetNextTarget() {
  if (!targetQueue.IsEmpty()) SetCurrentTarget(targetQueue.Dequeue());
}

void CarWeaponTargetFollowingSelector::OnRotationCompleted() {
  rotatedToTarget = true;
  SetEnabled(true);
}
void CarWeaponTargetFollowingSelector::OnFollowTargetReleased() {
  // Another listener may have given the follower a target already; then the queue is left as it
  // is.
  if (!targetFollower->IsFollowingTarget()) TrySetNextTarget();
}

}  // namespace Ortavia::Velodash
