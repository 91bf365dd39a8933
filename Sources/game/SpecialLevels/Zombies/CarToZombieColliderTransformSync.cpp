/*
 * Keeps a separate collision object at the pose of the car's rigid body, made from a prefab while
 * the component is enabled. OnEnable creates it and copies the car's mass and damping, each late
 * physics step moves it after the car, and OnDisable destroys it.
 */
#include "Sources/game/SpecialLevels/Zombies/CarToZombieColliderTransformSync.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "engine/core/Log.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarToZombieColliderTransformSync) {
  BASE(Component);
  FIELD(collisionObjectPrefab);
}

void CarToZombieColliderTransformSync::OnEnable() {
  carActor = GetInParents<CarActor>(true);
  // Leaves before JoinLayer, so that UpdateObject doesn't run without a car.
  if (!carActor) return LogError("Can't find 'CarActor' component!");
  // Enabled twice in a row, it would otherwise leave the older object behind.
  DestroyCollider();
  const RigidBody& car = *carActor->Rigidbody();
  carToZombieCollisionObject = Instantiate(collisionObjectPrefab);
  // Placed on the car at once, so that the first step doesn't drag it there from the prefab's own
  // position.
  carToZombieCollisionObject->transform().SetPose(car.Position(), car.Rotation());
  carToZombieRigidbody = carToZombieCollisionObject->Get<RigidBody>();
  // Kinematic, so forces and hits don't push it away from the car.
  carToZombieRigidbody->SetKinematic(true);
  carToZombieRigidbody->SetContinuous(true);
  carToZombieRigidbody->SetMass(car.Mass());
  carToZombieRigidbody->SetLinearDamping(car.LinearDamping());
  carToZombieRigidbody->SetAngularDamping(car.AngularDamping());
  JoinLayer(EUpdateLayer::LatePhysics);
}
void CarToZombieColliderTransformSync::OnDisable() {
  LayerComponent::OnDisable();
  DestroyCollider();
}

void CarToZombieColliderTransformSync::UpdateObject(float) {
  const RigidBody& car = *carActor->Rigidbody();
  carToZombieRigidbody->MovePosition(car.Position());
  carToZombieRigidbody->MoveRotation(car.Rotation());
}

void CarToZombieColliderTransformSync::DestroyCollider() {
  // The member is emptied before the object is destroyed, and a second call finds nothing to do.
  if (auto old = std::exchange(carToZombieCollisionObject, nullptr)) Destroy(old);
}

}  // namespace Ortavia::Velodash
