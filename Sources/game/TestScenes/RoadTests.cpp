/*
 * Draws debug lines for road and spline queries, anew at each late update so that they follow
 * changes to the fields or the object. The first component projects its own position on the road,
 * the second moves itself to a distance along it, and the third turns a vector into the direction
 * of a spline. Each draws nothing while the object it depends on is missing.
 */
#include "Sources/game/TestScenes/RoadTests.h"

#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/render/DebugLines.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace Ortavia::Velodash::Tests {

REFLECT(ProjectionOnRoadUsingRoadSlicesMapTest) {
  BASE(Component);
  FIELD(gizmosScale);
}
REFLECT(RoadSlicePointEvaluationTest) {
  BASE(Component);
  FIELD(levelPrefabConfig);
  FIELD(distanceFromStart);
}
REFLECT(VectorDirectionInSplineSampleSpaceTest) {
  BASE(Component);
  FIELD(splineComputer);
  FIELD(normalizedPosition);
  FIELD(baseVector);
  FIELD(angle);
  FIELD(gizmosLineLength);
}

constexpr Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, yellow{1, 0.92f, 0.016f, 1}, magenta{1, 0, 1, 1};

void ProjectionOnRoadUsingRoadSlicesMapTest::OnLateUpdate() {
  // Looked up at each update, so a level that is loaded later or replaced is found as well.
  const auto level = Scene::FindFirst<LevelPrefabConfig>();
  if (!level || !level->RoadSlicesMap()) return;
  const Vec3 position = transform().Position();
  const RoadSliceNative slice = level->RoadSlicesMap()->Project(position);
  const auto mark = [&](Vec3 place, Color color, float radius) {
    DebugLines::Add(position, place, color);
    DebugLines::AddSphere(place, radius * gizmosScale, color);
  };
  mark(slice.CenterPointPosition(), red, 2);
  // Only the sideways part of the local position is used: an object 3 to the side and 2 above the
  // slice is marked on the road at offset 3.
  mark(slice.GetRoadSlicePointByLateralOffset(slice.ToLocal(position).x).position, magenta, 1.5f);
}

void RoadSlicePointEvaluationTest::OnLateUpdate() {
  if (!levelPrefabConfig || !levelPrefabConfig->RoadSlicesMap()) return;
  const RoadSliceNative slice = levelPrefabConfig->RoadSlicesMap()->EvaluateByDistance(distanceFromStart);
  // Raised a little along the slice's own up axis; the ends of the axes are not, so the blue and
  // red lines slope down slightly.
  const Vec3 start = slice.ToWorld({0, 0.25f, 0});
  DebugLines::AddSphere(start, 0.5f, red);
  const auto axis = [&](Vec3 end, Color color) {
    DebugLines::Add(start, slice.ToWorld(end), color);
    DebugLines::AddSphere(slice.ToWorld(end), 0.2f, color);
  };
  axis({0, 5, 0}, yellow);
  axis({0, 0, 5}, blue);
  axis({5, 0, 0}, red);
  transform().SetPose(slice.CenterPointPosition(), slice.Rotation());
}

/// In the world.
static Vec3 PlaceOn(const GuideSpline& line, float share) {
  const std::vector<Vec3>& points = line.points;
  float rest = 0;
  for (size_t i = 0; i + 1 < points.size(); ++i) rest += glm::distance(points[i], points[i + 1]);
  // From here on this is the distance still to go. Points at 0, 4 and 10 on one axis with a share
  // of 0.7 give 7; the first stretch takes 4, and the remaining 3 of 6 lead halfway along the
  // second, to 7. Lengths are measured in the line's local space.
  rest *= Clamp01(share);
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    const float length = glm::distance(points[i], points[i + 1]);
    // The check for length keeps doubled points from causing a division by zero.
    if (rest <= length && length > 0)
      return line.transform().PointToWorld(Lerp(points[i], points[i + 1], rest / length));
    rest -= length;
  }
  // Reached with fewer than two distinct points, or when rounding leaves a bit of distance over; a
  // line without points gives its origin.
  return line.transform().PointToWorld(points.empty() ? Vec3(0) : points.back());
}

void VectorDirectionInSplineSampleSpaceTest::OnLateUpdate() {
  if (!splineComputer) return;
  const Vec3 position = PlaceOn(*splineComputer, normalizedPosition);
  const Quat rotation = LookRotation(splineComputer->DirectionNear(position));
  // The turn around the forward axis comes first, while that axis still stands for the line's
  // direction. The vector isn't normalised: a length of 2 with gizmosLineLength 3 draws 6.
  const Vec3 direction = rotation * (AngleAxis(angle, forward) * baseVector);
  DebugLines::Add(position, position + direction * gizmosLineLength, magenta);
}

}  // namespace Ortavia::Velodash::Tests
