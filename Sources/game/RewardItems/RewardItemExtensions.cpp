/*
 * Turns a reward record into changes of what the player owns. A caller names its source by number,
 * and the table translates that into seven values, one for each balance or record that may be
 * touched. The second TryGiveReward then chooses by the reward's kind both the call to make and
 * the one or two source values that go with it. Most kinds go straight to the profile, while
 * unlockable items go through UnlockCommonHelper and are the one kind that can be refused as
 * already received. Car details are also saved and announced here.
 */
#include "Sources/game/RewardItems/RewardItemExtensions.h"

#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/ItemEvents.h"

namespace Ortavia::Velodash {

using Money = ECurrencyIncomeSource;
using Gems = EPremiumCurrencyIncomeSource;
using Item = EUnlockSource;
using Price = EItemUnlockCurrencySource;
using Charges = EBoosterUnlockCurrencySource;
using Ticket = EAdsSkipTicketIncomeSource;
using Season = EMonthlyEventCurrencyIncomeSource;

// By the number of the source.
// clang-format off
constexpr RewardItemSourcesData sourcesOf[] = {
    /* SpecialOffer */ {Money::SpecialOffer, Gems::SpecialOffer, Item::SpecialOffer, Price::SpecialOffer, Charges::SpecialOffer, Ticket::SpecialOffer, Season::SpecialOffer},
    /* SpecialLevel */ {Money::SpecialLevelReward, Gems::SpecialLevelReward, Item::SpecialLevelChestReward, Price::SpecialLevelReward, Charges::SpecialLevelReward, Ticket::SpecialLevelReward, Season::SpecialLevelReward},
    /* DailyQuest */ {Money::DailyQuestReward, Gems::DailyQuestReward, Item::DailyQuestReward, Price::DailyQuestReward, Charges::DailyQuestReward, Ticket::DailyQuestReward, Season::DailyQuestReward},
    /* DailyDiscounts */ {Money::DailyDiscountsReward, Gems::DailyDiscountsReward, Item::DailyDiscountsReward, Price::DailyDiscountsReward, Charges::DailyDiscountsReward, Ticket::DailyDiscountsReward, Season::DailyDiscountsReward},
    /* LiveOpsTreasureMondayChest */ {Money::LiveOpsTreasureMondayChest, Gems::LiveOpsTreasureMondayChest, Item::LiveOpsTreasureMondayChest, Price::LiveOpsTreasureMondayChest, Charges::LiveOpsTreasureMondayChest, Ticket::LiveOpsTreasureMondayChest, Season::LiveOpsTreasureMondayChest},
    /* QuizWeekend */ {Money::QuizWeekend, Gems::QuizWeekend, Item::QuizWeekend, Price::QuizWeekend, Charges::QuizWeekend, Ticket::QuizWeekend, Season::QuizWeekend},
    /* RecordOfTheDay */ {Money::MonthlyEvent, Gems::MonthlyEvent, Item::MonthlyEvent, Price::MonthlyEvent, Charges::MonthlyEvent, Ticket::MonthlyEvent, Season::MonthlyEvent},
    /* Leaderboard */ {Money::LeaderboardReward, Gems::LeaderboardReward, Item::LeaderboardReward, Price::LeaderboardReward, Charges::LeaderboardReward, Ticket::LeaderboardReward, Season::LeaderboardReward},
    /* MonthlyEvent */ {Money::MonthlyEvent, Gems::MonthlyEvent, Item::MonthlyEvent, Price::MonthlyEvent, Charges::MonthlyEvent, Ticket::MonthlyEvent, Season::MonthlyEvent},
    /* MonthlyEventX2 */ {Money::MonthlyEventX2, Gems::MonthlyEventX2, Item::MonthlyEventX2, Price::MonthlyEventX2, Charges::MonthlyEventX2, Ticket::MonthlyEventX2, Season::MonthlyEventX2},
    /* MonthlyEventLootboxS */ {Money::MonthlyEventLootboxS, Gems::MonthlyEventLootboxS, Item::MonthlyEventLootboxS, Price::MonthlyEventLootboxS, Charges::MonthlyEventLootboxS, Ticket::MonthlyEventLootboxS, Season::MonthlyEventLootboxS},
    /* MonthlyEventLootboxM */ {Money::MonthlyEventLootboxM, Gems::MonthlyEventLootboxM, Item::MonthlyEventLootboxM, Price::MonthlyEventLootboxM, Charges::MonthlyEventLootboxM, Ticket::MonthlyEventLootboxM, Season::MonthlyEventLootboxM},
    /* MonthlyEventLootboxL */ {Money::MonthlyEventLootboxL, Gems::MonthlyEventLootboxL, Item::MonthlyEventLootboxL, Price::MonthlyEventLootboxL, Charges::MonthlyEventLootboxL, Ticket::MonthlyEventLootboxL, Season::MonthlyEventLootboxL},
    /* MonthlyEventLootboxSx2 */ {Money::MonthlyEventLootboxSx2, Gems::MonthlyEventLootboxSx2, Item::MonthlyEventLootboxSx2, Price::MonthlyEventLootboxSx2, Charges::MonthlyEventLootboxSx2, Ticket::MonthlyEventLootboxSx2, Season::MonthlyEventLootboxSx2},
    /* MonthlyEventLootboxMx2 */ {Money::MonthlyEventLootboxMx2, Gems::MonthlyEventLootboxMx2, Item::MonthlyEventLootboxMx2, Price::MonthlyEventLootboxMx2, Charges::MonthlyEventLootboxMx2, Ticket::MonthlyEventLootboxMx2, Season::MonthlyEventLootboxMx2},
    /* MonthlyEventLootboxLx2 */ {Money::MonthlyEventLootboxLx2, Gems::MonthlyEventLootboxLx2, Item::MonthlyEventLootboxLx2, Price::MonthlyEventLootboxLx2, Charges::MonthlyEventLootboxLx2, Ticket::MonthlyEventLootboxLx2, Season::MonthlyEventLootboxLx2},
    /* SupplyIap */ {Money::SupplyIap, Gems::SupplyIap, Item::SupplyIap, Price::SupplyIap, Charges::SupplyIap, Ticket::SupplyIap, Season::SupplyIap},
    /* SupplyTimelimin */ {Money::SupplyTimelimit, Gems::SupplyTimelimit, Item::SupplyTimelimit, Price::SupplyTimelimit, Charges::SupplyTimelimit, Ticket::SupplyTimelimit, Season::SupplyTimelimit},
    /* SupplyTimelimitRewarded */ {Money::SupplyTimelimitRewarded, Gems::SupplyTimelimitRewarded, Item::SupplyTimelimitRewarded, Price::SupplyTimelimitRewarded, Charges::SupplyTimelimitRewarded, Ticket::SupplyTimelimitRewarded, Season::SupplyTimelimitRewarded},
    /* Supply */ {Money::Supply, Gems::Supply, Item::Supply, Price::Supply, Charges::Supply, Ticket::Supply, Season::Supply},
    /* EventCurrencyLootbox */ {Money::Undefined, Gems::Undefined, Item::Unavailable, Price::Ads, Charges::Ads, Ticket::Undefined, Season::NoSeasonCurrencyLootbox},
    /* MoneyOfferLootbox */ {Money::MoneyOfferLootbox, Gems::Undefined, Item::Unavailable, Price::Ads, Charges::Ads, Ticket::Undefined, Season::Undefined},
};
// clang-format on

const RewardItemSourcesData& RewardItemExtensions::GetRewardGivingSourcesData(
    ERewardItemSource rewardItemSource) {
  // The cast makes a negative number huge, so one comparison refuses both ends: -1 becomes the
  // largest size_t, and 22 is one past the last of the 22 rows. Rows are found by position alone,
  // and the names in their comments are not checked, so a new source needs its row exactly at the
  // place of its number.
  if (size_t(rewardItemSource) >= std::size(sourcesOf)) {
    throw engine::RangeError("rewardItemSource: " + std::to_string(int(rewardItemSource)));
  }
  // The table lives as long as the program, so a caller may keep this reference.
  return sourcesOf[size_t(rewardItemSource)];
}

// The lookup comes first, so a source without a row throws before anything is given.
bool RewardItemExtensions::TryGiveReward(const RewardItem& rewardItem, ERewardItemSource rewardItemSource,
                                         int multiplier) {
  return TryGiveReward(rewardItem, GetRewardGivingSourcesData(rewardItemSource), multiplier);
}

// Nothing is multiplied here. A reward of 50 that was doubled has to arrive with an Amount of 100
// and a multiplier of 2, and both are passed on as they are. Only the two kinds of currency that
// take a multiplier get it; for the other kinds it is ignored.
bool RewardItemExtensions::TryGiveReward(const RewardItem& reward, const RewardItemSourcesData& sources,
                                         int multiplier) {
  engine::Ref<PlayerProfile> profile = The::PlayerProfile();
  // Shared by certain and random details. The id is an argument because a random reward need not
  // have a meaningful ItemID; its default is -1. The event comes last, so that listeners find the
  // details and the mark for new ones already in the profile.
  auto giveDetail = [&](int id) {
    profile->ReceivedCarDetailsData().AddDetails(id, reward.Amount);
    profile->SetHasNewCarDetails(true);
    profile->Save();
    The::ItemEvents()->CarDetailsReceived.Invoke(id, reward.Amount, sources.ItemUnlockSource,
                                                 sources.ItemUnlockCurrencySource);
  };
  // There is no default case, so a kind outside the enumeration falls through to the error below
  // the switch.
  switch (reward.RewardItemType) {
    case ERewardItemType::Currency:
      profile->AddCurrency(reward.Amount, sources.CurrencyIncomeSource, multiplier);
      return true;
    case ERewardItemType::PremiumCurrency:
      profile->AddPremiumCurrency(reward.Amount, sources.PremiumCurrencyIncomeSource);
      return true;
    case ERewardItemType::UnlockableItem:
      // This must come before ReceiveItem. An item that the player already has changes nothing and
      // gives nothing in its place, and the false lets the caller decide what to do about it.
      if (UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID)) return false;
      UnlockCommonHelper::ReceiveItem(reward.ItemType, reward.ItemID, sources.ItemUnlockSource,
                                      sources.ItemUnlockCurrencySource);
      return true;
    case ERewardItemType::Booster:
      profile->BoostersChargesData().AddBoosterCharges(reward.BoosterType, reward.Amount,
                                                       sources.BoosterUnlockCurrencySource);
      return true;
    case ERewardItemType::CarDetail:
      giveDetail(reward.ItemID);
      return true;
    case ERewardItemType::RandomCarDetail:
      // The detail is drawn once, at the moment of giving, and the whole Amount is of that one: an
      // Amount of 3 gives three of the same detail, not three draws. The record stays as it was,
      // so only the event tells which detail it became. A caller that must show the detail
      // beforehand converts a copy of the reward first and gives that.
      giveDetail(The::CarDetailsBank()->GetRandomCarDetailByRarity(reward.CarDetailRarity)->ID());
      return true;
    case ERewardItemType::AdsSkipTicket:
      profile->AddAdsSkipTicket(reward.Amount, sources.AdsSkipTicketIncomeSource);
      return true;
    case ERewardItemType::MonthlyEventCurrency:
      profile->AddMonthlyEventCurrency(reward.Amount, sources.MonthlyEventCurrencySource, multiplier);
      return true;
  }
  // Reached only by a number that is no known kind, such as 8 from a config. It is logged and not
  // thrown, so a caller that gives several rewards can go on with the next.
  engine::LogError("Can't find RewardItemType");
  return false;
}

}  // namespace Ortavia::Velodash
