// What drives and walks along routes.
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/LevelDesign/TrafficRoute.h"
#include "Sources/game/LevelDesign/TrafficRouteFollower.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/core/Format.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "engine/reflection/MemberPath.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

using Follower = TrafficRouteFollower;

// MakeRoute builds the route point by point and Make puts a car on it. Each follower made there
// reports the end of its route to the counter, so a test that runs several cars has to reset ends.
class TrafficTest : public testing::Test {
 protected:
  TrafficTest() { UpdateLayersManager::Create(UpdatesSystem::Instance()); }

  /// Points at 0, 10 and 30 m along z, and back to the first on a loop.
  static Ref<TrafficRoute> MakeRoute(bool looped = false) {
    auto route = SceneObject::Make("Route")->Add<TrafficRoute>();
    for (float z : {0.f, 10.f, 30.f}) {
      TrafficRoutePoint point;
      // The lateral offset grows with z, which shows that it is interpolated along with the
      // position: 1.5 at 15 m.
      point.SetControlRoadSlicePoint({.position = {0, 0, z}, .normal = up, .lateralOffset = z / 10});
      if (!route->m_TrafficRoutePoints.empty()) {
        // The stored point learns its successor before its distance to it is asked for. The
        // lengths 10 and 20 add up to 30, on a loop as well, since the way back to the first point
        // isn't added.
        route->m_TrafficRoutePoints.back().SetNextTrafficRoutePoint(point);
        route->m_TrafficRouteFullLength += route->m_TrafficRoutePoints.back().DistanceToNextPoint();
      }
      route->m_TrafficRoutePoints.push_back(point);
    }
    route->m_IsLooped = looped;
    return route;
  }

  Ref<Follower> Make(float distance, float speed, Follower::EWrapMode mode, int direction = 1) {
    Ref<SceneObject> car = SceneObject::Make("Car");
    // Route, distance, speed and mode have to be set before the car is activated.
    car->SetActive(false);
    auto body = car->Add<RigidBody>();
    body->SetKinematic(true);
    body->SetUsesGravity(false);
    car->Add<BoxCollider>();
    auto follower = car->Add<Follower>();
    follower->targetTrafficRoute = MakeRoute(mode == Follower::EWrapMode::Loop);
    follower->SetCurrentDistance(distance);
    follower->SetFollowSpeed(speed);
    Set(*follower, "m_WrapMode", mode);
    // The cast matters: Set writes through a plain pointer to the value, so its type must be
    // exactly that of the member.
    Set(*follower, "m_Direction", Follower::EDirection(direction));
    follower->RouteEnded += {counter, [this] { ++ends; }};
    car->SetActive(true);
    return follower;
  }
  template <class T>
  static void Set(Object& object, const char* member, T value) {
    MemberPath(member).Write(PlaceOf(object), &value);
  }

  Driver game;
  Ref<Object> counter = New<Object>();
  int ends = 0;
};

}  // namespace

TEST_F(TrafficTest, ARouteTellsThePlaceAtAnyDistance) {
  struct Case {
    float distance;
    int index;
    float time, z;
    bool looped;
  };
  // The time is the share of the stretch after the point: 15 m is 5 of 20 m past point 1, so 0.25.
  // Off the end of an open route the position is held, though before the start the time still goes
  // negative, -5 / 10. A loop wraps by 30 m, so 35 becomes 5 and -5 becomes 25, which is 15 of 20
  // m past point 1.
  for (const Case& c : {Case{15, 1, .25f, 15, false},
                        {0, 0, 0, 0, false},
                        {30, 2, 1, 30, false},
                        {99, 2, 1, 30, false},
                        {-5, 0, -.5f, 0, false},
                        {35, 0, .5f, 5, true},
                        {-5, 1, .75f, 25, true}}) {
    SCOPED_TRACE(c.distance);
    // Values that no case expects, so a result that isn't written shows up.
    int index = -1;
    float time = -1;
    auto route = MakeRoute(c.looped);
    RoadSlicePoint point = route->EvaluateRoadSlicePointByDistance(c.distance, index, time);
    EXPECT_EQ(index, c.index);
    EXPECT_FLOAT_EQ(time, c.time);
    EXPECT_FLOAT_EQ(point.position.z, c.z);
    EXPECT_FLOAT_EQ(point.lateralOffset, c.z / 10);
    EXPECT_FALSE(route->GetTrafficRoutePointByIndex(3) || route->GetTrafficRoutePointByIndex(-1));
  }
}

TEST_F(TrafficTest, AtAnEndItStopsBeginsAnewOrTurnsBack) {
  using Mode = Follower::EWrapMode;
  struct Case {
    Mode mode;
    float from, speed;
    int direction;
    float to;
    int ends;
    float looksAlongZ;
  };
  // In 1.02 s a car at 3 m/s covers 3.06 m. From 29 this stops at 30 by default, wraps to 2.06 on
  // a loop, and on a PingPong goes 1 m up and 2.06 m back, to 27.94. The tolerance of 0.15 takes
  // in the odd centimetres and a frame or so.
  for (const Case& c : {Case{Mode::Default, 29, 3, 1, 30, 1, 1},
                        {Mode::Default, 1, 3, -1, 0, 1, -1},
                        {Mode::Loop, 29, 3, 1, 2, 1, 1},
                        {Mode::PingPong, 29, 3, 1, 28, 1, -1},
                        {Mode::PingPong, 1, 3, -1, 2, 1, 1},
                        // Who stands at an end stays there.
                        {Mode::PingPong, 0, 0, 1, 0, 0, 1},
                        {Mode::Loop, 0, 0, 1, 0, 0, 1},
                        {Mode::Default, 0, 3, 1, 3, 0, 1}}) {
    SCOPED_TRACE(Format("{0} from {1}", int(c.mode), c.from));
    ends = 0;
    auto follower = Make(c.from, c.speed, c.mode, c.direction);
    game.Seconds(1.02);
    EXPECT_NEAR(follower->CurrentDistance(), c.to, .15);
    EXPECT_EQ(ends, c.ends);
    EXPECT_NEAR(follower->transform().Forward().z, c.looksAlongZ, .01);
    // An end switches the follower off in the default mode alone; the other two drive on.
    EXPECT_EQ(follower->Enabled(), c.mode != Mode::Default || c.ends == 0);
    // Removed at once, so that this car can't raise the count of the next case.
    DestroyNow(Ref<SceneObject>(&follower->sceneObject()));
  }
}

TEST_F(TrafficTest, ItKeepsToItsSideBothWaysAndWaitsForTheStart) {
  for (int direction : {1, -1}) {
    auto follower = Make(15, 0, Follower::EWrapMode::PingPong, direction);
    follower->offset = {2, .5f, 1};
    game.Frames(3);
    // At 15 m the offset gives (2, 0.5, 16) in both directions: it is laid along the route and
    // isn't mirrored when the car drives back.
    EXPECT_NEAR(Length(follower->transform().Position() - Vec3(2, .5f, 16)), 0, .01);
  }
  // A follower without a route, destroyed right after it was added, only has to get through this
  // without trouble.
  Ref<Follower> waiting = SceneObject::Make("Late")->Add<Follower>();
  DestroyNow(Ref<SceneObject>(&waiting->sceneObject()));
  Ref<SceneObject> object = SceneObject::Make("Late");
  object->SetActive(false);
  waiting = object->Add<Follower>();
  waiting->targetTrafficRoute = MakeRoute();
  // This object has no RigidBody.
  waiting->useRigidbody = false;
  waiting->m_runOnLevelStart = true;
  waiting->SetFollowSpeed(5);
  object->SetActive(true);
  game.Seconds(.5);
  EXPECT_EQ(waiting->CurrentDistance(), 0);
  The::RaceEvents()->RaceStarted.Invoke();
  game.Seconds(.5);
  // Half a second at 5 m/s is about 2.5 m, all of it driven after the race has started.
  EXPECT_GT(waiting->CurrentDistance(), 2);
}

TEST_F(TrafficTest, WhatIsHitFliesOffItsRoute) {
  auto follower = Make(15, 2, Follower::EWrapMode::Default);
  SceneObject& car = follower->sceneObject();
  // Make returns an active car, so it is switched off again while the zone and the hit detection
  // are added.
  car.SetActive(false);
  auto zone = car.Add<BoxCollider>();
  zone->SetTrigger(true);
  zone->SetSize(Vec3(3));
  auto hit = car.Add<TrafficCarHitDetection>();
  hit->m_Rigidbody = car.Get<RigidBody>();
  hit->trafficRouteFollower = follower;
  car.SetActive(true);
  game.Seconds(.1);
  Ref<SceneObject> racer = SceneObject::Make("Racer");
  // The zone reaches 1.5 m from the middle of the car, so a racer 1.6 m behind touches it with the
  // front of his own box.
  racer->transform().SetPosition(car.transform().Position() - Vec3(0, 0, 1.6f));
  racer->Add<RigidBody>()->SetKinematic(true);
  racer->Add<BoxCollider>();
  game.Seconds(.3);
  EXPECT_FALSE(follower->Enabled());
  EXPECT_FALSE(hit->m_Rigidbody->IsKinematic());
  // The route speed was 2 and the racer is kinematic without a velocity of his own, so more than
  // 10 must come from the hit.
  EXPECT_GT(hit->m_Rigidbody->Velocity().z, 10);
}
