// Runs the events of days and weeks.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Cancel.h"

namespace RiruzuraVozav::Base {
class IAppLifecycleProvider;
class ILogger;
}  // namespace RiruzuraVozav::Base
namespace Ortavia::Velodash {
class IEventManagerLiveOps;
class IPlayerProfileLiveOps;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventsBankVelodash;

/// Only what an event admits lies on tracks, money included. It looks at all events once a second in the
/// menus, and in a race only when the player comes back to the game. What fails in one event or in a listener
/// is logged, and the others go on.
class LiveOpsEventsService final : public engine::Object {
 public:
  /// Without a bank there are no events.
  LiveOpsEventsService(engine::Ref<IEventManagerLiveOps> eventManager,
                       const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider>& appLifecycleProvider,
                       engine::Ref<LiveOpsEventsBankVelodash> liveOpsEventsBank,
                       const engine::Ref<IPlayerProfileLiveOps>& playerProfile,
                       engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                       engine::Ref<ITimeProvider> timeProvider);
  void Dispose();

  /// There are events, whether they run or not.
  bool IsEnabled() const { return !_liveOpsEvents.empty(); }
  /// In the order of the bank.
  const std::vector<engine::Ref<LiveOpsEvent>>& GetAllEvents() const { return _liveOpsEvents; }
  /// Unset when there is none with this id, and before the server has told its time.
  engine::Ref<ILiveOpsEvent> GetEventById(std::string_view id) const;

 private:
  void CreateEvents(const engine::Ref<IPlayerProfileLiveOps>& playerProfile);
  void DropEvents();
  void OnGameReadyTriggered();
  void OnAppFocusChanged(bool hasFocus);
  void OnPlayerProfileSetFromCloud(const engine::Ref<IPlayerProfileLiveOps>& newProfile);
  void StartPeriodicCheck();
  void StopPeriodicCheck() { _periodicCheck.Cancel(); }
  engine::Task<> PeriodicCheckLoop(engine::CancelToken token);
  void CheckEvents();
  void Check(const engine::Ref<LiveOpsEvent>& event, bool& changed);
  /// What fails in an event is logged once, and the others go on.
  template <class F>
  void Guarded(const LiveOpsEventConfig& config, F action);

  std::vector<engine::Ref<LiveOpsEvent>> _liveOpsEvents;
  const engine::Ref<IEventManagerLiveOps> _eventManager;
  const engine::Ref<LiveOpsEventsBankVelodash> _liveOpsEventsBank;
  engine::Ref<IPlayerProfileLiveOps> _playerProfile;
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<ITimeProvider> _timeProvider;
  engine::CancelSource _periodicCheck;
  std::set<std::pair<std::string, std::string>> logged_;  // by event
  engine::Subscriptions listens_, listensInMenus_;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents

namespace Ortavia::Velodash {
SERVICE(LiveOpsEvents::LiveOpsEventsService, LiveOpsEventsService);

/// Unset while it doesn't run.
template <class T = LiveOpsEvents::ILiveOpsEvent>
engine::Ref<T> ActiveLiveOpsEvent(std::string_view id) {
  const auto& events = The::LiveOpsEventsService();
  const auto event = events ? events->GetEventById(id) : nullptr;
  return event && event->IsEventActive() ? engine::As<T>(event) : nullptr;
}
}  // namespace Ortavia::Velodash
