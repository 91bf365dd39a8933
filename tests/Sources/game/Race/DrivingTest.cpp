/*
 * Measures how cars accelerate, change lanes, brake, crash, return and sound, mostly with the
 * player alone on a road without obstacles. Each test builds its own game, starts the race and
 * then advances it by frames of 0.02 s or by seconds, reading the car between the steps. Inputs
 * come as finger moves, as direct calls on the car, or as race events. Parameters that a test
 * changes are set before the moment at which they matter.
 */
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarInvulnerability.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Parameters/InvulnerabilityParameters.h"
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/CarVelocityChange.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/audio/Audio.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Renderer.h"
#include "engine/render/Trail.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Both times stay 0 until their mark has been reached, and later frames don't overwrite them.
struct LaneChange {
  double halfWay = 0;  // seconds
  double seconds = 0;  // until 90 % of the way is done
  float beyond = 0;    // metres
};

// Sends the car aside by a signed distance, which must not be 0, and watches it for 150 frames,
// which are 3 s. It bypasses the finger, so what is measured is the car's own steering.
LaneChange ChangeLane(RaceGame& game, float by) {
  PlayerCarActor& car = game.Car();
  const float from = car.LateralOffset();
  LaneChange change;
  car.SetTargetLateralOffset(from + by);
  for (int step = 1; step <= 150; ++step) {
    game.Frames(1);
    // Dividing by the signed way makes both directions count upwards: from 1 by -3, an offset of
    // -0.5 is a share of 0.5.
    const float share = (car.LateralOffset() - from) / by;
    if (share >= 0.5f && change.halfWay == 0) change.halfWay = step * 0.02;
    if (share >= 0.9f && change.seconds == 0) change.seconds = step * 0.02;
    // Turns the share back into metres. A share of 1.04 on a way of -3 is 0.12 m too far, and a
    // car that stays short adds nothing.
    change.beyond = std::max(change.beyond, (share - 1) * std::abs(by));
  }
  return change;
}

}  // namespace

TEST(DrivingTest, IsQuickAndSteadyAndObeysTheFinger) {
  RaceGame game({.bots = false, .obstacles = false});
  PlayerCarActor& car = game.Car();
  game.StartRace();
  auto secondsTo = [&](float speed) {
    const double start = Time::Real();
    game.WaitUntil([&] { return car.SpeedInKmPerHour() >= speed; }, "the speed", 12);
    return Time::Real() - start;
  };
  // Has to be the first measurement, since it counts from standstill.
  const double to60 = secondsTo(60);
  LaneChange slow = ChangeLane(game, 3);
  EXPECT_LE(slow.seconds, 0.85);
  EXPECT_LE(slow.beyond, 0.15);
  EXPECT_NEAR(to60, 1.9, 0.4);

  float highest = 0;
  // Only the speed matters here, not the time: the second change of lanes is to happen near the
  // top speed, where a shorter time is demanded.
  secondsTo(car.MaxSpeed() - 1);
  LaneChange fast = ChangeLane(game, -3);
  EXPECT_LE(fast.seconds, 0.35);
  EXPECT_LE(fast.beyond, 0.15);
  // Two more seconds, in which the car may settle at its top speed but not shoot past it by more
  // than 1 km/h.
  for (int i = 0; i < 100; ++i) {
    game.Frames(1);
    highest = std::max(highest, car.SpeedInKmPerHour());
  }
  EXPECT_LE(highest, car.MaxSpeed() + 1);

  const float before = car.LateralOffset();
  // Drags the finger by 120 in twelve equal steps, one for each frame, as a hand would, rather
  // than in one jump.
  for (int i = 1; i <= 12; ++i) {
    game.MoveFinger(i * 10.f);
    game.Frames(1);
  }
  game.Seconds(1.5);
  EXPECT_NEAR(car.LateralOffset() - before, 2, 0.2);
  // Nine frames are 0.18 s. The small extra absorbs rounding, while a tenth frame, 0.2 s, would
  // fail.
  EXPECT_LE(ChangeLane(game, -2).halfWay, 0.181);
}

TEST(DrivingTest, AFingerThatRestsFarAsideGoesOnPulling) {
  RaceGame game({.bots = false, .obstacles = false});
  PlayerCarActor& car = game.Car();
  game.StartRace();
  game.Seconds(3);
  // Ends the touch of the start, so that the next one begins far aside and has no drag behind it
  // yet.
  Input::Release();
  game.Frames(1);
  game.Hold(400);
  game.Seconds(0.5);
  const float before = car.LateralOffset();  // without a drag it rests
  game.MoveFinger(410);
  game.Seconds(1);
  // A drag of only 10 has moved the car by about 2.2 m within a second, because the finger rests
  // so far from the middle.
  EXPECT_NEAR(car.LateralOffset() - before, 2.2f, 0.5f);
  // Back at 300 the pull must end: after one second to settle, the next second may not move the
  // car by more than 5 cm.
  game.MoveFinger(300);
  game.Seconds(1);
  const float after = car.LateralOffset();
  game.Seconds(1);
  EXPECT_NEAR(car.LateralOffset(), after, 0.05f);
}

TEST(DrivingTest, ASecondFingerThatStaysIsNoDrag) {
  RaceGame game({.bots = false, .obstacles = false});
  PlayerCarActor& car = game.Car();
  game.StartRace();
  game.Seconds(3);
  // The second finger goes down near the right edge while the first still holds. Once the first is
  // lifted, the distance between the two must not be taken for a drag, yet the finger that stays
  // must keep the car accelerating.
  Input::Press({float(Screen::Width()) * 0.9f, 300}, 1);
  game.Frames(2);
  Input::Release();
  game.Seconds(1);
  EXPECT_NEAR(car.LateralOffset(), 0, 0.05f);
  EXPECT_TRUE(car.IsAccelerating());
}

TEST(DrivingTest, AllReachAHundredInAboutThreeSeconds) {
  RaceGame game({.obstacles = false});
  game.StartRace();
  std::vector<Ref<CarActor>> cars = BotCarsLoader::Instance()->BotCarsInUse();
  cars.push_back(&game.Car());
  std::vector<double> seconds(cars.size(), 0);
  // Watches all cars in the same 5 s. A car that never gets to 100 keeps its 0 and so fails the
  // comparison with 3 s below.
  for (int step = 1; step <= 250; ++step) {
    game.Frames(1);
    for (size_t i = 0; i < cars.size(); ++i) {
      if (seconds[i] == 0 && cars[i]->SpeedInKmPerHour() >= 100) seconds[i] = step * 0.02;
    }
  }
  for (double time : seconds) EXPECT_NEAR(time, 3, 0.4);
}

TEST(DrivingTest, WhoCrashedIsSoonerAtSpeedThanAtTheStart) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  auto secondsTo150 = [&] {
    const double start = Time::Real();
    game.WaitUntil([&] { return game.Car().SpeedInKmPerHour() >= 150; }, "the speed", 12);
    return Time::Real() - start;
  };
  const double atStart = secondsTo150();
  // The return comes without a delay, so the second measurement holds only the time the car needs
  // to regain its speed. If the start took 4 s, this must take less than 3 s.
  game.Car().TriggerRespawn(0);
  EXPECT_LT(secondsTo150(), atStart * 0.75);
}

TEST(DrivingTest, SlowsDownNoFasterThanItMayWhenTheFingerIsLifted) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.WaitUntil([&] { return game.Car().SpeedInKmPerHour() >= 120; }, "the speed");
  Input::Release();
  // Gives the lifted finger two frames to take effect, or the first half second would still hold
  // some acceleration.
  game.Frames(2);
  // Each half second must cost between 16 and 20.5 km/h, which is 32 to 41 km/h in a second. The
  // loop ends at 40, so the last bit before standstill isn't judged.
  for (float speed = game.Car().SpeedInKmPerHour(); speed > 40;) {
    game.Seconds(0.5);
    const float now = game.Car().SpeedInKmPerHour();
    EXPECT_GT(speed - now, 16);
    EXPECT_LT(speed - now, 20.5f);
    speed = now;
  }
}

TEST(DrivingTest, GetsAwayFromRestAlsoWhenItIsSentAcrossTheRoad) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  PlayerCarActor& car = game.Car();
  // The first way is 4 m, the next two are 8 m, from one side to the other.
  for (float side : {4.f, -4.f, 4.f}) {
    // The finger of the start still holds. With the input active it could work against the stop
    // and the target that are set here.
    The::InputController()->SetIsActive(false);
    car.StartStopping();
    game.WaitUntil([&] { return car.SpeedInKmPerHour() < 1; }, "it stands");
    car.EnableAcceleration();
    car.SetTargetLateralOffset(side);
    game.Seconds(2.5);
    EXPECT_GT(car.SpeedInKmPerHour(), 55);
    EXPECT_NEAR(car.LateralOffset(), side, 0.5);
  }
}

TEST(DrivingTest, AWreckIsThrownBackAsFarAsTheParametersSay) {
  RaceGame game({.bots = false, .obstacles = false});
  PlayerCarActor& car = game.Car();
  GlobalGameParameters::Instance()->ObstalceRepulsionForceOverCarSpeed = {20, 20};
  game.StartRace();
  game.Seconds(5);
  // Both are taken before the crash, because the wreck moves and turns afterwards.
  const Vec3 place = car.transform().Position(), forward = car.LastFrameRoadSample().forward;
  car.OnCollidedWithObstacle(true, nullptr);
  game.Seconds(0.3);
  // The way is projected on the direction of the road, so a negative value means backwards and a
  // slide to the side doesn't count.
  EXPECT_LT(dot(car.transform().Position() - place, forward), -2);
}

TEST(DrivingTest, WhoComesBackBlinksAndCannotBeHurtForAWhile) {
  RaceGame game({.bots = false, .obstacles = false});
  PlayerCarActor& car = game.Car();
  // The blink volume is heard on a scale up to 100, so 0.4 must arrive below as 40.
  The::InvulnerabilityParameters()->data.sfxVolumeMultiplier = 0.4f;
  game.StartRace();
  game.Seconds(5);
  const float crash = car.DistanceFromStart();
  car.OnCollidedWithObstacle(true, nullptr);
  // Stops 0.1 s before the return is due. The 0.2 s that follow end 0.1 s after it, which is why
  // the loop below starts its time at 0.1.
  game.Seconds(GlobalGameParameters::Instance()->PlayerRespawnDelayAfterCrash - 0.1);
  EXPECT_TRUE(car.IsRespawning());
  game.Seconds(0.2);
  EXPECT_FALSE(car.IsRespawning());
  EXPECT_NEAR(car.DistanceFromStart(),
              crash - GlobalGameParameters::Instance()->CarRollbackDistanceAfterCrash, 1);

  const float duration = The::InvulnerabilityParameters()->data.durationSeconds;
  int blinks = 0;
  bool wasVisible = true;
  for (float time = 0.1f; time < duration - 0.1f; time += 0.02f) {
    ASSERT_TRUE(car.Invulnerability()->IsInvulnerabilityEnabled());
    ASSERT_TRUE(car.CarBody()->Trigger->IsInObstacleIgnoreMode());
    game.Frames(1);
    const bool isVisible = car.CarRenderers().front()->Enabled();
    // Counts each change between visible and hidden, so 20 changes are ten full blinks.
    blinks += isVisible != wasVisible;
    wasVisible = isVisible;
  }
  EXPECT_GE(blinks, 20);
  EXPECT_NEAR(audio::Parameter("BlinkVolume", &car.sceneObject()), 40, 0.01);
  // The loop ended about 0.1 s before the protection does, so this leads past its end.
  game.Seconds(0.3);
  EXPECT_FALSE(car.Invulnerability()->IsInvulnerabilityEnabled());
  EXPECT_FALSE(car.CarBody()->Trigger->IsInObstacleIgnoreMode());
  EXPECT_TRUE(car.CarRenderers().front()->Enabled());
}

TEST(DrivingTest, WhoFiresHisNitroAfterALateCrashIsNoSlower) {
  // Plays a whole game of its own for each case, so that both crash at the same share of the race
  // and differ only in the nitro.
  auto speedOfReturn = [](bool fires) {
    RaceGame game({.bots = false, .obstacles = false});
    game.StartRace();
    const Ref<CarRaceData> race = CarActorExtensions::GetRaceData(&game.Car());
    game.WaitUntil([&] { return race->RacePercentCompleted() > 0.75f; }, "most of the race", 90);
    game.Car().OnCollidedWithObstacle(true, nullptr);
    game.WaitUntil([&] { return !game.Car().IsRespawning(); }, "it is back");
    game.Seconds(0.5);
    if (fires) The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableNitro);
    game.Seconds(0.7);
    // Firing the nitro ends the protection at once. Without it, the protection still lasts 1.2 s
    // after the return.
    EXPECT_NE(game.Car().Invulnerability()->IsInvulnerabilityEnabled(), fires);
    return game.Car().SpeedInKmPerHour();
  };
  EXPECT_GE(speedOfReturn(true), speedOfReturn(false));
}

TEST(DrivingTest, ABoostOfTheRoadDoesNotEndTheHasteOfAReturn) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  PlayerCarActor& car = game.Car();
  // Reaches the normal top speed first, so that anything well above it can only come from the
  // haste.
  game.WaitUntil([&] { return car.SpeedInKmPerHour() > car.MaxSpeed() * 0.99f; }, "full speed");
  car.MovementModule()->Hasten(0.2f, 1000);
  game.WaitUntil([&] { return car.SpeedInKmPerHour() > car.MaxSpeed() * 1.19f; }, "its haste", 30);
  const auto area = SceneObject::Make("Boost")->Add<CarVelocityChangeArea>();
  // The boost is entered and left by direct calls, so its place on the road doesn't matter.
  // Leaving it restores a speed, and that must not be the one without the haste.
  The::CarVelocityChangeSystem()->OnTriggerEnter(&car, area);
  game.Seconds(0.3);
  The::CarVelocityChangeSystem()->OnTriggerExit(&car);
  // For 3 s the car must keep at least 17 of the 20 percent that the haste adds.
  for (int frame = 0; frame < 150; ++frame) {
    game.Frames(1);
    ASSERT_GT(car.SpeedInKmPerHour(), car.MaxSpeed() * 1.17f) << frame;
  }
}

TEST(DrivingTest, WhoStopsBlinkingWithinAnotherCarDrivesOutOfIt) {
  RaceGame game({.obstacles = false});
  game.StartRace();
  game.Seconds(3);
  PlayerCarActor& car = game.Car();
  // An immediate return makes the car invulnerable, which lets it stand within another one.
  car.TriggerRespawn(0);
  game.Seconds(0.5);

  CarActor* other = nullptr;
  // Any other car will do, and the loop keeps the last one.
  for (const auto& each : GameUtils::GetAllCarsInRace()) {
    if (each->InstanceID() != car.InstanceID()) other = &*each;
  }
  other->Rigidbody()->SetKinematic(true);  // a wall, if they touched
  // Measures from where the player is at the time of the call, along the road there.
  const auto standAhead = [&](float metres) {
    const Vec3 way = car.RoadSliceAtPosition().forward * metres;
    other->transform().SetPosition(car.transform().Position() + way);
  };
  standAhead(1);
  // Firing a nitro ends the protection while the two cars still overlap, which is the moment in
  // question.
  The::RaceEvents()->PlayerBoosterCollected.Invoke(EBoosterType::CollectableNitro);
  ASSERT_FALSE(car.Invulnerability()->IsInvulnerabilityEnabled());
  game.Seconds(1.5);
  EXPECT_FALSE(car.IsCarCollidedWithOtherCarByCooldown(1.4f));
  EXPECT_GT(car.SpeedInKmPerHour(), 60);

  // The same car must be hit when it is met from outside, so only the overlap was excused. At more
  // than 60 km/h the 12 m take less than 0.75 s.
  standAhead(12);
  game.Seconds(1);
  EXPECT_TRUE(car.IsCarCollidedWithOtherCarByCooldown(1));
}

TEST(DrivingTest, AReturnThatWaitsEndsWithItsRace) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(3);
  game.Car().OnCollidedWithObstacle(true, nullptr);
  // The car must not drive on by itself, or it would leave the place where it is put below.
  Input::Release();
  game.Frames(5);
  const Ref<RoadSlicesMap> road = LevelPrefabConfig::Current()->RoadSlicesMap();
  const RoadSliceNative start = road->EvaluateByDistance(100);
  // Setting the car up anew has to cancel the pending return, which would otherwise move it back
  // to the crash once its delay is over.
  game.Car().Setup(start.CenterPointPosition(), start.Rotation(), road);
  game.Seconds(GlobalGameParameters::Instance()->PlayerRespawnDelayAfterCrash + 0.5);
  EXPECT_NEAR(game.Car().DistanceFromStart(), 100, 1);
}

TEST(DrivingTest, ACarThatWaitsForItsReturnRollsOut) {
  RaceGame game({.bots = false, .obstacles = false});
  PlayerCarActor& car = game.Car();
  game.StartRace();
  game.Seconds(3);
  const float speed = glm::length(car.Rigidbody()->Velocity());
  // The delay of 2 s is longer than the 1.5 s below, so the car is still waiting when it is
  // measured.
  car.TriggerRespawn(2);
  game.Seconds(1.5);
  EXPECT_LE(glm::length(car.Rigidbody()->Velocity()), speed);
  // Stops the car by force. Its remembered speed has to follow within two frames, even while it
  // waits.
  car.Rigidbody()->SetVelocity(Vec3(0));
  game.Frames(2);
  EXPECT_LT(glm::length(car.VelocityBeforeCollision()), 1) << "who runs into it is the faster one";
}

TEST(DrivingTest, WheelsThatSlideLeaveMarksWhichFade) {
  RaceGame game({.bots = false, .obstacles = false, .picture = true});
  game.StartRace();
  auto marks = game.Car().sceneObject().transform().Find("RearLeft/Skid")->sceneObject().Get<Trail>();
  game.WaitUntil([&] { return game.Car().SpeedInKmPerHour() > 120; }, "speed");
  EXPECT_EQ(marks->PointCount(), 0);
  // Without the input the car brakes while it is sent aside, and this makes the wheels slide.
  The::InputController()->SetIsActive(false);
  game.Car().SetTargetLateralOffset(4);
  game.Seconds(0.5);
  EXPECT_GT(marks->PointCount(), 3);
  // One second more than a mark lives, so even the last one, left while the car came to rest, is
  // gone.
  game.Seconds(marks->lifetime + 1);
  EXPECT_EQ(marks->PointCount(), 0);
}

TEST(DrivingTest, TheEngineIsHeardToFlyAndToStop) {
  RaceGame game({.bots = false, .obstacles = false});
  game.StartRace();
  game.Seconds(3);
  PlayerCarActor& car = game.Car();
  auto heard = [&](const char* parameter) { return audio::Parameter(parameter, &car.sceneObject()); };
  const float onRoad = heard("CarLoad");
  EXPECT_GT(heard("CarRPM"), 10);
  // Lifts the car 4 m off the road, where the wheels have nothing to push against.
  car.Rigidbody()->SetPosition(car.transform().Position() + up * 4.f);
  game.Frames(2);
  EXPECT_GT(heard("CarLoad"), onRoad);
  // While the car waits for its return the engine must be silent.
  car.TriggerRespawn(1);
  game.Frames(2);
  EXPECT_EQ(heard("CarRPM"), 0);
}
