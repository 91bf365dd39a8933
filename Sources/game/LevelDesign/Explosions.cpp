/*
 * Two components that push physics bodies. One listens to an obstacle trigger while it is enabled:
 * the start of an entry notes cars that ignore obstacles, and the end of it pushes the cars not
 * noted. The other waits for a collider with the right tag, throws its own body off and has itself
 * destroyed after a delay.
 */
#include "Sources/game/LevelDesign/Explosions.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/LevelDesign/CallLater.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ExplosionForObstacleTrigger) {
  BASE(Component);
  FIELD(obstacleTriggerSphereCollider);
  FIELD(obstacleTrigger);
  FIELD(disableGameObjectAfterTime);
  FIELD(gameObjectToDisable);
  FIELD(explosionForce);
  FIELD(upwardsModifier);
  FIELD(explosionForceMode);
}
REFLECT(ForceExplosionOnTriggerEnter) {
  BASE(Component);
  FIELD(explosionPosition);
  FIELD(explosionForce);
  FIELD(explosionRadius);
  FIELD(explosionUpwardsModifier);
  FIELD(delayBeforeDestroy);
  FIELD(objectToToggleAfterDelay);
  FIELD(toggleObjectDelay);
  FIELD(triggerTagFilter);
}

void ExplosionForObstacleTrigger::OnEnable() {
  ignoreTriggers.clear();
  listens_.To<&ExplosionForObstacleTrigger::OnEnterStart>(obstacleTrigger->TriggerEnterStart, this);
  listens_.To<&ExplosionForObstacleTrigger::OnEnterEnd>(obstacleTrigger->TriggerEnterEnd, this);
  CallLater<&ExplosionForObstacleTrigger::DisableObject>(*this, disableGameObjectAfterTime);
}
void ExplosionForObstacleTrigger::OnDisable() { listens_.Clear(); }
void ExplosionForObstacleTrigger::DisableObject() {
  if (sceneObject().ActiveSelf() && gameObjectToDisable) gameObjectToDisable->SetActive(false);
}

// The mode is read here and not in OnEnterEnd, so a car that loses it between the two events is
// still spared.
void ExplosionForObstacleTrigger::OnEnterStart(const Receiver& receiver) {
  auto car = As<CarTrigger>(receiver);
  if (car && car->IsInObstacleIgnoreMode()) ignoreTriggers.push_back(receiver);
}

void ExplosionForObstacleTrigger::OnEnterEnd(const Receiver& receiver) {
  auto car = As<CarTrigger>(receiver);
  if (!car || std::ranges::find(ignoreTriggers, receiver) != ignoreTriggers.end()) return;
  auto collider = car->Get<Collider>();
  RigidBody* body = collider ? collider->Body() : nullptr;
  if (!body) return;
  const SphereCollider& sphere = *obstacleTriggerSphereCollider;
  Vec3 scale = transform().Scale();
  // A sphere has one radius, so the largest axis of the scale counts: radius 2 under a scale of
  // (1, 3, 2) gives 6.
  float radius = sphere.Radius() * std::max({scale.x, scale.y, scale.z});
  body->AddExplosionForce(explosionForce, transform().PointToWorld(sphere.Center()), radius, upwardsModifier,
                          explosionForceMode);
}

void ForceExplosionOnTriggerEnter::OnTriggerEnter(Collider& other) {
  if (explosionIsTriggered || other.sceneObject().Tag() != triggerTagFilter) return;
  explosionIsTriggered = true;
  if (auto body = Get<RigidBody>()) {
    // A kinematic body does not answer to forces, so it is released before the push.
    body->SetKinematic(false);
    if (explosionPosition) {
      body->AddExplosionForce(explosionForce, explosionPosition->Position(), explosionRadius,
                              explosionUpwardsModifier);
    }
  }
  if (objectToToggleAfterDelay) ToggleLater();
  // From here on it no longer depends on its former parent, which may move or go during the delay.
  transform().SetParent(nullptr);
  Destroy(Ref<SceneObject>(&sceneObject()), delayBeforeDestroy);
}

// With the default values the object is switched on after 2.2 seconds, 0.8 before this one is
// destroyed.
Routine ForceExplosionOnTriggerEnter::ToggleLater() {
  co_await Delay(toggleObjectDelay);
  objectToToggleAfterDelay->SetActive(true);
}

}  // namespace Ortavia::Velodash
