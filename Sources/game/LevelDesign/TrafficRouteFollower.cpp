/*
 * Moves an object along a traffic route in physics steps, and knocks it off the route when
 * something hits it. Each step advances the distance, places the object and then handles an end
 * that was reached. Both classes use the body's kinematic state: the follower drives it while it
 * is kinematic, and the hit detection frees it for physics to take over.
 */
#include "Sources/game/LevelDesign/TrafficRouteFollower.h"

#include "Sources/game/LevelDesign/TrafficRoute.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(TrafficRouteFollower) {
  BASE(Component);
  FIELD(targetTrafficRoute);
  FIELD(offset);
  FIELD(m_CurrentDistance);
  FIELD(m_FollowSpeed);
  FIELD(m_Direction);
  FIELD(m_WrapMode);
  FIELD(useRigidbody);
  FIELD(m_runOnLevelStart);
}
REFLECT(TrafficCarHitDetection) {
  BASE(Component);
  FIELD(pushForce);
  FIELD(m_Rigidbody);
  FIELD(additionalLocalForceVector);
  FIELD(trafficRouteFollower);
}

void TrafficRouteFollower::OnCreate() {
  if (useRigidbody) m_Rigidbody = Get<RigidBody>();
  if (!m_runOnLevelStart) return;
  // Stays off until the race starts; enabling is what joins the physics layer.
  SetEnabled(false);
  The::RaceEvents()->RaceStarted.Subscribe<&TrafficRouteFollower::OnRaceStarted>(this);
  The::LevelEvents()->LevelCleared.Subscribe<&TrafficRouteFollower::ForgetLevel>(this);
}
void TrafficRouteFollower::OnDestroy() {
  if (m_runOnLevelStart) ForgetLevel();
}
void TrafficRouteFollower::OnEnable() { JoinLayer(EUpdateLayer::Physics); }

void TrafficRouteFollower::OnRaceStarted() {
  SetEnabled(true);
  The::RaceEvents()->RaceStarted.Unsubscribe<&TrafficRouteFollower::OnRaceStarted>(this);
}
void TrafficRouteFollower::ForgetLevel() {
  // May run when nothing is subscribed any more: after OnRaceStarted, or from OnDestroy after the
  // level was cleared.
  The::RaceEvents()->RaceStarted.Unsubscribe<&TrafficRouteFollower::OnRaceStarted>(this);
  The::LevelEvents()->LevelCleared.Unsubscribe<&TrafficRouteFollower::ForgetLevel>(this);
}

void TrafficRouteFollower::UpdateObject(float deltaTime) {
  if (useRigidbody && !m_Rigidbody->IsKinematic()) return SetEnabled(false);  // it was hit
  const float way = m_FollowSpeed * deltaTime * float(m_Direction);
  m_CurrentDistance += way;
  // Placed before the end is handled, so the object is seen at the end before it jumps or turns.
  Place();
  // Only who moves towards an end comes to it: who stands there isn't sent back at every step.
  const float length = targetTrafficRoute->TrafficRouteFullLength();
  if (way < 0 ? m_CurrentDistance <= 0 : way > 0 && m_CurrentDistance >= length) HandleEnd();
}

void TrafficRouteFollower::Place() {
  const TrafficRoute& route = *targetTrafficRoute;
  int index = 0;
  float time = 0;
  const RoadSlicePoint point = route.EvaluateRoadSlicePointByDistance(m_CurrentDistance, index, time);
  const int last = route.TrafficRoutePointsCount() - 1;
  const TrafficRoutePoint& before =
      *route.GetTrafficRoutePointByIndex(std::max(std::min(index, last - 1), 0));
  const Vec3 along = index < last - 1 ? TrafficRoutePoint::LerpDirection(
                                            before, *route.GetTrafficRoutePointByIndex(index + 1), time)
                                      : before.DirectionToNextPoint();
  const Vec3 side = Normalize(cross(point.normal, along));
  const Vec3 position = point.position + point.normal * offset.y + side * offset.x + along * offset.z;
  // Going backward turns only the facing; the sideways offset still follows the route's own
  // direction, so the object keeps to the same side of the road.
  const Quat rotation = LookRotation(along * float(m_Direction), point.normal);
  if (useRigidbody) {
    m_Rigidbody->MovePosition(position);
    m_Rigidbody->MoveRotation(rotation);
  } else {
    transform().SetPose(position, rotation);
  }
}

void TrafficRouteFollower::HandleEnd() {
  const float length = targetTrafficRoute->TrafficRouteFullLength();
  const bool isAtStart = m_Direction == EDirection::Backward;
  switch (m_WrapMode) {
    case EWrapMode::Default:
      SetEnabled(false);
      break;
    case EWrapMode::Loop:
      // The overshoot is dropped: on a route of 100 m, 100.4 becomes 0, not 0.4.
      m_CurrentDistance = isAtStart ? length : 0;
      break;
    case EWrapMode::PingPong:
      m_CurrentDistance = isAtStart ? 0 : length;
      m_Direction = isAtStart ? EDirection::Forward : EDirection::Backward;
      break;
  }
  // Comes last, so listeners find the new distance and direction already set.
  RouteEnded();
}

void TrafficCarHitDetection::OnTriggerEnter(Collider& other) {
  // Must come before the forces, which don't move a kinematic body.
  m_Rigidbody->SetKinematic(false);
  if (trafficRouteFollower) trafficRouteFollower->SetEnabled(false);
  const Vec3 away = Normalize(transform().Position() - other.transform().Position());
  m_Rigidbody->AddForce(away * pushForce, ForceMode::Impulse);
  // Given in the body's own space, so it turns with the car.
  m_Rigidbody->AddForce(m_Rigidbody->Rotation() * additionalLocalForceVector, ForceMode::Impulse);
}

}  // namespace Ortavia::Velodash
