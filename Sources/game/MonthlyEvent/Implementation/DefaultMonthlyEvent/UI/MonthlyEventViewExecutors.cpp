/*
 * Decides which season windows may open by themselves, and opens them. Each executor names its
 * view type, tests in CanShow whether its moment has come, opens the window in Show and may record
 * the fact in OnShown. Views registers these executors with the trigger service under their view
 * types, or takes them off again. The season object holds the shared state: once the announcement
 * is marked as shown, the double tokens and the waiting lootbox may follow.
 */
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventViewExecutors.h"

#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/MonthlyEventViews.h"
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventPopupDoubleTokens.h"
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventPopupSeasonOver.h"
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventPopupWithTimer.h"
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventStepRewardScreenFlow.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/Screens/StoreScreen/StoreScreenWithOffersUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::New;
using engine::Ref;
using engine::Task;
using engine::TypeInfo;
using engine::TypeOf;

namespace Ortavia::Velodash::MonthlyEvent {

// OnShown runs only after Show has finished with true, so a window that was refused leaves no mark
// and may be tried again.
Task<bool> MonthlyEventViewExecutor::ExecuteView() {
  if (!CanShow() || !co_await Show()) co_return false;
  OnShown();
  co_return true;
}

template <class Popup>
static Task<bool> ShowPopup(Ref<typename Popup::Parameters> parameters) {
  // Marks the window as opened by itself and not by the player. The task handed back is the one
  // kept in the parameters, so the caller waits on that and not on the call that opens the popup.
  parameters->OpenType = OpenType::Auto;
  The::UIController()->ShowPopup<Popup>(EPopupShowingContexts::All, parameters);
  return parameters->Gone;
}
template <class Popup>
static Task<bool> ShowPopupOf(const Ref<DefaultMonthlyEvent>& season) {
  auto parameters = New<typename Popup::Parameters>();
  parameters->MonthlyEvent = season;
  return ShowPopup<Popup>(parameters);
}

// ---- The announcement ----

const TypeInfo& MonthlyEventAnnouncementViewExecutor::GetViewType() const {
  return TypeOf<MonthlyEventPopupAnnouncement>();
}
bool MonthlyEventAnnouncementViewExecutor::CanShow() const {
  return _monthlyEvent->IsActive() && !_monthlyEvent->AnnouncementShown();
}
Task<bool> MonthlyEventAnnouncementViewExecutor::Show() const {
  return ShowPopupOf<MonthlyEventPopupAnnouncement>(_monthlyEvent);
}
// This mark keeps the announcement from coming twice and lets the executors that test it have
// their turn.
void MonthlyEventAnnouncementViewExecutor::OnShown() const { _monthlyEvent->SetAnnouncementShown(true); }

// ---- Double tokens ----

const TypeInfo& MonthlyEventX2BonusViewExecutor::GetViewType() const {
  return TypeOf<MonthlyEventPopupDoubleTokens>();
}
// Waits for the announcement, so the booster is not offered for a season the player has not been
// told about.
bool MonthlyEventX2BonusViewExecutor::CanShow() const {
  return _monthlyEvent->AnnouncementShown() && _monthlyEvent->MayOfferDoubleTokens();
}
Task<bool> MonthlyEventX2BonusViewExecutor::Show() const {
  return ShowPopupOf<MonthlyEventPopupDoubleTokens>(_monthlyEvent);
}

// ---- The repeatable step ----

const TypeInfo& MonthlyEventPopupLootboxExecutor::GetViewType() const { return TypeOf<LootboxRewardPopup>(); }
// Looks for a repeatable step whose reward is ready; waiting rewards of ordinary steps do not open
// anything here.
DefaultMonthlyEvent::Step MonthlyEventPopupLootboxExecutor::WaitingStep() const {
  const auto& steps = _monthlyEvent->Steps();
  auto found = std::ranges::find_if(
      steps, [](const auto& step) { return step->IsRepeatable() && step->CanCollect(); });
  return found == steps.end() ? nullptr : *found;
}
bool MonthlyEventPopupLootboxExecutor::CanShow() const {
  return _monthlyEvent->IsActive() && _monthlyEvent->AnnouncementShown() && WaitingStep();
}
// Changes to the season's main screen first and then runs the reward flow for the step. It answers
// true once that flow has ended.
Task<bool> MonthlyEventPopupLootboxExecutor::Show() const {
  const Ref<UIWindowBase>& screen = The::UIController()->CurrentActiveScreenUI();
  auto parameters = New<MonthlyEventPopupMain::Parameters>();
  parameters->OpenType = OpenType::Auto;
  parameters->MonthlyEvent = _monthlyEvent;
  // There may be no active screen, and then the previous name keeps its default.
  if (screen) parameters->PreviousScreenName = screen->GetScreenName();
  The::UIController()->ChangeScreenUITo<MonthlyEventPopupMain>(parameters);
  co_await MonthlyEventStepRewardScreenFlow::ShowAndAwaitAsync(WaitingStep(), OpenType::Auto);
  co_return true;
}

// ---- Offers ----

const TypeInfo& MonthlyEventOffersAdsViewExecutor::GetViewType() const {
  return TypeOf<MonthlyEventPopupOffersAds>();
}
bool MonthlyEventOffersAdsViewExecutor::CanShow() const {
  const int interval = _monthlyEvent->Config()->showOffersAdsInterval;
  const int levels = The::PlayedLevels()->CurrentLevel() - _monthlyEvent->EventStartedAtLevel();
  // One showing is earned for each full interval of levels since the season began. Started at
  // level 10 and now at 17 with an interval of 3, that is 7 / 3 = 2: a player who has seen one may
  // see another, and the third comes at level 19. The interval is tested first, so a zero switches
  // the ads off and is never divided by.
  return _monthlyEvent->IsActive() && interval > 0 && _monthlyEvent->OffersAdsShowCount() < levels / interval;
}
Task<bool> MonthlyEventOffersAdsViewExecutor::Show() const {
  return ShowPopupOf<MonthlyEventPopupOffersAds>(_monthlyEvent);
}
// Without this count the same interval would let the popup come again and again.
void MonthlyEventOffersAdsViewExecutor::OnShown() const { _monthlyEvent->CountOffersAd(); }

const TypeInfo& MonthlyEventAutoOffersShow::GetViewType() const { return TypeOf<StoreScreenWithOffersUI>(); }
// Meant for the last day: less than 24 hours must be left, and the screen must not have been
// marked as shown before.
bool MonthlyEventAutoOffersShow::CanShow() const {
  return !_monthlyEvent->OffersScreenWasShown() &&
         _monthlyEvent->TimeLeft() < engine::TimeSpan::FromHours(24);
}
Task<bool> MonthlyEventAutoOffersShow::Show() const {
  return StoreScreenWithOffersUI::Open(StoreScreenTab::Offers, OpenType::Auto, "StartScreenUI")->Gone;
}
void MonthlyEventAutoOffersShow::OnShown() const { _monthlyEvent->MarkOffersScreenWasShown(); }

// ---- The end ----

const TypeInfo& MonthlyEventRewardViewExecutor::GetViewType() const {
  return TypeOf<MonthlyEventPopupSeasonOver>();
}
// Needs both a season that is over with its claim pending and rewards worth showing; otherwise the
// window stays away.
bool MonthlyEventRewardViewExecutor::CanShow() const {
  return _monthlyEvent->State() == MonthlyEventState::PendingToClaim && _monthlyEvent->HasMeaningfulRewards();
}
Task<bool> MonthlyEventRewardViewExecutor::Show() const {
  return ShowPopupOf<MonthlyEventPopupSeasonOver>(_monthlyEvent);
}

// ---- When they may come ----

static void Register(const Ref<MonthlyEventViewExecutor>& executor) {
  // Without a trigger service nothing is registered, and Unregister below does nothing either.
  const auto& service = The::ViewTriggerService();
  if (!service) return;
  service->Reset(executor->GetViewType());
  service->RegisterView(executor->GetViewType(), executor);
}
static void Unregister(std::initializer_list<const TypeInfo*> types) {
  const auto& service = The::ViewTriggerService();
  if (!service) return;
  for (const TypeInfo* type : types) service->UnregisterView(*type);
}

static const struct Views final : MonthlyEventViews {
  void RegisterRunning(const Ref<DefaultMonthlyEvent>& season) const override {
    Register(New<MonthlyEventX2BonusViewExecutor>(season));
    Register(New<MonthlyEventAnnouncementViewExecutor>(season));
    Register(New<MonthlyEventPopupLootboxExecutor>(season));
    Register(New<MonthlyEventOffersAdsViewExecutor>(season));
    Register(New<MonthlyEventAutoOffersShow>(season));
  }
  // These types must match what the executors of RegisterRunning return from GetViewType. An
  // executor added there needs its type here, or it stays registered with a season that has ended.
  void UnregisterRunning() const override {
    Unregister({&TypeOf<MonthlyEventPopupDoubleTokens>(), &TypeOf<MonthlyEventPopupAnnouncement>(),
                &TypeOf<LootboxRewardPopup>(), &TypeOf<MonthlyEventPopupOffersAds>(),
                &TypeOf<StoreScreenWithOffersUI>()});
  }
  void RegisterSeasonOver(const Ref<DefaultMonthlyEvent>& season) const override {
    Register(New<MonthlyEventRewardViewExecutor>(season));
  }
  void UnregisterSeasonOver() const override { Unregister({&TypeOf<MonthlyEventPopupSeasonOver>()}); }
  void ShowAnnouncement(const Ref<DefaultMonthlyEvent>& season) const override {
    // Bypasses the trigger service but not the executor's own test, so a season already announced
    // shows nothing. The task is not awaited, and the caller goes on at once.
    New<MonthlyEventAnnouncementViewExecutor>(season)->ExecuteView().Forget();
  }
} views;

}  // namespace Ortavia::Velodash::MonthlyEvent
