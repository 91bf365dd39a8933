/*
 * Ties each funnel and each step of the ftue funnel to the text that stands for it outside the
 * code. The texts are written out and not derived from the enumerators, so an enumerator can be
 * renamed without changing them. Changing a text is another matter: anything already stored or
 * sent under the old one no longer matches.
 */
#include "Sources/Analytics/Data/EventsIds.h"

#include "engine/reflection/Type.h"

namespace Ortavia::Analytics::Velodash {

ENUM(FunnelsIds) {
  type.Value("ftue", FunnelsIds::Ftue);
  type.Value("liveops_dailychallenge_coin", FunnelsIds::LiveopsDailychallengeCoin);
  type.Value("liveops_dailychallenge_star", FunnelsIds::LiveopsDailychallengeStar);
  type.Value("liveops_quizweekend", FunnelsIds::LiveopsQuizweekend);
  // This one lacks the "liveops_" beginning of the three before it, so a search by that prefix
  // doesn't find it.
  type.Value("mth_firehorse", FunnelsIds::MthFirehorse);
}
// Texts must differ from one another, or two steps could not be told apart by name. A new step
// needs its line here as well as its enumerator.
ENUM(FunnelStepsConstantsFtue) {
  type.Value("analytics_initialized", FunnelStepsConstantsFtue::AnalyticsInitialized);
  type.Value("loading_screen_view", FunnelStepsConstantsFtue::LoadingScreenView);
  type.Value("att_popup_shown", FunnelStepsConstantsFtue::AttPopupShown);
  // Acceptance has a step but refusal has none: a refusal can show only as a popup shown with no
  // acceptance after it.
  type.Value("att_popup_accepted", FunnelStepsConstantsFtue::AttPopupAccepted);
  type.Value("send_notifications_screen_show", FunnelStepsConstantsFtue::SendNotificationsScreenShow);
  // Here both answers have a step, so a player who gave neither can be told from one who declined.
  type.Value("send_notifications_allow", FunnelStepsConstantsFtue::SendNotificationsAllow);
  type.Value("send_notifications_decline", FunnelStepsConstantsFtue::SendNotificationsDecline);
  type.Value("loading_screen_end", FunnelStepsConstantsFtue::LoadingScreenEnd);
  type.Value("main_screen_show", FunnelStepsConstantsFtue::MainScreenShow);
  // The press and the start of the level are separate steps, which lets a report show players lost
  // between them.
  type.Value("lvl1_hold_to_ride_press", FunnelStepsConstantsFtue::Lvl1HoldToRidePress);
  type.Value("lvl1_start", FunnelStepsConstantsFtue::Lvl1Start);
  // Level 1 alone has a step at its middle; levels 2 to 4 have a start and an end.
  type.Value("lvl1_half_finished", FunnelStepsConstantsFtue::Lvl1HalfFinished);
  type.Value("lvl1_end", FunnelStepsConstantsFtue::Lvl1End);
  type.Value("lvl1_rewards_collected", FunnelStepsConstantsFtue::Lvl1RewardsCollected);
  type.Value("tuning_screen_show", FunnelStepsConstantsFtue::TuningScreenShow);
  type.Value("tuning_screen_exit", FunnelStepsConstantsFtue::TuningScreenExit);
  type.Value("lvl2_screen_show", FunnelStepsConstantsFtue::Lvl2ScreenShow);
  type.Value("rate_the_game_screen_show", FunnelStepsConstantsFtue::RateTheGameScreenShow);
  type.Value("ad_banner_activated", FunnelStepsConstantsFtue::AdBannerActivated);
  type.Value("free_nitro_screen_show", FunnelStepsConstantsFtue::FreeNitroScreenShow);
  type.Value("free_nitro_obtained", FunnelStepsConstantsFtue::FreeNitroObtained);
  type.Value("lvl2_start", FunnelStepsConstantsFtue::Lvl2Start);
  type.Value("lvl2_end", FunnelStepsConstantsFtue::Lvl2End);
  type.Value("ad_interstitial_activated", FunnelStepsConstantsFtue::AdInterstitialActivated);
  type.Value("ad_shield_screen_activated", FunnelStepsConstantsFtue::AdShieldScreenActivated);
  type.Value("lvl3_start", FunnelStepsConstantsFtue::Lvl3Start);
  type.Value("lvl3_end", FunnelStepsConstantsFtue::Lvl3End);
  type.Value("lvl4_start", FunnelStepsConstantsFtue::Lvl4Start);
  type.Value("lvl4_end", FunnelStepsConstantsFtue::Lvl4End);
  type.Value("lvl_boss_screen_preview", FunnelStepsConstantsFtue::LvlBossScreenPreview);
  type.Value("daily_quests_activated", FunnelStepsConstantsFtue::DailyQuestsActivated);
  type.Value("new_item_unlocked", FunnelStepsConstantsFtue::NewItemUnlocked);
  type.Value("reward_chests_activated", FunnelStepsConstantsFtue::RewardChestsActivated);
  type.Value("reward_chest_collected", FunnelStepsConstantsFtue::RewardChestCollected);
  type.Value("offer_boosters_activated", FunnelStepsConstantsFtue::OfferBoostersActivated);
  // The spelling is part of the text. Whoever looks for this step has to use it exactly as it
  // stands.
  type.Value("offer_delorian_activated", FunnelStepsConstantsFtue::OfferDelorianActivated);
  type.Value("battlepass_activated", FunnelStepsConstantsFtue::BattlepassActivated);
  type.Value("daily_discounts_activated", FunnelStepsConstantsFtue::DailyDiscountsActivated);
  type.Value("missions_zombie_activated", FunnelStepsConstantsFtue::MissionsZombieActivated);
  type.Value("missions_al_dahidir_activated", FunnelStepsConstantsFtue::MissionsAlDahidirActivated);
  // Differs from the step before it by the digit alone, so comparisons need the whole text and not
  // its beginning.
  type.Value("missions_al_dahidir2_activated", FunnelStepsConstantsFtue::MissionsAlDahidir2Activated);
}

}  // namespace Ortavia::Analytics::Velodash
