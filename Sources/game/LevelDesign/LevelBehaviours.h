// Small things that tracks do by themselves, from when they are there. Delays stand still with the game.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
}

namespace Ortavia::Velodash {

/// Flies off, free of whatever it belonged to.
class AddImpulseNullParentOnStart final : public engine::Component {
 public:
  engine::Vec3 impulseDirection{0, -1, 0};
  float impulseAmount = 25;  // metres a second

 protected:
  void OnStart() override;
  REFLECTED(AddImpulseNullParentOnStart);
};

class NullParentOnStart final : public engine::Component {
 protected:
  void OnStart() override;
  REFLECTED(NullParentOnStart);
};

class DelayDestroyOnStart final : public engine::Component {
 public:
  float destroyDelayTime = 25;                     // seconds
  engine::Ref<engine::SceneObject> destroyObject;  // unset: its own

 protected:
  void OnStart() override;
  REFLECTED(DelayDestroyOnStart);
};

class LevelObjectDelayedDisabler final : public engine::Component {
 public:
  float disableDelay = 0;  // seconds

 protected:
  void OnCreate() override;

 private:
  void Disable();
  REFLECTED(LevelObjectDelayedDisabler);
};

class PlayAnimationOnStart final : public engine::Component {
 public:
  std::string animationClipName;  // a state
  engine::Ref<engine::Animator> animator;

 protected:
  void OnStart() override;
  REFLECTED(PlayAnimationOnStart);
};

/// Warns, and then goes off.
class ExplosiveMineObstacleAnimation final : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> alarmParticleObject, explosionParticleObject, mineToDisableObject,
      obstacleTriggerObject;
  float enableObstacleTriggerAndExplosionEffectDelay = 0.4f;  // seconds

 protected:
  void OnStart() override;

 private:
  void Explode();
  REFLECTED(ExplosiveMineObstacleAnimation);
};

class ObjectsSpawnerWithSpawnRate final : public engine::Component {
 public:
  engine::Ref<engine::Transform> spawnPoint;
  engine::Ref<engine::SceneObject> objectPrefab;
  float spawnRate = 1;  // seconds between two

 protected:
  void OnStart() override;

 private:
  engine::Routine Spawn();
  REFLECTED(ObjectsSpawnerWithSpawnRate);
};

/// Tells others of its object's contacts.
class CollisionMessageBroker final : public engine::Component {
 public:
  engine::Event<const engine::Contact&> onCollisionEnter, onCollisionExit, onCollisionStay;

 protected:
  void OnContactEnter(const engine::Contact& contact) override { onCollisionEnter(contact); }
  void OnContactExit(const engine::Contact& contact) override { onCollisionExit(contact); }
  void OnContactStay(const engine::Contact& contact) override { onCollisionStay(contact); }
  REFLECTED(CollisionMessageBroker);
};

/// What touches another thing before the delay is over stays.
class DestroyGameObjectByCollide final : public engine::Component {
 public:
  std::string collideWithCollidersTagName;
  float destroyDelay = 1;                                          // seconds
  bool destroySelfOnly = true;                                     // else all that it has touched
  std::vector<engine::Ref<engine::SceneObject>> objectsToDestroy;  // these, too, unless itself only

 protected:
  void OnContactEnter(const engine::Contact& contact) override;

 private:
  void DestroyObjects();
  bool collided = false;
  REFLECTED(DestroyGameObjectByCollide);
};

/// Changes the track with each lap that the player has done.
class ObjectsTogglerByLapNumber final : public engine::Component {
 public:
  struct LapData {
    engine::Ref<engine::SceneObject> objectToEnable, objectToDisable;
    REFLECTED(LapData);
  };
  std::vector<LapData> lapDatas;  // of the first lap, the second, ...

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnLapCompleted(int lapNumber);
  engine::Subscriptions listens_;
  REFLECTED(ObjectsTogglerByLapNumber);
};

}  // namespace Ortavia::Velodash
