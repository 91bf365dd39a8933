// Everything of one kind of item: the player's, the catalogue's, and what an item looks like and costs.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Sources/game/Data/ItemBank.h"
#include "Sources/game/Values/Currency.h"
#include "engine/core/Maths.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

enum class ECurrencyOutcomeSource : int;
class UnlockedItemData;
struct UnlockableItemsTypeUnlockPriorityOverridesData;

/// RangeError for a kind that has no such thing.
struct UnlockItemTypeExtensions {
  static UnlockedItemData& GetPlayerProfileUnlockedItemsData(EUnlockableItemType type);
  /// Unset for an unknown kind.
  static engine::Ref<IDataBank> GetDataBank(EUnlockableItemType type);
  // In the bank's order. Unlocked here means received.
  static std::vector<int> GetAllUnlockedItemIds(EUnlockableItemType type);
  static std::vector<int> GetAllLockedItemIds(EUnlockableItemType type,
                                              std::optional<EUnlockSource> source = {});

  static engine::AssetRef<engine::Sprite> GetItemIcon(EUnlockableItemType itemType, int itemID,
                                                      engine::Color& color);
  /// For analytics: the same in every language.
  static std::string GetItemName(EUnlockableItemType itemType, int itemId);
  static std::string GetLocalizedItemName(EUnlockableItemType itemType, int itemId);
  static Currency GetItemCost(EUnlockableItemType itemType, int itemId);
  static ECurrencyOutcomeSource GetCurrencyOutcomeSource(EUnlockableItemType type);
  /// Where the player gets it now: an offer or the end of a season may change what the bank says.
  static EUnlockSource GetUnlockSource(EUnlockableItemType itemType, int itemId);
  static bool IsCosmetic(EUnlockableItemType type);
  static UnlockableItemsTypeUnlockPriorityOverridesData* GetItemsUnlockPriorityOverridesData(
      EUnlockableItemType type);
};

struct RarityExtension {
  /// "I" to "III".
  static std::string ToStringDegree(ERarity rarity);
};

}  // namespace Ortavia::Velodash
