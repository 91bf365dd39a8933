// Marks that a sliding wheel leaves on the road.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Trail;
class WheelCollider;
}  // namespace engine

namespace Ortavia::Velodash {

/// Stands on a wheel.
class TrailEmitter final : public engine::Component {
 public:
  engine::Ref<engine::Trail> trail;  // flat, on an object of its own

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  bool Slides() const;
  engine::Ref<engine::WheelCollider> wheel_;
  float sideways_ = 0, forwards_ = 0;  // slip, smoothed
  REFLECTED(TrailEmitter);
};

}  // namespace Ortavia::Velodash
