/*
 * Computes a camera pose step by step and, when a behaviour is live, writes it to the pivot. A
 * behaviour is given its pivot, then enabled; enabling puts it on its update layer or, in
 * calculate-only mode, keeps it off. On the layer, UpdateObject asks CalculateCameraData for the
 * pose and applies it; off the layer, a caller can ask for the same pose without moving anything.
 * The pose is kept in m_CameraData between steps, so the follow behaviour can smooth from its last
 * result.
 */
#include "Sources/game/Camera/CameraBehaviours.h"

#include <algorithm>

#include "Sources/game/Camera/CameraAnimator.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CameraPivot) {
  BASE(Component);
  FIELD(cameraComponent);
}

float CameraPivot::FieldOfView() const { return cameraComponent->FieldOfView(); }
void CameraPivot::SetFieldOfView(float degrees) { cameraComponent->SetFieldOfView(degrees); }

// Position and rotation come from the pivot's transform, the field of view from the camera it
// holds, so effects that shift the camera inside the pivot do not leak into the pose.
CameraData CameraData::ReadFrom(const CameraPivot& pivot) {
  return {pivot.Position(), pivot.Rotation(), pivot.FieldOfView()};
}
void CameraData::Apply(CameraPivot& pivot) const {
  pivot.SetPositionAndRotation(position, rotation);
  pivot.SetFieldOfView(fieldOfView);
}
// Rotation goes through Slerp to stay a proper turn; position and field of view blend linearly, so
// 40 and 60 degrees at t = 0.25 give 45.
CameraData CameraData::Lerp(const CameraData& a, const CameraData& b, float t) {
  return {engine::Lerp(a.position, b.position, t), Slerp(a.rotation, b.rotation, t),
          engine::Lerp(a.fieldOfView, b.fieldOfView, t)};
}

void CameraBehaviourBase::Enable(bool calculateOnlyMode) { ToggleCalculateOnlyMode(calculateOnlyMode); }
void CameraBehaviourBase::Disable() { LeaveLayer(); }

// Can be switched while enabled: m_CameraData is left alone, so the behaviour goes on from its
// last pose.
void CameraBehaviourBase::ToggleCalculateOnlyMode(bool enabled) {
  m_CalculateOnlyMode = enabled;
  if (enabled) {
    LeaveLayer();
  } else {
    JoinLayer();
  }
}

// A behaviour without a layer is never registered, whatever the mode; LeaveLayer makes the same
// test.
void CameraBehaviourBase::JoinLayer() {
  if (updateLayer_) IRegisterableExtensions::AddToUpdate(Ref<IRegisterableUpdatable>(this), *updateLayer_);
}
void CameraBehaviourBase::LeaveLayer() {
  if (updateLayer_)
    IRegisterableExtensions::RemoveFromUpdate(Ref<IRegisterableUpdatable>(this), *updateLayer_);
}

void CameraBehaviourBase::UpdateObject(float deltaTime) {
  CalculateCameraData(deltaTime).Apply(*cameraPivot);
}

// With no layer and no own calculation, the pose read here is what CalculateCameraData returns
// until the next Enable.
void CameraStaticBehaviour::Enable(bool calculateOnlyMode) {
  CameraBehaviourBase::Enable(calculateOnlyMode);
  m_CameraData = Velodash::CameraData::ReadFrom(*cameraPivot);
}

FollowTransformCameraBehaviour::FollowTransformCameraBehaviour(
    Ref<Transform> target, Ref<ICameraOffsetProvider> cameraOffsetProvider, float smoothingTime,
    EUpdateLayer updateLayer)
    : CameraBehaviourBase(updateLayer),
      target(std::move(target)),
      cameraOffsetProvider(std::move(cameraOffsetProvider)),
      smoothingTime(smoothingTime) {}

// Starts the smoothing from where the pivot is now; without this the first step would start from
// an old or default pose.
void FollowTransformCameraBehaviour::Enable(bool calculateOnlyMode) {
  CameraBehaviourBase::Enable(calculateOnlyMode);
  m_CameraData = Velodash::CameraData::ReadFrom(*cameraPivot);
}

// Each call advances the smoothing and its velocity, so call it once per step. With no target the
// last position is returned and the camera stands still.
const CameraData& FollowTransformCameraBehaviour::CalculateCameraData(float deltaTime) {
  constexpr float maxSpeedWhileSmoothing = 100;  // m/s
  if (target) {                                  // it may end before the camera has another way
    m_CameraData.position =
        SmoothDamp(m_CameraData.position, target->Position() + cameraOffsetProvider->CameraOffset(),
                   smoothingVelocity, smoothingTime, deltaTime, maxSpeedWhileSmoothing);
  }
  return m_CameraData;
}

// Writes the position alone, unlike the base, so rotation and field of view stay free for others
// to change while following.
void FollowTransformCameraBehaviour::UpdateObject(float deltaTime) {
  cameraPivot->transform().SetPosition(CalculateCameraData(deltaTime).position);
}

FreeCameraBehaviour::FreeCameraBehaviour(Ref<FreeCameraInput> input, float movementSensitivity,
                                         float rotationSensitivity)
    : CameraBehaviourBase(EUpdateLayer::LateUpdate),
      input(std::move(input)),
      cameraMovementSensitivity(movementSensitivity),
      cameraRotationSensitivity(rotationSensitivity) {}

const CameraData& FreeCameraBehaviour::CalculateCameraData(float) {
  // Reads the request and clears it in one go, so one request gives one jump to the main camera's
  // pose. That step ignores movement and rotation input.
  if (std::exchange(input->NeedToReset, false)) {
    const Transform& main = The::CameraAnimator()->Camera()->transform();  // this one may be another
    m_CameraData.position = main.Position();
    m_CameraData.rotation = main.Rotation();
  } else {
    // Uses the unscaled step instead of the deltaTime parameter, so flying does not follow the
    // game's time scale.
    float move = cameraMovementSensitivity * Time::UnscaledStep(),
          turn = cameraRotationSensitivity * Time::UnscaledStep();
    Quat rotation = cameraPivot->Rotation();
    // The input is turned by the current rotation, so vertical movement goes where the camera
    // looks and not along the world's axes.
    m_CameraData.position = cameraPivot->Position() + rotation * Vec3(input->HorizontalMovement * move, 0,
                                                                      input->VerticalMovement * move);
    Vec3 angles = EulerOf(rotation);
    float pitch = angles.x - input->VerticalRotation * turn;
    // Brings the angle to a signed range before the clamp: 350 becomes -10 and is kept, where
    // clamping 350 directly would throw the view to 90.
    if (pitch > 180) pitch -= 360;
    m_CameraData.rotation =
        Euler(std::clamp(pitch, -90.f, 90.f), angles.y + input->HorizontalRotation * turn, angles.z);
  }
  m_CameraData.fieldOfView = input->FieldOfView;
  return m_CameraData;
}

}  // namespace Ortavia::Velodash
