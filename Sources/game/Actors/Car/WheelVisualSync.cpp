/*
 * Places the visible tires in one of two ways. WheelVisualSync copies the pose of the wheel
 * collider, or of its own transform, to the model each frame. CarGravityWheel switches that off,
 * hangs itself on the car and turns smoothly towards the road's normal, but still asks the
 * disabled WheelVisualSync for position and rotation offset. Both work in late update.
 */
#include "Sources/game/Actors/Car/WheelVisualSync.h"

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Values/Constants.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/physics/Physics.h"
#include "engine/physics/WheelCollider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(WheelVisualSync) {
  BASE(Component);
  FIELD(cancelSteerAngle);
  FIELD(wheelModel);
  FIELD(wheelVisualRotationOffset);
}
REFLECT(CarGravityWheel) {
  BASE(Component);
  FIELD(gravityWheelTransform);
  FIELD(gravityWheelRotationSlerpFactor);
  FIELD(wheelMountingTransform);
  FIELD(wheelMountingRotationSlerpFactor);
  FIELD(wheelMoutingRotationFactor);
  FIELD(raycastToSurfacePoint);
  FIELD(raycastToSurfaceDistance);
}

Pose WheelVisualSync::PoseOfModel() {
  if (!wheel_) wheel_ = Get<WheelCollider>();
  Pose pose = wheel_ ? wheel_->WorldPose() : transform().Pose();
  Transform* parent = transform().Parent();
  if (wheelVisualPositionOffset != Vec3(0)) {
    // A wheel that turns by itself has its offset in what holds it.
    const Transform& frame = wheel_ || !parent ? transform() : *parent;
    pose.position += frame.VectorToWorld(wheelVisualPositionOffset);
  }
  // The parent's rotation replaces steering and rolling alike; the fixed offset is added after it,
  // so it holds in both cases.
  if (cancelSteerAngle && parent) pose.rotation = parent->Rotation();
  pose.rotation = pose.rotation * RotationOffset();
  return pose;
}

void WheelVisualSync::SetWheelModel(Ref<SceneObject> model) {
  wheelModel = std::move(model);
  // A gravity wheel poses itself in Follow, so setting the pose here would only disturb it.
  if (wheelModel && !wheelModel->Get<CarGravityWheel>()) SyncWheelVisual();
}

void WheelVisualSync::SyncWheelVisual() {
  if (!wheelModel) return;
  Pose pose = PoseOfModel();
  wheelModel->transform().SetPose(pose.position, pose.rotation);
}

void CarGravityWheel::OnCreate() {
  // Both are read before OnStart changes the parent: the holder is needed again in OnApplyingTire,
  // and the car is the holder's own parent.
  defaultParentTransform = transform().Parent();
  carTransform = defaultParentTransform->Parent();
  wheelVisualSync = GetInParents<WheelVisualSync>(true);
  isRaceCase = bool(GetInParents<WheelCollider>(true));
  // Follow overwrites this rotation, so the modelled turn of the mounting is kept here and
  // multiplied back in.
  wheelMountingRotationOffset = wheelMountingTransform->LocalRotation();
}

void CarGravityWheel::OnStart() {
  carVisualConfigurator = GetInParents<CarVisualConfigurator>(true);
  if (!carVisualConfigurator) {
    LogError(Format("{0}, {1}, can't find {2}", "CarGravityWheel", Name(), "CarVisualConfigurator"));
    return;
  }
  transform().SetParent(&*carTransform);
  listens_.To<&CarGravityWheel::OnApplyingTire>(carVisualConfigurator->ApplyingTire, this);
  wheelVisualSync->SetEnabled(false);
  // Shares of 1 jump straight to the target, so the tire doesn't swing in from noTurn.
  Follow(1, 1);
}

void CarGravityWheel::OnEnable() {
  if (wheelVisualSync) wheelVisualSync->SetEnabled(false);
}
void CarGravityWheel::OnDisable() {
  // Hands the model back, so that it goes on following the wheel while this component is off.
  if (wheelVisualSync) wheelVisualSync->SetEnabled(true);
}
void CarGravityWheel::OnDestroy() { listens_.Clear(); }

/// The next tire is made where this one stands.
void CarGravityWheel::OnApplyingTire() { transform().SetParent(&*defaultParentTransform); }

void CarGravityWheel::CalculatWheelRotation() {
  // The car's own up serves outside a race and when the ray meets no road; the tire then stands
  // straight on the car.
  Vec3 normal = carTransform->Up();
  if (isRaceCase) {
    if (RayHit hit = Physics::Raycast(raycastToSurfacePoint->Position(), raycastToSurfacePoint->Forward(),
                                      raycastToSurfaceDistance, RaycastMasksAndLayers::RoadLayerMask())) {
      normal = hit.normal;
    }
  }
  Quat offset = wheelVisualSync->RotationOffset();
  gravityWheelTargetRotation = LookRotation(carTransform->Forward(), normal) * offset;
  // With a factor of 0.5 and a road leaning 20 degrees from the car's up, the mounting leans 10
  // and the tire all 20.
  Vec3 mountingUp = Slerp(carTransform->Up(), normal, wheelMoutingRotationFactor);
  wheelMountingTargetRotation =
      LookRotation(carTransform->Forward(), mountingUp) * offset * wheelMountingRotationOffset;
}

void CarGravityWheel::Follow(float t, float mountingT) {
  CalculatWheelRotation();
  gravityWheelCurrentRotation = Slerp(gravityWheelCurrentRotation, gravityWheelTargetRotation, t);
  wheelMountingCurrentRotation = Slerp(wheelMountingCurrentRotation, wheelMountingTargetRotation, mountingT);
  transform().SetPosition(wheelVisualSync->GetWheelPositionWithOffset());
  gravityWheelTransform->SetRotation(gravityWheelCurrentRotation);
  wheelMountingTransform->SetRotation(wheelMountingCurrentRotation);
}

void CarGravityWheel::OnLateUpdate() {
  if (!carVisualConfigurator) return;
  // At a factor of 10 and a step of 0.02 s, a fifth of the remaining turn is made in each frame.
  Follow(gravityWheelRotationSlerpFactor * Time::Step(), wheelMountingRotationSlerpFactor * Time::Step());
}

}  // namespace Ortavia::Velodash
