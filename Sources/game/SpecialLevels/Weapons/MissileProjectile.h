// Flies to one target and to no other.
#pragma once

#include "Sources/Common/Pools/IPoolObject.h"
#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponTarget.h"

namespace engine {
class ParticleSystem;
}

namespace Ortavia::Velodash {

/// Moves while it is enabled, in physics steps. Speeds are metres a second, turns degrees a second.
class MissileProjectileMovement final : public LayerComponent {
 public:
  float projectileAcceleration = 30;
  float projectileMinSpeedToStartFollowTarget = 15;
  float rotationSpeed = 200, additionalRotationSpeed = 1000;  // the second by how well it is aimed already
  float maxProjectileSpeed = 150;

  void Launch(engine::Ref<ICarWeaponTargetable> target, float projectileStartSpeed);
  void ReleaseTarget() { currentTarget = nullptr; }
  void UpdateObject(float deltaTime) override;

 protected:
  void OnEnable() override { JoinLayer(EUpdateLayer::Physics); }

 private:
  float currentProjectileSpeed = 0;
  engine::Ref<ICarWeaponTargetable> currentTarget;
  REFLECTED(MissileProjectileMovement);
};

class MissileProjectile final : public engine::Component, public IPoolObject {
 public:
  engine::Ref<engine::SceneObject> trailGameObject;
  engine::Ref<MissileProjectileMovement> projectileMovement;  // unset: its own
  std::vector<engine::Ref<engine::ParticleSystem>> hitVFXParticles;
  std::vector<engine::Ref<engine::SceneObject>> objectsToDisableByHit;
  Sound::SoundItemID hitSound;
  float waitTimeBeforeDestroyProjectileIfTargetDied = 1.5f;  // seconds

  /// Lies in its slot from now on.
  void RestoreProjectile(engine::Transform& slot);
  void Launch(const engine::Ref<ICarWeaponTargetable>& target, float projectileStartSpeed);
  void SetDamage(float amount) { damageAmount = amount; }
  bool IsActive() const { return isActive_; }  // it flies and can hit

  void InitByPool() override;
  bool CanBeUsed() const override { return m_CanBeUsed; }

 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroy() override { ForgetTarget(); }

 private:
  void Disable();
  void ForgetTarget();
  void OnTargetDestroyed();
  void Explode();
  engine::Routine FlyOnAndExplode();
  engine::Routine BecomeFree();

  engine::Ref<ICarWeaponTargetable> currentTarget;
  engine::Routine hit_, targetDied_;
  float waitForSecondsBeforeCanBeUsed = 0, damageAmount = 0;
  bool isActive_ = false, m_CanBeUsed = true;
  REFLECTED(MissileProjectile);
};

}  // namespace Ortavia::Velodash
