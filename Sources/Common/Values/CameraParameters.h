// Where a camera stands, and how much it sees.
#pragma once

#include "Sources/Common/Values/LerpableData.h"

namespace engine {
class Camera;
}

namespace Ortavia {

/// A camera as animations see it.
class ICameraComponent {
 public:
  virtual float FieldOfView() const = 0;
  virtual void SetFieldOfView(float degrees) = 0;
  virtual engine::Vec3 Position() const = 0;
  virtual engine::Quat Rotation() const = 0;
  virtual void SetPositionAndRotation(engine::Vec3 position, engine::Quat rotation) = 0;

 protected:
  ~ICameraComponent() = default;
};

struct CameraParameters {
  engine::Vec3 position{0};
  engine::Quat rotation = engine::noTurn;
  float fieldOfView = 0;  // degrees

  CameraParameters() = default;
  CameraParameters(engine::Vec3 position, engine::Quat rotation, float fieldOfView)
      : position(position), rotation(rotation), fieldOfView(fieldOfView) {}
  explicit CameraParameters(const engine::Camera& camera);
  explicit CameraParameters(const ICameraComponent& camera);
  void Apply(engine::Camera& camera) const;
  void Apply(ICameraComponent& camera) const;

  static CameraParameters Lerp(const CameraParameters& a, const CameraParameters& b, float t);
  static CameraParameters LerpUnclamped(const CameraParameters& a, const CameraParameters& b, float t);

  /// As near as makes no difference; a turn and its negative differ.
  bool operator==(const CameraParameters& other) const;
  /// To the last bit.
  bool Equals(const CameraParameters& other) const;
};
using CameraParametersLerpableData = LerpableData<CameraParameters>;

}  // namespace Ortavia
