// What decides which item the player gets next.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>
#include "Sources/game/Data/ItemEnumerations.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// The bar that fills with each race.
struct ProgressUnlockGameData {
  float currentProgress = 0;  // 0..1

  float CurrentProgress() const { return std::clamp(currentProgress, 0.f, 1.f); }
  void SetCurrentProgress(float progress) { currentProgress = std::clamp(progress, 0.f, 1.f); }

  REFLECTED(ProgressUnlockGameData);
};

struct ChestUnlockGameData {
  bool OpenedBefore = false;
  int SinceLastOpenCounter = 0;  // levels

  REFLECTED(ChestUnlockGameData);
};

struct UnlockableItemUnlockPriorityOverrideData {
  int m_ItemID = 0;
  int unlockPriorityOverride = 0;

  REFLECTED(UnlockableItemUnlockPriorityOverrideData);
};

struct UnlockableItemsTypeUnlockPriorityOverridesData {
  EUnlockableItemType m_UnlockableItemType = EUnlockableItemType::Car;
  std::vector<UnlockableItemUnlockPriorityOverrideData> itemUnlockPriorityOverrides;

  void AddItemUnlockPriorityOverride(int itemID, int priority);
  std::optional<int> TryGetUnlockPriorityOverride(int itemID) const;

  REFLECTED(UnlockableItemsTypeUnlockPriorityOverridesData);
};

/// Items that the player skipped come later. One entry for each kind of item.
struct UnlockableItemsUnlockPriorityOverridesData {
  std::vector<UnlockableItemsTypeUnlockPriorityOverridesData> unlockPriorityOverridesData;

  /// Adds what a newer game has more of.
  void ValidateOnLoad();
  void Clear();
  /// Null for an unknown kind.
  UnlockableItemsTypeUnlockPriorityOverridesData* GetUnlockableItemsTypeUnlockPriorityOverridesData(
      EUnlockableItemType type);
  void AddItemUnlockPriorityOverride(EUnlockableItemType type, int itemID, int priority);

  REFLECTED(UnlockableItemsUnlockPriorityOverridesData);
};

}  // namespace Ortavia::Velodash
