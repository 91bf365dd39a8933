// Things that push others away.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Subscriptions.h"
#include "engine/physics/RigidBody.h"

namespace engine {
class SphereCollider;
}

namespace Ortavia::Velodash {

class IObstacleTriggerEventReceiver;
class ObstacleTrigger;

/// Pushes cars that set off an obstacle's trigger, but none that breaks through obstacles just then.
class ExplosionForObstacleTrigger final : public engine::Component {
 public:
  engine::Ref<engine::SphereCollider> obstacleTriggerSphereCollider;
  engine::Ref<ObstacleTrigger> obstacleTrigger;
  float disableGameObjectAfterTime = 1;  // seconds
  engine::Ref<engine::SceneObject> gameObjectToDisable;
  float explosionForce = 1000, upwardsModifier = 10;
  engine::ForceMode explosionForceMode = engine::ForceMode::Acceleration;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  using Receiver = engine::Ref<IObstacleTriggerEventReceiver>;
  void OnEnterStart(const Receiver& receiver);
  void OnEnterEnd(const Receiver& receiver);
  void DisableObject();
  std::vector<Receiver> ignoreTriggers;  // until it is enabled again
  engine::Subscriptions listens_;
  REFLECTED(ExplosionForObstacleTrigger);
};

/// Flies off when it is hit, once.
class ForceExplosionOnTriggerEnter final : public engine::Component {
 public:
  engine::Ref<engine::Transform> explosionPosition;
  float explosionForce = 500, explosionRadius = 500, explosionUpwardsModifier = 65;
  float delayBeforeDestroy = 3;  // seconds
  engine::Ref<engine::SceneObject> objectToToggleAfterDelay;
  float toggleObjectDelay = 2.2f;
  std::string triggerTagFilter = "Rocket";

 protected:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine ToggleLater();
  bool explosionIsTriggered = false;
  REFLECTED(ForceExplosionOnTriggerEnter);
};

}  // namespace Ortavia::Velodash
