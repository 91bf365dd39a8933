// What remote configs may change of the races: how hard they are, and what follows a respawn.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RewardItems/RewardQueues.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

enum class EGameDifficultyLevel : int { Easy = 0, Normal = 1, Hard = 2, VeryHard = 3, Impossible = 4 };

struct GameDifficultyLevelDefinition {
  EGameDifficultyLevel gameDifficultyLevel{};
  int playerSkillCoefficientMin = 0, playerSkillCoefficientMax = 0;
  REFLECTED(GameDifficultyLevelDefinition);
};
struct GameDifficultyData {
  int playerSkillCoefficientMin = 0, playerSkillCoefficientMax = 0;
  EGameDifficultyLevel bossLevelGameDifficultyLevel{};
  std::vector<GameDifficultyLevelDefinition> gameDifficultyLevelDefinitions;
  REFLECTED(GameDifficultyData);
};
class GameDifficultyConfig final : public ConfigWithData<GameDifficultyData> {
  REFLECTED(GameDifficultyConfig);
};

struct InvulnerabilityData {
  bool enabled = true;
  float durationSeconds = 3;
  float vfxPulseFrequencyStart = 1, vfxPulseFrequencyEnd = 4;  // blinks a second
  float sfxVolumeMultiplier = 0.7f;
  bool disableOnNitro = true;
  bool skipIfShieldActive = true;
  REFLECTED(InvulnerabilityData);
};
class InvulnerabilityParameters final : public ConfigWithData<InvulnerabilityData> {
 public:
  Sound::SoundItemID respawnSound;
  engine::Curve pulseAnimationCurve;
  REFLECTED(InvulnerabilityParameters);
};

/// Which cars and cosmetics bots have, by the player's level.
struct AICarsCustomizationData {
  int MaxNumberOfPremiumCarsUses = 2;  // in one race
  std::vector<AICarCustomizationProgress> CarsProgress, TiresProgress, SkinsProgress, NeonsProgress;
  REFLECTED(AICarsCustomizationData);
};
class AICarsCustomizationParameters final : public ConfigWithData<AICarsCustomizationData> {
  REFLECTED(AICarsCustomizationParameters);
};

}  // namespace Ortavia::Velodash
