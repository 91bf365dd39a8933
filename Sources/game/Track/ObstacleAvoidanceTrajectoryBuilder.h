// Plans how a bot gets around what is ahead of it.
#pragma once

#include <span>
#include <vector>

#include "Sources/game/Track/ObstacleBounds.h"

namespace Ortavia::Velodash {

struct CarMovementTrajectoryPoint {
  float distanceFromStart = 0, lateralOffset = 0;
  bool isNearLethalObstacle = false;
  int movementWindowID = 0;  // 0: between windows
};

/// A free part of the road beside an obstacle.
struct MovementWindow {
  float leftSideLateralOffset = 0, rightSideLateralOffset = 0;
  float frontPointDistanceFromStart = 0, backPointDistanceFromStart = 0;  // the front is reached first
  bool isNearLethalObstacle = false;

  float LateralOffsetCenter() const { return (leftSideLateralOffset + rightSideLateralOffset) / 2; }
  float Width() const { return rightSideLateralOffset - leftSideLateralOffset; }

  bool IsIntersectsWith(const MovementWindow& other) const;
  bool IsIntersectsWithArea(float center, float front, float back) const;
  /// Adds what an area leaves of it; false when that is nothing.
  bool CutoutIntersectionWithArea(float left, float right, float front, float back,
                                  std::vector<MovementWindow>& windowsAfterCutout) const;
};

/// Keeps its working memory from call to call.
struct ObstacleAvoidanceTrajectoryBuilder {
  /// Fills the list with points in their order along the road; it stays empty when nothing is in the way. The
  /// speed is in km/h, the skill 0 to 1.
  static void BuildTrajectoryAroundObstacles(int carObstacleBoundsInstanceID, float carLateralOffset,
                                             float carDistanceFromStart, float carSpeed,
                                             const engine::Bounds& carBounds, float AISkillLevel,
                                             std::vector<CarMovementTrajectoryPoint>& movementTrajectory);
  static void BuildMovementWindowsFromObstaclesBuffer(
      std::span<const engine::Ref<ObstacleBounds>> obstaclesInFront,
      std::vector<MovementWindow>& movementWindows);
};

}  // namespace Ortavia::Velodash
