// Which level comes next.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"

namespace Ortavia::Velodash {

class LevelConfig;

/// The regular levels follow each other in their list. One whose content isn't there yet is replaced by an
/// earlier one. Reached as The::LevelChanger().
class LevelChanger final : public Singleton<LevelChanger> {
 public:
  /// From what the player has played so far.
  void SetupCurrentLevelIndex();
  void EnsureInited();
  const engine::Ref<LevelConfig>& GetCurrentLevelConfig();
  int CurrentLevelIndex() const;
  /// The regular level in whose stead the player gets another, though it should have come by now. Unset
  /// otherwise.
  engine::Ref<LevelConfig> MissedLevel() const;
  /// By the one before it that is there, for a level that can't be loaded. It counts in its stead. False when
  /// there is no other.
  bool ReplaceCurrentLevel();
  /// Begins the race on it.
  void StartCurrentLevel();
  /// `playerPlace`: from 1. What was lost isn't counted.
  void OnLevelCompleted(bool successfully, int playerPlace);

  /// For developers.
  void SetCurrentLevelIndex(int index);
  /// That of the main counter, whatever is played now.
  int GetCurrentLevelIndexFromMainCounter() const;

  /// Unset while the regular levels go on. A selected one goes before all others, until it has been won or
  /// given up.
  const engine::Ref<SpecialLevelConfig>& SelectedSpecialLevelConfig() const { return specialLevelConfig; }
  bool IsSpecialLevelSelected() const { return bool(specialLevelConfig); }
  void SetSelectedSpecialLevel(engine::Ref<SpecialLevelConfig> level) {
    specialLevelConfig = std::move(level);
  }
  /// The one on this track, with this air; unset when there is none.
  static engine::Ref<SpecialLevelConfig> GetSpecialLevelConfigByLevelConfig(
      const engine::Ref<LevelConfig>& levelConfig);
  bool IsOnMainLevelCounter() const { return isOnMainLevelCounter; }
  ELevelType LastActiveLevelType() const { return lastActiveLevelType_; }
  void SetLastActiveLevelType(ELevelType type) { lastActiveLevelType_ = type; }
  ELevelType ActiveLevelType() const {
    if (IsSpecialLevelSelected()) return ELevelType::Special;
    return isBossLevel ? ELevelType::Boss : ELevelType::Regular;
  }

 private:
  void SetupCommonLevelIndex();
  void SetupBossLevelIndex();
  int GetNextDownloadedLevelIndex(const std::vector<int>& levels, size_t from) const;

  engine::Ref<SpecialLevelConfig> specialLevelConfig;
  bool inited = false, isOnMainLevelCounter = true, isBossLevel = false;
  int carsNumberInRaceOnLastActiveLevel = 0;
  ELevelType lastActiveLevelType_ = ELevelType::Regular;
};

namespace The {
engine::Ref<class LevelChanger> LevelChanger();
}

}  // namespace Ortavia::Velodash
