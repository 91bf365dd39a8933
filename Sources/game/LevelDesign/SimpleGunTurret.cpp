/*
 * Turrets that follow a point and fire pooled bullets at it. A turret turns its head on the
 * gameplay layer and runs a shooting routine while the point is in range; each shot takes a bullet
 * from the shared pool. The bullet's two parts then join the physics layer, one to move it and one
 * to notice the hit. A hit plays the effect, hides the bullet and makes it usable again. The pool
 * counts its turrets and is torn down with the last.
 */
#include "Sources/game/LevelDesign/SimpleGunTurret.h"

#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/Obstacle.h"
#include "engine/animation/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(SimpleGunBullet) {
  BASE(Component);
  FIELD(bulletMovementSpeed);
  FIELD(exposionVFXName);
  FIELD(bulletObstacleComponent);
  FIELD(explosionVFXScale);
}
REFLECT(SimpleGunTargetShooting) {
  BASE(Component);
  FIELD(targetPoint);
  FIELD(spawnBulletPoint);
  FIELD(holderPoint);
  FIELD(shootingRate);
  FIELD(distanceToStartShoot);
  FIELD(shootParticleVFX);
  FIELD(shootTweenAnimation);
  FIELD(shootSound);
  FIELD(bulletPrefab);
}

// ---- A bullet: it moves first and is tested then, in the order in which its parts join the layer ----

void SimpleGunBulletPart::SetTarget(Ref<Transform> target) {
  targetPoint = std::move(target);
  IRegisterableExtensions::AddToUpdate(this, EUpdateLayer::Physics);
}
void SimpleGunBulletPart::ClearTarget() {
  IRegisterableExtensions::RemoveFromUpdate(this, EUpdateLayer::Physics);
  targetPoint = nullptr;
}

// The bullet is placed before it joins the layer, so its first step starts from the muzzle and not
// from where the last flight ended.
void SimpleGunBulletMovement::SetTarget(Vec3 startPosition, Ref<Transform> target) {
  bulletTransform->SetPosition(startPosition);
  SimpleGunBulletPart::SetTarget(std::move(target));
}
void SimpleGunBulletMovement::UpdateObject(float step) {
  if (!targetPoint) return;
  const Vec3 from = bulletTransform->Position(), to = targetPoint->Position();
  // Two equal points give no direction to look in, so the bullet then keeps its rotation.
  const Quat rotation = Same(from, to) ? bulletTransform->Rotation() : LookRotation(to - from);
  // The step ends at the target at the latest: at 155 metres a second and 0.02 seconds it is up to
  // 3.1 metres, and a target 2 metres away is reached exactly.
  bulletTransform->SetPose(MoveTowards(from, to, bulletMoveSpeed * step), rotation);
}

SimpleGunBulletHit::SimpleGunBulletHit(Ref<Transform> bullet, std::string explosionVFXName,
                                       Vec3 explosionVFXScale, Ref<Obstacle> bulletObstacle)
    : SimpleGunBulletPart(std::move(bullet)),
      explosionVFXName(std::move(explosionVFXName)),
      explosionVFXScale(explosionVFXScale),
      bulletObstacleComponent(std::move(bulletObstacle)) {
  // The obstacle now refers to this object, so Dispose has to run before it goes.
  bulletObstacleComponent->Interacted.Subscribe<&SimpleGunBulletHit::Hit>(this);
}
void SimpleGunBulletHit::Dispose() {
  ClearTarget();
  if (bulletObstacleComponent)
    bulletObstacleComponent->Interacted.Unsubscribe<&SimpleGunBulletHit::Hit>(this);
}
void SimpleGunBulletHit::UpdateObject(float) {
  constexpr float near = 0.01f;  // squared metres
  if (!targetPoint) return;
  const Vec3 way = targetPoint->Position() - bulletTransform->Position();
  // Compares squares and saves the root: 0.01 stands for 0.1 metres. A gap of 0.05 gives 0.0025
  // and hits, one of 0.2 gives 0.04 and does not.
  if (dot(way, way) < near) Hit();
}
// Reached on arrival and also through the obstacle's event. The effect takes the bullet's position
// before HitEvent lets the bullet be used anew.
void SimpleGunBulletHit::Hit() {
  The::VFXManager()
      ->PlayEffect(explosionVFXName, bulletTransform->Position(), noTurn, explosionVFXScale)
      .Forget();
  HitEvent();
}

// The parts copy speed, effect name and scale here, so changing these fields later does not reach
// a bullet already made.
void SimpleGunBullet::OnCreate() {
  simpleGunBulletMovement = New<SimpleGunBulletMovement>(&transform(), bulletMovementSpeed);
  simpleGunBulletHit =
      New<SimpleGunBulletHit>(&transform(), exposionVFXName, explosionVFXScale, bulletObstacleComponent);
  listens_.To<&SimpleGunBullet::OnHit>(simpleGunBulletHit->HitEvent, this);
}
void SimpleGunBullet::OnDestroy() {
  listens_.Clear();
  simpleGunBulletMovement->ClearTarget();
  simpleGunBulletHit->Dispose();
}
// The bullet counts as taken from the first line until OnHit. Activation has to come before the
// targets are set, because the parts do not exist before OnCreate has run.
void SimpleGunBullet::Shoot(Vec3 startPosition, const Ref<Transform>& targetPoint) {
  m_CanBeUsed = false;
  sceneObject().SetActive(true);  // the first time it makes its parts
  simpleGunBulletMovement->SetTarget(startPosition, targetPoint);
  simpleGunBulletHit->SetTarget(targetPoint);
  bulletObstacleComponent->sceneObject().SetActive(true);
}
void SimpleGunBullet::OnHit() {
  sceneObject().SetActive(false);
  simpleGunBulletMovement->ClearTarget();
  simpleGunBulletHit->ClearTarget();
  // Comes last, when both parts have left the layer and dropped their target, so that the next
  // shot starts afresh.
  m_CanBeUsed = true;
}

void SimpleGunBulletPool::InitializeObjectPool(const Ref<SceneObject>& bulletPrefab) {
  constexpr int bullets = 5;
  // Counted even when the pool exists, since each turret later calls DestroyPool once. The first
  // turret's prefab fills the pool; those of later ones are not used.
  ++usageCount;
  if (bulletsPool) return;
  bulletsPoolHolderObject = SceneObject::Make("BulletsPool");
  bulletsPool =
      New<ObjectPoolMono<SimpleGunBullet>>(bulletPrefab, &bulletsPoolHolderObject->transform(), bullets);
}
void SimpleGunBulletPool::DestroyPool() {
  // With three turrets the count goes 2, 1, 0, and just the third call gets past this line.
  if (--usageCount > 0 || !bulletsPool) return;
  bulletsPool->Clear();
  Destroy(bulletsPoolHolderObject);
  bulletsPool = nullptr;
  bulletsPoolHolderObject = nullptr;
  usageCount = 0;
}
void SimpleGunBulletPool::Dispose() {
  // Forces the teardown whatever turrets remain: DestroyPool takes the count to -1, which passes
  // its test, and sets it back to 0 after clearing the pool.
  usageCount = 0;
  DestroyPool();
  Singleton::Dispose();
}

// ---- The turret ----

void SimpleGunTargetShooting::OnCreate() {
  SimpleGunBulletPool::Instance()->InitializeObjectPool(bulletPrefab);
}
void SimpleGunTargetShooting::OnEnable() { JoinLayer(EUpdateLayer::Gameplay); }
void SimpleGunTargetShooting::OnDisable() {
  StopShooting();
  LayerComponent::OnDisable();
}
void SimpleGunTargetShooting::OnDestroy() { SimpleGunBulletPool::Instance()->DestroyPool(); }

// The head follows the point at any distance. A point at exactly the limit is still fired at. The
// exchange starts the routine just on the way into range: at 150 metres it is stopped, at 140 it
// starts, at 130 it simply goes on.
void SimpleGunTargetShooting::UpdateObject(float) {
  const Vec3 way = targetPoint->Position() - holderPoint->Position();
  holderPoint->SetRotation(LookRotation(way));
  if (Length(way) > distanceToStartShoot) {
    StopShooting();
  } else if (!std::exchange(isShooting, true)) {
    shootingCoroutine = Shooting();
  }
}
void SimpleGunTargetShooting::StopShooting() {
  if (std::exchange(isShooting, false)) shootingCoroutine.Stop();
}

Routine SimpleGunTargetShooting::Shooting() {
  while (true) {
    if (shootTweenAnimation) shootTweenAnimation->Play("Shoot");
    if (shootParticleVFX) shootParticleVFX->Play();
    shootSound.Play(&sceneObject());
    SimpleGunBulletPool::Instance()->GetSimpleGunBullet()->Shoot(spawnBulletPoint->Position(), targetPoint);
    co_await Delay(shootingRate);
  }
}

}  // namespace Ortavia::Velodash
