// What the player's car and another one do to each other when he passes it.
#include <gtest/gtest.h>

#include <array>
#include <utility>

#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/core/Random.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/WheelCollider.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// At speed on a free road, with one car 8 m ahead and so many metres beside, and the others far behind.
struct Meeting : RaceGame {
  // Lets the race run until the player is at speed and then rearranges the field around him. A
  // beside of -100 puts the other car far off the road to the left, which leaves the player alone.
  Meeting(int level, float beside, uint64_t chance = 1) : RaceGame({.level = level, .obstacles = false}) {
    // Seeded before the start, so the race draws from a known state and a different chance gives a
    // different meeting.
    Random::Rules().Seed(chance);
    // The charge has to be there before the race starts. It is what the nitro test fires.
    The::PlayerProfile()->BoostersChargesData().SetBoosterCharges(EBoosterType::Nitro, 1, {});
    StartRace();
    Seconds(9);
    const RoadSlicesMap& road = *LevelPrefabConfig::Current()->RoadSlicesMap();
    float ahead = 8;
    // The first car that isn't the player's becomes other and goes 8 m ahead. After that ahead is
    // -100, so the rest go 100 m behind him, to the middle of the road.
    for (const auto& car : GameUtils::GetAllCarsInRace()) {
      if (car == The::PlayerCar()) continue;
      if (!other) other = car;
      const RoadSliceNative slice = road.EvaluateByDistance(Car().DistanceFromStart() + ahead);
      car->Rigidbody()->SetPosition(slice.ToWorld({ahead > 0 ? Car().LateralOffset() + beside : 0, 0.1f, 0}));
      car->Rigidbody()->SetRotation(slice.Rotation());
      // Speeds are in km/h and velocities in m/s, hence 3.6: 180 km/h are 50 m/s. All get the
      // player's speed, so nobody closes in merely from being moved.
      car->Rigidbody()->SetVelocity(slice.forward * (Car().SpeedInKmPerHour() / 3.6f));
      ahead = -100;
    }
    Frames(2);  // until their speeds are known
  }

  /// From now on nobody but the test drives the two, and they are as fast.
  void TakeOver() {
    // With the bot and the input both off, the lateral targets set by the test are no longer
    // overwritten.
    other->Get<AICarBehaviour>()->SetEnabled(false);
    The::InputController()->SetIsActive(false);
    // The cast gives the list a single element type, as the two expressions differ in theirs.
    for (CarActor* car : {static_cast<CarActor*>(&Car()), &*other})
      car->MovementModule()->SetMaxSpeedKMPerHour(200);
  }
  /// So many metres before the player's place and beside the middle of the road, in km/h.
  void Put(CarActor& car, float ahead, float across, float speed) {
    // Distances count from where the player is now. With 0 ahead his own car keeps its distance
    // and is just moved across, so cars put afterwards are placed relative to the same spot.
    const RoadSliceNative road =
        LevelPrefabConfig::Current()->RoadSlicesMap()->EvaluateByDistance(Car().DistanceFromStart() + ahead);
    car.Rigidbody()->SetPosition(road.ToWorld({across, 0.1f, 0}));
    car.Rigidbody()->SetRotation(road.Rotation());
    car.Rigidbody()->SetVelocity(road.forward * (speed / 3.6f));
  }

  Ref<CarActor> other;
};

/// How far its outermost wheel is off the asphalt, in metres.
float BeyondTheEdge(const CarActor& car) {
  constexpr float halfTyre = 0.12f;
  const RoadSliceNative& road = car.RoadSliceAtPosition();
  float offset = 0;
  // The absolute value covers both edges. On a road 10 m wide a wheel at 4.9 gives 4.9 + 0.12 - 5,
  // so 0.02 m beyond; a car well inside gives a negative number.
  for (const auto& wheel : car.Wheels())
    offset = std::max(offset, std::abs(road.ToLocal(wheel->transform().Position()).x));
  return offset + halfTyre - road.width / 2;
}

}  // namespace

/// Who rams a slower car is as slow as that one, but hardly slower. Bots drive differently each time, so the
/// mean of many meetings counts.
TEST(OvertakingTest, ATouchCostsLittleSpeed) {
  float sum = 0;
  int meetings = 0;
  for (uint64_t chance = 1; chance <= 5; ++chance) {
    for (int level : {0, 1, 2, 4}) {
      Meeting game(level, 0.6f, chance);
      // A ring of 25 frames of 0.02 s. It starts with zeros, which make the difference negative,
      // so the first half second can't count as a loss.
      std::array<float, 25> slowerHalfASecondAgo{};
      float lost = 0;
      for (size_t frame = 0; frame < 200; ++frame) {
        game.Frames(1);
        const float speed = std::min(game.Car().SpeedInKmPerHour(), game.other->SpeedInKmPerHour());
        // This slot was last written 25 frames ago, so it has to be read before it is overwritten.
        // If the slower car did 170 then and the slower one does 162 now, 8 km/h are lost.
        float& slower = slowerHalfASecondAgo[frame % 25];
        lost = std::max(lost, slower - speed);
        slower = std::min(speed, game.other->SpeedInKmPerHour());
      }
      sum += lost;
      ++meetings;
    }
  }
  EXPECT_LT(sum / float(meetings), 12);
}

/// Who wants the outermost lane doesn't carry off whoever drives there.
TEST(OvertakingTest, NobodyIsPushedOffTheRoad) {
  for (int level : {2, 3, 8}) {
    SCOPED_TRACE(level);
    Meeting game(level, 0);
    game.other->Get<AICarBehaviour>()->SetEnabled(false);
    const RoadSliceNative road = game.Car().RoadSliceAtPosition();
    const float edge = road.width / 2;
    // The player drives 1.5 m from the right edge and the other car 2.5 m further in, level with
    // him.
    game.Car().Rigidbody()->SetPosition(road.ToWorld({edge - 1.5f, 0.1f, 0}));
    game.other->Rigidbody()->SetPosition(road.ToWorld({edge - 4, 0.1f, 0}));
    float farthest = 0;
    for (int frame = 0; frame < 100; ++frame) {
      // Set anew in each frame, so the other car keeps pressing towards the edge with the player
      // in its way.
      game.other->SetTargetLateralOffset(edge);
      const Vec3 ahead = game.Car().LastFrameRoadSample().forward;
      const Vec3 slower = game.other->Rigidbody()->Velocity() - game.Car().Rigidbody()->Velocity();
      // Takes away the difference in speed along the road and leaves the sideways part. If the
      // other car is 2 m/s slower it gets 2 m/s more, so it stays beside the player and can't drop
      // back out of the contact.
      game.other->Rigidbody()->SetVelocity(game.other->Rigidbody()->Velocity() - ahead * dot(slower, ahead));
      game.Frames(1);
      // Starts from 0, so a car within the road adds nothing.
      farthest = std::max(farthest, BeyondTheEdge(game.Car()));
    }
    EXPECT_LT(farthest, 0.15f);
  }
}

TEST(OvertakingTest, InWholeRacesWheelsStayOnTheRoad) {
  float seconds = 0;
  for (int level : {0, 2, 5}) {
    RaceGame game({.level = level});
    Random::Rules().Seed(1);
    game.StartRace();
    // A bot drives the player's car as well, so all cars are judged alike and the race comes to
    // its end.
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    while (!game.Car().IsFinished()) {
      game.Frames(1);
      for (const auto& car : GameUtils::GetAllCarsInRace()) {
        const bool drives = !car->IsRespawning() && !car->IsFinished();
        // Cars in the air are left out, since wheels over the edge mean little there. Each car
        // that is off adds one frame of 0.02 s, so two at once add 0.04.
        if (drives && car->HeightAboveRoad() < 0.5f && BeyondTheEdge(*car) > 0.3f) seconds += 0.02f;
      }
    }
  }
  EXPECT_LT(seconds, 1) << "of eight cars in three races";
}

/// A car beside is no wall to run into, but can be pushed.
TEST(OvertakingTest, WhoSteersIntoACarBesideHimPushesItGently) {
  for (int level : {0, 1, 4}) {
    SCOPED_TRACE(level);
    Meeting game(level, 0);
    game.TakeOver();
    game.other->SetTargetLateralOffset(0);
    // A second for the player to get over to the left while the other holds the middle, before
    // both are set side by side at equal speed.
    for (int frame = 0; frame < 50; ++frame) {
      game.Car().SetTargetLateralOffset(-3);
      game.Frames(1);
    }
    game.Put(game.Car(), 0, -3, 200);
    game.Put(*game.other, 0, 0, 200);
    float slowest = 200, fastestAside = 0, pushed = 0;
    for (int frame = 0; frame < 75; ++frame) {
      // The target lies on the far side of the other car, so the player leans on it all the time.
      game.Car().SetTargetLateralOffset(3);
      game.Frames(1);
      slowest = std::min({slowest, game.Car().SpeedInKmPerHour(), game.other->SpeedInKmPerHour()});
      const Vec3 aside = game.other->RoadSliceAtPosition().right;
      // Sideways speed in m/s, counted to the right, the way the player pushes. Together with the
      // distance pushed it bounds the shove from both sides: the car has to give way but not be
      // flung off.
      fastestAside = std::max(fastestAside, dot(game.other->Rigidbody()->Velocity(), aside));
      pushed = std::max(pushed, game.other->LateralOffset());
    }
    EXPECT_GT(slowest, 180) << "km/h, leaning on each other for 1.5 s";
    EXPECT_LT(fastestAside, 7);
    EXPECT_GT(pushed, 0.2f);
  }
}

TEST(OvertakingTest, WhoSteersIntoTheEdgeIsAsFastAsInTheMiddle) {
  for (int level : {0, 2}) {
    for (float across : {-6, 6}) {
      // The other car is out of the way, so a loss of speed can come from the edge alone.
      Meeting game(level, -100);
      game.TakeOver();
      for (int frame = 0; frame < 200; ++frame) {
        // Held for 4 s; of the 200 km/h allowed, less than 5 may be lost.
        game.Car().SetTargetLateralOffset(across);
        game.Frames(1);
      }
      EXPECT_GT(game.Car().SpeedInKmPerHour(), 195) << "track " << level << ", towards " << across;
    }
  }
}

TEST(OvertakingTest, WhoStandsBetweenTheEdgeAndACarGetsAway) {
  Meeting game(0, 0);
  game.TakeOver();
  // The neighbour stays where it is put, so the player has to get out by his own power.
  game.other->StartStopping();
  const float edge = game.Car().RoadSliceAtPosition().width / 2;
  // Both stand level at rest, the player almost on the edge and the other 2 m further in.
  game.Put(game.Car(), 0, edge - 0.1f, 0);
  game.Put(*game.other, 0, edge - 2.1f, 0);
  for (int frame = 0; frame < 100; ++frame) {
    game.Car().SetTargetLateralOffset(edge);
    game.Frames(1);
  }
  EXPECT_GT(game.Car().SpeedInKmPerHour(), 50);
}

TEST(OvertakingTest, WhoComesBackBesideACarStartsFromRest) {
  Meeting game(0, -100);
  game.Car().TriggerRespawn(0);
  game.Car().EnableAcceleration();
  // Reports a contact straight after the respawn, as a neighbour would. The speed from before the
  // respawn must not come back through it.
  game.Car().MovementModule()->Touch(game.Car().RoadSliceAtPosition().right);
  game.Frames(2);
  EXPECT_LT(game.Car().SpeedInKmPerHour(), 20);
}

/// A neighbour lends nobody the power to push the car ahead.
TEST(OvertakingTest, RammingBrakesAlsoBesideAnotherCar) {
  Meeting game(0, 0);
  game.TakeOver();
  Ref<CarActor> beside;
  // Ends with the last car that is neither the player's nor other; any third one will do.
  for (const auto& car : GameUtils::GetAllCarsInRace())
    if (car != The::PlayerCar() && car != game.other) beside = car;
  // TakeOver dealt with two cars, so the third needs the same treatment here.
  beside->Get<AICarBehaviour>()->SetEnabled(false);
  beside->MovementModule()->SetMaxSpeedKMPerHour(200);
  // The player closes in on the car ahead at 72 km/h, or 20 m/s. The ten frames below are 0.2 s,
  // enough for 4 of the 6 m between their positions.
  game.Put(game.Car(), 0, 0, 180);
  game.Put(*game.other, 6, 0, 108);
  game.Put(*beside, 0.5f, 2, 180);
  for (int frame = 0; frame < 10; ++frame) {
    for (CarActor* car : {static_cast<CarActor*>(&game.Car()), &*game.other, &*beside})
      car->SetTargetLateralOffset(0);
    game.Frames(1);
  }
  // Touching the fast neighbour must not hide the braking: of 180 km/h more than 5 have to go.
  EXPECT_LT(game.Car().SpeedInKmPerHour(), 175);
}

TEST(OvertakingTest, ANitroRightBehindACarIsNotLost) {
  // Plays the same meeting with or without the nitro and returns the metres covered in 6 s. Both
  // runs use the same seed, so the key is what sets them apart.
  auto way = [](int level, bool fires) {
    Meeting game(level, 0);
    const float from = game.Car().DistanceFromStart();
    if (fires) Input::PressKey(Key::Space);
    game.Seconds(6);
    return game.Car().DistanceFromStart() - from;
  };
  // The nitro has to gain more than 25 m, although the player starts right behind a car that could
  // hold him up.
  for (int level : {0, 2, 5}) EXPECT_GT(way(level, true), way(level, false) + 25) << "track " << level;
}
