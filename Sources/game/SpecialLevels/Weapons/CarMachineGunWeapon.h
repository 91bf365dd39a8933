// Hits at once; its bullets are only seen.
#pragma once

#include "Sources/Common/Pools/ObjectPool.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponBase.h"

namespace engine {
class Animator;
class ParticleSystem;
}  // namespace engine

namespace Ortavia::Velodash {

// A bullet that is only drawn. It is lent out by the pool, and its own routine gives it back by
// setting m_CanBeUsed.
class MachineGunBulletEffect final : public engine::Component, public IPoolObject {
 public:
  float bulletMoveSpeed = 100;  // metres a second
  std::vector<engine::Ref<engine::ParticleSystem>> hitVFXParticles;
  // Either may be unset. The first shows from the shot until the bullet is put away; the second is
  // hidden while the hit particles play.
  engine::Ref<engine::SceneObject> trailGameObject, trailBulletFireGameObject;
  Sound::SoundItemID hitSound;

  void DrawShoot(engine::Vec3 fromPosition, engine::Vec3 toPosition);
  void InitByPool() override;
  bool CanBeUsed() const override { return m_CanBeUsed; }

 private:
  engine::Routine Fly(engine::Vec3 from, engine::Vec3 to);
  // Kept so that a new shot can stop the flight before it.
  engine::Routine flight_;
  // Worked out once in InitByPool from the longest of hitVFXParticles, and waited for after each
  // hit.
  float waitParticlesDuration = 0;
  // False from DrawShoot until the hit effects are over.
  bool m_CanBeUsed = true;
  REFLECTED(MachineGunBulletEffect);
};

class CarMachineGunWeapon final : public CarWeaponBase {
 public:
  std::vector<engine::Ref<engine::ParticleSystem>> shootFVXParticles;
  std::vector<engine::Ref<engine::Animator>> shootTweenAnimations;  // their state "Shoot"
  float cooldownTime = 0.1f;                                        // seconds
  // For a whole shot, not for each barrel: with two spawn points it is still 30.
  float damageAmount = 30;
  engine::Ref<engine::SceneObject> machineGunBulletEffectPrefab;
  std::vector<engine::Ref<engine::Transform>> buttelSpawnPoints;  // a bullet leaves each
  // Taken after the shot. With 1 round left and a cost of 3, the shot is fired and 0 remain.
  int ammunitionConsumptionPerShot = 1;

  bool IsOnCooldown() const override;
  void ShootAtTarget(const engine::Ref<ICarWeaponTargetable>& target) override;

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  engine::Ref<ObjectPoolMono<MachineGunBulletEffect>> bulletEffectsPool;
  // Parent of the pooled bullets, apart from the weapon, so they don't move along with the car.
  engine::Ref<engine::SceneObject> bulletsPoolHolder;
  // In game time. Game time has to pass it before the weapon is ready again.
  double cooldownEndTime = 0;
  REFLECTED(CarMachineGunWeapon);
};

}  // namespace Ortavia::Velodash
