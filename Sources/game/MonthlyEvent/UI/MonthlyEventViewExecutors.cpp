// The windows of a season that come by themselves, each when it is due.
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/MonthlyEventViews.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupDoubleTokens.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupSeasonOver.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupWithTimer.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepRewardScreenFlow.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/Store/UI/StoreScreenWithOffersUI.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::New;
using engine::Ref;
using engine::Task;
using engine::TypeInfo;
using engine::TypeOf;

namespace Ortavia::Velodash::MonthlyEvent {
namespace {

// Common course of a window that comes by itself: CanShow decides, Show opens it and waits,
// OnShown records it. Subclasses supply the parts, and the view type under which the executor is
// registered.
class MonthlyEventViewExecutor : public engine::Object, public IViewExecutor {
 public:
  explicit MonthlyEventViewExecutor(Ref<DefaultMonthlyEvent> season) : _monthlyEvent(std::move(season)) {}
  Task<bool> ExecuteView() override {
    // If the view isn't due or Show ends with false, OnShown is skipped, so nothing is recorded
    // and the view can still come later.
    if (!CanShow() || !co_await Show()) co_return false;
    OnShown();
    co_return true;
  }

 protected:
  virtual bool CanShow() const = 0;
  /// Ends with true once the view has gone.
  virtual Task<bool> Show() const = 0;
  virtual void OnShown() const {}

  const Ref<DefaultMonthlyEvent> _monthlyEvent;
};

/// Most of them are a popup that needs to know the season alone.
template <class Popup>
class PopupExecutor : public MonthlyEventViewExecutor {
 public:
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const TypeInfo& GetViewType() const override { return TypeOf<Popup>(); }

 protected:
  // Popup needs a Parameters type with MonthlyEvent, OpenType and Gone. The returned task is the
  // popup's own Gone, so ExecuteView continues only after it has closed.
  Task<bool> Show() const override {
    auto parameters = New<typename Popup::Parameters>();
    parameters->MonthlyEvent = _monthlyEvent;
    parameters->OpenType = OpenType::Auto;
    The::UIController()->ShowPopup<Popup>(EPopupShowingContexts::All, parameters);
    return parameters->Gone;
  }
};

class MonthlyEventAnnouncementViewExecutor final : public PopupExecutor<MonthlyEventPopupAnnouncement> {
  using PopupExecutor::PopupExecutor;
  bool CanShow() const override { return _monthlyEvent->IsActive() && !_monthlyEvent->AnnouncementShown(); }
  bool HasToExplain() const override { return CanShow(); }
  // Set once the popup has gone, which makes CanShow false from then on. It also opens the way for
  // the double tokens and the loot box view, as both wait for the announcement.
  void OnShown() const override { _monthlyEvent->SetAnnouncementShown(true); }
};

class MonthlyEventX2BonusViewExecutor final : public PopupExecutor<MonthlyEventPopupDoubleTokens> {
  using PopupExecutor::PopupExecutor;
  // Nothing is recorded after this popup, so whether it may come again rests with
  // MayOfferDoubleTokens.
  bool CanShow() const override {
    return _monthlyEvent->AnnouncementShown() && _monthlyEvent->MayOfferDoubleTokens();
  }
};

/// Gives the reward of the step that is reached again and again.
class MonthlyEventPopupLootboxExecutor final : public MonthlyEventViewExecutor {
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const TypeInfo& GetViewType() const override { return TypeOf<LootboxRewardPopup>(); }
  // The first repeatable step that can be collected, or null if there is none. CanShow uses it as
  // a condition and Show as the step to give.
  DefaultMonthlyEvent::Step WaitingStep() const {
    const auto& steps = _monthlyEvent->Steps();
    auto found = std::ranges::find_if(
        steps, [](const auto& step) { return step->IsRepeatable() && step->CanCollect(); });
    return found == steps.end() ? nullptr : *found;
  }
  bool CanShow() const override {
    return _monthlyEvent->IsActive() && _monthlyEvent->AnnouncementShown() && WaitingStep();
  }
  Task<bool> Show() const override {
    const Ref<UIWindowBase>& screen = The::UIController()->CurrentActiveScreenUI();
    auto parameters = New<MonthlyEventPopupMain::Parameters>();
    parameters->OpenType = OpenType::Auto;
    parameters->MonthlyEvent = _monthlyEvent;
    // Has to be read before the screen changes, as afterwards another one is active.
    if (screen) parameters->PreviousScreenName = screen->GetScreenName();
    // The season's screen comes first because the reward popup is then shown in the current
    // context.
    The::UIController()->ChangeScreenUITo<MonthlyEventPopupMain>(parameters);
    // Looks the step up again; one must still be waiting, as ShowAndAwaitAsync uses it without a
    // null check.
    co_await MonthlyEventStepRewardScreenFlow::ShowAndAwaitAsync(WaitingStep(), OpenType::Auto);
    co_return true;
  }
};

/// Tells of the offers once every few levels.
class MonthlyEventOffersAdsViewExecutor final : public PopupExecutor<MonthlyEventPopupOffersAds> {
  using PopupExecutor::PopupExecutor;
  bool CanShow() const override {
    const int interval = _monthlyEvent->Config()->showOffersAdsInterval;
    const int levels = The::PlayedLevels()->CurrentLevel() - _monthlyEvent->EventStartedAtLevel();
    // The interval is tested before the division, so 0 turns these ads off instead of dividing by
    // zero. With an interval of 5, a start at level 10 and the player now at 22, 12 / 5 gives 2,
    // so the ad is due while fewer than 2 have been shown.
    return _monthlyEvent->IsActive() && interval > 0 &&
           _monthlyEvent->OffersAdsShowCount() < levels / interval;
  }
  // Counts one ad at a time, so if two intervals have passed without any, the ad is due twice.
  void OnShown() const override { _monthlyEvent->CountOffersAd(); }
};

/// Opens them on the last day.
class MonthlyEventAutoOffersShow final : public MonthlyEventViewExecutor {
  using MonthlyEventViewExecutor::MonthlyEventViewExecutor;
  const TypeInfo& GetViewType() const override { return TypeOf<StoreScreenWithOffersUI>(); }
  // Due once less than 24 hours remain; at exactly 24 it is not yet. IsActive isn't asked here,
  // but the executor is registered together with those of the running season.
  bool CanShow() const override {
    return !_monthlyEvent->OffersScreenWasShown() &&
           _monthlyEvent->TimeLeft() < engine::TimeSpan::FromHours(24);
  }
  Task<bool> Show() const override {
    return StoreScreenWithOffersUI::Open(StoreScreenTab::Offers, OpenType::Auto, "StartScreenUI")->Gone;
  }
  // Marked only after the player has left the store screen.
  void OnShown() const override { _monthlyEvent->MarkOffersScreenWasShown(); }
};

/// The last rewards of a season that is over.
class MonthlyEventRewardViewExecutor final : public PopupExecutor<MonthlyEventPopupSeasonOver> {
  using PopupExecutor::PopupExecutor;
  // There is no record of having been shown: the popup stays due while the season waits to be
  // claimed and has meaningful rewards.
  bool CanShow() const override {
    return _monthlyEvent->State() == MonthlyEventState::PendingToClaim &&
           _monthlyEvent->HasMeaningfulRewards();
  }
};

}  // namespace

// ---- When they may come ----

static void Register(const Ref<MonthlyEventViewExecutor>& executor) {
  const auto& service = The::ViewTriggerService();
  // Without the service nothing is registered, and Unregister likewise does nothing.
  if (!service) return;
  // The view type is the key here and in Unregister, so two executors in use together need
  // different types.
  service->Reset(executor->GetViewType());
  service->RegisterView(executor->GetViewType(), executor);
}
// Takes pointers because an initializer_list can't hold references.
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
  void UnregisterRunning() const override {
    // Has to name the view type of each executor from RegisterRunning; one added there and
    // forgotten here would stay registered after the season.
    Unregister({&TypeOf<MonthlyEventPopupDoubleTokens>(), &TypeOf<MonthlyEventPopupAnnouncement>(),
                &TypeOf<LootboxRewardPopup>(), &TypeOf<MonthlyEventPopupOffersAds>(),
                &TypeOf<StoreScreenWithOffersUI>()});
  }
  void RegisterSeasonOver(const Ref<DefaultMonthlyEvent>& season) const override {
    Register(New<MonthlyEventRewardViewExecutor>(season));
  }
  void UnregisterSeasonOver() const override { Unregister({&TypeOf<MonthlyEventPopupSeasonOver>()}); }
  void ShowAnnouncement(const Ref<DefaultMonthlyEvent>& season) const override {
    // Goes round the trigger service, but ExecuteView still asks CanShow. Nothing appears if the
    // season isn't active or was already announced, and a popup that is shown gets recorded as
    // usual.
    New<MonthlyEventAnnouncementViewExecutor>(season)->ExecuteView().Forget();
  }
} views;

}  // namespace Ortavia::Velodash::MonthlyEvent
