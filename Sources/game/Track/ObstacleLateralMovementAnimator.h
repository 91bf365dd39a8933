// Moves an obstacle to and fro across the road.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Track/RoadSlice.h"
#include "engine/core/Curve.h"

namespace engine {
class RigidBody;
}

namespace Ortavia::Velodash {

class LevelPrefabConfig;

class ObstacleLateralMovementAnimator final : public LayerComponent {
 public:
  engine::Ref<LevelPrefabConfig> levelPrefabConfig;
  engine::Ref<engine::RigidBody> rigidbodyComponent;
  float distanceFromStart = 0;  // metres
  engine::Curve animationCurve;
  float animationTime = 1;                // seconds of one way
  FloatRange normalizedLateralMoveRange;  // shares of the road's width from its middle, -0.5 to 0.5

  void UpdateObject(float deltaTime) override;

 protected:
  void OnCreate() override;
  void OnEnable() override { JoinLayer(EUpdateLayer::Physics); }

 private:
  float animationTimer = 0;
  bool isMovingForward = false;
  RoadSliceNative roadSliceAtObjectPosition;
  REFLECTED(ObstacleLateralMovementAnimator);
};

}  // namespace Ortavia::Velodash
