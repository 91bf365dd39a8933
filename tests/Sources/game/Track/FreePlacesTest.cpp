// Where on each track something may lie that isn't a coin.
#include <gtest/gtest.h>

#include <array>

#include "Sources/game/Collectables/Core/Placement.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "engine/assets/Assets.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(FreePlacesTest, EachRaceHasEightAllAlongItsWay) {
  Driver game;
  Assets::UseSourcesOfBundles();
  auto levels = Assets::Get<LevelsConfig>("LevelConfigs/RELEASE_LevelsConfig");
  ASSERT_TRUE(levels);
  for (int index : levels->GetLevelIndices(false)) {
    const std::string& track = levels->GetLevelConfigByIndex(index)->LevelPrefabAddress();
    // Keeps the address from its first slash on, so "A/B" leads to "Models/B/Level". An address
    // without a slash would make substr throw.
    auto level = Assets::Get<SceneObject>("Models" + track.substr(track.find('/')) + "/Level");
    ASSERT_TRUE(level) << track;
    std::array<int, 3> thirds{};
    for (const auto& place : level->GetAllInChildren<Placement>(true)) {
      if (place->CouldSpawnCollectable(ECollectableKind::Currency)) continue;
      // Turns the distance into the index of a third: 0.5 * 3 = 1.5 gives 1. A place at exactly 1
      // would give 3, which at() refuses with an exception, so places must lie before the very
      // end.
      ++thirds.at(size_t(place->_normalizedDistanceFromStart * 3));
    }
    EXPECT_GE(thirds[0] + thirds[1] + thirds[2], 8) << track;
    EXPECT_GE(std::ranges::min(thirds), 2) << track;
  }
}
