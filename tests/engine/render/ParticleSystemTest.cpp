/*
 * Checks how many particles live at a given time, how stopping spreads to child systems, how large
 * a particle is drawn close to the camera, and how a trail forgets its points. Time passes only
 * through Frames, whose optional second argument is the length of a frame in seconds. The tests
 * set a system's values while it is stopped and then play it.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Trail.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Running.h"

namespace engine {
namespace {

class ParticleSystemTest : public Running {
 protected:
  static Ref<ParticleSystem> Add(Transform* parent = nullptr) {
    auto system = SceneObject::Make("Sparks", parent)->Add<ParticleSystem>();
    // Stopped at once, so that nothing is emitted before a test has set the rate and the burst.
    system->Stop();
    system->lifetime = {.5f, .5f};
    return system;
  }
};

TEST_F(ParticleSystemTest, CountsAreTrueForEveryFrameRate) {
  for (double step : {.01, .1, .25}) {
    auto system = Add();
    system->rate = 20, system->burst = 5, system->duration = 1;
    system->Play();
    EXPECT_EQ(system->ParticleCount(), 5);
    // Just after half a second the burst of 5 has reached its lifetime and 20 * 0.5 = 10 younger
    // ones live. Steps of 0.25 meet the half second exactly in 2 frames; the others get one more
    // frame to be past it.
    Frames(int(std::lround(.5 / step)) + (step == .25 ? 0 : 1), step);
    EXPECT_NEAR(system->ParticleCount(), 10, 1) << step;  // the burst has died
    // By now the duration of one second is over, but the last particles have not yet lived their
    // half second, so the system still plays without emitting.
    Frames(int(.6 / step), step);
    EXPECT_FALSE(system->IsEmitting());
    EXPECT_TRUE(system->IsPlaying());
    Frames(int(.5 / step) + 1, step);
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_FALSE(system->IsAlive());
  }
}

TEST_F(ParticleSystemTest, StoppingLetsTheLivingRunOut) {
  auto system = Add(), child = Add(&system->transform());
  for (auto& one : {system, child}) one->rate = 100, one->loop = true;
  system->Play();
  // Ten frames are 0.2 s, which at 100 a second gives about 20; the child plays because its parent
  // was started.
  Frames(10);
  EXPECT_GT(child->ParticleCount(), 15);
  system->Stop();
  EXPECT_TRUE(system->IsAlive());
  // Thirty frames are 0.6 s, longer than the lifetime of 0.5 s.
  Frames(30);
  EXPECT_FALSE(system->IsAlive());
  system->Play(false);
  Frames(3);
  EXPECT_EQ(child->ParticleCount(), 0);
  system->Stop(true, true);
  EXPECT_FALSE(system->IsPlaying());
}

TEST_F(ParticleSystemTest, ASplinterBeforeTheCameraLooksNoLargerThanFiveMetresAway) {
  const auto camera = SceneObject::Make("Eye")->Add<Camera>();
  auto system = Add();
  system->mesh = New<Mesh>();
  system->mesh->Set({{.position = {-1, 0, 0}}, {.position = {1, 0, 0}}, {.position = {0, 1, 0}}}, {0, 1, 2});
  system->burst = 1, system->startSize = {1, 1}, system->size = Vec3(0);
  system->Play();
  // Nearer than 5 m the size shrinks with the distance: at 1 m it is 1 / 5 of the full extent, and
  // so takes no more of the picture than at 5 m.
  for (auto [distance, share] : {std::pair(20, 1.f), {5, 1.f}, {1, 0.2f}}) {
    camera->transform().SetPosition({0, 0, -distance});
    system->Face(*camera);
    EXPECT_NEAR(system->DrawnMesh()->LocalBounds().extents.x, share, 0.01f) << distance;
  }
}

TEST(TrailTest, KeepsItsLastSeconds) {
  Driver game({.picture = true});
  auto trail = SceneObject::Make("Tire")->Add<Trail>();
  trail->lifetime = .5f;
  for (int i = 0; i < 100; ++i) {
    trail->transform().SetPosition({0, 0, i * .2f});
    game.Frames(1);
  }
  // Half a second at 50 frames a second, with a new point in each, leaves 25.
  EXPECT_NEAR(trail->PointCount(), 25, 1);
  game.Frames(30);  // standing still
  EXPECT_LE(trail->PointCount(), 1);
}

}  // namespace
}  // namespace engine
