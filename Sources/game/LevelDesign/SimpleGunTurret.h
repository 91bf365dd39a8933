// Turrets beside the track, and what they shoot.
#pragma once

#include "Sources/Common/Pools/ObjectPool.h"
#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Animator;
class ParticleSystem;
}  // namespace engine

namespace Ortavia::Velodash {

class Obstacle;

/// On the layer of physics while it has a target.
class SimpleGunBulletPart : public engine::Object, public IRegisterableUpdatable {
 public:
  void SetTarget(engine::Ref<engine::Transform> target);
  void ClearTarget();

  bool CanBeRemovedFromUpdate() override { return false; }
  bool IsRegistered() const override { return isRegistered_; }
  void SetIsRegistered(bool registered) override { isRegistered_ = registered; }

 protected:
  explicit SimpleGunBulletPart(engine::Ref<engine::Transform> bullet) : bulletTransform(std::move(bullet)) {}
  const engine::Ref<engine::Transform> bulletTransform;
  engine::Ref<engine::Transform> targetPoint;

 private:
  bool isRegistered_ = false;
};

/// Brings a bullet to its target, wherever that is by then.
class SimpleGunBulletMovement final : public SimpleGunBulletPart {
 public:
  SimpleGunBulletMovement(engine::Ref<engine::Transform> bullet, float bulletMoveSpeed)
      : SimpleGunBulletPart(std::move(bullet)), bulletMoveSpeed(bulletMoveSpeed) {}
  void SetTarget(engine::Vec3 startPosition, engine::Ref<engine::Transform> target);
  void UpdateObject(float deltaTime) override;

 private:
  const float bulletMoveSpeed;
};

/// Knows when it is there, or has met a car.
class SimpleGunBulletHit final : public SimpleGunBulletPart {
 public:
  engine::Event<> HitEvent;

  SimpleGunBulletHit(engine::Ref<engine::Transform> bullet, std::string explosionVFXName,
                     engine::Vec3 explosionVFXScale, engine::Ref<Obstacle> bulletObstacle);
  void Dispose();
  void Hit();
  void UpdateObject(float deltaTime) override;

 private:
  const std::string explosionVFXName;
  const engine::Vec3 explosionVFXScale;
  const engine::Ref<Obstacle> bulletObstacleComponent;
};

class SimpleGunBullet final : public engine::Component, public IPoolObject {
 public:
  float bulletMovementSpeed = 155;  // metres a second
  std::string exposionVFXName = "ExplosionVFX";
  engine::Ref<Obstacle> bulletObstacleComponent;  // what cars run into
  engine::Vec3 explosionVFXScale{0};

  void Shoot(engine::Vec3 startPosition, const engine::Ref<engine::Transform>& targetPoint);
  bool CanBeUsed() const override { return m_CanBeUsed; }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OnHit();
  engine::Ref<SimpleGunBulletMovement> simpleGunBulletMovement;
  engine::Ref<SimpleGunBulletHit> simpleGunBulletHit;
  bool m_CanBeUsed = true;
  engine::Subscriptions listens_;
  REFLECTED(SimpleGunBullet);
};

/// All turrets of a level share it; it goes with the last of them.
class SimpleGunBulletPool final : public Singleton<SimpleGunBulletPool> {
 public:
  void InitializeObjectPool(const engine::Ref<engine::SceneObject>& bulletPrefab);
  engine::Ref<SimpleGunBullet> GetSimpleGunBullet() { return bulletsPool->GetObjectFromPool(); }
  void DestroyPool();
  void Dispose() override;

 private:
  engine::Ref<ObjectPoolMono<SimpleGunBullet>> bulletsPool;
  engine::Ref<engine::SceneObject> bulletsPoolHolderObject;
  int usageCount = 0;
};

/// Its head turns to a point, at which it fires while that is near.
class SimpleGunTargetShooting final : public LayerComponent {
 public:
  engine::Ref<engine::Transform> targetPoint, spawnBulletPoint, holderPoint;
  float shootingRate = 0.3f;         // seconds between two shots
  float distanceToStartShoot = 140;  // metres
  engine::Ref<engine::ParticleSystem> shootParticleVFX;
  engine::Ref<engine::Animator> shootTweenAnimation;  // its state "Shoot"; may be unset
  Sound::SoundItemID shootSound;
  engine::Ref<engine::SceneObject> bulletPrefab;

  void UpdateObject(float deltaTime) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  engine::Routine Shooting();
  void StopShooting();
  engine::Routine shootingCoroutine;
  bool isShooting = false;
  REFLECTED(SimpleGunTargetShooting);
};

}  // namespace Ortavia::Velodash
