// For test scenes: draw what the game knows of a road, where developers look on.
#pragma once

#include "Sources/game/Track/GuideSpline.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {
class LevelPrefabConfig;
}

namespace Ortavia::Velodash::Tests {

/// Where on the road its object is: the slice in red, the nearest place on it in magenta.
class ProjectionOnRoadUsingRoadSlicesMapTest : public engine::Component {
 public:
  float gizmosScale = 1;

 protected:
  void OnLateUpdate() override;
  REFLECTED(ProjectionOnRoadUsingRoadSlicesMapTest);
};

/// Goes to a place on the road, and draws its axes.
class RoadSlicePointEvaluationTest : public engine::Component {
 public:
  engine::Ref<LevelPrefabConfig> levelPrefabConfig;
  float distanceFromStart = 0;  // metres

 protected:
  void OnLateUpdate() override;
  REFLECTED(RoadSlicePointEvaluationTest);
};

/// A direction as somebody has it who follows a line.
class VectorDirectionInSplineSampleSpaceTest : public engine::Component {
 public:
  engine::Ref<GuideSpline> splineComputer;
  float normalizedPosition = 0;  // of the line's length
  engine::Vec3 baseVector{0};
  float angle = 0;  // degrees, around the line
  float gizmosLineLength = 1;

 protected:
  void OnLateUpdate() override;
  REFLECTED(VectorDirectionInSplineSampleSpaceTest);
};

}  // namespace Ortavia::Velodash::Tests
