// What the player has done in the special levels.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

enum class EGameModeType : int { Zombies = 1, MilitaryBase = 2 };

struct SpecialLevelsPlayerData {
  /// Of a level in the present offer.
  struct LevelAvailabilityData {
    int m_LevelID = 0;
    bool m_IsLevelAvailable = false;  // taken by the player
    bool m_IsLevelFinished = false;
    bool m_WasViewed = false;
    REFLECTED(LevelAvailabilityData);
  };
  struct LevelRewardData {
    EGameModeType gameModeType{};
    int watchedRewardedAdCount = 0;  // for chests, since the main prize was given
    std::vector<int>
        chestRewardIndexes;  // by chest: the list of rewards that it gave from last; -1: none yet
    engine::Ref<RewardDataBase> mainRewardData;  // stored in the next two
    ERewardItemType mainRewardType = ERewardItemType::Currency;
    std::string mainRewardDataJson;

    void BeforeWrite();
    void AfterRead();
    REFLECTED(LevelRewardData);
  };

  std::vector<LevelAvailabilityData> levelsAvailabilityData;
  std::vector<LevelRewardData> levelRewardByGameModeData;
  bool announceWasPresented = false;
  int64_t m_TimeOfLastAvailableLevelsWasReset = 0;  // Unix seconds

  const std::vector<LevelAvailabilityData>& CurrentlyAvailableLevels() const {
    return levelsAvailabilityData;
  }
  /// Null for a level that isn't offered, which is logged. The operations below do nothing with one.
  const LevelAvailabilityData* GetLevelAvailabilityData(int levelID) const;
  bool IsLevelAvailable(int levelID) const;
  void SetLevelAsAvailable(int levelID, bool wasViewed);
  void SetLevelAsViewed(int levelID) { Mark(levelID, &LevelAvailabilityData::m_WasViewed); }
  void SetLevelFinished(int levelID) { Mark(levelID, &LevelAvailabilityData::m_IsLevelFinished); }
  void SetAnnounceWasPresented();

  // A new offer. The caller saves.
  void ResetCurrentlyAvailableLevels(int64_t currentTimeInSeconds);
  void RegisterNewLevel(int levelID) { levelsAvailabilityData.push_back({.m_LevelID = levelID}); }
  void SetTimeOfLastAvailableLevels(int64_t time) { m_TimeOfLastAvailableLevelsWasReset = time; }

  /// Null before the mode's first chest.
  const LevelRewardData* GetLevelRewardDataByGameModeType(EGameModeType gameModeType) const;
  void IncreaseWatchedRewarded(EGameModeType gameModeType);
  void ResetWatchedRewarded(EGameModeType gameModeType);
  /// The main prize that was chosen for a mode; unset when there is none.
  engine::Ref<RewardDataBase> MainRewardData(EGameModeType gameModeType) const;
  void SetMainRewardData(EGameModeType gameModeType, engine::Ref<RewardDataBase> mainRewardData);
  /// Which list of rewards a chest gives from: 0, 1, 2, 0, ... whenever it is asked.
  int GetNextRewardIndex(EGameModeType gameModeType, int chestIndex, int maxNumberOfRewardsInChest);

  REFLECTED(SpecialLevelsPlayerData);

 private:
  void Mark(int levelID, bool LevelAvailabilityData::* flag);
  LevelRewardData& RewardsOf(EGameModeType gameModeType);
};

}  // namespace Ortavia::Velodash
