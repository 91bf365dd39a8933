// Who may have which item: how it is received, bought and chosen.
#pragma once

#include <optional>
#include <vector>

#include "Sources/game/Data/Car/Car.h"

namespace Ortavia::Velodash {

enum class ECurrencyOutcomeSource : int;

struct UnlockCommonHelper {
  using Type = EUnlockableItemType;

  // ---- Having ----
  static bool IsUnlocked(Type itemType, int id);
  static bool IsReceived(Type itemType, int id);
  /// A car brings its own cosmetics. An item that the player has already is logged, and nothing happens.
  static void ReceiveItem(Type itemType, int itemId, EUnlockSource unlockSource,
                          EItemUnlockCurrencySource itemUnlockCurrencySource, bool selectReceivedItem = true,
                          bool sendReceiveEvent = true);
  static void UnlockItem(Type itemType, int id);
  /// False for an item that isn't the player's. Who selects saves the profile.
  static bool SelectItem(Type itemType, int id);
  static void ViewItem(Type itemType, int itemId);

  // ---- Buying ----
  static bool IsPremium(Type itemType, int itemId);
  /// In gems, on top of what the item costs; 0 for most.
  static int GetPremiumCost(Type itemType, int itemId);
  struct Price {
    bool isEnough;
    ECurrencyType currency;            // that runs short, or that pays
    int amount;                        // of that currency
    EItemUnlockCurrencySource source;  // what would pay
  };
  static Price IsEnoughCurrencyToPurchase(Type itemType, int itemId);
  /// False, and nothing is spent, when the player has too little or has the item.
  static bool TryPurchaseItem(Type itemType, int itemId, std::optional<EUnlockSource> unlockSource = {});
  static ECurrencyOutcomeSource GetOutcomeSourceByUnlockableItemType(Type itemType);

  // ---- Tiers of cars ----
  static engine::Ref<CarTier> GetCarTier(int carId, int tier);
  static engine::Ref<CarTier> GetCurrentCarTierOf(int carId);
  static engine::Ref<CarTier> GetCarTierCurrent();

  // ---- The offer of a new car ----
  static bool IsCarCanBeOfferedInShop(const Car& car);
  /// One regular and one premium car, or two of a kind; at most two.
  static std::vector<int> GetLockedCarIdsForShop();
  static bool IsCarInCarOffer(Type itemType, int itemId);
  /// The car of the offer that the item is, or comes with.
  static engine::Ref<Car> GetCarOfOffer(Type itemType, int itemId);

  // ---- Items that a feature gives ----
  static bool IsSpecialBuyMethodForItem(Type itemType, int itemId,
                                        std::optional<EUnlockSource> unlockSource = {});
  static bool IsItemPartOfSeasonOffer(Type itemType, int itemId);
  static bool IsItemInActiveEvent(Type itemType, int itemId);
  static bool IsInCurrentMonthlyEvent(Type itemType, int itemId);
  static bool IsSeason(Type itemType, int itemId);
  /// What its button says.
  static std::optional<LocalizedText> TryGetLocaleByUnlockType(Type itemType, int itemId);

  // ---- Queues of rewards: an item with a higher priority comes later ----
  static int GetMaxUnlockPriorityOfProgressUnlockableItems(bool withOverrides);
  static int GetMaxUnlockPriorityOfChestUnlockableItems(bool withOverrides);
};

}  // namespace Ortavia::Velodash
