/*
 * Turns a distance along a route into a place on the road. Each point keeps the length and
 * direction to its successor; evaluation adds up these lengths until it finds the stretch holding
 * the distance, then blends its two end points.
 */
#include "Sources/game/LevelDesign/TrafficRoute.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(TrafficRoutePoint) {
  FIELD(m_roadSlicePoint);
  FIELD(m_DistanceToNextPoint);
  FIELD(m_DistanceFromStart);
  FIELD(m_DirectionToNextPoint);
}
REFLECT(TrafficRoute) {
  BASE(Component);
  FIELD(m_TrafficRoutePoints);
  FIELD(m_TrafficRouteFullLength);
  FIELD(m_IsLooped);
}

void TrafficRoutePoint::SetNextTrafficRoutePoint(const TrafficRoutePoint& next) {
  Vec3 way = next.m_roadSlicePoint.position - m_roadSlicePoint.position;
  m_DistanceToNextPoint = Length(way);
  m_DirectionToNextPoint = Normalize(way);
}

TrafficRoutePoint TrafficRoutePoint::Clone() const {
  // Length and direction stay zero until SetNextTrafficRoutePoint is called on the copy.
  TrafficRoutePoint copy;
  copy.m_roadSlicePoint = m_roadSlicePoint;
  copy.m_DistanceFromStart = m_DistanceFromStart;
  return copy;
}

Vec3 TrafficRoutePoint::LerpDirection(const TrafficRoutePoint& a, const TrafficRoutePoint& b, float time) {
  return Lerp(a.m_DirectionToNextPoint, b.m_DirectionToNextPoint, time);
}

const TrafficRoutePoint* TrafficRoute::GetTrafficRoutePointByIndex(int index) const {
  return index >= 0 && index < TrafficRoutePointsCount() ? &m_TrafficRoutePoints[size_t(index)] : nullptr;
}

RoadSlicePoint TrafficRoute::EvaluateRoadSlicePointByDistance(float distance, int& index, float& time) const {
  // Adds or takes off one length at most, so callers on a loop must stay within one length of
  // either end.
  if (m_IsLooped && distance > m_TrafficRouteFullLength) distance -= m_TrafficRouteFullLength;
  if (m_IsLooped && distance < 0) distance += m_TrafficRouteFullLength;
  const int last = TrafficRoutePointsCount() - 1;
  float before = 0;
  for (index = 0; index < last; ++index) {
    const float length = m_TrafficRoutePoints[size_t(index)].DistanceToNextPoint();
    // With stretches of 10 and 15 m, a distance of 16 gives index 1 and time 6 / 15 = 0.4.
    if (distance < before + length) {
      time = length > 0 ? (distance - before) / length : 0;
      return RoadSlicePoint::Lerp(m_TrafficRoutePoints[size_t(index)].ControlRoadSlicePoint(),
                                  m_TrafficRoutePoints[size_t(index + 1)].ControlRoadSlicePoint(), time);
    }
    before += length;
  }
  // At or past the end, the index is that of the last point, which has no successor.
  time = 1;
  return m_TrafficRoutePoints.at(size_t(last)).ControlRoadSlicePoint();
}

}  // namespace Ortavia::Velodash
