// What places the camera, step by step.
#pragma once

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Values/CameraParameters.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
}

namespace Ortavia::Velodash {

class CameraPivot;

enum class ECameraPosition : int { None = 0, StartScreen = 1, LevelCompleted = 2 };

struct CameraData {
  engine::Vec3 position{0};
  engine::Quat rotation = engine::noTurn;
  float fieldOfView = 60;  // degrees

  static CameraData ReadFrom(const CameraPivot& pivot);
  void Apply(CameraPivot& pivot) const;
  static CameraData Lerp(const CameraData& a, const CameraData& b, float t);
};

/// What carries the camera. Behaviours move it; effects move the camera in it.
class CameraPivot final : public engine::Component, public ICameraComponent {
 public:
  engine::Ref<engine::Camera> cameraComponent;

  const engine::Ref<engine::Camera>& Camera() const { return cameraComponent; }
  float FieldOfView() const override;
  void SetFieldOfView(float degrees) override;
  engine::Vec3 Position() const override { return transform().Position(); }
  engine::Quat Rotation() const override { return transform().Rotation(); }
  void SetPositionAndRotation(engine::Vec3 position, engine::Quat rotation) override {
    transform().SetPose(position, rotation);
  }
  REFLECTED(CameraPivot);
};

/// Moves the camera on its layer, or only tells where it would be, as while two are blended.
class CameraBehaviourBase : public engine::Object, public IRegisterableUpdatable {
 public:
  virtual const Velodash::CameraData& CameraData() const { return m_CameraData; }
  void SetCamera(engine::Ref<CameraPivot> pivot) { cameraPivot = std::move(pivot); }
  virtual void Enable(bool calculateOnlyMode);
  virtual void Disable();
  virtual const Velodash::CameraData& CalculateCameraData(float) { return m_CameraData; }
  void ToggleCalculateOnlyMode(bool enabled);
  bool CalculatedOnlyMode() const { return m_CalculateOnlyMode; }

  bool CanBeRemovedFromUpdate() override { return false; }
  bool IsRegistered() const override { return isRegistered_; }
  void SetIsRegistered(bool registered) override { isRegistered_ = registered; }
  void UpdateObject(float deltaTime) override;

 protected:
  explicit CameraBehaviourBase(std::optional<EUpdateLayer> updateLayer = {}) : updateLayer_(updateLayer) {}
  void JoinLayer();
  void LeaveLayer();

  engine::Ref<CameraPivot> cameraPivot;
  Velodash::CameraData m_CameraData;

 private:
  std::optional<EUpdateLayer> updateLayer_;  // unset: it never moves
  bool m_CalculateOnlyMode = false, isRegistered_ = false;
};

/// Stays where it was.
class CameraStaticBehaviour final : public CameraBehaviourBase {
 public:
  void Enable(bool calculateOnlyMode) override;
};

/// Where the camera shall be beside what it follows.
class ICameraOffsetProvider {
 public:
  virtual engine::Vec3 CameraOffset() const = 0;  // metres, along the world's axes
};

/// Goes along with anything, and looks where it looked before.
class FollowTransformCameraBehaviour final : public CameraBehaviourBase {
 public:
  FollowTransformCameraBehaviour(engine::Ref<engine::Transform> target,
                                 engine::Ref<ICameraOffsetProvider> cameraOffsetProvider, float smoothingTime,
                                 EUpdateLayer updateLayer);
  void Enable(bool calculateOnlyMode) override;
  const Velodash::CameraData& CalculateCameraData(float deltaTime) override;
  void UpdateObject(float deltaTime) override;

 private:
  const engine::Ref<engine::Transform> target;
  const engine::Ref<ICameraOffsetProvider> cameraOffsetProvider;
  const float smoothingTime;  // seconds
  engine::Vec3 smoothingVelocity{0};
};

struct FreeCameraInput : engine::Object {
  float HorizontalMovement = 0, VerticalMovement = 0, HorizontalRotation = 0, VerticalRotation = 0;
  bool NeedToReset = false;
  float FieldOfView = 60;
};

/// Flown by hand, for developers.
class FreeCameraBehaviour final : public CameraBehaviourBase {
 public:
  FreeCameraBehaviour(engine::Ref<FreeCameraInput> input, float movementSensitivity,
                      float rotationSensitivity);
  const Velodash::CameraData& CalculateCameraData(float deltaTime) override;

 private:
  engine::Ref<FreeCameraInput> input;
  float cameraMovementSensitivity, cameraRotationSensitivity;
};

}  // namespace Ortavia::Velodash
