/*
 * Leads the player from one season to the next and remembers the place between runs.
 * InitializeAsync creates the seasons, loads the saved ids, waits briefly for content and gives
 * the seasons their states. After that UpdateCurrentEvent does the work, on the start screen, when
 * time or content arrives and after a claim or reset: it ends a season whose window has passed,
 * begins one whose content has come, or looks for a new one. Seasons with rewards left go to
 * _pendingToClaimEvents, and no new season is chosen until that list is empty.
 */
#include "Sources/game/MonthlyEvent/MonthlyEventService.h"

#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/MonthlyEvent/SeasonalLoadingScreenController.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Format.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"

using engine::DateTime;
using engine::Preferences;
using engine::Ref;
using RiruzuraVozav::Base::EJsonType;

namespace Ortavia::Velodash::MonthlyEvent {

// With another key the saved seasons of existing players would not be found.
constexpr const char* SaveKey = "MonthlyEventServiceData";

REFLECT(MonthlyEventService::MonthlyEventServiceData) {
  FIELD(currentEventId);
  FIELD(stashedEventIds);
  FIELD(wasUnlockAnimationShown);
}

MonthlyEventService::MonthlyEventService(Ref<ITimeProvider> timeProvider, Ref<MonthlyEventsBank> bank,
                                         Ref<IMonthlyEventContentService> contentService)
    : _timeProvider(std::move(timeProvider)),
      _monthlyEventsBank(std::move(bank)),
      _contentService(std::move(contentService)),
      _log(The::MiscLogger()),
      storage_(_log, SaveKey, {}, EJsonType::FieldByField) {}

int MonthlyEventService::RequiredLevel() const { return _monthlyEventsBank->data.requiredLevel; }
bool MonthlyEventService::Enabled() const { return _monthlyEventsBank->data.enabled; }
bool MonthlyEventService::AvailableForPlayer() const {
  // Reaching the level is enough: if 5 is required, a player at 5 gets the seasons.
  return Enabled() && The::PlayedLevels()->CurrentLevel() >= RequiredLevel();
}

// ---- The start ----

engine::Task<> MonthlyEventService::InitializeAsync() {
  constexpr double longestWaitForContent = 1;  // seconds; who isn't ready by then begins later
  if (!Enabled()) co_return;
  // The order matters: Load looks up its ids among the created seasons, the refresh asks first for
  // the loaded current one, and InitializeEvents reads the statuses that the refresh has found.
  CreateEvents();
  Load();
  co_await engine::WhenAny(
      {RefreshContentStatuses(), engine::Delay(longestWaitForContent, engine::TimeFlow::Real)});
  InitializeEvents();
  // Subscribed after InitializeEvents, so that UpdateCurrentEvent doesn't meet a season that has
  // no state yet.
  listens_.To<&MonthlyEventService::UpdateCurrentEvent>(The::ApplicationEvents()->StartScreenShowing, this);
  listens_.To<&MonthlyEventService::UpdateCurrentEvent>(_timeProvider->OnTimeReceived(), this);
  UpdateCurrentEvent();
  // A waiting season that came from the save has no subscription yet, since FindCurrentEvent makes
  // one only for a season it has picked itself. For such a one this merely replaces it.
  if (currentEvent_ && currentEvent_->State() == MonthlyEventState::WaitingForContent) {
    ObserveContent(*currentEvent_);
  }
}

void MonthlyEventService::CreateEvents() {
  for (const auto& config : _monthlyEventsBank->configs) {
    // Caught for each config, so that a broken season doesn't take the others with it.
    try {
      const engine::TypeInfo& type = MonthlyEventTypeRegistry::GetEventImplementationType(config->eventType);
      if (auto event = type.make ? engine::As<MonthlyEvent>(type.make()) : nullptr) {
        event->ApplyConfig(config);
        _events.push_back(event);
      } else {
        _log->Error("MonthlyEventService: Could not create instance of monthly event type " +
                    std::string(type.fullName));
      }
    } catch (const std::exception&) {
      _log->Exception(std::current_exception(), "MonthlyEventService: no season " + config->eventId);
    }
  }
}

engine::Task<> MonthlyEventService::RefreshContentStatuses() {
  // The current season goes first, because the start waits only a second for all of this.
  if (currentEvent_)
    co_await _contentService->GetHandle(currentEvent_->UntypedConfig())->RefreshStatusAsync();
  if (!_timeProvider->IsTimeReceived()) co_return;
  const DateTime now = _timeProvider->DateTime();
  // Goes over a copy: if the delay wins in InitializeAsync, InitializeEvents may erase from
  // _events while this loop still waits.
  for (const auto& event : std::vector(_events)) {
    if (event != currentEvent_ && event->IsEnabled() && event->IsInActivationWindow(now))
      co_await _contentService->GetHandle(event->UntypedConfig())->RefreshStatusAsync();
  }
}

void MonthlyEventService::InitializeEvents() {
  using enum MonthlyEventState;
  // The predicate does the real work: it initializes each season and returns true only for those
  // that fail, which are then dropped.
  std::erase_if(_events, [this](const Ref<MonthlyEvent>& event) {
    const bool isPending = std::ranges::find(_pendingToClaimEvents, event) != _pendingToClaimEvents.end();
    // Pending is tested first, so a season found in both places is left for its rewards and
    // doesn't run again.
    const MonthlyEventState state = isPending                ? PendingToClaim
                                    : event != currentEvent_ ? Inactive
                                    : IsContentReady(*event) ? Active
                                                             : WaitingForContent;
    try {
      event->Initialize(state, _timeProvider);
      return false;
    } catch (const std::exception&) {
      _log->Exception(std::current_exception(), "MonthlyEventService: no season " + event->Id());
    }
    // A dropped season must leave the other lists too, or later steps would use it without a
    // state.
    std::erase(_pendingToClaimEvents, event);
    if (event == currentEvent_) currentEvent_ = nullptr;
    return true;
  });
}

// ---- What is kept ----

Ref<MonthlyEvent> MonthlyEventService::EventOf(const std::string& id) const {
  auto found = std::ranges::find(_events, id, [](const auto& event) { return event->Id(); });
  return found == _events.end() ? nullptr : *found;
}

void MonthlyEventService::Load() {
  data_ = storage_.Get().value_or(MonthlyEventServiceData());
  currentEvent_ = EventOf(data_.currentEventId);
  for (const std::string& id : data_.stashedEventIds) {
    // An id that no season has any more is skipped and disappears from the record at the next
    // Save.
    if (Ref<MonthlyEvent> event = EventOf(id)) _pendingToClaimEvents.push_back(event);
  }
}

void MonthlyEventService::Save() {
  // The ids are rebuilt from the live seasons, so changing them in data_ alone has no effect.
  data_.currentEventId = currentEvent_ ? currentEvent_->Id() : "";
  data_.stashedEventIds.clear();
  for (const auto& event : _pendingToClaimEvents) data_.stashedEventIds.push_back(event->Id());
  storage_.Set(data_, true);
}

void MonthlyEventService::MarkUnlockAnimationShown() {
  if (std::exchange(data_.wasUnlockAnimationShown, true)) return;
  Save();
}

void MonthlyEventService::KeepLoadingScreen() const {
  const auto season = engine::As<DefaultMonthlyEvent>(currentEvent_);
  // A season without a loading screen of its own leaves the stored address as it is.
  if (!season || !season->SeasonSkin().loadingScreenPrefab) return;
  Preferences::SetText(SeasonalLoadingScreenController::PrefsKey,
                       season->SeasonSkin().loadingScreenPrefab.Address());
  Preferences::Save();
}

// ---- From one season to the next ----

void MonthlyEventService::UpdateCurrentEvent() {
  const Ref<MonthlyEvent> before = currentEvent_;
  if (_timeProvider->IsTimeReceived()) {
    const DateTime now = _timeProvider->DateTime();
    // Ending comes first: it frees the place that FindCurrentEvent needs empty, and keeps a season
    // whose window has passed from beginning because its content came late.
    EndCurrentEvent(now);
    BeginCurrentEventWithContent();
    FindCurrentEvent(now);
  } else {
    // Without the time no window can be judged, but a season that was already chosen may still
    // begin.
    BeginCurrentEventWithContent();
  }
  // A season that only goes from waiting to active is the same object and ends here;
  // onCurrentEventContentReady_ has told of it.
  if (currentEvent_ == before) return;
  onCurrentEventChanged_();
  Save();
}

void MonthlyEventService::EndCurrentEvent(DateTime now) {
  const Ref<MonthlyEvent> event = currentEvent_;
  if (!event || event->IsInActivationWindow(now)) return;
  if (event->State() == MonthlyEventState::Active) {
    event->Deactivate();
    if (event->HasMeaningfulRewards()) {
      AddPending(event);
    } else {
      Claim(event, "auto-claim");
    }
  } else if (event->State() == MonthlyEventState::WaitingForContent) {
    contentStatus_ = {};
    // A season that ran before can be waiting again after a start without its content, so its
    // progress is kept for claiming.
    if (event->HasProgress()) {
      event->Deactivate();
      AddPending(event);
    } else {
      event->ExpireWithoutActivation();
    }
  } else {
    return;
  }
  currentEvent_ = nullptr;
  Preferences::Delete(SeasonalLoadingScreenController::PrefsKey);
  Save();  // with what its end gave, which must not be given again
}

void MonthlyEventService::BeginCurrentEventWithContent() {
  if (!currentEvent_ || currentEvent_->State() != MonthlyEventState::WaitingForContent ||
      !IsContentReady(*currentEvent_))
    return;
  contentStatus_ = {};
  currentEvent_->ContentBecameReady();
  KeepLoadingScreen();
  onCurrentEventContentReady_();
}

void MonthlyEventService::FindCurrentEvent(DateTime now) {
  // A running season is never replaced, even if another window has opened.
  if (currentEvent_) return;
  ClearStalePendingEvents();
  if (!_pendingToClaimEvents.empty() || !AvailableForPlayer()) return;
  // Where windows overlap, the first in the bank's order wins.
  auto found = std::ranges::find_if(_events, [now](const Ref<MonthlyEvent>& event) {
    return event->IsInActivationWindow(now) && event->IsEnabled();
  });
  if (found == _events.end()) return;
  currentEvent_ = *found;
  // Nobody has asked for it yet when the time came after the start. Without anything to load it answers now.
  _contentService->GetHandle(currentEvent_->UntypedConfig())->RefreshStatusAsync().Forget();
  if (IsContentReady(*currentEvent_)) {
    currentEvent_->Activate();
    KeepLoadingScreen();
  } else {
    currentEvent_->WaitForContent();
    ObserveContent(*currentEvent_);
  }
}

// ---- Content ----

bool MonthlyEventService::IsContentReady(const MonthlyEvent& event) const {
  return _contentService->GetHandle(event.UntypedConfig())->CurrentStatus() == ContentDownloadStatus::Ready;
}
void MonthlyEventService::ObserveContent(const MonthlyEvent& event) {
  // Assigning drops the previous subscription, so just one season is observed at a time.
  contentStatus_ = _contentService->GetHandle(event.UntypedConfig())
                       ->OnStatusChanged()
                       .Subscribe(engine::Bind<&MonthlyEventService::OnContentStatusChanged>(this));
}
void MonthlyEventService::OnContentStatusChanged(ContentDownloadStatus status) {
  if (status != ContentDownloadStatus::Ready) return;
  contentStatus_ = {};
  UpdateCurrentEvent();
}

// ---- Last rewards ----

void MonthlyEventService::AddPending(const Ref<MonthlyEvent>& event) {
  _pendingToClaimEvents.push_back(event);
  onPendingForClaimEventsChanged_();
}

/// A season that fails in it is over all the same.
void MonthlyEventService::Claim(const Ref<MonthlyEvent>& event, const char* what) {
  try {
    event->AllRewardsClaimed();
  } catch (const std::exception&) {
    _log->Error(engine::Format("MonthlyEventService: {0} failed for '{1}': {2}", what, event->Id(),
                               engine::Describe(std::current_exception())));
  }
}

void MonthlyEventService::ClearStalePendingEvents() {
  // Collected in a list of its own, as the loop below erases from the pending one.
  std::vector<Ref<MonthlyEvent>> stale;
  std::ranges::copy_if(_pendingToClaimEvents, std::back_inserter(stale),
                       [](const auto& event) { return !event->HasMeaningfulRewards(); });
  if (stale.empty()) return;
  for (const auto& event : stale) {
    Claim(event, "auto-claim stale pending");
    std::erase(_pendingToClaimEvents, event);
  }
  onPendingForClaimEventsChanged_();
  Save();
}

void MonthlyEventService::RewardClaimed(const Ref<MonthlyEvent>& event) {
  // A second claim for the same season finds it gone from the list and does nothing.
  if (std::ranges::find(_pendingToClaimEvents, event) == _pendingToClaimEvents.end()) return;
  Claim(event, "claim");
  std::erase(_pendingToClaimEvents, event);
  onPendingForClaimEventsChanged_();
  Save();
  // The list may be empty now, so the next season can begin at once.
  UpdateCurrentEvent();
}

// ---- While one runs ----

void MonthlyEventService::MonthlyEventTokenAcquired(const IMonthlyEventToken& token) {
  // Without a current season the token counts for nothing.
  if (currentEvent_) currentEvent_->TokenAcquired(token);
}

void MonthlyEventService::ResetEvents() {
  for (const auto& event : _events) event->Reset();
  UpdateCurrentEvent();
}

int MonthlyEventService::NewLimitedDealsCount() const {
  const auto season = engine::As<DefaultMonthlyEvent>(currentEvent_);
  // Counts the deals whose isViewed is false: with three deals and one viewed, the answer is 2.
  return season ? int(std::ranges::count(season->GetLimitedDeals(), false, &LimitedDealState::isViewed)) : 0;
}
bool MonthlyEventService::IsOffersWasShown() const {
  const auto season = engine::As<DefaultMonthlyEvent>(currentEvent_);
  return season && season->IsOffersWasShown();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
