/*
 * Turns the bank's configs into events and moves each through its life: CheckEvents compares its
 * window with its triggered state, then starts it, reports it or completes it. The snapshots in
 * the player's profile carry that state over to events built later. The game's ready signal starts
 * the periodic checks, a race stops them and the start screen starts them again. A profile from
 * the cloud drops all events and builds them anew.
 */
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsBankVelodash.h"
#include "Sources/game/PlayerProfile/Records/LiveOpsEventSnapshot.h"
#include "Sources/game/Services/IEventManagerLiveOps.h"
#include "Sources/game/Services/IPlayerProfileLiveOps.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using engine::Ref;

namespace Ortavia::Velodash::LiveOpsEvents {

LiveOpsEventsService::LiveOpsEventsService(
    Ref<IEventManagerLiveOps> eventManager,
    const Ref<RiruzuraVozav::Base::IAppLifecycleProvider>& appLifecycleProvider,
    Ref<LiveOpsEventsBankVelodash> liveOpsEventsBank, const Ref<IPlayerProfileLiveOps>& playerProfile,
    Ref<RiruzuraVozav::Base::ILogger> logger, Ref<ITimeProvider> timeProvider)
    : _eventManager(std::move(eventManager)),
      _liveOpsEventsBank(std::move(liveOpsEventsBank)),
      _logger(std::move(logger)),
      _timeProvider(std::move(timeProvider)) {
  using Self = LiveOpsEventsService;
  CreateEvents(playerProfile);
  listens_.To<&Self::OnAppFocusChanged>(appLifecycleProvider->OnAppFocus(), this);
  listens_.To<&Self::OnGameReadyTriggered>(_eventManager->EventGameIsReady(), this);
  listens_.To<&Self::OnPlayerProfileSetFromCloud>(_eventManager->EventPlayerProfileSetFromCloud(), this);
}

void LiveOpsEventsService::Dispose() {
  // The loop and the signals end first, so that no check runs on events already dropped.
  StopPeriodicCheck();
  listens_.Clear();
  listensInMenus_.Clear();
  DropEvents();
}

// ---- Its events ----

template <class F>
void LiveOpsEventsService::Guarded(const LiveOpsEventConfig& config, F action) {
  try {
    action();
  } catch (const std::exception& error) {
    const std::string id(config.Id());
    // The key is the id with the message: the same fault is logged once, another fault of the same
    // event once more.
    if (logged_.emplace(id, error.what()).second)  // not every second
      _logger->Exception(std::current_exception(), "LiveOpsEvent " + id);
  }
}

void LiveOpsEventsService::CreateEvents(const Ref<IPlayerProfileLiveOps>& playerProfile) {
  _playerProfile = playerProfile;
  if (!_liveOpsEventsBank) return;
  for (const Ref<LiveOpsEventConfig>& config : _liveOpsEventsBank->GetAllConfigs()) {
    Guarded(*config, [&] {
      // Has to come before Initialize: this gives the config its profile and makes its window, and
      // a throw leaves the event out.
      config->SetPlayerProfile(playerProfile);
      const Ref<LiveOpsEvent> event = config->CreateEvent();
      Ref<LiveOpsEventSnapshot> running;
      for (const auto& snapshot : playerProfile->LiveOpsEventsSnapshots()) {
        if (!running && snapshot && snapshot->EventId == config->Id()) running = snapshot;
      }
      event->Initialize(config, running, _timeProvider);
      _liveOpsEvents.push_back(event);
    });
  }
  using AnyEvent = CollectableAvailabilityProviderComposite;
  const AnyEvent::Providers events(_liveOpsEvents.begin(), _liveOpsEvents.end());
  // Set anew for each profile, and cleared when no event was made, so that dropped events admit
  // nothing more.
  The::SetCollectableAvailabilityProvider(IsEnabled() ? engine::New<AnyEvent>(events) : nullptr);
}

void LiveOpsEventsService::DropEvents() {
  // The list is emptied before the first DeInitialize, so that nothing called from there finds an
  // event half gone.
  for (const auto& event : std::exchange(_liveOpsEvents, {}))
    Guarded(*event->Config(), [&] { event->DeInitialize(); });
}

Ref<ILiveOpsEvent> LiveOpsEventsService::GetEventById(std::string_view id) const {
  for (const auto& event : _liveOpsEvents) {
    if (event->Id() == id && event->IsReady()) return event;
  }
  return nullptr;
}

// ---- When it looks at them ----

void LiveOpsEventsService::OnGameReadyTriggered() {
  using Self = LiveOpsEventsService;
  // A further ready signal would otherwise double these subscriptions.
  listensInMenus_.Clear();
  listensInMenus_.To<&Self::StartPeriodicCheck>(_eventManager->EventStartScreenShowing(), this);
  listensInMenus_.To<&Self::StopPeriodicCheck>(_eventManager->EventRaceStarted(), this);
  CheckEvents();
  StartPeriodicCheck();
}

void LiveOpsEventsService::OnAppFocusChanged(bool hasFocus) {
  if (hasFocus) CheckEvents();
}

void LiveOpsEventsService::OnPlayerProfileSetFromCloud(const Ref<IPlayerProfileLiveOps>& newProfile) {
  DropEvents();
  CreateEvents(newProfile);
  CheckEvents();
}

void LiveOpsEventsService::StartPeriodicCheck() { PeriodicCheckLoop(_periodicCheck.Renew()).Forget(); }

engine::Task<> LiveOpsEventsService::PeriodicCheckLoop(engine::CancelToken token) {
  while (true) {
    CheckEvents();
    // Cancelling this token is what ends the loop, which has no exit of its own.
    co_await engine::Delay(1, token);
  }
}

void LiveOpsEventsService::CheckEvents() {
  bool changed = false;
  const auto events = _liveOpsEvents;  // a listener may bring another profile
  for (const auto& event : events) Guarded(*event->Config(), [&] { Check(event, changed); });
  // One save for all changes of a round, and none in a quiet second.
  if (changed) _playerProfile->Save();
}

void LiveOpsEventsService::Check(const Ref<LiveOpsEvent>& event, bool& changed) {
  const bool isReady = event->IsReady(), isActive = event->IsEventActive();
  const auto setSnapshot = [&](const Ref<LiveOpsEventSnapshot>& snapshot) {
    auto& all = _playerProfile->LiveOpsEventsSnapshots();
    // Removes every entry with this id, so that at most one is left after the push; empty entries
    // stay.
    std::erase_if(all, [&](const auto& old) { return old && old->EventId == event->Id(); });
    if (snapshot) all.push_back(snapshot);
    // Set before listeners are called: Guarded catches what they throw, and CheckEvents still
    // saves.
    changed = true;
  };
  // The profile comes first: no listener that fails may leave it behind.
  if (event->IsEventTriggered()) {
    // Without a known time an inactive event hasn't necessarily ended, so it is only reported and
    // keeps its snapshot.
    if (!isReady || isActive) return _eventManager->EventLiveOpsEventUpdated().Invoke(event);
    setSnapshot(nullptr);
    // Guarded by itself, so that the completion is announced even when this fails.
    Guarded(*event->Config(), [&] { event->CompleteEvent(); });
    _eventManager->EventLiveOpsEventCompleted().Invoke(event, _timeProvider->DateTime());
  } else if (isReady && isActive && event->CanTriggerEvent()) {
    const Ref<LiveOpsEventSnapshot> snapshot = event->TriggerEvent();
    // An event may decline: nothing is stored or announced, and a later check can ask again.
    if (!snapshot) return;
    setSnapshot(snapshot);
    _eventManager->EventLiveOpsEventTriggered().Invoke(event);
  }
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
