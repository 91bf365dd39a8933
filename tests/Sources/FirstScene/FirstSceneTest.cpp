/*
 * Runs the same ride twice, without and with rendering, and compares the cars' positions for exact
 * equality, so drawing must not influence the simulation.
 */
#include "Sources/FirstScene/FirstScene.h"

#include <gtest/gtest.h>

#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "tests/driver/Driver.h"

using namespace engine;

/// Where every car stands after each second, to the last bit.
static std::vector<Vec3> Drive(bool withPicture) {
  Driver game({.picture = withPicture});
  FirstScene::Show();
  FirstScene::Ride();
  std::vector<Vec3> places;
  for (int second = 1; second <= 20; ++second) {
    game.Seconds(1, 1 / 60.0);
    if (withPicture && second % 5 == 0) game.Picture("drive");
    for (const Ref<RigidBody>& car : Scene::FindAll<RigidBody>())
      places.push_back(car->transform().Position());
  }
  return places;
}

TEST(FirstSceneTest, GivesTheSameNumbersWithAndWithoutAPicture) {
  std::vector<Vec3> unseen = Drive(false);
  // Twenty seconds with seven cars each make 140 places; this also guards front() and back()
  // below.
  ASSERT_EQ(unseen.size(), 20u * 7);
  EXPECT_GT(glm::distance(unseen.front(), unseen.back()), 300);
  EXPECT_EQ(Drive(true), unseen);
}
