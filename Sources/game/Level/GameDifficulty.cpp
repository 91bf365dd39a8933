/*
 * Turns the player's places in regular races into a skill coefficient, and the coefficient into
 * the difficulty of the next race. A completed race moves the coefficient in the profile, and the
 * bands of the config translate it. Automatic choices pass through Choose, which leaves a
 * developer's override alone. A boss level takes its difficulty from the config and doesn't touch
 * the coefficient.
 */
#include "Sources/game/Level/GameDifficulty.h"

#include <algorithm>

#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/LevelEvents.h"

using namespace engine;

namespace Ortavia::Velodash {

GameDifficulty::GameDifficulty(Ref<GameDifficultyConfig> config) : _gameDifficultyConfig(std::move(config)) {
  The::LevelEvents()->LevelTransitionStarted.Subscribe<&GameDifficulty::OnLevelTransitionStarted>(this);
  The::LevelEvents()->LevelCompleted.Subscribe<&GameDifficulty::OnLevelCompleted>(this);
}

EGameDifficultyLevel GameDifficulty::GetDifficultyByPlayerSkillCoefficient(int coefficient) const {
  for (const GameDifficultyLevelDefinition& band :
       _gameDifficultyConfig->data.gameDifficultyLevelDefinitions) {
    // Both bounds belong to the band and the first match wins: with bands 0 to 10 and 10 to 20, a
    // 10 falls into the first. A gap between bands gives Normal.
    if (band.playerSkillCoefficientMin <= coefficient && coefficient <= band.playerSkillCoefficientMax) {
      return band.gameDifficultyLevel;
    }
  }
  return EGameDifficultyLevel::Normal;
}

void GameDifficulty::SetGameDifficultyOverride(EGameDifficultyLevel difficulty) {
  selectedDifficultyLevel_ = difficulty;
  _isDifficultyOverriden = true;
}

void GameDifficulty::ResetGameDifficultyOverride() {
  // Must come before Choose, which does nothing while the override is on.
  _isDifficultyOverriden = false;
  levelByCoefficient_ = GetDifficultyByPlayerSkillCoefficient(The::PlayerProfile()->PlayerSkillCoefficient());
  Choose(levelByCoefficient_);
}

void GameDifficulty::OnLevelTransitionStarted() {
  if (BossFightHelper::IsBossLevel()) return Choose(_gameDifficultyConfig->data.bossLevelGameDifficultyLevel);
  levelByCoefficient_ = GetDifficultyByPlayerSkillCoefficient(The::PlayerProfile()->PlayerSkillCoefficient());
  Choose(levelByCoefficient_);
}

/// First place: two steps up; third: none; each further one: a step down.
void GameDifficulty::OnLevelCompleted(bool) {
  if (The::LevelChanger()->LastActiveLevelType() != ELevelType::Regular) return;
  PlayerProfile& profile = *The::PlayerProfile();
  const GameDifficultyData& data = _gameDifficultyConfig->data;
  const int place = profile.LastRegularPlayedLevelInfo().playerPlaceInRace;
  if (place < 1) return;  // a first race that may be retried isn't recorded yet
  int coefficient = SaturatingSum(profile.PlayerSkillCoefficient(), 3 - int64_t(place));
  // At 10, sixth place gives 7, and a minimum of 8 raises that to 8. Unlike std::clamp, this stays
  // defined if the config has a minimum above its maximum.
  coefficient = coefficient < data.playerSkillCoefficientMin
                    ? data.playerSkillCoefficientMin
                    : std::min(coefficient, data.playerSkillCoefficientMax);
  profile.SetPlayerSkillCoefficient(coefficient);
  levelByCoefficient_ = GetDifficultyByPlayerSkillCoefficient(coefficient);
  Choose(levelByCoefficient_);
}

}  // namespace Ortavia::Velodash
