// A whirl that takes along whatever is loose.
#pragma once

#include <vector>

#include "Sources/Common/Values/FloatRange.h"
#include "engine/core/Memory.h"
#include "engine/scene/Component.h"

namespace engine {
class RigidBody;
}

namespace Ortavia::Velodash {

/// Stands beside a trigger collider. However much it has caught, a physics step moves only so many.
class TornadoRigidbodyMagnet final : public engine::Component {
 public:
  static constexpr int MaxObjectsToProcessPerFrame = 50;
  static constexpr float CaughtObjectLifeTime = 2.5f;  // seconds

  engine::Vec3 magnetPoint{0};  // in its own space
  Vector3Range magnetPointRandomOffset;
  float magnetForce = 100;
  bool disableAnimator = false;  // of what it catches

 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnPhysicsStep() override;
  /// Shows developers where it pulls things to.
  void OnLateUpdate() override;

 private:
  struct CaughtObject {
    engine::Ref<engine::RigidBody> rigidbody;
    engine::Vec3 magnetPointOffset, eulerAngleVelocity;  // degrees a second
    double destroyTime;
  };
  void Whirl(const CaughtObject& object) const;
  size_t objectIndexToContinueUpdate = 0;
  std::vector<CaughtObject, engine::Reused<CaughtObject>> caughtObjects;
  REFLECTED(TornadoRigidbodyMagnet);
};

}  // namespace Ortavia::Velodash
