// Lets the tires that are seen follow the wheels that carry the car.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlySeen.h"

namespace engine {
class WheelCollider;
}

namespace Ortavia::Velodash {

/// Stands on what holds a wheel: beside its wheel collider, or in a window alone.
class WheelVisualSync final : public engine::Component, public engine::OnlySeen {
 public:
  bool cancelSteerAngle = false;  // the tire looks as the car does
  engine::Ref<engine::SceneObject> wheelModel;
  engine::Vec3 wheelVisualRotationOffset{0};  // degrees

  void SetWheelVisualPositionOffset(engine::Vec3 offset) { wheelVisualPositionOffset = offset; }
  void SetWheelModel(engine::Ref<engine::SceneObject> model);
  engine::Vec3 GetWheelPositionWithOffset() { return PoseOfModel().position; }
  engine::Quat RotationOffset() const { return engine::Euler(wheelVisualRotationOffset); }

 protected:
  void OnLateUpdate() override { SyncWheelVisual(); }

 private:
  engine::Pose PoseOfModel();
  void SyncWheelVisual();
  engine::Ref<engine::WheelCollider> wheel_;  // unset in a window
  engine::Vec3 wheelVisualPositionOffset{0};
  REFLECTED(WheelVisualSync);
};

/// A tire that leans towards the road instead of turning.
class CarGravityWheel final : public engine::Component, public engine::OnlySeen {
 public:
  engine::Ref<engine::Transform> gravityWheelTransform;
  float gravityWheelRotationSlerpFactor = 10;  // a second
  engine::Ref<engine::Transform> wheelMountingTransform;
  float wheelMountingRotationSlerpFactor = 10;
  float wheelMoutingRotationFactor = 0.5f;  // how far the mounting leans, 0 to 1
  engine::Ref<engine::Transform> raycastToSurfacePoint;
  float raycastToSurfaceDistance = 5;

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;
  void OnLateUpdate() override;

 private:
  void OnApplyingTire();
  void CalculatWheelRotation();
  void Follow(float t, float mountingT);

  engine::Ref<engine::Transform> defaultParentTransform, carTransform;
  engine::Ref<class CarVisualConfigurator> carVisualConfigurator;
  engine::Ref<WheelVisualSync> wheelVisualSync;
  bool isRaceCase = false;
  engine::Quat gravityWheelCurrentRotation = engine::noTurn, gravityWheelTargetRotation = engine::noTurn;
  engine::Quat wheelMountingCurrentRotation = engine::noTurn, wheelMountingTargetRotation = engine::noTurn,
               wheelMountingRotationOffset = engine::noTurn;
  engine::Subscriptions listens_;
  REFLECTED(CarGravityWheel);
};

}  // namespace Ortavia::Velodash
