/*
 * Slides an obstacle to and fro across one road slice: a timer, run through the curve, gives a
 * lateral offset, and the rigid body is moved to that point of the surface.
 */
#include "Sources/game/Track/ObstacleLateralMovementAnimator.h"

#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/physics/RigidBody.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ObstacleLateralMovementAnimator) {
  BASE(Component);
  FIELD(levelPrefabConfig);
  FIELD(rigidbodyComponent);
  FIELD(distanceFromStart);
  FIELD(animationCurve);
  FIELD(animationTime);
  FIELD(normalizedLateralMoveRange);
}

void ObstacleLateralMovementAnimator::OnCreate() {
  if (!levelPrefabConfig) levelPrefabConfig = GetInParents<LevelPrefabConfig>(true);
  if (!rigidbodyComponent) rigidbodyComponent = Get<RigidBody>();
  // Looked up just once, so changing distanceFromStart later does not move the obstacle along the
  // road.
  roadSliceAtObjectPosition = levelPrefabConfig->RoadSlicesMap()->EvaluateByDistance(distanceFromStart);
}

void ObstacleLateralMovementAnimator::UpdateObject(float deltaTime) {
  animationTimer += deltaTime;
  if (animationTimer >= animationTime) {
    isMovingForward = !isMovingForward;
    // Keeps the remainder, so the rhythm does not drift: 1.02 s of 1 s leaves 0.02 s for the way
    // back.
    animationTimer -= animationTime;
  }
  float way = animationCurve.At(animationTimer / animationTime);
  const RoadSliceNative& road = roadSliceAtObjectPosition;
  // With a range of -0.5 to 0.5, a width of 10 m and a curve from 0 to 1, the first way leads from
  // 5 m to -5 m, as isMovingForward starts false.
  RoadSlicePoint point = road.GetRoadSlicePointByLateralOffset(
      normalizedLateralMoveRange.Lerp(isMovingForward ? way : 1 - way) * road.width);
  rigidbodyComponent->MovePosition(point.position);
  rigidbodyComponent->MoveRotation(LookRotation(road.forward, point.normal));
}

}  // namespace Ortavia::Velodash
