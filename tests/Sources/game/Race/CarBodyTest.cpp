// What moves on a car's body.
#include "Sources/game/Actors/Car/CarBody.h"

#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarBodyControlBehaviours.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Drives a bare CarBody with made-up control states and reads what its parts do, without a car or
// a race. A test hangs parts below the body, calls InitControlBehaviours so that the body takes
// them up, and then ticks it. Parts that ease into place also need game time to pass after the
// tick.
class CarBodyTest : public testing::Test {
 protected:
  template <class T>
  Ref<T> Part() {
    return SceneObject::Make("Part", &body->transform())->Add<T>();
  }
  void Tick(const CarControlState& state, float step = 0.02f) { body->TickControls(state, step); }
  static float Turned(const Component& part, Vec3 axis) {
    return SignedAngle(forward, part.transform().LocalRotation() * forward, axis);
  }

  // Declared before the body, so the game exists when the body is made and outlives it.
  Driver game;
  Ref<CarBody> body = SceneObject::Make("Body")->Add<CarBody>();
};

}  // namespace

TEST_F(CarBodyTest, HandlebarsAndWheelsTurnFromWhereTheyStood) {
  auto handlebar = Part<FakeHandlebarRotation>();
  handlebar->transform().SetLocalRotation(AngleAxis(10, up));
  auto wheel = Part<FakeWheelSpin>(), point = Part<FakeWheelSpin>();
  point->wheelRadius = 0;
  body->InitControlBehaviours(nullptr);
  // The second init finds the handlebar steered. It mustn't take that for the rest pose, or each
  // race would begin with a more crooked one.
  Tick({.SteerAngleDegrees = -60});
  body->InitControlBehaviours(nullptr);  // as for each race
  // The turn adds to the 10 degrees it stood at and ends at 45 to either side: 20 gives 30, 60
  // gives 10 + 45 = 55, and -60 gives 10 - 45 = -35.
  for (auto [steered, seen] : {std::pair(20, 30), {60, 55}, {-60, -35}}) {
    Tick({.SteerAngleDegrees = float(steered)});
    EXPECT_NEAR(Turned(*handlebar, up), seen, 0.01f) << steered;
  }
  // 3.6 km/h are 1 m/s, so the car makes 1 mm here. A turn of one radian, 57.3 degrees, shows that
  // a radius of zero is taken as 1 mm and nothing is divided by zero.
  Tick({.SpeedKmPerHour = 3.6f}, 0.001f);
  EXPECT_NEAR(Turned(*point, right), 57.3f, 0.1f);
  // Together 0.3 s and 0.3 m, one radian for a wheel with the default radius.
  Tick({.SpeedKmPerHour = 3.6f}, 0.299f);
  EXPECT_NEAR(Turned(*wheel, right), 57.3f, 0.1f);
}

TEST_F(CarBodyTest, ARiderLeansWithTheSpeedAndIntoTheBend) {
  auto rider = Part<RiderBodyLean>();
  rider->spineOverrideConstraint = Part<PoseOffset>();
  body->InitControlBehaviours(nullptr);
  auto lean = [&](float speed, float steered) {
    Tick({.SpeedKmPerHour = speed, .SteerAngleDegrees = steered});
    game.Seconds(2);
    return rider->spineOverrideConstraint->rotation;
  };
  EXPECT_NEAR(lean(50, 0).x, 7.5f, 0.01f);
  // Four times the speed gives only twice the lean, so it is limited at 15 degrees.
  EXPECT_NEAR(lean(200, 0).x, 15, 0.01f);
  EXPECT_NEAR(lean(10, 10).z, 15, 0.01f);
  // Angles run from 0 to 360, so 335 is 25 degrees to the other side: the limit, as 1.5 degrees
  // for each one steered would give 60.
  EXPECT_NEAR(lean(10, -40).z, 335, 0.01f);
}

TEST_F(CarBodyTest, ARiderSinksInWhenTheCarLandsOrHitsSomething) {
  struct Case {
    CarControlState before, after;
    float kick;  // metres per second
  };
  for (const Case& it : {Case{{.IsAboveRoad = false, .Velocity = {0, -4, 0}}, {.Velocity = {0, 0, 0}}, 1},
                         Case{{.Velocity = {0, 0, 5}}, {.Velocity = {0, 0, 0}}, 0},
                         Case{{.Velocity = {0, 0, 10}}, {.Velocity = {0, 0, 0}}, 1.5f},
                         Case{{.IsRespawning = true, .Velocity = {0, -4, 40}}, {.Velocity = {0, 0, 0}}, 0}}) {
    auto rider = Part<RiderImpactCompression>();
    rider->impactOverrideConstraint = Part<PoseOffset>();
    body->InitControlBehaviours(nullptr);
    Tick(it.before);
    Tick(it.after);
    game.Frames(1, 0.01);
    // In 0.01 s the kick moves the rider down by nearly its speed times the time, 5 % less for
    // damping: 1.5 m/s give 0.01425 m.
    EXPECT_NEAR(rider->impactOverrideConstraint->position.y, -0.01f * it.kick * 0.95f, 0.0001f);
    // Otherwise the next init would take up this rider again along with the new one.
    DestroyNow(&rider->sceneObject());
  }
}

TEST(CarBodyInRaceTest, ARiderTakesTheReturnToTheRoadForNoBlow) {
  RaceGame game({.bots = false, .obstacles = false});
  PlayerCarActor& car = game.Car();
  auto rider = car.CarBody()->sceneObject().Add<RiderImpactCompression>();
  rider->impactOverrideConstraint = car.CarBody()->sceneObject().Add<PoseOffset>();
  car.CarBody()->InitControlBehaviours(&car);
  game.StartRace();
  game.Seconds(5);
  car.OnCollidedWithObstacle(true, nullptr);
  game.WaitUntil([&] { return !car.IsRespawning(); }, "the return");
  game.Frames(5);
  // Being put back on the road changes the speed abruptly, which must not count as a hit.
  EXPECT_EQ(rider->impactOverrideConstraint->position, Vec3(0));
}
