/*
 * Lists the fields of the race settings for reflection and gives access to three configs:
 * difficulty, invulnerability and the bots' cars. The accessors ask ParametersOf for the config by
 * its type. The first two hand on the Ref they get, while the one for the bots unwraps it to plain
 * data.
 */
#include "Sources/game/Parameters/RaceParameters.h"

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
REFLECT(InvulnerabilityData) {
  FIELD(enabled);
  FIELD(durationSeconds);
  FIELD(vfxPulseFrequencyStart);
  FIELD(vfxPulseFrequencyEnd);
  FIELD(sfxVolumeMultiplier);
  FIELD(disableOnNitro);
  FIELD(skipIfShieldActive);
}
REFLECT(InvulnerabilityParameters) {
  BASE(Asset);
  FIELD(data);
  FIELD(respawnSound);
  FIELD(pulseAnimationCurve);
}
REFLECT(AICarsCustomizationData) {
  FIELD(MaxNumberOfPremiumCarsUses);
  FIELD(CarsProgress);
  FIELD(TiresProgress);
  FIELD(SkinsProgress);
  FIELD(NeonsProgress);
}
REFLECT(AICarsCustomizationParameters) {
  BASE(Asset);
  FIELD(data);
}

// Velodash:: is needed in the body, since inside The the bare name finds this function and not the
// class.
engine::Ref<GameDifficultyConfig> The::GameDifficultyConfig() {
  return ParametersOf<Velodash::GameDifficultyConfig>();
}
engine::Ref<InvulnerabilityParameters> The::InvulnerabilityParameters() {
  return ParametersOf<Velodash::InvulnerabilityParameters>();
}
// Callers get a reference and need no null check. Without a config they read the defaults: 2 uses
// of premium cars and four empty progress lists. The fallback is static because a reference to a
// local would dangle after the return.
const AICarsCustomizationData& The::AICarsCustomizationParameters() {
  static const AICarsCustomizationData none;
  engine::Ref<Velodash::AICarsCustomizationParameters> parameters =
      ParametersOf<Velodash::AICarsCustomizationParameters>();
  return parameters ? parameters->data : none;
}

}  // namespace Ortavia::Velodash
