// How hard races are, by what the player can do.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RewardItems/RewardQueues.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

// Rises with the difficulty, and Easy, being 0, is what a value-initialized field holds.
enum class EGameDifficultyLevel : int { Easy = 0, Normal = 1, Hard = 2, VeryHard = 3, Impossible = 4 };

// Ties one difficulty to a span of the player's skill coefficient.
struct GameDifficultyLevelDefinition {
  EGameDifficultyLevel gameDifficultyLevel{};
  int playerSkillCoefficientMin = 0, playerSkillCoefficientMax = 0;
  REFLECTED(GameDifficultyLevelDefinition);
};
// The skill bounds here stand apart from those in each definition; nothing in these types keeps
// the two in step. Boss levels have a difficulty of their own beside the list.
struct GameDifficultyData {
  int playerSkillCoefficientMin = 0, playerSkillCoefficientMax = 0;
  EGameDifficultyLevel bossLevelGameDifficultyLevel{};
  std::vector<GameDifficultyLevelDefinition> gameDifficultyLevelDefinitions;
  REFLECTED(GameDifficultyData);
};
class GameDifficultyConfig final : public ConfigWithData<GameDifficultyData> {
  REFLECTED(GameDifficultyConfig);
};

namespace The {
// The word class is needed because the function bears the same name as the type.
engine::Ref<class GameDifficultyConfig> GameDifficultyConfig();
}

}  // namespace Ortavia::Velodash
