// Carries a few missiles in slots.
#pragma once

#include "Sources/Common/Pools/ObjectPool.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponBase.h"
#include "Sources/game/SpecialLevels/Weapons/MissileProjectile.h"

namespace engine {
class Animator;
}

namespace Ortavia::Velodash {

class CarRocketLauncherWeapon final : public CarWeaponBase {
 public:
  engine::Ref<engine::SceneObject> missileBoxProjectile;                        // a template
  std::vector<engine::Ref<engine::Transform>> missileBoxProjectileSpawnPoints;  // a slot each
  std::vector<engine::Ref<engine::ParticleSystem>> launchVFXParticles;
  engine::Ref<engine::Animator> launchTweenAnimation;  // its state "Shoot"; may be unset
  float launchProjectilesDelay = 0.3f;                 // seconds
  float cooldownTime = 1;                              // from the launch on
  float damageAmount = 50;

  bool IsOnCooldown() const override;
  /// No missile is wasted on what less would destroy.
  bool IsTargetCanBeStillAlive(const engine::Ref<ICarWeaponTargetable>& target) override;
  void ShootAtTarget(const engine::Ref<ICarWeaponTargetable>& target) override;

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  bool AddAmmunition(int amount) override;

 private:
  int CurrentProjectileUseIndex() const { return CurrentAmmunitionAmount() - 1; }
  void Load(int slot);
  void Launch(const engine::Ref<MissileProjectile>& missile, const engine::Ref<ICarWeaponTargetable>& target);

  std::vector<engine::Ref<MissileProjectile>> missileBoxProjectiles;  // by slot; unset: empty
  engine::Ref<ObjectPoolMono<MissileProjectile>> missileBoxProjectilesPool;
  double cooldownEndTime = 0;
  REFLECTED(CarRocketLauncherWeapon);
};

}  // namespace Ortavia::Velodash
