// What happens to what the player has: items, cars and their details, charges of boosters.
#pragma once

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;
enum class EBoosterUnlockCurrencySource : int;
enum class EItemUnlockCurrencySource : int;
enum class ESpec : int;
enum class EUnlockSource : int;
enum class EUnlockableItemType : int;

struct ItemEvents {
  GameEvent<EBoosterType, int> BoostersChargesAmountChanged;  // boosterType, amount
  GameEvent<int, EUnlockableItemType> ItemUnlocked;           // itemId, type
  GameEvent<int, EUnlockableItemType, EUnlockSource, EItemUnlockCurrencySource>
      ItemReceived;  // itemID, itemType, unlockSource, itemUnlockCurrencySource
  GameEvent<int, EUnlockableItemType, EUnlockSource, EItemUnlockCurrencySource>
      ItemLost;  // itemID, itemType, unlockSource, itemUnlockCurrencySource
  GameEvent<int, EUnlockableItemType> ItemSelected;  // itemId, itemType
  GameEvent<int, EUnlockableItemType> ItemViewed;    // itemId, itemType
  GameEvent<EBoosterType, int, int, EBoosterUnlockCurrencySource>
      BoosterChargesIncoming;  // boosterType, amountBeforeIncome, incomeAmount, unlockCurrencySource
  GameEvent<EBoosterType, int, int> BoosterChargesSpent;  // boosterType, amountBeforeOutcome, outcomeAmount
  GameEvent<int, int, EUnlockSource, EItemUnlockCurrencySource>
      CarDetailsReceived;                      // detailID, amount, unlockSource, unlockCurrencySource
  GameEvent<int> CarUnlocked;                  // carID; nobody raises it: ItemReceived tells of new cars
  GameEvent<int, int> CarTierLevelUpgraded;    // carId, tier
  GameEvent<int, ESpec, int> CarSpecUpgraded;  // carId, spec, level
  GameEvent<int, int> CarDetailApplied;        // carId, detailId
};

EVENT_AREA(ItemEvents);

}  // namespace Ortavia::Velodash
