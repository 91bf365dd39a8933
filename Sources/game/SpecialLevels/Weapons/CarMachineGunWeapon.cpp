/*
 * Fires a gun whose damage lands in the same call as the shot, while pooled bullets fly to the
 * target just for show. A shot deals and records the damage, starts the cooldown, draws one bullet
 * for each barrel and then pays the ammunition. A bullet runs as a routine: it flies, plays its
 * hit effects, waits for them and makes itself free for the pool again.
 */
#include "Sources/game/SpecialLevels/Weapons/CarMachineGunWeapon.h"

#include <algorithm>

#include "Sources/game/SpecialLevels/Weapons/WeaponEffects.h"
#include "engine/host/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(MachineGunBulletEffect) {
  BASE(Component);
  FIELD(bulletMoveSpeed);
  FIELD(hitVFXParticles);
  FIELD(trailGameObject);
  FIELD(trailBulletFireGameObject);
  FIELD(hitSound);
}
REFLECT(CarMachineGunWeapon) {
  BASE(CarWeaponBase);
  FIELD(shootFVXParticles);
  FIELD(shootTweenAnimations);
  FIELD(cooldownTime);
  FIELD(damageAmount);
  FIELD(machineGunBulletEffectPrefab);
  FIELD(buttelSpawnPoints);
  FIELD(ammunitionConsumptionPerShot);
}

void MachineGunBulletEffect::InitByPool() {
  waitParticlesDuration = LongestDuration(hitVFXParticles);
  sceneObject().SetActive(false);
}

void MachineGunBulletEffect::DrawShoot(Vec3 from, Vec3 to) {
  sceneObject().SetActive(true);
  m_CanBeUsed = false;
  // Ends an earlier flight, which would otherwise go on moving this bullet and switch it off in
  // the middle of the new one.
  flight_.Stop();
  if (trailGameObject) trailGameObject->SetActive(true);
  flight_ = Fly(from, to);
}

Routine MachineGunBulletEffect::Fly(Vec3 from, Vec3 to) {
  const float distance = Length(to - from);
  const Quat rotation = LookRotation(to - from);
  // At 100 metres a second and a step of 0.02 s the bullet gains 2 m a frame, so over 5 m it is
  // drawn at 0, 2 and 4 m and then hits. With no distance it hits at once.
  for (float travelled = 0; travelled < distance;) {
    transform().SetPose(Lerp(from, to, travelled / distance), rotation);
    travelled += bulletMoveSpeed * Time::Step();
    co_await NextFrame();
  }
  Restart(hitVFXParticles);
  hitSound.Play(&sceneObject());
  if (trailBulletFireGameObject) trailBulletFireGameObject->SetActive(false);
  co_await Delay(waitParticlesDuration);
  // Switched on again before the bullet is put away, so that the next shot starts with it showing.
  if (trailBulletFireGameObject) trailBulletFireGameObject->SetActive(true);
  if (trailGameObject) trailGameObject->SetActive(false);
  // Free only after the hit particles have had their time; earlier reuse would cut them short.
  m_CanBeUsed = true;
  sceneObject().SetActive(false);
}

void CarMachineGunWeapon::OnCreate() {
  constexpr int bullets = 8;
  bulletsPoolHolder = SceneObject::Make("MachineGunBulletEffectsPool");
  bulletEffectsPool = New<ObjectPoolMono<MachineGunBulletEffect>>(machineGunBulletEffectPrefab,
                                                                  &bulletsPoolHolder->transform(), bullets);
  CarWeaponBase::OnCreate();
}
void CarMachineGunWeapon::OnDestroy() {
  // The holder is given no parent here, so it has to be destroyed along with the weapon.
  Destroy(bulletsPoolHolder);
  bulletEffectsPool->Clear();
  CarWeaponBase::OnDestroy();
}

// The end itself still counts as cooldown: after a shot at 5.0 with 0.1 s, the next can come just
// after 5.1.
bool CarMachineGunWeapon::IsOnCooldown() const { return Time::Game() <= cooldownEndTime; }

void CarMachineGunWeapon::ShootAtTarget(const Ref<ICarWeaponTargetable>& target) {
  // One round is enough even if a shot costs more; spending stops at 0.
  if (CurrentAmmunitionAmount() < 1) return;
  shootSound.Play(&sceneObject());
  // Dealt once a shot, however many barrels draw a bullet.
  target->DealDamage(damageAmount);
  Restart(shootFVXParticles);
  for (const auto& animation : shootTweenAnimations) animation->Play("Shoot");
  cooldownEndTime = Time::Game() + cooldownTime;
  CountDamage(target, damageAmount);
  for (const auto& barrel : buttelSpawnPoints) {
    const Vec3 muzzle = barrel->Position();
    // Each bullet aims at the point of the collider nearest to its own muzzle, so the paths from
    // several barrels can differ.
    bulletEffectsPool->GetObjectFromPool()->DrawShoot(muzzle, target->Collider()->ClosestPoint(muzzle));
  }
  SpendAmmunition(ammunitionConsumptionPerShot);
}

}  // namespace Ortavia::Velodash
