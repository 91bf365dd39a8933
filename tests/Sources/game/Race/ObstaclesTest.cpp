// What stands and moves on the tracks, and what it does to those who drive into it.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarCrashData.h"
#include "Sources/game/Actors/Car/CarSpeedEffects.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/LevelDesign/LevelBehaviours.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/CarVelocityChange.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/ObstacleLateralMovementAnimator.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/Track/TrackSideObjects.h"
#include "engine/animation/Animator.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Trail.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Level numbers for the fixture. Gates and a track that closes into a loop are looked for in city,
// the other obstacles on coast.
constexpr int coast = 0, city = 1;

// A started race without bots, so the player's car is the one that meets the obstacles. A test
// usually finds a thing with FindOnTrack, sends the car off with DriveAt, lets the game run with
// WaitUntilAt and then looks at crashes or at the thing itself. The list of crashes grows over the
// whole game, so a test that drives several times has to clear it before each drive.
class ObstaclesGame : public RaceGame {
 public:
  explicit ObstaclesGame(int level, bool picture = false)
      : RaceGame({.level = level, .bots = false, .picture = picture}) {
    // Subscribed before StartRace, so that a crash right after the start is recorded too.
    The::RaceEvents()->CarCrashed +=
        {listener_, [this](const Ref<CarActor>&, const CarCrashData& crash) { crashes.push_back(crash); }};
    StartRace();
  }

  /// Sends the car off some metres before it, towards its middle or so far to the right of that.
  float DriveAt(SceneObject& thing, float from = 70, float aside = 0) {
    // Turns the thing's place in the world into a slice of the road, which gives both its distance
    // along the track and its offset across it.
    RoadSliceNative road =
        LevelPrefabConfig::Current()->RoadSlicesMap()->Project(thing.transform().Position());
    // A respawn takes this distance off again, so it is added beforehand. For a thing at 500 m and
    // 70 m of run-up the call gets 430 plus the rollback, and the car starts at 430.
    float back = GlobalGameParameters::Instance()->CarRollbackDistanceAfterCrash;
    Car().TriggerRespawn(road.distanceFromStart - from + back, 0);
    Car().SetTargetLateralOffset(road.ToLocal(thing.transform().Position()).x + aside);
    Car().EnableAcceleration();
    return road.distanceFromStart;
  }
  // A crash ends the wait too, because a crashed car may not get there. Coming back from here
  // therefore doesn't prove that the car has arrived, and a crash left over from an earlier drive
  // ends the wait at once.
  void WaitUntilAt(float distance) {
    WaitUntil([&] { return Car().DistanceFromStart() >= distance || !crashes.empty(); }, "the way there", 15);
  }

  std::vector<CarCrashData> crashes;

 private:
  // Declared after crashes and so released before it, as the handler registered with it writes to
  // that list.
  Ref<Object> listener_ = New<Object>();
};

}  // namespace

TEST(ObstaclesTest, WhoHitsADeadlyOneComesBackBehindIt) {
  ObstaclesGame game(coast);
  for (const char* kind : {"Barrier", "Truck", "Roadblock", "Mover"}) {
    SCOPED_TRACE(kind);
    // Without this the crash of the previous kind would end the wait below at once and spoil the
    // count.
    game.crashes.clear();
    SceneObject& thing = game.FindOnTrack(kind);
    // DriveAt aims once, at where the thing is now. A mover that went on moving could be elsewhere
    // when the car comes.
    if (auto motion = thing.Get<ObstacleLateralMovementAnimator>()) motion->SetEnabled(false);
    float place = game.DriveAt(thing, 140);  // no longer blinking when it gets there
    // The goal lies beyond the obstacle, so a car that slips through gets there and fails the
    // count of crashes instead of waiting for the time limit.
    game.WaitUntilAt(place + 20);
    // Stops the test here on failure, since the next lines read the first element.
    ASSERT_EQ(game.crashes.size(), 1u);
    EXPECT_EQ(game.crashes[0].crashReason, ECarCrashReason::ObstacleCollision);
    EXPECT_EQ(game.crashes[0].obstacleName, kind);
    EXPECT_TRUE(game.Car().IsRespawning());
    // The tenth of a second on top carries the game just past the moment when the respawn is due.
    game.Seconds(GlobalGameParameters::Instance()->PlayerRespawnDelayAfterCrash + 0.1);
    EXPECT_FALSE(game.Car().IsRespawning());
    EXPECT_LT(game.Car().DistanceFromStart(), place - 5);
  }
}

TEST(ObstaclesTest, AStackFliesApartAndVanishes) {
  ObstaclesGame game(coast);
  SceneObject& stack = game.FindOnTrack("Stack");
  Transform& piece = *stack.transform().Find("Looks/Piece0");
  Vec3 stood = piece.Position();
  // Untouched pieces have to rest: after a second the position must be exactly the same, so even a
  // slight settling fails.
  game.Seconds(1);
  EXPECT_EQ(piece.Position(), stood);

  float place = game.DriveAt(stack);
  game.WaitUntilAt(place);
  // Taken at the stack itself, so the comparison below covers the hit and not the run-up. A car
  // that arrives at 150 km/h must still do more than 120 ten metres on.
  float speed = game.Car().SpeedInKmPerHour();
  game.WaitUntilAt(place + 10);
  EXPECT_GT(glm::distance(piece.Position(), stood), 3);
  EXPECT_GT(game.Car().SpeedInKmPerHour(), speed * 0.8f);
  // The stack is switched off and not destroyed, which is why it can still be asked here.
  game.WaitUntil([&] { return !stack.ActiveSelf(); }, "it is gone", 3);
  EXPECT_TRUE(game.crashes.empty());
}

TEST(ObstaclesTest, CarsAloneSetObstaclesOffAndAreTold) {
  ObstaclesGame game(coast);
  Ref<Object> listener = New<Object>();
  int interactions = 0, told = 0;
  RaceEvents& events = *The::RaceEvents();
  events.ObstacleInteractionTriggered += {listener, [&](const Ref<Obstacle>&) { ++interactions; }};
  events.ObstacleTriggerTriggeredByCar += {listener, [&](auto&&...) { ++told; }};
  // The balls touch the road and whatever lies on it, but no car, so nothing may be counted yet.
  game.Seconds(3);  // balls roll over the road
  EXPECT_EQ(interactions, 0);
  SceneObject& stack = game.FindOnTrack("Stack");
  // Drops what was recorded before, so that the count at the end belongs to this one hit.
  sdk::StandIns::Haptics().Forget();
  game.WaitUntilAt(game.DriveAt(stack) + 10);
  // One pass means one event of each kind and one haptic call, however many pieces the car touches
  // on its way through.
  EXPECT_EQ(interactions, 1);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(sdk::StandIns::Haptics().Calls().size(), 1u);
}

// The handler switches the zone on while the trigger is still dealing with the car. A one-time
// trigger must end up switched off all the same, and a repeatable one must stay on.
TEST(ObstaclesTest, WhoHearsOfATriggerMaySetItUpAgain) {
  ObstaclesGame game(coast);
  Ref<Object> listener = New<Object>();
  for (bool oneTime : {false, true}) {
    Ref<SceneObject> zone = SceneObject::Make("Zone");
    // Put right onto the car, so it is entered within a few frames without any driving.
    zone->transform().SetPosition(game.Car().transform().Position());
    zone->Add<Ortavia::Velodash::Obstacle>();
    auto trigger = zone->Add<ObstacleTrigger>();
    trigger->triggerEventType = ObstacleTrigger::EObstacleTriggerEventType::Warning;
    trigger->oneTime = oneTime;
    trigger->TriggerEnterEnd += {listener, [&](auto&&...) { zone->SetActive(true); }};
    zone->Add<BoxCollider>()->SetTrigger(true);
    game.Frames(3);
    EXPECT_EQ(zone->ActiveSelf(), !oneTime);
    // The handler refers to this round's variable, which ends here, and the next zone is made at
    // the car's place too. So this one has to go at once.
    DestroyNow(zone);
  }
}

TEST(ObstaclesTest, CarsFlyOverRampsAndLandOnTheirWheels) {
  ObstaclesGame game(coast);
  // At each of these the wheels leave the edge at another moment of a physics step.
  for (float from : {60.f, 60.15f, 60.3f, 60.45f}) {
    SCOPED_TRACE(from);
    float place = game.DriveAt(game.FindOnTrack("Ramp"), from), highest = 0;
    // Measuring begins a little beyond the ramp's own place, and a crash on the way up ends the
    // wait early.
    game.WaitUntilAt(place + 4);
    while (game.Car().DistanceFromStart() < place + 60 && game.crashes.empty()) {
      game.Frames(1);
      highest = std::max(highest, game.Car().HeightAboveRoad());
    }
    // Shows that the car really flew; otherwise the check for a landing would also pass for one
    // that stayed on the ground.
    EXPECT_GT(highest, 2);
    EXPECT_LT(game.Car().HeightAboveRoad(), 0.3f);
    EXPECT_TRUE(game.crashes.empty());
  }
}

TEST(ObstaclesTest, ACarThatMeetsARampWithOneSideDoesNotTurnOver) {
  ObstaclesGame game(coast);
  SceneObject& ramp = game.FindOnTrack("Ramp");
  // The long run-up would lead into other obstacles, so all but the ramp are switched off. The
  // loop walks over a copy, so the registered list may change meanwhile.
  for (const auto& obstacle : std::vector(LevelObstacles::Instance()->RegisteredObstacles()))
    if (&obstacle->sceneObject() != &ramp) obstacle->sceneObject().SetActive(false);
  // Offsets from the ramp's middle, negative to the left and positive to the right, so that the
  // wheels of one side can miss it.
  for (float aside : {-2.5f, -1.5f, 1.5f, 2.5f}) {
    SCOPED_TRACE(aside);
    float place = game.DriveAt(ramp, 250, aside), lean = 0;
    while (game.Car().DistanceFromStart() < place + 100 && game.crashes.empty()) {
      game.Frames(1);
      // Measured against the road's normal and not against the vertical, so a sloping road doesn't
      // count as leaning. Upright is 0 degrees, lying on a side about 90.
      lean = std::max(lean, Angle(game.Car().transform().Up(), game.Car().RoadSliceAtPosition().Normal()));
    }
    EXPECT_TRUE(game.crashes.empty());
    EXPECT_LT(lean, 50);
  }
}

TEST(ObstaclesTest, ABoostCountsOnceAndLastsAWhileBeyondItsEnd) {
  ObstaclesGame game(coast);
  // Keeps the order of the events as well as their number: "+-" is one entry followed by one exit,
  // while "++" would be a boost counted twice.
  std::string told;
  Ref<Object> listener = New<Object>();
  The::RaceEvents()->CarEnteredSpeedBoostArea += {listener, [&](const Ref<CarActor>&) { told += "+"; }};
  The::RaceEvents()->CarLeftSpeedBoostArea += {listener, [&](const Ref<CarActor>&) { told += "-"; }};
  // The top speed is read before the boost is reached, as the value it has to return to.
  float place = game.DriveAt(game.FindOnTrack("Boost")), usual = game.Car().MovementModule()->MaxSpeed();
  float shown = 0, biggestDrop = 0;
  // Compares each reported speed with the one before. Reports of 100, 103 and 102.5 give a biggest
  // drop of 0.5.
  The::RaceEvents()->PlayerCarSpeedChanged += {listener, [&](float speed, float) {
                                                 biggestDrop = std::max(biggestDrop, shown - speed);
                                                 shown = speed;
                                               }};
  game.WaitUntilAt(place - 8);
  // Forgets the drop caused by the respawn. The last shown speed is kept, so the next report is
  // still compared with a real one.
  biggestDrop = 0;
  float before = game.Car().SpeedInKmPerHour();
  game.WaitUntilAt(place + 8);
  // Eight metres on there is one entry and no exit yet, so the higher top speed still has to hold.
  EXPECT_EQ(told, "+");
  EXPECT_GT(game.Car().MovementModule()->MaxSpeed(), usual + 20);
  EXPECT_GT(game.Car().SpeedInKmPerHour(), before + 10);
  EXPECT_LT(biggestDrop, 1);
  game.WaitUntil([&] { return told == "+-"; }, "its end", 5);
  EXPECT_FLOAT_EQ(game.Car().MovementModule()->MaxSpeed(), usual);
}

TEST(ObstaclesTest, ABallRollsAsFarAsItGoes) {
  ObstaclesGame game(coast);
  SceneObject& ball = game.FindOnTrack("Mover");
  Transform& roller = *ball.transform().Find("Looks/Roller");
  // A point of its rim that touches the road doesn't slide over it.
  for (int i = 0; i < 100; ++i) {
    // Remembers the point of the roller that is at the road now, in the roller's own coordinates,
    // so it turns along with it.
    Vec3 foot = roller.PointToLocal(ball.transform().Position());
    Vec3 before = ball.transform().Position();
    game.Frames(1);
    float gone = glm::distance(ball.transform().Position(), before);
    // How far that same point has moved along the ball's way. In true rolling the turn cancels the
    // travel: after 0.1 m it may be off by 0.02, while a ball that slid without turning would be
    // off by the whole 0.1.
    float slid = dot(roller.PointToWorld(foot) - before, ball.transform().Right());
    EXPECT_NEAR(slid, 0, 0.01f + gone * 0.1f);
  }
}

TEST(ObstaclesTest, AGateLetsThroughWhoComesWhileItIsOpen) {
  ObstaclesGame game(city);
  SceneObject& gate = game.FindOnTrack("Gate");
  auto motion = gate.Get<Animator>();
  // Freezes the gate, so it stays in the pose chosen below for as long as the car is on its way.
  motion->speed = 0;
  for (bool isOpen : {true, false}) {
    SCOPED_TRACE(isOpen);
    // Picks the point of the swing at which the gate stands: 0.7 is open, 0.1 is closed.
    motion->Play("Swinging", isOpen ? 0.7f : 0.1f);
    game.crashes.clear();
    game.WaitUntilAt(game.DriveAt(gate) + 20);
    EXPECT_EQ(game.crashes.empty(), isOpen);
  }
}

TEST(ObstaclesTest, APropThatIsHitLiesInPiecesUntilAllCarsAreWellPast) {
  ObstaclesGame game(coast);
  Ref<SceneObject> owner = SceneObject::Make("Owner"), prop = SceneObject::Make("Prop", &owner->transform()),
                   piece = SceneObject::Make("Piece", &owner->transform());
  // Piece and owner stay off while the scene is built. The owner is switched on once the
  // controller has all its fields.
  piece->SetActive(false);
  owner->SetActive(false);
  RoadSliceNative road = LevelPrefabConfig::Current()->RoadSlicesMap()->EvaluateByDistance(100);
  owner->transform().SetPose(road.CenterPointPosition() + road.Normal(), road.Rotation());
  // Wide across the road, so the car hits it without being steered at it.
  prop->Add<BoxCollider>()->SetSize({8, 1, 1});
  prop->Add<RigidBody>()->SetMass(1);
  auto controller = owner->Add<DestructibleObjectOnTrackController>();
  controller->minDistanceBehindCarsToBeActive = 30;
  controller->checkTimeInterval = 0.1f;
  controller->mainObject = prop->Add<CollisionMessageBroker>();
  controller->pieces = {piece};
  owner->SetActive(true);
  game.WaitUntilAt(110);
  EXPECT_FALSE(prop->ActiveSelf());
  EXPECT_TRUE(piece->ActiveSelf());
  // The prop stood at 100 and the limit is 30 m, so at 128 the pieces must still lie there.
  game.WaitUntilAt(128);
  EXPECT_TRUE(piece->ActiveSelf());
  // Ten metres beyond the limit leave time for the check every 0.1 s: at 50 m/s the car covers 5 m
  // between two of them.
  game.WaitUntilAt(140);
  EXPECT_FALSE(piece->ActiveSelf());
  EXPECT_FALSE(owner->ActiveSelf());
}

TEST(ObstaclesTest, SmokeTrailsAndNeonFollowTheCar) {
  ObstaclesGame game(coast, true);
  auto smoke = game.Car().Get<ParticlesHandlerByCarSpeed>()->particles;
  auto lamps = game.Car().Get<TrailLifetimeByCarSpeed>();
  lamps->maxSpeed = 180;  // the game's own wait for a boost
  auto trails = lamps->Trails;
  auto neon = game.Car().Get<CarNeonHandler>();
  EXPECT_FALSE(smoke.empty());
  ASSERT_FALSE(trails.empty());
  // Soon after the start the car is slow, so there must be smoke and no trails yet. Above 180 km/h
  // it must be the other way round.
  game.Frames(2);
  EXPECT_TRUE(smoke[0]->IsEmitting());
  EXPECT_EQ(trails[0]->lifetime, 0);
  game.WaitUntil([&] { return game.Car().SpeedInKmPerHour() > 180; }, "its speed", 20);
  game.Frames(1);
  EXPECT_FALSE(smoke[0]->IsEmitting());
  EXPECT_GT(trails[0]->lifetime, 0);
  // The handler gets an object of the test's own, whose state can then be followed on the ground
  // and in the air.
  neon->NeonObject = SceneObject::Make("Neon");
  game.Frames(1);
  EXPECT_TRUE(neon->NeonObject->ActiveSelf());
  // Lifts the car 4 m off the road without a ramp; the neon must go out within three frames.
  game.Car().Rigidbody()->SetPosition(game.Car().transform().Position() + Vec3(0, 4, 0));
  game.Frames(3);
  EXPECT_FALSE(neon->NeonObject->ActiveSelf());
}

TEST(ObstaclesTest, ComponentsAreOnWhileThePlayerIsNear) {
  ObstaclesGame game(coast);
  Ref<SceneObject> owner = SceneObject::Make("Owner");
  owner->SetActive(false);
  owner->Add<RenderSceneCarDistanceFromStartProvider>();  // at 0
  auto toggler = owner->Add<ComponentsTogglerByDistanceFromPlayerCar>();
  auto lamp = SceneObject::Make("Lamp")->Add<CollisionMessageBroker>();
  toggler->components = {lamp};
  // The owner is at 0, so with the player at 95 it lies at -95, within -100 to 5, and at 105 it
  // has dropped out at -105.
  toggler->distanceAheadOfPlayerToBeActive = 5;
  toggler->distanceBehindPlayerToBeActive = -100;
  owner->SetActive(true);
  game.WaitUntilAt(95);
  EXPECT_TRUE(lamp->Enabled());
  game.WaitUntilAt(105);
  EXPECT_FALSE(lamp->Enabled());
}

TEST(ObstaclesTest, WhatStandsBesideTheTrackIsThereWhileCarsAreNear) {
  ObstaclesGame game(coast);
  RoadSliceNative road = LevelPrefabConfig::Current()->RoadSlicesMap()->EvaluateByDistance(200);
  Ref<SceneObject> shown = SceneObject::Make("Shown"), owner = SceneObject::Make("Owner");
  owner->SetActive(false);
  owner->transform().SetPosition(road.CenterPointPosition());
  auto controller = owner->Add<ObjectOnTrackActiveStateController>();
  // With the owner at 200 m these two give a stretch from 150 to 230 in which the object is shown.
  // The waits below stop 2 m inside or beyond its ends.
  controller->minDistanceBeforeCarsToBeActive = 50;
  controller->minDistanceBehindCarsToBeActive = 30;
  controller->activeStateCheckTimeInterval = 0.02f;
  // The empty entry belongs to the test: the controller has to pass over it and still toggle the
  // one after it.
  controller->objectsToToggle = {nullptr, shown};
  controller->disablePermanentlyIfBehindCars = controller->waitFrameBeforeStart = true;
  int behind = 0;
  Ref<Object> listener = New<Object>();
  controller->OnBehind += {listener, [&] { ++behind; }};
  owner->SetActive(true);
  game.Frames(1);
  // Interrupts the controller around its delayed start. Its checks must run nevertheless, or the
  // object would still be shown below.
  owner->SetActive(false);  // others may do so at any time
  owner->SetActive(true);
  game.Frames(3);
  EXPECT_FALSE(shown->ActiveSelf());
  game.WaitUntilAt(152);
  EXPECT_TRUE(shown->ActiveSelf());
  EXPECT_EQ(behind, 0);
  game.WaitUntilAt(202);
  EXPECT_TRUE(shown->ActiveSelf());
  // Being behind is told as soon as the car has passed, well before the 30 m at which the object
  // goes.
  EXPECT_GT(behind, 0);
  game.WaitUntilAt(232);
  EXPECT_FALSE(shown->ActiveSelf());
  // The owner goes off too, because it was told to disable itself for good once it is behind the
  // cars.
  EXPECT_FALSE(owner->ActiveSelf());
}

TEST(ObstaclesTest, WhatStandsBeforeTheStartLineOfALoopIsThereUntilCarsAreWellPast) {
  ObstaclesGame game(city);
  const RoadSlicesMap& road = *LevelPrefabConfig::Current()->RoadSlicesMap();
  Ref<SceneObject> shown = SceneObject::Make("Shown"), owner = SceneObject::Make("Owner");
  owner->SetActive(false);
  // Five metres before the line, so the 30 m behind the cars reach 25 m into the next lap.
  owner->transform().SetPosition(road.EvaluateByDistance(road.TrackLength() - 5).CenterPointPosition());
  auto controller = owner->Add<ObjectOnTrackActiveStateController>();
  controller->minDistanceBeforeCarsToBeActive = 50;
  controller->minDistanceBehindCarsToBeActive = 30;
  controller->activeStateCheckTimeInterval = 0.02f;
  controller->objectsToToggle = {shown};
  owner->SetActive(true);
  game.DriveAt(*owner, 30);
  // Before the line the distance is close to the track's length and would pass for beyond; the
  // upper bound of 200 rules that out. The inner function copies the distance, as the parameter is
  // gone by the time it is called.
  auto isBeyond = [&](float distance) {
    return [&game, distance] {
      return game.Car().DistanceFromStart() > distance && game.Car().DistanceFromStart() < 200;
    };
  };
  // At 10 m of the new lap the car is 15 m past the owner. A plain difference of distances would
  // put it almost a lap away.
  game.WaitUntil(isBeyond(10), "the next lap", 10);
  EXPECT_TRUE(shown->ActiveSelf());
  // 27 m into the lap are 32 m past the owner, just over the limit; the three frames leave time
  // for the next check.
  game.WaitUntil(isBeyond(27), "the way on", 10);
  game.Frames(3);
  EXPECT_FALSE(shown->ActiveSelf());
}
