/*
 * Drives a store with a regular tab and a tab of season offers. Both the tab buttons and Show go
 * through OpenTab, which lets the offers in by the state of the current season, while SwitchTo
 * does the actual change and notes the tab in _parameters. That object outlives a hide, so a
 * screen shown again without parameters returns to the tab it had. Season events are listened to
 * between Show and Hide. When the season's content is still missing, a popup decides whether the
 * offers open, the regular tab stays or the screen closes.
 */
#include "Sources/game/Store/UI/StoreScreenWithOffersUI.h"

#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Store/UI/StorePanelBase.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(StoreScreenWithOffersUI) {
  BASE(StoreScreenUIBase);
  FIELD(regularTab);
  FIELD(offersTab);
  FIELD(regularPanel);
  FIELD(offersPanel);
  FIELD(tooltip);
  FIELD(_newModeObjs);
}

using Store = StoreScreenWithOffersUI;
using MonthlyEvent::DefaultMonthlyEvent;
using MonthlyEvent::MonthlyEventState;

/// Unset when the player has none.
static Ref<MonthlyEvent::MonthlyEvent> CurrentSeason() {
  const auto& months = The::MonthlyEventService();
  return months && months->AvailableForPlayer() ? months->CurrentEvent() : nullptr;
}

// The caller gets the same object that is handed to the screen, into which SwitchTo and
// SetScrollPosition later write.
Ref<Store::Parameters> Store::Open(StoreScreenTab tab, Velodash::OpenType openType,
                                   const std::string& previousScreenName) {
  auto parameters = engine::New<Parameters>();
  parameters->ScreenTab = tab;
  parameters->OpenType = openType;
  parameters->PreviousScreenName = previousScreenName;
  The::UIController()->ChangeScreenUITo<Store>(parameters);
  return parameters;
}

// ---- Coming and going ----

void Store::InitInternal() {
  StoreScreenUIBase::InitInternal();
  regularTab->Clicked.Subscribe<&Store::OpenRegularTab>(this);
  offersTab->Clicked.Subscribe<&Store::OpenOffersTab>(this);
}

void Store::Show(const Ref<UIWindowParameters>& parameters) {
  if (const auto own = engine::As<Parameters>(parameters)) _parameters = own;  // else it comes back
  // The first showing needs Parameters; a later one may do without, since the last ones are kept.
  // Whatever arrived, the base class below gets the kept ones, so their scroll position is applied
  // again.
  if (!_parameters) throw engine::StateError("Can't open StoreScreenWithOffersUI, parameters is nul.");
  StoreScreenUIBase::Show(_parameters);
  listens_.To<&Store::RefreshNewMarks>(The::LiveEvents()->MonthlyEventLimitedDealsUpdated, this);
  listens_.To(The::LiveEvents()->MonthlyEventLimitedDealViewed, {this, [this](int) { RefreshNewMarks(); }});
  listens_.To<&Store::OnSeasonChanged>(The::MonthlyEventService()->OnCurrentEventChanged(), this);
  for (const auto& panel : {regularPanel, offersPanel})
    listens_.To<&Store::HideTooltip>(panel->OnInfoShown, this);
  RefreshNewMarks();
  // Read before SwitchTo, which writes Regular into the same field. Opened with Offers, the screen
  // thus starts on the regular tab with `tab` still Offers, and goes on to the offers if the
  // season allows it.
  const StoreScreenTab tab = _parameters->ScreenTab.value_or(StoreScreenTab::Regular);
  SwitchTo(StoreScreenTab::Regular);
  if (tab == StoreScreenTab::Regular) return;
  const auto season = CurrentSeason();
  if (season && season->State() == MonthlyEventState::WaitingForContent) {
    // Handled here and not left to OpenTab, which passes false: a player who came for the offers
    // and dismisses the popup without the content leaves the store, while one who tapped the tab
    // stays on the regular one.
    ShowContentUpdatePopup(true).Forget();
  } else {
    OpenTab(tab);
  }
}
/// Who has been here knows what is new, also by the mark on its tab.
void Store::Hide() {
  // Cleared before the deals are marked, so that events raised by the loop no longer reach
  // RefreshNewMarks on a screen that is going.
  listens_.Clear();
  if (const auto season = engine::As<DefaultMonthlyEvent>(CurrentSeason())) {
    for (const auto& deal : season->GetLimitedDeals()) season->SetLimitedDealViewed(deal.slotIndex);
  }
  StoreScreenUIBase::Hide();
}

// ---- Tabs ----

std::string Store::GetSelectedTabName() const {
  return _parameters && _parameters->ScreenTab == StoreScreenTab::Offers ? "offers" : "regular";
}

void Store::SwitchTo(StoreScreenTab tab) {
  HideTooltip();
  const bool isOffers = tab == StoreScreenTab::Offers;
  regularTab->SetIsSelected(!isOffers);
  offersTab->SetIsSelected(isOffers);
  regularPanel->SetActive(!isOffers);
  offersPanel->SetActive(isOffers);
  // Keeps the tab for the next Show and for GetSelectedTabName; _parameters must be set, so Show
  // has to come first.
  _parameters->ScreenTab = tab;
}

void Store::OpenTab(StoreScreenTab tab) {
  if (tab == StoreScreenTab::Regular) return SwitchTo(tab);
  const auto season = CurrentSeason();
  if (!season) return;
  if (season->State() == MonthlyEventState::WaitingForContent) return ShowContentUpdatePopup(false).Forget();
  // With no season, or one that is neither waiting for content nor active, the tap has no effect
  // and the present tab stays.
  if (season->State() != MonthlyEventState::Active) return;
  SwitchTo(tab);
  if (const auto own = engine::As<DefaultMonthlyEvent>(season); own && !own->IsOffersWasShown()) {
    if (tooltip) tooltip->Show();
    // Marked even when there is no tooltip to show, so the hint is not offered later. The event
    // below, in contrast, goes out at each successful opening through here.
    own->MarkOffersWasShown();
  }
  The::LiveEvents()->MonthlyEventOffersViewed.Invoke();
}

engine::Task<> Store::ShowContentUpdatePopup(bool closeOnDismiss) {
  // Further taps while the popup is open end here, so it isn't stacked. The next line needs a
  // current season; both callers have checked for one.
  if (std::exchange(isContentPopupShown_, true)) co_return;
  const auto content = The::MonthlyEventContentService()->GetHandle(CurrentSeason()->UntypedConfig());
  auto parameters = engine::New<ContentUpdatePopup::Parameters>();
  parameters->ContentHandle = content;
  parameters->Source = "offers_tab";
  parameters->ContentType = "monthly_event";
  parameters->ContentId = content->EventId();
  The::UIController()->ShowPopup<ContentUpdatePopup>(EPopupShowingContexts::All, parameters);
  co_await parameters->Gone;
  // Reset before the check below, or a screen hidden in the meantime would refuse the popup when
  // it comes back.
  isContentPopupShown_ = false;
  // The wait lasts as long as the player likes, so the screen may have gone; it must not switch
  // tabs or hide a second time then.
  if (Destroyed() || IsHidingOrHidden()) co_return;
  if (content->CurrentStatus() == ContentDownloadStatus::Ready) {
    SwitchTo(StoreScreenTab::Offers);
  } else if (closeOnDismiss) {
    Hide();
  }
}

void Store::ScrollTo(StorePanelScrollPosition position) {
  // None leaves the panel where it is. Other positions go to the regular panel, whichever tab is
  // selected.
  if (position != StorePanelScrollPosition::None) regularPanel->ScrollTo(position);
}
void Store::SetScrollPosition(engine::Vec2 position) { _parameters->ScrollPosition = position; }

/// Nobody may pay for the goods of one that is over.
void Store::OnSeasonChanged() {
  // Leaves the offers first, so that the player isn't looking at the panel while it is disposed
  // and set up anew for the season that is now current.
  if (_parameters->ScreenTab == StoreScreenTab::Offers) SwitchTo(StoreScreenTab::Regular);
  offersPanel->Dispose();
  offersPanel->Init(this);
  RefreshNewMarks();
}

void Store::RefreshNewMarks() {
  const auto season = CurrentSeason();
  SetSeen(_newModeObjs,
          season && season->IsActive() && The::MonthlyEventService()->NewLimitedDealsCount() > 0);
}
void Store::HideTooltip() const {
  if (tooltip) tooltip->Hide();
}

}  // namespace Ortavia::Velodash
