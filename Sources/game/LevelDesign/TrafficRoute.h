// A way that something drives or walks again and again.
#pragma once

#include <vector>

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Track/RoadSlice.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

struct TrafficRoutePoint {
  const RoadSlicePoint& ControlRoadSlicePoint() const { return m_roadSlicePoint; }
  void SetControlRoadSlicePoint(const RoadSlicePoint& point) { m_roadSlicePoint = point; }
  float DistanceToNextPoint() const { return m_DistanceToNextPoint; }  // metres, straight
  engine::Vec3 DirectionToNextPoint() const { return m_DirectionToNextPoint; }
  const FloatNullable& DistanceFromStart() const { return m_DistanceFromStart; }
  void SetDistanceFromStart(FloatNullable distance) { m_DistanceFromStart = distance; }

  void SetNextTrafficRoutePoint(const TrafficRoutePoint& nextTrafficRoutePoint);
  /// Knows no next point.
  TrafficRoutePoint Clone() const;
  /// Between the directions of two points; not one long in a bend.
  static engine::Vec3 LerpDirection(const TrafficRoutePoint& point0, const TrafficRoutePoint& point1,
                                    float time);

 private:
  RoadSlicePoint m_roadSlicePoint;
  float m_DistanceToNextPoint = 0;
  FloatNullable m_DistanceFromStart;
  engine::Vec3 m_DirectionToNextPoint{0};
  REFLECTED(TrafficRoutePoint);
};

/// Its points were reckoned when the level was made.
class TrafficRoute final : public engine::Component {
 public:
  std::vector<TrafficRoutePoint> m_TrafficRoutePoints;  // one at least
  float m_TrafficRouteFullLength = 0;                   // metres
  bool m_IsLooped = false;

  float TrafficRouteFullLength() const { return m_TrafficRouteFullLength; }
  int TrafficRoutePointsCount() const { return int(m_TrafficRoutePoints.size()); }
  bool IsLooped() const { return m_IsLooped; }

  /// Null beyond the ends.
  const TrafficRoutePoint* GetTrafficRoutePointByIndex(int index) const;
  /// `currentRoutePointIndex` is the point before it, `normalizedTime` the way from there to the next one.
  RoadSlicePoint EvaluateRoadSlicePointByDistance(float currentDistance, int& currentRoutePointIndex,
                                                  float& normalizedTime) const;
  REFLECTED(TrafficRoute);
};

}  // namespace Ortavia::Velodash
