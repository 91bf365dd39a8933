/*
 * Drives a simulated car over generated roads and checks what its wheels do at rest, on a slope,
 * under power, in a bend and at speed over crests. Each test builds a ground, sets a Car on it and
 * then alternates between commands to the car and Frames, after which it reads the body and the
 * wheels' ground hits. Fifty frames make one second here, so the counts of frames in the tests are
 * times.
 */
#include "tests/engine/Running.h"
#include "tests/engine/physics/Yard.h"

using namespace yard;

class WheelTest : public Running {
 protected:
  /// As the game does it: the car's own gravity along the road's normal, found below its wheels.
  static void PullToRoad(Car& car, float gravities) {
    const Vec3 up = car.object->transform().Up();
    Vec3 normals(0);
    // Each ray starts half a metre above its wheel, so a wheel pressed slightly into the road
    // still finds the surface under it.
    for (auto& wheel : car.wheels)
      normals += Physics::Raycast(wheel->transform().Position() + up * 0.5f, -up, 50).normal;
    // A sum of zero means that no ray gave a normal; the body then falls by its ordinary gravity.
    // Otherwise that gravity is off, or it would add to the pull below.
    car.body->SetUsesGravity(normals == Vec3(0));
    if (normals != Vec3(0)) {
      car.body->AddForce(glm::normalize(normals) * -standardGravity * gravities, ForceMode::Acceleration);
    }
  }
};

TEST_F(WheelTest, AStandingCarNeitherHopsNorSinks) {
  MakeFloor();
  Car car;
  for (int i = 0; i < 50; ++i) {
    Frames(1);
    ASSERT_NEAR(car.Position().y, 0.06f, 1e-3f);
  }
  for (auto& wheel : car.wheels) {
    ASSERT_TRUE(wheel->IsGrounded());
    EXPECT_NEAR(wheel->GroundHit()->ground.normal.y, 1, 1e-4f);
    EXPECT_LT(glm::distance(wheel->WorldPose().position, wheel->transform().Position()), 1e-3f);
  }
}

TEST_F(WheelTest, HoldsOnASlopeWithItsBrakes) {
  const float tilt = std::atan(0.2f);
  MakeGround(100, [](float z) { return z * 0.2f; });
  const Quat turn = glm::angleAxis(-tilt, right);
  // The offset is turned with the car, so it stands off along the road's normal: 0.16 m less the
  // 0.06 m at which it rests leaves the fall.
  Car car(turn * Vec3(0, 0.16f, 0), turn);  // falls 10 cm
  car.Drive(0, 1000);
  Frames(50);
  EXPECT_LT(car.Speed(), 0.1f) << "settles within 1 s";
  const Vec3 place = car.Position();
  Frames(500);
  EXPECT_LT(glm::distance(car.Position(), place), 0.5f) << "creeps";
  // Leaving out the second argument releases the brakes. Down this slope gravity gives about 1.9
  // m/s², so a free car covers nearly a metre in the second that follows.
  car.Drive(0.0001f);
  Frames(50);
  EXPECT_LT(car.Position().z, place.z - 0.5f) << "rolls back freely";
}

TEST_F(WheelTest, DrivesBrakesAndSteers) {
  MakeGround(2000, [](float) { return 0; });
  Car car;
  car.Drive(1900);
  Frames(300);
  EXPECT_GT(car.Speed(), 100) << "after 6 s";
  EXPECT_GT(car.wheels[2]->GroundHit()->forwardSlip, 0.5f);
  EXPECT_NEAR(car.wheels[0]->GroundHit()->forwardSlip, 0, 0.1f);

  car.Drive(0.0001f);
  // The car's linear damping of 0.02 takes about 2 % in a second, which leaves 1 % for the wheels.
  const float speed = car.Speed();
  Frames(50);
  EXPECT_GT(car.Speed(), speed * 0.97f) << "rolls freely";

  car.Steer(0.5f);
  Frames(50);
  EXPECT_GT(car.object->transform().Forward().x, 0.1f) << "to the right";
  EXPECT_GT(car.body->Velocity().x, 1);
  EXPECT_GT(car.wheels[0]->GroundHit()->sidewaysSlip, 0.01f);

  car.Steer(0);
  car.Drive(0, 1000);
  Frames(400);
  EXPECT_LT(car.Speed(), 0.1f);
}

/// The game turns the body and rewrites its velocity in each step.
TEST_F(WheelTest, ObeysTheGame) {
  MakeGround(2000, [](float) { return 0; });
  Car car;
  car.Drive(1900);
  for (int i = 0; i < 200; ++i) {
    // The vertical speed is passed back unchanged, so gravity and the springs still decide the
    // height while the other two axes are forced.
    car.body->SetVelocity({0.5f, car.body->Velocity().y, 30});
    car.body->MoveRotation(glm::angleAxis(glm::radians(5.f), up));
    Frames(1);
    ASSERT_NEAR(car.Position().y, 0.06f, 0.05f);
  }
  EXPECT_NEAR(car.Position().z, 30 * 4, 2);
  EXPECT_NEAR(car.Position().x, 0.5f * 4, 2);
}

/// Crests of 1 m, at 250 km/h.
TEST_F(WheelTest, StaysOnCrestsOrFliesAndLands) {
  // At 69.4 m/s a crest of 100 m length needs about 9.5 m/s² towards the road, which two gravities
  // exceed. At 50 m it needs four times that, about 38 m/s², so ordinary gravity can't hold the
  // car.
  struct {
    float length, gravities;
    bool flies;
  } cases[] = {{100, 2, false}, {50, 0, true}};
  for (auto [length, gravities, flies] : cases) {
    auto height = [length](float z) {
      return z < 50 ? 0 : 0.5f - 0.5f * std::cos((z - 50) * 2 * pi / length);
    };
    auto ground = MakeGround(1500, height, 0.5f);
    Car car;
    car.Drive(0.0001f);
    car.body->SetLinearDamping(0);
    car.body->SetVelocity({0, 0, 250 / 3.6f});
    int inAir = 0, landings = 0;
    // The road goes on for 100 m beyond the goal, so the car never reaches its end.
    for (float lowest = 0; car.Position().z < 1400;) {
      if (gravities > 0) PullToRoad(car, gravities);
      Frames(1);
      const bool wasInAir = inAir > 0;
      // Counts the frames in a row without a grounded wheel; a return to zero after such frames is
      // one landing.
      inAir = std::ranges::any_of(car.wheels, &WheelCollider::IsGrounded) ? 0 : inAir + 1;
      landings += wasInAir && inAir == 0;
      lowest = std::min(lowest, car.Position().y - height(car.Position().z));
      ASSERT_GT(lowest, -0.15f) << "sinks in at " << car.Position().z;
      ASSERT_GT(car.object->transform().Up().y, 0.9f);
      ASSERT_TRUE(flies || inAir == 0) << "takes off at " << car.Position().z;
      for (auto& wheel : car.wheels) {  // what is drawn never sinks
        ASSERT_GT(wheel->WorldPose().position.y - height(wheel->WorldPose().position.z), 0.25f);
      }
    }
    EXPECT_EQ(landings > 2, flies);
    EXPECT_NEAR(car.Position().x, 0, 0.5f);
    // Both go before the next case, whose road and car take the same place.
    DestroyNow(car.object);
    DestroyNow(ground);
  }
}
