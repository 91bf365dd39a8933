// What a car pushes zombies with, so that they never push the car.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"

namespace engine {
class RigidBody;
}

namespace Ortavia::Velodash {

class CarActor;

/// Stands on a car or below it. The collider is an object of its own that follows the car's body.
class CarToZombieColliderTransformSync final : public LayerComponent {
 public:
  engine::Ref<engine::SceneObject> collisionObjectPrefab;
  void UpdateObject(float deltaTime) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void DestroyCollider();
  engine::Ref<CarActor> carActor;
  engine::Ref<engine::SceneObject> carToZombieCollisionObject;
  engine::Ref<engine::RigidBody> carToZombieRigidbody;
  REFLECTED(CarToZombieColliderTransformSync);
};

}  // namespace Ortavia::Velodash
