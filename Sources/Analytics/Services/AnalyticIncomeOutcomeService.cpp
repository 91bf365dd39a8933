/*
 * Reports what the player gains and loses: currencies, tickets, booster charges, cars, details and
 * achievements. Balances go out through SendIncome and SendOutcome, which take the amount held
 * before and the change, while items go out through SendItem, which is given a finished balance.
 * Some handlers also copy the new amount into the analytics profile, and do so before they send,
 * so that whatever reads the profile during the send sees the new state.
 */
#include "Sources/Analytics/Services/AnalyticIncomeOutcomeService.h"

#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Values/CurrencySources.h"
#include "Sources/game/Values/Saturating.h"

using namespace Ortavia::Velodash;
using engine::NameOf;
using engine::Ref;

namespace Ortavia::Analytics::Velodash {

// Named arrays because a template argument can't be a string literal. The handlers below take them
// as such, so each resource name is fixed at compile time.
static constexpr char gems[] = "Hard", tickets[] = "AdSkipTicket", seasonCoins[] = "MonthlyEventCurrency";

AnalyticIncomeOutcomeService::AnalyticIncomeOutcomeService(Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticIncomeOutcomeService;
  CurrencyEvents& money = *The::CurrencyEvents();
  listens_.To<&Self::HandlePlayerCurrencyIncoming>(money.PlayerCurrencyIncoming, this);
  listens_.To<&Self::HandlePlayerCurrencyOutcoming>(money.PlayerCurrencyOutcoming, this);
  // One handler template serves several currencies. The arguments choose the resource name and the
  // enum its source comes from, so a new currency of this shape needs a subscription but no new
  // method.
  listens_.To<&Self::HandleIncoming<gems, EPremiumCurrencyIncomeSource>>(money.PremiumCurrencyIncoming, this);
  listens_.To<&Self::HandleOutcoming<gems, EPremiumCurrencyOutcomeSource>>(money.PremiumCurrencyOutcoming,
                                                                           this);
  listens_.To<&Self::HandleIncoming<tickets, EAdsSkipTicketIncomeSource>>(money.PlayerAdsSkipTicketIncoming,
                                                                          this);
  listens_.To<&Self::HandleOutcoming<tickets, EAdsSkipTicketOutcomeSource>>(
      money.PlayerAdsSkipTicketOutcoming, this);
  LiveEvents& live = *The::LiveEvents();
  // Needs a handler of its own, as this event passes a fourth value, which is dropped.
  listens_.To<&Self::HandleMonthlyEventCurrencyIncoming>(live.MonthlyEventCurrencyIncoming, this);
  listens_.To<&Self::HandleOutcoming<seasonCoins, EMonthlyEventCurrencyOutcomeSource>>(
      live.MonthlyEventCurrencyOutcoming, this);
  listens_.To<&Self::HandleBattlePassExperienceIncoming>(
      The::BattlePassEvents()->BattlePassExperienceIncoming, this);

  ItemEvents& items = *The::ItemEvents();
  listens_.To<&Self::HandleBoosterChargesIncoming>(items.BoosterChargesIncoming, this);
  HearLater<&Self::HandleBoosterChargesOutcoming>(items.BoosterChargesSpent, this);
  listens_.To<&Self::HandleItemReceived>(items.ItemReceived, this);
  listens_.To<&Self::HandleItemLost>(items.ItemLost, this);
  listens_.To<&Self::HandleCarDetailsReceived>(items.CarDetailsReceived, this);
  listens_.To<&Self::HandleCarUnlocked>(items.CarUnlocked, this);

  AccountEvents& account = *The::AccountEvents();
  listens_.To<&Self::HandleLeaderboardScoreAmountIncreased>(account.LeaderboardsScoreAmountIncreased, this);
  listens_.To<&Self::HandleLeaderboardsAchievementUnlocked>(account.LeaderboardsAchievementUnlocked, this);
  listens_.To<&Self::HandleLeaderboardLeagueChanged>(account.LeaderboardLeagueChanged, this);
}

// ---- Balances ----

void AnalyticIncomeOutcomeService::SendOutcome(const std::string& type, const std::string& name, int before,
                                               int amount, const std::string& source) const {
  // The amount arrives positive and is sent negative. Losing 30 out of 100 sends an amount of -30
  // and a balance of 70.
  Send(EventsIds::ResourceMovement, {{"resource_operation", "outcome"},
                                     {"resource_type", type},
                                     {"resource_name", name},
                                     {"resource_amount", -amount},
                                     {"resource_balance", before - amount},
                                     {"source", source}});
}

void AnalyticIncomeOutcomeService::HandlePlayerCurrencyIncoming(int before, int amount,
                                                                ECurrencyIncomeSource source,
                                                                int multiplier) {
  // A plain sum of two large ints could overflow, which is undefined in C++.
  Profile().currencyAmount = SaturatingSum(before, amount);
  // Both 1 and -1 mean that nothing was multiplied, so the type stays "Currency". A multiplier of
  // 2 gives "Currency_x2".
  const bool isMultiplied = multiplier != 1 && multiplier != -1;
  SendIncome(isMultiplied ? "Currency_x" + std::to_string(multiplier) : "Currency", "Gold", before, amount,
             NameOf(source));
}
void AnalyticIncomeOutcomeService::HandlePlayerCurrencyOutcoming(int before, int amount,
                                                                 ECurrencyOutcomeSource source) {
  // Must be worked out from before, as the event carries no new balance: 500 less 120 stores 380.
  Profile().currencyAmount = before - amount;
  SendOutcome("Currency", "Gold", before, amount, NameOf(source));
}
void AnalyticIncomeOutcomeService::HandleMonthlyEventCurrencyIncoming(
    int before, int amount, EMonthlyEventCurrencyIncomeSource source, int) {
  SendIncome("Currency", seasonCoins, before, amount, NameOf(source));
}
void AnalyticIncomeOutcomeService::HandleBattlePassExperienceIncoming(int before, int amount,
                                                                      EBattlePassExpIncomeSource source) {
  // The season is part of the resource name, so season 3 sends "BP3 Score Points" and each season
  // is counted apart. It is read when the event arrives.
  const int season = The::PlayerProfile()->BattlePassData().currentSeason;
  SendIncome("Seasonal Events BP", "BP" + std::to_string(season) + " Score Points", before, amount,
             NameOf(source));
}
void AnalyticIncomeOutcomeService::HandleLeaderboardScoreAmountIncreased(int before, int amount,
                                                                         ECurrencyIncomeSource source,
                                                                         int multiplier) {
  // Only -1 stands for no multiplier here, so 2 gives "Stars_x2" and 1 gives "Stars_x1", unlike
  // gold above.
  SendIncome(multiplier == -1 ? "Stars" : "Stars_x" + std::to_string(multiplier), "Stars Leaderboard", before,
             amount, NameOf(source));
}

// The profile has fields for shields and nitro only. Any other type changes nothing here, though
// its movement is still sent.
static void SetCharges(AnalyticPlayerProfile& profile, EBoosterType type, int amount) {
  if (type == EBoosterType::Shield) profile.shieldAmount = amount;
  if (type == EBoosterType::Nitro) profile.nitroAmount = amount;
}
void AnalyticIncomeOutcomeService::HandleBoosterChargesIncoming(EBoosterType type, int before, int amount,
                                                                EBoosterUnlockCurrencySource source) {
  // Takes the new total, not the change: 2 charges before and 3 more store 5.
  SetCharges(Profile(), type, SaturatingSum(before, amount));
  SendIncome("Booster", NameOf(type), before, amount, NameOf(source));
}
void AnalyticIncomeOutcomeService::HandleBoosterChargesOutcoming(EBoosterType type, int before, int amount) {
  SetCharges(Profile(), type, before - amount);
  // The event names no source, so spent charges are always put down to the race.
  SendOutcome("Booster", NameOf(type), before, amount, "Race");
}

// ---- Items ----

void AnalyticIncomeOutcomeService::SendItem(const Item& item, EUnlockSource source) const {
  // The sign of the amount alone decides between income and outcome, so a caller who reports a
  // loss must pass a negative amount. The balance is sent as given and not recalculated.
  Send(EventsIds::ItemMovement, {{"item_operation", item.amount < 0 ? "outcome" : "income"},
                                 {"item_type", NameOf(item.category)},
                                 {"item_name", item.name},
                                 {"item_amount", item.amount},
                                 {"item_balance", item.balance},
                                 {"item_balance_related", item.balanceRelated},
                                 {"source", NameOf(source)}});
}

// Counts are read from the player's profile at the time of the call, so the item must already be
// added or removed there for the balance to include this change.
AnalyticIncomeOutcomeService::Item AnalyticIncomeOutcomeService::GetItemData(int itemId,
                                                                             EUnlockableItemType itemType,
                                                                             int amount) {
  // Looks up the received items of one type. The default case calls it for three types.
  auto received = [](EUnlockableItemType type) {
    return UnlockItemTypeExtensions::GetPlayerProfileUnlockedItemsData(type).ReceivedCount();
  };
  const std::string name = UnlockItemTypeExtensions::GetItemName(itemType, itemId);
  using enum EUnlockableItemType;
  switch (itemType) {
    case Car:
      return {EItemCategory::Car, name, amount, received(itemType)};
    case ProfileAvatar:
      return {EItemCategory::Avatar, name, amount, received(itemType)};
    case ProfileFrame:
      return {EItemCategory::AvatarFrame, name, amount, received(itemType)};
    // Everything that isn't a car, avatar or frame is grouped as customization, with one balance
    // across tires, skins and neons. With 3, 2 and 4 received the balance sent is 8, whichever of
    // them moved.
    default:
      return {EItemCategory::Customization, name, amount,
              received(Tire) + received(Skin) + received(Neon) - 1};
  }
}

void AnalyticIncomeOutcomeService::HandleItemReceived(int itemId, EUnlockableItemType itemType,
                                                      EUnlockSource source, EItemUnlockCurrencySource) {
  // Adds 1 for a car and 0 for anything else, before the event is sent.
  Profile().carsAmount += itemType == EUnlockableItemType::Car;
  SendItem(GetItemData(itemId, itemType, 1), source);
}
void AnalyticIncomeOutcomeService::HandleItemLost(int itemId, EUnlockableItemType itemType,
                                                  EUnlockSource source, EItemUnlockCurrencySource) {
  // The -1 makes SendItem report an outcome.
  SendItem(GetItemData(itemId, itemType, -1), source);
}

void AnalyticIncomeOutcomeService::HandleCarDetailsReceived(int detailId, int amount, EUnlockSource source,
                                                            EItemUnlockCurrencySource) {
  const Ref<CarDetail> detail = The::CarDetailsBank()->GetItemT(detailId);
  // An id the bank doesn't know has no name, rarity or spec to report, so nothing is sent.
  if (!detail) return;
  CarDetailsGameData& stock = The::PlayerProfile()->ReceivedCarDetailsData();
  int ofSameSpec = 0;
  // Adds up the stock of all details that share this one's spec, this one included. Stock of 4
  // here plus 6 and 2 of two others with the same spec gives 12. Ids the bank doesn't know are
  // skipped.
  for (const auto& [id, quantity] : stock.carDetails) {
    const Ref<CarDetail> other = The::CarDetailsBank()->GetItemT(id);
    if (other && other->data.spec == detail->data.spec) ofSameSpec = SaturatingSum(ofSameSpec, quantity);
  }
  // The balance is the available amount of this detail alone, and the related balance is the sum
  // over its spec. The name joins text and rarity with an underscore, so details that differ only
  // in rarity stay apart.
  SendItem({EItemCategory::CarDetail, detail->data.detailName.defaultText + "_" + NameOf(detail->data.rarity),
            amount, stock.GetAvailableDetailsAmount(detailId), ofSameSpec},
           source);
}

// Sent as one item gained, with the account's count for this achievement as the balance. The event
// has no source, so the leaderboard reward is given for each.
void AnalyticIncomeOutcomeService::HandleLeaderboardsAchievementUnlocked(EAchievementType type) {
  SendItem({EItemCategory::Achievement, NameOf(type), 1,
            The::PlayerProfile()->PlayerAccount().GetAchievementCount(type)},
           EUnlockSource::LeaderboardReward);
}
// Only the new league is sent. The event doesn't say which one the player left, or whether he rose
// or fell.
void AnalyticIncomeOutcomeService::HandleLeaderboardLeagueChanged(ELeaderboardLeague league) {
  Send(EventsIds::LeaderboardLeague, {{"league_name", NameOf(league)}});
}

}  // namespace Ortavia::Analytics::Velodash
