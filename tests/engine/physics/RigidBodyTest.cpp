/*
 * Checks how rigid bodies move: under gravity and forces, when the game places them, when they
 * push or hit others, and when they are replaced. The tests set up a few bodies, run a number of
 * frames and compare positions and velocities with values worked out by hand. Fifty frames make
 * one second, at 0.02 s a step, and angular velocities are in degrees per second.
 */
#include "tests/engine/Running.h"
#include "tests/engine/physics/Yard.h"

using namespace yard;

class RigidBodyTest : public Running {
 protected:
  // Without gravity and angular damping, a velocity that was set stays until something touches the
  // body.
  Ref<RigidBody> MakeFloating(Vec3 position = Vec3(0), Vec3 size = Vec3(1)) {
    auto body = MakeBox("Box", position, size)->Get<RigidBody>();
    body->SetUsesGravity(false);
    body->SetAngularDamping(0);
    return body;
  }
};

// The message spells out `a` again, so it has to be an expression with x, y and z that may be
// evaluated more than once.
#define EXPECT_NEAR_TO(a, b, most) \
  EXPECT_LT(glm::distance(Vec3(a), Vec3(b)), most) << "at " << (a).x << " " << (a).y << " " << (a).z

TEST_F(RigidBodyTest, FallsLandsRestsAndFallsOnWhenItsFloorGoes) {
  auto floor = MakeFloor();
  auto box = MakeBox("Box", {0, 5.5f, 0});
  Frames(50);
  EXPECT_NEAR_TO(box->Get<RigidBody>()->Velocity(), Vec3(0, -9.81f, 0), 0.01f);
  Frames(200);
  const Vec3 rests = box->transform().Position();
  EXPECT_NEAR(rests.y, 0.5f, 0.01f);
  Frames(100);
  // Exactly equal, as a resting body must not creep. It must still notice when the floor beneath
  // it is destroyed.
  EXPECT_EQ(box->transform().Position(), rests);
  DestroyNow(floor);
  Frames(50);
  EXPECT_LT(box->transform().Position().y, -3);
}

TEST_F(RigidBodyTest, TakesForcesOfEachMode) {
  // With a mass of 2, a Force of 10 gives 10 / 2 * 0.02 = 0.1 m/s and an Impulse 10 / 2 = 5, while
  // the other two modes ignore the mass. Two frames run, yet the speed is that of one step: a
  // force isn't kept for the next.
  struct {
    ForceMode mode;
    float speed;
  } cases[] = {{ForceMode::Force, 10 / 2 * 0.02f},
               {ForceMode::Acceleration, 10 * 0.02f},
               {ForceMode::Impulse, 5},
               {ForceMode::VelocityChange, 10}};
  for (auto [mode, speed] : cases) {
    auto body = MakeFloating();
    body->SetMass(2);
    body->AddForce({0, 0, 10}, mode);
    Frames(2);
    EXPECT_NEAR_TO(body->Velocity(), Vec3(0, 0, speed), 1e-5f);
    // The next body starts at the same place and would otherwise collide with this one.
    DestroyNow(body->sceneObject().Get<BoxCollider>());
  }
}

/// X is right, Y up and Z forward: a turn about Y by a positive angle goes to the right.
TEST_F(RigidBodyTest, TurnsAsTheTransformsDo) {
  auto turning = MakeFloating({0, 0, 0});
  turning->SetAngularVelocity({0, 90, 0});
  auto pushed = MakeFloating({10, 0, 0});
  // The arm (0.5, 0, 0) crossed with the push (0, 0, 0.2) gives -0.1 about Y, a turn to the left.
  pushed->AddForceAtPosition({0, 0, 0.2f}, {10.5f, 0, 0}, ForceMode::Impulse);  // forward, on its right side
  Frames(50);
  EXPECT_NEAR_TO(turning->transform().Forward(), right, 0.01f);
  EXPECT_NEAR_TO(turning->AngularVelocity(), Vec3(0, 90, 0), 0.1f);
  EXPECT_LT(pushed->transform().Forward().x, -0.1f);
  const Vec3 side = pushed->transform().Right(), spin = glm::radians(pushed->AngularVelocity());
  EXPECT_NEAR_TO(pushed->VelocityAt(pushed->Position() + side), pushed->Velocity() + glm::cross(spin, side),
                 1e-5f);
}

TEST_F(RigidBodyTest, GoesWhereTheGameMovesIt) {
  auto body = MakeFloating();
  body->SetVelocity({0, 0, 1});
  body->transform().SetPosition({5, 0, 0});
  EXPECT_NEAR_TO(body->Position(), Vec3(5, 0, 0), 1e-5f);
  // The centre of mass is now at (5, 0, 1) in the world. After the quarter turn it lies 1 m to the
  // right of the origin instead of before it, so the origin moves to (4, 0, 1).
  body->SetCenterOfMass({0, 0, 1});
  body->MoveRotation(glm::angleAxis(pi / 2, up));  // about the centre of mass, which stays
  EXPECT_NEAR_TO(body->Position(), Vec3(4, 0, 1), 1e-5f);
  EXPECT_NEAR_TO(body->Velocity(), Vec3(0, 0, 1), 1e-5f);
  Frames(50);
  EXPECT_NEAR_TO(body->transform().Position(), Vec3(4, 0, 2), 1e-4f);

  auto parent = SceneObject::Make("Parent");
  body->transform().SetParent(&parent->transform());
  parent->transform().SetPosition({0, 10, 0});
  Frames(1);
  EXPECT_NEAR_TO(body->Position(), Vec3(4, 10, 2.02f), 1e-4f);
}

TEST_F(RigidBodyTest, AKinematicBodyPushesAndIsNotPushed) {
  auto pusher = MakeFloating({0, 0, 0});
  pusher->SetKinematic(true);
  auto pushed = MakeFloating({0, 0, 1.5f});
  pushed->SetMass(1000);
  for (int i = 1; i <= 50; ++i) {
    // 0.04 m in a step of 0.02 s is 2 m/s, which the heavy box takes on and the pusher keeps once
    // it is no longer kinematic.
    pusher->MovePosition({0, 0, float(i) * 0.04f});
    Frames(1);
  }
  EXPECT_NEAR(pusher->Position().z, 2, 1e-4f);
  EXPECT_NEAR(pushed->Velocity().z, 2, 0.1f);
  EXPECT_GT(pushed->Position().z, 2.9f);
  pusher->SetKinematic(false);  // flies on
  Frames(1);
  EXPECT_NEAR(pusher->Velocity().z, 2, 0.1f);
}

/// The floor is made of triangles, and their edges must not be felt.
TEST_F(RigidBodyTest, ABoxSlidesOverAFloorWithoutTripping) {
  MakeGround(200, [](float) { return 0; });
  auto box = MakeBox("Box", {0.3f, 0.5f, 0});
  box->Get<BoxCollider>()->SetFriction(0.5f);  // 0.3 with the floor's
  box->Get<RigidBody>()->SetVelocity({0, 0, 20});
  for (int i = 0; i < 500; ++i) {
    Frames(1);
    ASSERT_GT(box->transform().Up().y, 0.99f) << "at " << box->transform().Position().z;
  }
  // The way to a stop is v² / (2 * friction * g) = 400 / 5.89, about 68 m. It takes some 7 s of
  // the 10 that are run.
  EXPECT_NEAR(box->transform().Position().z, 20 * 20 / (2 * 0.3f * standardGravity), 10);
}

TEST_F(RigidBodyTest, AContinuousBodyDoesNotFlyThroughAWall) {
  MakeBox("Wall", {0, 0, 10}, {4, 4, 0.1f}, false);
  for (bool continuous : {false, true}) {
    auto ball = MakeFloating({0, 0, 0.3f}, Vec3(0.2f));
    ball->SetContinuous(continuous);
    // 2 m a step: the centre goes from 8.3 to 10.3 and skips the wall between 9.95 and 10.05,
    // unless the body is continuous.
    ball->SetVelocity({0, 0, 100});
    Frames(25);
    EXPECT_EQ(ball->Position().z < 10, continuous) << ball->Position().z;
  }
}

TEST_F(RigidBodyTest, ExplosionsPushWhatIsNear) {
  // The strength fades with the distance to the nearest point of the box, not to its centre: at
  // 2.5 the near face is 2 m away, and 10 * (1 - 2 / 4) = 5. At 5 it is 4.5 m away, outside the
  // radius of 4.
  struct {
    Vec3 place;
    float speed;  // along x
  } cases[] = {{{2.5f, 0, 0}, 5}, {{-2.5f, 0, 0}, -5}, {{5, 0, 0}, 0}};
  for (auto [place, speed] : cases) {
    auto body = MakeFloating(place);
    body->AddExplosionForce(10, Vec3(0), 4, 0, ForceMode::VelocityChange);
    EXPECT_NEAR(body->Velocity().x, speed, 1e-4f);
  }
  auto lifted = MakeFloating({2.5f, 0, 0});
  lifted->AddExplosionForce(10, Vec3(0), 4, 2, ForceMode::VelocityChange);
  EXPECT_NEAR(lifted->Velocity().y, lifted->Velocity().x, 1e-4f);
}

/// The car's looks are rebuilt around the same object, with a new body.
TEST_F(RigidBodyTest, CanBeReplaced) {
  MakeFloor();
  Car car;
  Frames(5);
  // Collider and wheels outlive the body: they let go of it at once and take up the next one added
  // to the same object.
  DestroyNow(car.body);
  EXPECT_EQ(car.object->Get<BoxCollider>()->Body(), nullptr);
  car.body = nullptr;
  Frames(2);
  EXPECT_FALSE(car.wheels[0]->IsGrounded());
  EXPECT_NEAR(car.wheels[0]->WorldPose().position.y, 0.35f, 1e-3f);
  auto body = car.object->Add<RigidBody>();
  body->SetMass(1200);
  EXPECT_EQ(car.object->Get<BoxCollider>()->Body(), &*body);
  Frames(50);
  EXPECT_NEAR(body->Position().y, 0.06f, 0.01f);
  EXPECT_TRUE(car.wheels[0]->IsGrounded());
}

/// What a race leaves behind must not change the next one.
TEST_F(RigidBodyTest, TheSameRunGivesTheSameNumbers) {
  auto run = [this] {
    std::vector<Ref<SceneObject>> objects{MakeGround(100, [](float z) { return std::sin(z * 0.3f) * 0.3f; })};
    for (int i = 0; i < 20; ++i)
      objects.push_back(MakeBox("Box", {i % 3 * 0.4f, 1 + i * 0.7f, 30 + i % 4 * 0.3f}));
    Car first({0.3f, 1, 0}), second({-0.5f, 1, 10});
    objects.insert(objects.end(), {first.object, second.object});
    first.body->SetVelocity({0, 0, 40});
    first.Drive(1500);
    first.Steer(3);
    std::vector<Vec3> places;
    for (int i = 0; i < 200; ++i) {
      Frames(1);
      for (const auto& object : objects) places.push_back(object->transform().Position());
    }
    for (const auto& object : objects) DestroyNow(object);
    Frames(1);
    return places;
  };
  const std::vector<Vec3> places = run();
  // The second car is the last object, so the last place is where it ended.
  EXPECT_GT(glm::distance(places.back(), Vec3(-0.5f, 0, 10)), 3) << "the second car was hit";
  // Something else that comes and goes, and something that stays.
  auto bystander = MakeBox("Bystander", {500, 0, 0});
  // All this happens around x = 500, out of reach of the run, so it can change the numbers only
  // through what the physics scene remembers, such as the order of its objects.
  for (int i = 0; i < 50; ++i) {
    auto other = MakeBox("Other", {500 + i * 0.3f, 2, 0});
    Frames(3);
    if (i % 2) DestroyNow(other);
  }
  EXPECT_EQ(run(), places);
}
