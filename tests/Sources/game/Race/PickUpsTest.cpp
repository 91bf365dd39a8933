// Boosters and pick-ups in a real race.
#include <gtest/gtest.h>

#include "Sources/game/Collectables/Core/CollectableCurrency.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace Ortavia::Velodash {
namespace {

TEST(PickUpsInRaceTest, LevelsAreFullOfCoins) {
  RaceGame game({.bots = false});
  game.Seconds(1);
  std::vector<Ref<CollectableCurrency>> coins = Scene::FindAll<CollectableCurrency>();
  EXPECT_GT(coins.size(), 40u);
}

}  // namespace
}  // namespace Ortavia::Velodash
