// What the player gets and gives away: money of all kinds, charges, items, points.
#pragma once

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"

namespace Ortavia::Analytics::Velodash {

// The values are written out, so entries can be added or reordered without shifting the numbers of
// the others.
enum class EItemCategory : int {
  Car = 0,
  Customization = 1,
  Booster = 2,
  CarDetail = 3,
  Achievement = 4,
  Avatar = 5,
  AvatarFrame = 6
};

/// `before` is always the balance before a change, `amount` how much it changes, above 0.
class AnalyticIncomeOutcomeService final : public EventService {
 public:
  explicit AnalyticIncomeOutcomeService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  using EBoosterType = Ortavia::Velodash::EBoosterType;
  using ECurrencyIncomeSource = Ortavia::Velodash::ECurrencyIncomeSource;
  using EItemUnlockCurrencySource = Ortavia::Velodash::EItemUnlockCurrencySource;
  using EUnlockSource = Ortavia::Velodash::EUnlockSource;
  using EUnlockableItemType = Ortavia::Velodash::EUnlockableItemType;

  void HandlePlayerCurrencyIncoming(int before, int amount, ECurrencyIncomeSource source, int multiplier);
  void HandlePlayerCurrencyOutcoming(int before, int amount,
                                     Ortavia::Velodash::ECurrencyOutcomeSource source);
  // The currency name is a template argument, so each name yields a member function of its own,
  // which can be bound as a listener without carrying the name along. Such a pointer must refer to
  // an object with static storage, not to a string literal.
  template <const char* name, class Source>
  void HandleIncoming(int before, int amount, Source source) {
    SendIncome("Currency", name, before, amount, engine::NameOf(source));
  }
  // Mirrors HandleIncoming for what is given away. The amount stays positive here too: 30 spent
  // out of 100 arrives as 100 and 30, not as 100 and -30.
  template <const char* name, class Source>
  void HandleOutcoming(int before, int amount, Source source) {
    SendOutcome("Currency", name, before, amount, engine::NameOf(source));
  }
  void HandleMonthlyEventCurrencyIncoming(int before, int amount,
                                          Ortavia::Velodash::EMonthlyEventCurrencyIncomeSource source, int);
  void HandleBattlePassExperienceIncoming(int before, int amount,
                                          Ortavia::Velodash::EBattlePassExpIncomeSource source);
  void HandleBoosterChargesIncoming(EBoosterType type, int before, int amount,
                                    Ortavia::Velodash::EBoosterUnlockCurrencySource source);
  void HandleBoosterChargesOutcoming(EBoosterType type, int before, int amount);
  void HandleLeaderboardScoreAmountIncreased(int before, int amount, ECurrencyIncomeSource source,
                                             int multiplier);
  // The type is the group, such as "Currency" from HandleOutcoming, and the name is the one within
  // it.
  void SendOutcome(const std::string& type, const std::string& name, int before, int amount,
                   const std::string& source) const;

  void HandleItemReceived(int itemId, EUnlockableItemType itemType, EUnlockSource source,
                          EItemUnlockCurrencySource);
  void HandleItemLost(int itemId, EUnlockableItemType itemType, EUnlockSource source,
                      EItemUnlockCurrencySource);
  void HandleCarDetailsReceived(int detailId, int amount, EUnlockSource source, EItemUnlockCurrencySource);
  void HandleLeaderboardsAchievementUnlocked(Ortavia::Velodash::EAchievementType type);
  // Adds one per event without reading the int, so a car announced twice would count twice.
  void HandleCarUnlocked(int) { ++Profile().carsAmount; }
  void HandleLeaderboardLeagueChanged(Ortavia::Velodash::ELeaderboardLeague league);
  // What GetItemData returns and SendItem takes. The balance is a ParameterValue, so it is not
  // bound to be an int.
  struct Item {
    EItemCategory category;
    std::string name;
    int amount;
    ParameterValue balance;
    // Stays -1 unless set, which keeps a real balance of 0 apart from none at all.
    int balanceRelated = -1;  // of what goes with it
  };
  void SendItem(const Item& item, EUnlockSource source) const;
  // Static, so it has no service object to read: the result rests on the arguments and on global
  // data.
  static Item GetItemData(int itemId, EUnlockableItemType itemType, int amount);
};

}  // namespace Ortavia::Analytics::Velodash
