// What drives on the road and doesn't race.
#include <gtest/gtest.h>

#include "Sources/game/LevelDesign/TrafficRouteFollower.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/physics/RigidBody.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(RoadTrafficTest, WhoHitsACarShovesItAsideWhoHitsABusCrashes) {
  constexpr int harbourDusk = 10;
  RaceGame game({.level = harbourDusk, .bots = false});
  // The loop runs over a copy, because switching an obstacle off may change the list it is
  // registered in.
  for (const auto& obstacle : std::vector(LevelObstacles::Instance()->RegisteredObstacles()))
    obstacle->sceneObject().SetActive(false);
  game.StartRace();
  struct Case {
    const char* name;
    // Zero aims the car at the middle of the vehicle; Traffic1 is met 3.4 metres to one side of
    // it.
    float aside;  // of its middle, metres
    bool flies, crashes;
    float leastSpeed, mostSpeed;  // km/h, in the second after it
  };
  for (const Case& c : {Case{"Traffic1", -3.4f, false, false, 205, 260},
                        {"Traffic2", 0, true, false, 140, 200},
                        {"Traffic3", 0, true, false, 140, 200},
                        {"Traffic4", 0, false, true, 0, 60}}) {
    SCOPED_TRACE(c.name);
    auto vehicle = game.Find(c.name).GetInChildren<TrafficRouteFollower>(true);
    vehicle->sceneObject().SetActive(true);
    const Vec3 start = vehicle->transform().Position();
    // The slice at the vehicle's starting place gives the distance to start from, the lateral
    // offset to aim for and the direction to measure along.
    const RoadSliceNative road = LevelPrefabConfig::Current()->RoadSlicesMap()->Project(start);
    const float rollback = GlobalGameParameters::Instance()->CarRollbackDistanceAfterCrash;
    // The rollback is added because a respawn takes it off again, which leaves the car 300 metres
    // before the vehicle.
    game.Car().TriggerRespawn(road.distanceFromStart - 300 + rollback, 0);
    game.Car().SetTargetLateralOffset(road.ToLocal(start).x + c.aside);
    game.Car().EnableAcceleration();
    game.Seconds(1);
    EXPECT_LT(vehicle->CurrentDistance(), 2) << "nobody is near";
    auto ahead = [&] {
      // Only the distance along the road counts, so a car that is off to one side meets the
      // vehicle at the same moment.
      return dot(vehicle->transform().Position() - game.Car().transform().Position(), road.forward);
    };
    game.WaitUntil([&] { return ahead() < 8; }, "the meeting", 20);
    // The vehicle must have driven between 41 and 81 metres by then, though it had hardly moved a
    // second after the respawn.
    EXPECT_NEAR(vehicle->CurrentDistance(), 61, 20) << "where it was planned";
    float slowest = 999;
    bool crashed = false;
    // Each frame is looked at, since a short loss of speed or a respawn could be over at the end.
    for (int i = 0; i < 50; ++i) {
      game.Frames(1);
      slowest = std::min(slowest, game.Car().SpeedInKmPerHour());
      crashed |= game.Car().IsRespawning();
    }
    // A vehicle that is thrown is handed to the physics, so its body is no longer kinematic.
    EXPECT_EQ(!vehicle->Get<RigidBody>()->IsKinematic(), c.flies);
    EXPECT_EQ(crashed, c.crashes);
    EXPECT_GE(slowest, c.leastSpeed);
    EXPECT_LE(slowest, c.mostSpeed);
    game.Seconds(1);
    // It must not stand in the way of the next case.
    vehicle->sceneObject().SetActive(false);
  }
}
