// How a car is lost without hitting anything deadly.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarCrashData.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Puts the player's car into trouble and checks that it is lost for the right reason, at the right
// time, and comes back. The constructor drives for three seconds and notes the distance reached. A
// test then moves or blocks the car and calls ExpectCrash at once, since the times count from
// there.
class CrashTest : public testing::Test {
 protected:
  CrashTest() {
    The::RaceEvents()->CarCrashed +=
        {listener_, [this](const Ref<CarActor>& crashed, const CarCrashData& how) {
           // Crashes of other cars don't count.
           if (crashed == The::PlayerCar()) crashes_.push_back(how);
         }};
    game_.StartRace();
    game_.Seconds(3);
    from_ = car_.DistanceFromStart();
  }

  /// The reason counts from where the trouble began, after its time and not before.
  void ExpectCrash(ECarCrashReason reason, float time, float spare) {
    // For a time of 2 s nothing may have happened after 1.9 s, and the crash has to be there by
    // 2.1 s plus the spare time.
    game_.Seconds(time - 0.1);
    EXPECT_TRUE(crashes_.empty());
    game_.Seconds(spare + 0.2);
    ASSERT_EQ(crashes_.size(), 1u);
    EXPECT_EQ(crashes_[0].crashReason, reason);
    EXPECT_NEAR(crashes_[0].distanceFromStart, from_, 3);
    game_.Seconds(GlobalGameParameters::Instance()->PlayerRespawnDelayAfterCrash + 0.5);
    EXPECT_FALSE(car_.IsRespawning());
    EXPECT_TRUE(car_.IsAboveRoad());
    // Upright to within about 8 degrees of the road's normal.
    EXPECT_GT(dot(car_.transform().Up(), car_.RoadSliceAtPosition().Normal()), 0.99f);
    EXPECT_LT(car_.DistanceFromStart(), from_);
  }

  RaceGame game_{{.bots = false, .obstacles = false}};
  PlayerCarActor& car_ = game_.Car();
  std::vector<CarCrashData> crashes_;
  float from_ = 0;

 private:
  // Declared last, so it goes first, while the list its handler fills still exists.
  Ref<Object> listener_ = New<Object>();
};

}  // namespace

TEST_F(CrashTest, BesideTheRoad) {
  const RoadSliceNative& road = car_.RoadSliceAtPosition();
  car_.Rigidbody()->SetPosition(road.ToWorld({road.width * 0.5f + 3, 0.5f, 0}));
  // Standing still, the car stays near the noted distance, which is checked to 3 m.
  car_.Rigidbody()->SetVelocity(Vec3(0));
  ExpectCrash(ECarCrashReason::OffTrack, GlobalGameParameters::Instance()->CarOffTrackStateDetectionTime,
              0.5f);
}

TEST_F(CrashTest, OnTheRoof) {
  Input::Release();
  car_.Rigidbody()->SetPosition(car_.RoadSliceAtPosition().ToWorld({0, 1.5f, 0}));
  // Half a turn about the car's long axis, on top of the road's own rotation.
  car_.Rigidbody()->SetRotation(car_.RoadSliceAtPosition().Rotation() * AngleAxis(180, forward));
  car_.Rigidbody()->SetVelocity(Vec3(0));
  ExpectCrash(ECarCrashReason::TurnedOver, GlobalGameParameters::Instance()->CarUpsideDownStateDetectionTime,
              0);
}

TEST_F(CrashTest, BeforeAWall) {
  car_.Rigidbody()->SetVelocity(Vec3(0));
  auto wall = SceneObject::Make("Wall");
  // The near face is 2.5 m ahead of the car's origin. The car has to drive up to it before it is
  // stuck, hence the spare second.
  wall->transform().SetPose(car_.transform().PointToWorld({0, 1, 3}), car_.transform().Rotation());
  wall->Add<BoxCollider>()->SetSize({8, 3, 1});
  ExpectCrash(ECarCrashReason::Stuck, GlobalGameParameters::Instance()->CarStuckStateDetectionTime, 1);
}
