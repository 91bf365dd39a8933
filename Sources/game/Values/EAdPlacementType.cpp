/*
 * Translates a placement into the text that stands for it outside the game. The enum's number is
 * used directly as an index into a table, so the two must be kept in the same order.
 */
#include "Sources/game/Values/EAdPlacementType.h"

#include <array>

namespace Ortavia::Velodash {

// Entry 25 belongs to CarUpgradeSpec = 25, and the last, 37, to RewardedRaceResultsBonusMeter.
// Insert a text only where the enum gets the same number. A forgotten comma would join two texts
// and shift all that follow.
static constexpr std::array names{
    "ad_rewarded_shop",
    "ad_rewarded_rewardincrease",
    "ad_rewarded_claimreward",
    "ad_rewarded_chests",
    "ad_rewarded_pitstopScreen_money",
    "ad_rewarded_PuchaseCarScreen_money",
    "ad_rewarded_skip_boss",
    "ad_rewarded_bossReward_increase",
    "ad_rewarded_boss_start_type_rewarded_video",
    "ad_rewarded_booster_rush_start",
    "ad_rewarded_booster_shields",
    "ad_rewarded_chest_specialmission_2",
    "ad_rewarded_chest_specialmission_3",
    "ad_rewarded_booster_nitro_button",
    "ad_rewarded_special_level_retry",
    "ad_rewarded_special_levels_timer_reducer",
    "ad_rewarded_daily_quests_reset_timer",
    "ad_rewarded_daily_discounts_free_offer",
    "ad_rewarded_garage_customization",
    "ad_rewarded_garage_screen_rewarded",
    "ad_rewarded_not_enough_money_rewarded",
    "ad_rewarded_customization_paint",
    "ad_rewarded_customization_neon",
    "ad_rewarded_customization_wheels",
    "ad_rewarded_garage_car",
    "ad_rewarded_pitstopScreen_carUpgrade",
    "liveops_treasuremonday_x2",
    "raceresult_x2",
    "liveops_dailychallenge_x2",
    "liveops_thursdayjackpot_x2",
    "leaderboard_x2",
    "mth_tokens_x2",
    "currency_offer",
    "supply_timelimit",
    "mth_noseasoncurrency",
    "mth_stage_x2",
    "moneyoffer_lootbox",
    "ad_rewarded_race_results_bonus_meter",
};

std::string ToPlacementName(std::optional<EAdPlacementType> adPlacementType) {
  // No placement becomes -1, so the range check below covers it as well.
  int number = adPlacementType ? int(*adPlacementType) : -1;
  // A number past the table, such as 38, gives an empty text instead of a read beyond its end.
  return number < 0 || number >= int(names.size()) ? "" : names[size_t(number)];
}

}  // namespace Ortavia::Velodash
