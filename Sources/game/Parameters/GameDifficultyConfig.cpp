/*
 * Registers the difficulty settings for reflection and gives the game one function to fetch them
 * with.
 */
#include "Sources/game/Parameters/GameDifficultyConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(GameDifficultyLevelDefinition) {
  FIELD(gameDifficultyLevel);
  FIELD(playerSkillCoefficientMin);
  FIELD(playerSkillCoefficientMax);
}
REFLECT(GameDifficultyData) {
  FIELD(playerSkillCoefficientMin);
  FIELD(playerSkillCoefficientMax);
  FIELD(bossLevelGameDifficultyLevel);
  FIELD(gameDifficultyLevelDefinitions);
}
REFLECT(GameDifficultyConfig) {
  BASE(Asset);
  FIELD(data);
}

// Inside The, the bare name means this function, so the class has to be named through Velodash.
engine::Ref<GameDifficultyConfig> The::GameDifficultyConfig() {
  return ParametersOf<Velodash::GameDifficultyConfig>();
}

}  // namespace Ortavia::Velodash
