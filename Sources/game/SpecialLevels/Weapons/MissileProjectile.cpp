/*
 * Flies a missile from its slot to one target, deals the damage and hands the missile back for
 * reuse. The movement component accelerates and steers in physics steps, while the projectile
 * handles launch, hit and the end of the flight. A flight ends in Explode, either on touching its
 * own target or some time after that target was destroyed. The missile can be used again when its
 * hit effects have run out; RestoreProjectile then puts it into a slot, ready for Launch.
 */
#include "Sources/game/SpecialLevels/Weapons/MissileProjectile.h"

#include <algorithm>

#include "Sources/game/SpecialLevels/Weapons/WeaponEffects.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(MissileProjectileMovement) {
  BASE(Component);
  FIELD(projectileAcceleration);
  FIELD(projectileMinSpeedToStartFollowTarget);
  FIELD(rotationSpeed);
  FIELD(additionalRotationSpeed);
  FIELD(maxProjectileSpeed);
}
REFLECT(MissileProjectile) {
  BASE(Component);
  FIELD(trailGameObject);
  FIELD(projectileMovement);
  FIELD(hitVFXParticles);
  FIELD(objectsToDisableByHit);
  FIELD(hitSound);
  FIELD(waitTimeBeforeDestroyProjectileIfTargetDied);
}

void MissileProjectileMovement::Launch(Ref<ICarWeaponTargetable> target, float startSpeed) {
  currentTarget = std::move(target);
  currentProjectileSpeed = startSpeed;
  SetEnabled(true);
}

void MissileProjectileMovement::UpdateObject(float step) {
  // Enabled but without a target, it stays where it is.
  if (!currentTarget) return;
  Transform& self = transform();
  Quat rotation = self.Rotation();
  const Vec3 way = Normalize(currentTarget->Transform().Position() - self.Position());
  // Below this speed it flies straight on. From a standstill at 30 metres a second squared, it
  // passes 15 after half a second. A dead target isn't steered to either, and the missile keeps
  // its last direction.
  if (currentTarget->IsAlive() && currentProjectileSpeed > projectileMinSpeedToStartFollowTarget &&
      way != Vec3(0)) {
    // The better it is aimed, the faster it turns: 200 + 1000 = 1200 degrees a second when it
    // points at the target, 200 when the target is abeam or behind.
    const float turn = rotationSpeed + additionalRotationSpeed * std::max(0.f, dot(way, self.Forward()));
    rotation = RotateTowards(rotation, LookRotation(way), turn * step);
  }
  currentProjectileSpeed =
      std::min(currentProjectileSpeed + projectileAcceleration * step, maxProjectileSpeed);
  self.SetPose(self.Position() + rotation * forward * (currentProjectileSpeed * step), rotation);
}

void MissileProjectile::InitByPool() {
  // Has to come before Disable, which uses it.
  if (!projectileMovement) projectileMovement = Get<MissileProjectileMovement>();
  for (const auto& part : objectsToDisableByHit) part->SetActive(false);  // it lies in no slot yet
  Disable();
  waitForSecondsBeforeCanBeUsed = LongestDuration(hitVFXParticles);
}

void MissileProjectile::RestoreProjectile(Transform& slot) {
  // A BecomeFree still waiting from the last hit would mark the missile as free while it lies in
  // its slot.
  hit_.Stop();
  for (const auto& effect : hitVFXParticles) effect->Stop();
  for (const auto& part : objectsToDisableByHit) part->SetActive(true);
  transform().SetParent(&slot);
  transform().SetLocalPosition(Vec3(0));
  transform().SetLocalRotation(noTurn);
  transform().SetLocalScale(Vec3(1));
  Disable();
  m_CanBeUsed = false;
}

void MissileProjectile::Launch(const Ref<ICarWeaponTargetable>& target, float startSpeed) {
  currentTarget = target;
  // Leaves the slot, so that it no longer moves with the car.
  transform().SetParent(nullptr);
  if (trailGameObject) trailGameObject->SetActive(true);
  isActive_ = true;
  m_CanBeUsed = false;
  projectileMovement->Launch(target, startSpeed);
  target->Destroyed().Subscribe<&MissileProjectile::OnTargetDestroyed>(this);
  // Destroyed was raised before the subscription and won't call back for that, so the handler is
  // run by hand.
  if (!target->IsAlive()) OnTargetDestroyed();  // while it was made ready
}

void MissileProjectile::OnTriggerEnter(Collider& other) {
  if (!isActive_) return;
  auto target = other.Get<ICarWeaponTargetable>();
  if (!target || target != currentTarget) return;
  // If this raises Destroyed, OnTargetDestroyed starts the delayed explosion. Explode stops it
  // again through Disable, so the missile doesn't explode twice.
  target->DealDamage(damageAmount);
  Explode();
}

void MissileProjectile::OnTargetDestroyed() {
  // The target itself is kept, so touching it during the remaining flight still sets off the
  // explosion at once.
  currentTarget->Destroyed().Unsubscribe<&MissileProjectile::OnTargetDestroyed>(this);
  targetDied_.Stop();
  targetDied_ = FlyOnAndExplode();
}
Routine MissileProjectile::FlyOnAndExplode() {
  co_await Delay(waitTimeBeforeDestroyProjectileIfTargetDied);
  Explode();
}

void MissileProjectile::Explode() {
  Restart(hitVFXParticles);
  hitSound.Play(&sceneObject());
  for (const auto& part : objectsToDisableByHit) part->SetActive(false);
  Disable();
  hit_.Stop();
  // Starts after Disable and waits for the longest hit effect, so that the pool doesn't take the
  // missile while its particles still play.
  hit_ = BecomeFree();
}
Routine MissileProjectile::BecomeFree() {
  co_await Delay(waitForSecondsBeforeCanBeUsed);
  m_CanBeUsed = true;
}

void MissileProjectile::ForgetTarget() {
  // Does nothing without a target, so Disable and OnDestroy may call it at any time. A
  // subscription left behind would call a missile that is gone or flies at something else.
  if (auto target = std::exchange(currentTarget, nullptr)) {
    target->Destroyed().Unsubscribe<&MissileProjectile::OnTargetDestroyed>(this);
  }
}
void MissileProjectile::Disable() {
  ForgetTarget();
  if (trailGameObject) trailGameObject->SetActive(false);
  isActive_ = false;
  projectileMovement->ReleaseTarget();
  projectileMovement->SetEnabled(false);
  targetDied_.Stop();
}

}  // namespace Ortavia::Velodash
