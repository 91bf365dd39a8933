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
  struct LevelAvailabilityData {
    // The id is what ties a record to its level; the three flags below are stored independently,
    // so whoever writes them has to keep them consistent.
    int m_LevelID = 0;
    bool m_IsLevelAvailable = false;
    bool m_IsLevelFinished = false;
    bool m_WasViewed = false;
    REFLECTED(LevelAvailabilityData);
  };
  struct LevelRewardData {
    // Starts as zero, which is neither of the enumerators, as these begin at 1.
    EGameModeType gameModeType{};
    int watchedRewardedAdCount = 0;
    std::vector<int> chestRewardIndexes;
    // Starts as Currency, so the type alone can't tell a stored prize from a fresh record.
    ERewardItemType mainRewardType = ERewardItemType::Currency;
    std::string mainRewardDataJson;
    REFLECTED(LevelRewardData);
  };

  std::vector<LevelAvailabilityData> levelsAvailabilityData;
  std::vector<LevelRewardData> levelRewardByGameModeData;
  bool announceWasPresented = false;
  int64_t m_TimeOfLastAvailableLevelsWasReset = 0;
  REFLECTED(SpecialLevelsPlayerData);
};

}  // namespace Ortavia::Velodash
