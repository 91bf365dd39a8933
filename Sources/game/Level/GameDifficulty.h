// Fits the bots to the player.
#pragma once

#include "Sources/game/Parameters/GameDifficultyConfig.h"
#include "Sources/game/Services/Service.h"

namespace Ortavia::Velodash {

/// Reached as The::GameDifficulty().
class GameDifficulty final : public engine::Object {
 public:
  explicit GameDifficulty(engine::Ref<GameDifficultyConfig> gameDifficultyConfig);

  /// Of the next race.
  EGameDifficultyLevel SelectedDifficultyLevel() const { return selectedDifficultyLevel_; }
  EGameDifficultyLevel DifficultyLevelByPlayerSkillCoefficient() const { return levelByCoefficient_; }
  EGameDifficultyLevel GetDifficultyByPlayerSkillCoefficient(int coefficient) const;

  // For developers.
  void SetGameDifficultyOverride(EGameDifficultyLevel difficulty);
  void ResetGameDifficultyOverride();

 private:
  void OnLevelTransitionStarted();
  void OnLevelCompleted(bool);
  void Choose(EGameDifficultyLevel level) {
    using enum EGameDifficultyLevel;  // a remote config may name one that nobody knows
    if (!_isDifficultyOverriden) selectedDifficultyLevel_ = std::clamp(level, Easy, Impossible);
  }

  const engine::Ref<GameDifficultyConfig> _gameDifficultyConfig;
  bool _isDifficultyOverriden = false;
  EGameDifficultyLevel levelByCoefficient_ = EGameDifficultyLevel::Normal,
                       selectedDifficultyLevel_ = EGameDifficultyLevel::Normal;
};

SERVICE(GameDifficulty, GameDifficulty);

}  // namespace Ortavia::Velodash
