// What drives or walks along a route, until a car hits it.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/core/Callback.h"
#include "engine/core/Maths.h"

namespace engine {
class RigidBody;
}

namespace Ortavia::Velodash {

class TrafficRoute;

class TrafficRouteFollower final : public LayerComponent {
 public:
  enum class EDirection : int { Forward = 1, Backward = -1 };
  /// At an end of the route: stay there, begin anew at the other end, or turn back.
  enum class EWrapMode : int { Default = 0, Loop = 1, PingPong = 2 };

  engine::Event<> RouteEnded;

  engine::Ref<TrafficRoute> targetTrafficRoute;
  engine::Vec3 offset{0};          // to the right of the route, above the road, along the route
  bool useRigidbody = true;        // move the body, not the transform
  bool m_runOnLevelStart = false;  // stand still until the race has started

  float CurrentDistance() const { return m_CurrentDistance; }
  void SetCurrentDistance(float distance) { m_CurrentDistance = std::max(distance, 0.f); }
  float FollowSpeed() const { return m_FollowSpeed; }  // metres a second
  void SetFollowSpeed(float speed) { m_FollowSpeed = std::max(speed, 0.f); }
  EDirection Direction() const { return m_Direction; }
  EWrapMode WrapMode() const { return m_WrapMode; }

  void UpdateObject(float deltaTime) override;

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void OnEnable() override;

 private:
  void OnRaceStarted();
  void ForgetLevel();
  void Place();
  void HandleEnd();

  float m_CurrentDistance = 0, m_FollowSpeed = 1;
  EDirection m_Direction = EDirection::Forward;
  EWrapMode m_WrapMode = EWrapMode::Default;
  engine::Ref<engine::RigidBody> m_Rigidbody;
  REFLECTED(TrafficRouteFollower);
};

/// Stands beside a trigger collider: whatever comes into it knocks the body off its route.
class TrafficCarHitDetection final : public engine::Component {
 public:
  float pushForce = 15;  // newton seconds, away from what hit it
  engine::Ref<engine::RigidBody> m_Rigidbody;
  engine::Vec3 additionalLocalForceVector{0};  // the same in its own axes
  engine::Ref<Velodash::TrafficRouteFollower> trafficRouteFollower;

 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  REFLECTED(TrafficCarHitDetection);
};

}  // namespace Ortavia::Velodash
