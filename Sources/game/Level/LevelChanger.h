// Which level comes next.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

class LevelConfig;
class SpecialLevelConfig;

/// The regular levels follow each other in their list. One whose content isn't there yet is replaced by an
/// earlier one. Reached as The::LevelChanger().
class LevelChanger final : public Singleton<LevelChanger> {
 public:
  /// From what the player has played so far.
  void SetupCurrentLevelIndex();
  void EnsureInited();
  const engine::Ref<LevelConfig>& GetCurrentLevelConfig();
  int CurrentLevelIndex() const;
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

  bool IsSpecialLevelSelected() const { return false; }
  /// None: the regular levels go on.
  void SetSelectedSpecialLevel(const engine::Ref<SpecialLevelConfig>&) { NOT_BUILT; }
  bool IsOnMainLevelCounter() const { return isOnMainLevelCounter; }
  ELevelType LastActiveLevelType() const { return lastActiveLevelType_; }
  void SetLastActiveLevelType(ELevelType type) { lastActiveLevelType_ = type; }
  ELevelType ActiveLevelType() const { return isBossLevel ? ELevelType::Boss : ELevelType::Regular; }

 private:
  void SetupCommonLevelIndex();
  void SetupBossLevelIndex();
  int GetNextDownloadedLevelIndex(const std::vector<int>& levels, size_t from) const;

  bool inited = false, isOnMainLevelCounter = true, isBossLevel = false;
  int carsNumberInRaceOnLastActiveLevel = 0;
  ELevelType lastActiveLevelType_ = ELevelType::Regular;
};

namespace The {
engine::Ref<class LevelChanger> LevelChanger();
}

}  // namespace Ortavia::Velodash
