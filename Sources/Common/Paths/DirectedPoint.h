// Ways through the scene that are marked by objects.
#pragma once

#include <vector>

#include "Sources/Common/Values/LerpableData.h"
#include "engine/scene/Component.h"

struct DirectedPoint {
  engine::Vec3 position{0};
  engine::Quat rotation = engine::noTurn;

  static DirectedPoint Lerp(const DirectedPoint& a, const DirectedPoint& b, float t);
  engine::Vec3 Left() const { return rotation * -engine::right; }
  engine::Vec3 Right() const { return rotation * engine::right; }
  engine::Vec3 Up() const { return rotation * engine::up; }
};

struct DirectedPointExtensions {
  static DirectedPoint GetDirectedPointUsingWorldSpace(const engine::Transform& transform);
  static DirectedPoint GetDirectedPointUsingLocalSpace(const engine::Transform& transform);
};

class TransformsPathData : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> pathTransforms;

  const engine::Ref<engine::Transform>& FirstTransform() const { return pathTransforms.at(0); }
  const engine::Ref<engine::Transform>& LastTransform() const {
    return pathTransforms.at(pathTransforms.size() - 1);
  }
  bool IsValid() const;
  std::vector<engine::Vec3> GetForwardDirectionPath(bool isLocal) const;
  std::vector<engine::Vec3> GetBackwardDirectionPath(bool isLocal) const;
  std::vector<DirectedPoint> GetForwardDirectionDirectedPath(bool isLocal) const;
  /// Each point looks as before.
  std::vector<DirectedPoint> GetBackwardDirectionDirectedPath(bool isLocal) const;

  REFLECTED(TransformsPathData);
};

/// Moves along straight lines from point to point.
class Vector3MovementByPath final : public engine::Object, public ILerpableData<engine::Vec3> {
 public:
  Vector3MovementByPath() = default;
  explicit Vector3MovementByPath(std::vector<engine::Vec3> points) { SetPoints(std::move(points)); }
  /// At least two. It stands at the first one then.
  void SetPoints(std::vector<engine::Vec3> points);
  void Reset();

  /// By so many metres. Stays at the end.
  engine::Vec3 Move(float distance);
  /// At a share of the whole way, wherever it stands.
  engine::Vec3 Lerp(float t) const override;
  bool IsEndPointReached() const { return pathCompleted; }
  float GetPathLength() const { return pathLength; }

 private:
  std::vector<engine::Vec3> points;
  std::vector<float> cachedDistancesBetweenPoints;
  size_t nextPointIndex = 1;
  engine::Vec3 currentPositionOnPath{0};
  bool pathCompleted = false;
  float pathLength = 0;
};

/// Lets an animator choose its next state by chance, but none of the last ones. A clip's event calls it.
class RandomTransitionSelector : public engine::Component {
 public:
  std::string parameter;           // a whole number of the animator; empty: "TransitionIndex"
  int minIndex = 0, maxIndex = 0;  // both included

  void ApplyRandom();

  REFLECTED(RandomTransitionSelector);
};
