/*
 * Small components with which track objects move, vanish, spawn or change by themselves. Some act
 * as soon as they start, some through CallLater, which holds its component weakly and so does
 * nothing once that is gone. Others wait for an event: a contact with a tagged object, or a lap
 * completed by the player.
 */
#include "Sources/game/LevelDesign/LevelBehaviours.h"

#include <algorithm>

#include "Sources/game/LevelDesign/CallLater.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Contact.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(AddImpulseNullParentOnStart) {
  BASE(Component);
  FIELD(impulseDirection);
  FIELD(impulseAmount);
}
REFLECT(NullParentOnStart) { BASE(Component); }
REFLECT(DelayDestroyOnStart) {
  BASE(Component);
  FIELD(destroyDelayTime);
  FIELD(destroyObject);
}
REFLECT(LevelObjectDelayedDisabler) {
  BASE(Component);
  FIELD(disableDelay);
}
REFLECT(PlayAnimationOnStart) {
  BASE(Component);
  FIELD(animationClipName);
  FIELD(animator);
}
REFLECT(ExplosiveMineObstacleAnimation) {
  BASE(Component);
  FIELD(alarmParticleObject);
  FIELD(explosionParticleObject);
  FIELD(mineToDisableObject);
  FIELD(obstacleTriggerObject);
  FIELD(enableObstacleTriggerAndExplosionEffectDelay);
}
REFLECT(ObjectsSpawnerWithSpawnRate) {
  BASE(Component);
  FIELD(spawnPoint);
  FIELD(objectPrefab);
  FIELD(spawnRate);
}
REFLECT(CollisionMessageBroker) { BASE(Component); }
REFLECT(DestroyGameObjectByCollide) {
  BASE(Component);
  FIELD(collideWithCollidersTagName);
  FIELD(destroyDelay);
  FIELD(destroySelfOnly);
  FIELD(objectsToDestroy);
}
REFLECT(ObjectsTogglerByLapNumber::LapData) {
  FIELD(objectToEnable);
  FIELD(objectToDisable);
}
REFLECT(ObjectsTogglerByLapNumber) {
  BASE(Component);
  FIELD(lapDatas);
}

// Sets the velocity outright, so mass plays no part: the default direction (0, -1, 0) times 25 is
// 25 metres a second downwards. The object needs a RigidBody.
void AddImpulseNullParentOnStart::OnStart() {
  transform().SetParent(nullptr);
  Get<RigidBody>()->SetVelocity(impulseDirection * impulseAmount);
}

void NullParentOnStart::OnStart() { transform().SetParent(nullptr); }

void DelayDestroyOnStart::OnStart() {
  Destroy(destroyObject ? destroyObject : Ref<SceneObject>(&sceneObject()), destroyDelayTime);
}

void LevelObjectDelayedDisabler::OnCreate() {
  CallLater<&LevelObjectDelayedDisabler::Disable>(*this, disableDelay);
}
void LevelObjectDelayedDisabler::Disable() { sceneObject().SetActive(false); }

void PlayAnimationOnStart::OnStart() { animator->Play(animationClipName); }

void ExplosiveMineObstacleAnimation::OnStart() {
  alarmParticleObject->SetActive(true);
  CallLater<&ExplosiveMineObstacleAnimation::Explode>(*this, enableObstacleTriggerAndExplosionEffectDelay);
}
// Swaps the mine for its explosion in one go, by default 0.4 seconds after the alarm. The objects
// must be set, as they are used without a check.
void ExplosiveMineObstacleAnimation::Explode() {
  obstacleTriggerObject->SetActive(true);
  mineToDisableObject->SetActive(false);
  explosionParticleObject->SetActive(true);
}

void ObjectsSpawnerWithSpawnRate::OnStart() { Spawn(); }
Routine ObjectsSpawnerWithSpawnRate::Spawn() {
  while (true) {
    Instantiate(objectPrefab, &*spawnPoint);
    co_await Delay(spawnRate);
  }
}

void DestroyGameObjectByCollide::OnContactEnter(const Contact& contact) {
  // Holds the result of the latest contact alone. With a delay of 1 second, a matching contact at
  // 0 and another tag at 0.5 leave it false, so the call due at 1 destroys nothing.
  collided = contact.object.Tag() == collideWithCollidersTagName;
  if (!collided) return;
  Ref<SceneObject> other(&contact.object);
  // Contacts can repeat before the delay is over, so an object already listed is not added again.
  if (!destroySelfOnly && std::ranges::find(objectsToDestroy, other) == objectsToDestroy.end()) {
    objectsToDestroy.push_back(other);
  }
  CallLater<&DestroyGameObjectByCollide::DestroyObjects>(*this, destroyDelay);
}
void DestroyGameObjectByCollide::DestroyObjects() {
  if (!collided) return;
  if (destroySelfOnly) return DestroyNow(Ref<SceneObject>(&sceneObject()));
  // The list is emptied before anything is destroyed. A further call from a later contact then
  // finds no old entries, and the loop runs over a list that nobody else can change.
  for (const auto& object : std::exchange(objectsToDestroy, {})) {
    if (object) DestroyNow(object);
  }
}

void ObjectsTogglerByLapNumber::OnEnable() {
  listens_.To<&ObjectsTogglerByLapNumber::OnLapCompleted>(The::RaceEvents()->LapCompletedByPlayer, this);
}
void ObjectsTogglerByLapNumber::OnDisable() { listens_.Clear(); }
void ObjectsTogglerByLapNumber::OnLapCompleted(int lapNumber) {
  // Laps count from 1 and the entries from 0, so lap 1 uses entry 0. With three entries, lap 4
  // changes nothing.
  if (lapNumber < 1 || lapNumber > int(lapDatas.size())) return;
  const LapData& lap = lapDatas[size_t(lapNumber - 1)];
  if (lap.objectToEnable) lap.objectToEnable->SetActive(true);
  if (lap.objectToDisable) lap.objectToDisable->SetActive(false);
}

}  // namespace Ortavia::Velodash
