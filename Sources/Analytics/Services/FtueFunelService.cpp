/*
 * Follows a new player through the first levels, windows, ads and permission requests, and sends a
 * funnel step for each milestone. Events that mean one step whatever they carry go straight to
 * Tell; the others go to handlers that look at the level, window or placement first. Handlers may
 * send the same step again and again, since repeats are dropped further down and no list of sent
 * steps is kept here. The level handlers share a small state: OnLevelStarting sets it, and the
 * progress, completion and window handlers rely on it.
 */
#include "Sources/Analytics/Services/FtueFunelService.h"

#include <array>

#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsAnnouncePopupUI.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Screens/UnlockChestScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/NotificationEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialOffers/UI/SpecialOfferPopupUI.h"
#include "Sources/game/Values/EAdPlacementType.h"

using namespace Ortavia::Velodash;
using engine::As;

namespace Ortavia::Analytics::Velodash {

using Step = FunnelStepsConstantsFtue;

FtueFunelService::FtueFunelService(engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = FtueFunelService;
  ApplicationEvents& application = *The::ApplicationEvents();
  // The step is a template argument of Tell, so each of these events gets its own listener without
  // a handler written for it.
  listens_.To<&Self::Tell<Step::LoadingScreenView>>(application.LoadingScreenStart, this);
  listens_.To<&Self::Tell<Step::LoadingScreenEnd>>(application.MainSceneLoadStart, this);
  listens_.To<&Self::Tell<Step::AttPopupShown>>(application.ATTPopupShow, this);
  listens_.To<&Self::Tell<Step::AttPopupAccepted>>(application.ATTPopupHide, this);
  listens_.To<&Self::Tell<Step::RateTheGameScreenShow>>(application.RateTheGameShow, this);
  listens_.To<&Self::OnStartScreenShowing>(application.StartScreenShowing, this);
  listens_.To<&Self::OnStartGameClicked>(application.StartGameClicked, this);
  NotificationEvents& notifications = *The::NotificationEvents();
  listens_.To<&Self::Tell<Step::SendNotificationsScreenShow>>(notifications.NotificationRequestShow, this);
  listens_.To<&Self::OnNotificationRequestHide>(notifications.NotificationRequestHide, this);

  LevelEvents& levels = *The::LevelEvents();
  listens_.To<&Self::OnLevelStarting>(levels.LevelStarting, this);
  listens_.To<&Self::OnLevelCompleted>(levels.LevelCompleted, this);
  listens_.To<&Self::OnLevelCleared>(levels.LevelCleared, this);
  listens_.To<&Self::OnLevelProgressChanged>(The::RaceEvents()->LevelProgressChanged, this);
  listens_.To<&Self::Tell<Step::FreeNitroObtained>>(The::RaceEvents()->FreeNitroBoosterAdded, this);

  AdEvents& ads = *The::AdEvents();
  listens_.To<&Self::OnRewardedAdOfferPresented>(ads.RewardedAdOfferPresented, this);
  listens_.To<&Self::Tell<Step::AdBannerActivated>>(ads.BannerShow, this);
  listens_.To<&Self::Tell<Step::AdInterstitialActivated>>(ads.TryInterstitialShow, this);
  listens_.To<&Self::OnWindowShowing>(The::WindowEvents()->UIWindowShowing, this);
  listens_.To<&Self::OnWindowHiding>(The::WindowEvents()->UIWindowHiding, this);
}

void FtueFunelService::SendStep(Step step) const {
  // This method hides the one of the base class that has the same name, so the base must be named
  // to reach it.
  EventService::SendStep(engine::NameOf(FunnelsIds::Ftue), engine::NameOf(step));
}

void FtueFunelService::OnNotificationRequestHide(bool isAllowed) {
  SendStep(isAllowed ? Step::SendNotificationsAllow : Step::SendNotificationsDecline);
}

void FtueFunelService::OnStartScreenShowing() {
  // Indices count from 0, so 1 is the second level. This runs at each showing of the start screen
  // and checks the state afresh, which catches whatever was unlocked since the last showing.
  const int level = The::LevelChanger()->GetCurrentLevelIndexFromMainCounter();
  if (level == 0) SendStep(Step::MainScreenShow);
  if (level == 1) SendStep(Step::Lvl2ScreenShow);
  if (DailyDiscountsManager::IsDailyDiscountsAvailable()) SendStep(Step::DailyDiscountsActivated);
  if (!SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked()) return;
  constexpr std::array missions{Step::MissionsZombieActivated, Step::MissionsAlDahidirActivated,
                                Step::MissionsAlDahidir2Activated};
  for (const engine::Ref<SpecialLevelConfig>& mission : The::SpecialLevelsConfig()->LevelConfigs()) {
    // Mission ids count from 1: id 1 takes the first step and id 3 the last. An id of 0 becomes a
    // huge size_t and id 4 gives place 3, so both fail the range check.
    const size_t place = size_t(mission->ID() - 1);
    if (place < missions.size() && mission->isEnabled && mission->IsUnlocked()) SendStep(missions[place]);
  }
}

// ---- The first levels ----

void FtueFunelService::OnStartGameClicked() {
  // The index is that of the last level begun. It starts at 0, so a click before any level has
  // begun also passes.
  if (lastLevelIndex_ == 0) SendStep(Step::Lvl1HoldToRidePress);
}
void FtueFunelService::OnLevelStarting(const StartingLevelInfo& info) {
  constexpr std::array starts{Step::Lvl1Start, Step::Lvl2Start, Step::Lvl3Start, Step::Lvl4Start};
  // Kept from the start of the level, because OnWindowHiding needs the answer as it was then, not
  // as it is after the level.
  _isBossUnlocked = BossFightHelper::IsBossesMechanicsUnlocked();
  lastLevelIndex_ = info.levelIndex;
  isBeforeHalf_ = info.levelIndex == 0;
  // Cleared before the range check, so that a later level, such as index 4, does not leave an
  // earlier one running and have its end told by mistake.
  runningLevel_.reset();
  // The cast turns a negative index into a huge one, so one comparison covers both ends. Whatever
  // passes is also a valid index for ends in OnLevelCompleted, so the two arrays must stay equally
  // long.
  if (size_t(info.levelIndex) >= starts.size()) return;
  runningLevel_ = info.levelIndex;
  SendStep(starts[size_t(info.levelIndex)]);
}
void FtueFunelService::OnLevelProgressChanged(float progress) {
  // An empty optional differs from 0 too, so this also stops when no early level is running.
  // Exactly 0.5 is not yet past half, and the flag lets the step through once per start of the
  // level.
  if (runningLevel_ != 0 || !isBeforeHalf_ || progress <= 0.5f) return;
  isBeforeHalf_ = false;
  SendStep(Step::Lvl1HalfFinished);
}
void FtueFunelService::OnLevelCompleted(bool) {
  constexpr std::array ends{Step::Lvl1End, Step::Lvl2End, Step::Lvl3End, Step::Lvl4End};
  // The exchange empties runningLevel_, so a second completion without a new start sends nothing.
  // The condition tests whether there is a value, so level index 0 counts. The bool of the event
  // is ignored: the end is told for either value.
  if (const std::optional<int> level = std::exchange(runningLevel_, std::nullopt))
    SendStep(ends[size_t(*level)]);
}

// ---- Windows ----

void FtueFunelService::OnWindowShowing(const Window& window) {
  // The first type that fits wins, so one window sends at most one step; windows of other types
  // send none.
  if (As<UpgradeScreenUI>(window)) {
    SendStep(Step::TuningScreenShow);
  } else if (As<DailyQuestsAnnouncePopupUI>(window)) {
    SendStep(Step::DailyQuestsActivated);
  } else if (As<UnlockChestScreenUI>(window)) {
    SendStep(Step::RewardChestsActivated);
  } else if (As<BoostersSpecialOfferPopupUI>(window)) {
    SendStep(Step::OfferBoostersActivated);
  } else if (As<RireredaSpecialOfferPopupUI>(window)) {
    SendStep(Step::OfferDelorianActivated);
  } else if (As<BattlePassScreenUI>(window)) {
    SendStep(Step::BattlepassActivated);
  }
}
void FtueFunelService::OnWindowHiding(const Window& window) {
  if (As<UpgradeScreenUI>(window)) SendStep(Step::TuningScreenExit);
  if (!As<LevelCompletedUI>(window) && !As<LevelCompletedUIA>(window)) return;
  // Uses lastLevelIndex_ because runningLevel_ is emptied when the level completes. Both steps can
  // go out for the same window.
  if (lastLevelIndex_ == 0) SendStep(Step::Lvl1RewardsCollected);
  if (_isBossUnlocked) SendStep(Step::LvlBossScreenPreview);
}

void FtueFunelService::OnRewardedAdOfferPresented(EAdPlacementType placement) {
  switch (placement) {
    case EAdPlacementType::ClaimReward:
      return SendStep(Step::NewItemUnlocked);
    case EAdPlacementType::Chests:
      return SendStep(Step::RewardChestCollected);
    case EAdPlacementType::NitroBooster:
      // The step is for players who have not had their free nitro yet; for the others this offer
      // is no step.
      if (!The::PlayerProfile()->BoostersChargesData().m_GotFreeNitroBooster)
        SendStep(Step::FreeNitroScreenShow);
      return;
    case EAdPlacementType::ShieldBooster:
      return SendStep(Step::AdShieldScreenActivated);
    default:
      return;
  }
}

}  // namespace Ortavia::Analytics::Velodash
