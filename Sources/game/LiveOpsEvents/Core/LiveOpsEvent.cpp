/*
 * Carries an event from its trigger to its completion. The config says when the window is open;
 * TriggerEvent freezes the window's end in a snapshot, and from then on that end limits the event.
 * Initialize must come first, as nearly everything else reads the config or the clock. The popup
 * variant also registers itself as a view and has to be taken out again.
 */
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"
#include "Sources/game/PlayerProfile/Records/LiveOpsEventSnapshot.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::DateTime;
using engine::Ref;

namespace Ortavia::Velodash::LiveOpsEvents {

std::string_view LiveOpsEvent::Id() const { return _config->Id(); }

void LiveOpsEvent::Initialize(Ref<LiveOpsEventConfig> config, Ref<LiveOpsEventSnapshot> snapshot,
                              Ref<ITimeProvider> timeProvider) {
  _config = std::move(config);
  // A snapshot without a start time counts as none, so the event is still to be triggered.
  if (snapshot && snapshot->StartTime() != DateTime::min) _liveOpsEventSnapshot = std::move(snapshot);
  _timeProvider = std::move(timeProvider);
  // Last, so that overrides can already use the config and the snapshot.
  InnerInitialize();
}

bool LiveOpsEvent::IsReady() const { return _timeProvider->IsTimeReceived() && _config->IsReady(); }

bool LiveOpsEvent::IsEventActive() const {
  // Both limits hold: a window that closes early ends the event, but one that is prolonged doesn't
  // extend it past the snapshot's end.
  return _config->IsEventActive() && (!_liveOpsEventSnapshot || Now() < _liveOpsEventSnapshot->EndTime());
}

DateTime LiveOpsEvent::GetEndTime() const {
  return _liveOpsEventSnapshot ? _liveOpsEventSnapshot->EndTime() : _config->GetEndTime();
}

engine::TimeSpan LiveOpsEvent::GetTimeLeft() const {
  if (!_liveOpsEventSnapshot) return {};
  // Never negative, even if completion comes late.
  return std::max(_liveOpsEventSnapshot->EndTime() - Now(), engine::TimeSpan());
}

bool LiveOpsEvent::IsCollectableAvailable(ECollectableKind kind, int countOnLevel) const {
  return _config->IsCollectableAvailable(kind, countOnLevel) && IsEventActive();
}

Ref<LiveOpsEventSnapshot> LiveOpsEvent::TriggerEvent() {
  // Runs on each call, even if the event has already begun or can't begin any more.
  InnerTrigger();
  if (_liveOpsEventSnapshot) return _liveOpsEventSnapshot;
  const DateTime now = Now(), end = _config->GetEndTime();
  // With an end of 23:45 nothing begins at 23:45:30, though the daily window still counts as open.
  // A closed daily window gives DateTime::max and passes this test.
  if (now > end) return nullptr;
  _liveOpsEventSnapshot = engine::New<LiveOpsEventSnapshot>();
  _liveOpsEventSnapshot->Id = _liveOpsEventSnapshot->EventId = Id();
  _liveOpsEventSnapshot->SetStartTime(now);
  _liveOpsEventSnapshot->SetEndTime(end);
  return _liveOpsEventSnapshot;
}

void LiveOpsEvent::CompleteEvent() {
  // Dropped first, so IsEventTriggered is already false in InnerComplete.
  _liveOpsEventSnapshot = nullptr;
  InnerComplete();
}

// ---- With a popup ----

void LiveOpsEventWithPopup::InitVisuials() { The::ViewTriggerService()->RegisterView(GetViewType(), this); }

void LiveOpsEventWithPopup::CompleteEvent() {
  LiveOpsEvent::CompleteEvent();
  The::ViewTriggerService()->Reset(GetViewType());
  The::ViewTriggerService()->UnregisterView(GetViewType());
}

// Unlike CompleteEvent it neither resets the view nor drops the snapshot.
void LiveOpsEventWithPopup::DeInitialize() { The::ViewTriggerService()->UnregisterView(GetViewType()); }

engine::Task<bool> LiveOpsEventWithPopup::ExecuteView() {
  auto parameters = engine::New<LiveOpsEventPopupParameters>(this);
  The::UIController()->Popups().ShowPopup(GetViewType(), EPopupShowingContexts::All, parameters,
                                          EPopupEnqueueBehaviourType::EnqueueNew);
  // Suspends until the popup reports through Gone, and passes its answer on.
  co_return co_await parameters->Gone;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
