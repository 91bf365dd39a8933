// Zombies that are run over, and the mission that is about them.
#include <gtest/gtest.h>

#include "Sources/game/LevelDesign/TrafficRouteFollower.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/ZombieModeLevel.h"
#include "Sources/game/SpecialLevels/Zombies/ZombieObstacleInteractionBehaviour.h"
#include "Sources/game/SpecialLevels/Zombies/ZombieRouteFollower.h"
#include "Sources/game/SpecialLevels/Zombies/ZombiesOnLevel.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/core/Random.h"
#include "engine/physics/RigidBody.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

using Zombie = ZombieObstacleInteractionBehaviour;

/// The mission in the dead town, before its start.
class ZombiesTest : public testing::Test {
 protected:
  // The special level is chosen before the wait, so the level that comes up next is the mission.
  // The subscription belongs to counter and adds to killed, both of which exist before this body
  // runs because members are built first.
  ZombiesTest() {
    The::LevelChanger()->SetSelectedSpecialLevel(SpecialLevelsConfig::Instance()->GetByID(1));
    game.WaitForNextLevel();
    The::RaceEvents()->ZombieKilled += {counter, [this] { ++killed; }};
  }

  /// One that stands by itself, off the road's crowds.
  static Ref<Zombie> MakeZombie(const char* kind = "Idler") {
    // The pose is taken from the car at the moment of the call: 12 units along its own z axis and
    // turned as it is. A test that lets the car move has to make the zombie afterwards if the
    // distance matters.
    const Transform& car = The::PlayerCar()->transform();
    Ref<SceneObject> object = Instantiate(Assets::Get<SceneObject>(std::string("Zombies/") + kind));
    object->transform().SetPose(car.PointToWorld({0, 0, 12}), car.Rotation());
    return object->Get<Zombie>();
  }
  // The tests pass the car straight to OnInteraction, so a hit needs no contact in the physics.
  static Ref<SceneObject> Hitter() { return &The::PlayerCar()->sceneObject(); }

  // Declared first, so the game is up before counter is made and goes away after it.
  RaceGame game{{.bots = false}};
  Ref<Object> counter = New<Object>();
  int killed = 0;
};

}  // namespace

TEST_F(ZombiesTest, CountOnceAndBurstAsOftenAsTheyShall) {
  // The two ends of the range have certain results, 0 and 200 bursts. Only the 30 in the middle is
  // left to luck.
  for (int chance : {0, 30, 100}) {
    SCOPED_TRACE(chance);
    int burst = 0;
    killed = 0;
    for (int i = 0; i < 200; ++i) {
      Ref<Zombie> zombie = MakeZombie();
      // Set before the first hit, because the first hit decides between bursting and flying.
      zombie->chanceToExplode = chance;
      zombie->OnInteraction(Hitter());
      // The second hit must change nothing: killed has to be 200 and not 400. A second roll of the
      // dice would also show, since at 30 percent it would raise the bursts from about 60 to about
      // 102 of 200.
      zombie->OnInteraction(Hitter());
      // Read straight after the hits with no frame in between: a zombie that burst is already
      // switched off, one that flies is still active.
      burst += !zombie->sceneObject().ActiveSelf();
      DestroyNow(Ref<SceneObject>(&zombie->sceneObject()));
    }
    EXPECT_EQ(killed, 200);
    // At 30 the expected number is 60 and 25 either way is allowed, nearly four standard
    // deviations of about 6.5. At 0 and 100 the remainder is 0, so no deviation is allowed.
    EXPECT_NEAR(burst, chance * 2, chance % 100 ? 25 : 0);
  }
}

TEST_F(ZombiesTest, WithoutBurstsTheyFlyAheadAndAreGoneLater) {
  Ref<Zombie> zombie = MakeZombie();
  zombie->chanceToExplode = 100;
  // Even a chance of 100 must not burst it once the blood effects are off, which is why the object
  // is expected to be active after the hit.
  zombie->DisableBloodVFX();
  zombie->OnInteraction(Hitter());
  Ref<RigidBody> body = zombie->Get<RigidBody>();
  EXPECT_TRUE(zombie->sceneObject().ActiveSelf());
  EXPECT_GT(body->Velocity().y, 5);
  EXPECT_GT(Length(body->AngularVelocity()), 300);
  // The two waits enclose the delay: the first look is 0.2 s before it runs out, the second 0.1 s
  // after.
  game.Seconds(zombie->ragdollDisableDelay - .2);
  EXPECT_TRUE(zombie->sceneObject().ActiveSelf());
  game.Seconds(.3);
  EXPECT_FALSE(zombie->sceneObject().ActiveSelf());
}

TEST_F(ZombiesTest, AreKnownWhileTheyAreThere) {
  auto isKnown = [](const Ref<Zombie>& zombie) {
    return std::ranges::count(ZombiesOnLevel::Instance()->ZombieObstacleInteractionBehaviours(), zombie);
  };
  int added = 0;
  // Subscribed before the zombie is made, so its own registration is what brings added to 1.
  ZombiesOnLevel::Instance()->ZombieAdded += {counter, [&](const Ref<Zombie>&) { ++added; }};
  Ref<Zombie> zombie = MakeZombie();
  EXPECT_EQ(isKnown(zombie), 1);
  // Adding the same one again must neither list it twice nor raise the event again; it leaves a
  // line in the log instead.
  ZombiesOnLevel::Instance()->AddZombie(zombie);
  EXPECT_EQ(isKnown(zombie), 1);
  EXPECT_EQ(added, 1);
  EXPECT_NE(game.TakeLog().find("already has"), std::string::npos);
  // Switching the object off is enough to take it off the list; it need not be destroyed.
  zombie->sceneObject().SetActive(false);
  EXPECT_EQ(isKnown(zombie), 0);
}

TEST_F(ZombiesTest, WalkAfterTheirDelayUntilTheyAreHit) {
  // The nearest crowd is awake.
  Ref<ZombieRouteFollower> walker = Scene::FindFirst<ZombieRouteFollower>();
  // An assertion and not an expectation, since the rest of the test works through this reference.
  ASSERT_TRUE(walker);
  game.Seconds(2);
  auto follower = walker->Get<TrafficRouteFollower>();
  auto placeOf = [&] { return walker->transform().Position(); };
  const Vec3 before = placeOf();
  // Both start beyond what is expected, so the first frame replaces them.
  float slowest = 9, fastest = 0;
  // At 1.2 m/s the expected 2.4 m take 2 s, so these 100 frames are 0.02 s each. The speed is read
  // in every one of them because the surges would be lost in the average.
  for (int i = 0; i < 100; ++i) {
    game.Frames(1);
    slowest = std::min(slowest, follower->FollowSpeed());
    fastest = std::max(fastest, follower->FollowSpeed());
  }
  EXPECT_NEAR(Length(placeOf() - before), 2.4, .4);  // 1.2 m/s
  EXPECT_LT(slowest * 2, fastest);                   // in surges

  // Compared for exact equality later: after the hit the follower may not advance by even one
  // step.
  const float distance = follower->CurrentDistance();
  auto zombie = walker->Get<Zombie>();
  // Without a burst the object stays active, so the walk must end through the hit itself and not
  // because the whole zombie is switched off.
  zombie->chanceToExplode = 0;
  zombie->OnInteraction(Hitter());
  game.Seconds(.5);
  EXPECT_EQ(follower->CurrentDistance(), distance);
  EXPECT_FALSE(walker->Enabled());
}

/// A set piece 30 m before a car that drives towards it.
static Ref<SceneObject> PutBeforeCar(RaceGame& game, const char* piece, float ahead) {
  // The car has to be moving before the piece is placed, because the place is reckoned from where
  // the car is at that moment. Evaluate takes a share of the track: a car at 200 with 40 ahead on
  // a track of 1200 gives 240 / 1200 = 0.2.
  game.StartRace();
  game.WaitUntil([&] { return game.Car().SpeedInKmPerHour() > 60; }, "speed");
  const auto road = LevelPrefabConfig::Current()->RoadSlicesMap()->Evaluate(
      (game.Car().DistanceFromStart() + ahead) /
      LevelPrefabConfig::Current()->RoadSlicesMap()->TrackLength());
  Ref<SceneObject> object = Instantiate(Assets::Get<SceneObject>(std::string("Obstacles/") + piece));
  // Shifted sideways by the car's own offset, so a car that keeps its line runs into it.
  object->transform().SetPose(road.ToWorld({game.Car().LateralOffset(), 0, 0}), road.Rotation());
  return object;
}

TEST_F(ZombiesTest, AMineWarnsAndThrowsTheCarUp) {
  Ref<SceneObject> mine = PutBeforeCar(game, "Mine", 40);
  int crashes = 0;
  The::RaceEvents()->CarCrashed += {counter, [&](const auto&, const auto&) { ++crashes; }};
  // The fuse has to come on while the mine can still be seen; only afterwards may its looks
  // vanish.
  game.WaitUntil([&] { return mine->transform().Find("Fuse")->sceneObject().ActiveSelf(); }, "the fuse");
  EXPECT_TRUE(mine->transform().Find("Looks")->sceneObject().ActiveSelf());
  float fastest = 0;
  // The throw is short, so the upward speed is sampled after each frame and the highest one is
  // judged. It must lift the car clearly, above 2, without flinging it away, below 9.
  for (int i = 0; i < 150; ++i) {
    game.Frames(1);
    fastest = std::max(fastest, game.Car().Rigidbody()->Velocity().y);
  }
  EXPECT_FALSE(mine->transform().Find("Looks")->sceneObject().ActiveSelf());
  EXPECT_GT(fastest, 2);
  EXPECT_LT(fastest, 9);
  EXPECT_EQ(crashes, 0);
  DestroyNow(mine);
}

TEST_F(ZombiesTest, ATornadoTakesThemAway) {
  Ref<Zombie> zombie = MakeZombie();
  Ref<SceneObject> tornado = Instantiate(Assets::Get<SceneObject>("Obstacles/Tornado"));
  // Remembered before the tornado is there, so the height is measured from where the zombie stood.
  const Vec3 place = zombie->transform().Position();
  tornado->transform().SetPosition(place);
  float highest = 0;
  game.WaitUntil(
      [&] {
        highest = std::max(highest, zombie->transform().Position().y - place.y);
        return !zombie->sceneObject().ActiveSelf();
      },
      "it is gone");
  EXPECT_GT(highest, 2);
  // Being carried off switches the zombie off but isn't counted as a kill.
  EXPECT_EQ(killed, 0);
}

TEST_F(ZombiesTest, AMissionIsWonByWhoeverDrives) {
  const auto timesOf = [](std::string_view sound) {
    return std::ranges::count(audio::Calls(), sound, &audio::Call::name);
  };
  game.StartRace();
  // From here nobody steers by hand, so the mission must be winnable by the computer's driving
  // alone.
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.Seconds(0.5);
  EXPECT_EQ(timesOf("Go"), 1);
  int mostInSight = 0;
  float fastest = 0;
  The::RaceEvents()->PlayerCarSpeedChanged +=
      {counter, [&](float shown, float) { fastest = std::max(fastest, shown); }};
  game.WaitUntil(
      [&] {
        // The list holds the zombies present at the moment, so its largest size over the whole run
        // shows how many were ever there together. The cast is needed because std::max wants two
        // values of one type.
        mostInSight = std::max(mostInSight,
                               int(ZombiesOnLevel::Instance()->ZombieObstacleInteractionBehaviours().size()));
        // The level ends the wait by itself; the kills are compared with its own count only
        // afterwards, when both are final.
        return Level::Current()->IsCompleted();
      },
      "the last zombie", 150);
  auto mission = As<ZombieModeLevel>(Level::Current());
  EXPECT_EQ(killed, mission->KilledZombiesCount());
  EXPECT_GE(killed, 80);
  EXPECT_LE(mostInSight, 40);
  EXPECT_NEAR(fastest, 130, 5) << "the mission's limit, whatever car was selected";
  for (const char* sound : {"ZombieGroan", "ZombieBump", "ZombieBones"})
    EXPECT_GT(timesOf(sound), 5) << sound;
  Input::Release();
}
