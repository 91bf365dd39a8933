// How the player gets cosmetics after races: a bar that fills, and a chest every few levels.
#pragma once

#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct ProgressUnlockGameData;
struct ChestUnlockGameData;

struct ProgressReward {
  EUnlockableItemType ItemType = EUnlockableItemType::Skin;
  int ItemID = -1;
  REFLECTED(ProgressReward);
};

enum class EChestRewardType : int { Item = 0, Currency = 1 };

struct ChestReward {
  EChestRewardType Type = EChestRewardType::Item;
  EUnlockableItemType ItemType = EUnlockableItemType::Skin;
  int ItemID = -1;
  int CurrencyAmount = 100;
  REFLECTED(ChestReward);
};

enum class EAIDifficultyLevel : int { Easy = 1, Normal = 2, High = 4, All = -1 };
constexpr EAIDifficultyLevel operator|(EAIDifficultyLevel a, EAIDifficultyLevel b) {
  return EAIDifficultyLevel(int(a) | int(b));
}

/// From which level on bots may have an item.
struct AICarCustomizationProgress {
  EUnlockableItemType ItemType{};  // for people: each kind has a list of its own
  int ItemID = -1;
  int Level = 1;
  EAIDifficultyLevel Difficulty = EAIDifficultyLevel::All;
  REFLECTED(AICarCustomizationProgress);
};

// Both queues give the first item that the player lacks. An item that was skipped has a priority of its own
// in the profile, in place of its index.
struct UnlockProgressHelper {
  struct Step {
    float startProgress = 0, nextProgress = 0;  // 1: the item is given
    const ProgressReward* rewardItem = nullptr;
  };
  static bool CanUseRewardItem(const ProgressReward& reward);
  /// Null when the player has everything.
  static const ProgressReward* GetNextRewardItem();
  /// One race. Without an item, or before its time, the bar stays.
  static Step ProceedUnlockable(ProgressUnlockGameData& progressData);
};

struct UnlockChestHelper {
  static bool IsTimeToChest(const ChestUnlockGameData& chestData);
  static bool AnyUnlockableItem();
  /// One level. True when a chest is to be opened. Who calls it saves the profile.
  static bool ProceedUnlockable(ChestUnlockGameData& chestData);
  static const ChestReward* GetNextRewardItem();
  struct Prizes {
    std::vector<ChestReward> all;  // in the order in which they are found
    const ChestReward* itemReward = nullptr;
  };
  /// The item comes first in the very first chest.
  static Prizes GetSortedRewards(bool openedBefore, int count);
};

}  // namespace Ortavia::Velodash
