// An event of a day or a week.
#pragma once

#include "Sources/Common/Time/ITimeProvider.h"
#include "Sources/game/LiveOpsEvents/Core/ILiveOpsEvent.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

namespace Ortavia::Velodash {
struct LiveOpsEventSnapshot;
}

namespace Ortavia::Velodash::LiveOpsEvents {

/// The service triggers it in its window, and completes it when that closes. In between its snapshot lies in
/// the profile, so it goes on after a restart, up to the end that was set when it began.
class LiveOpsEvent : public engine::Object, public ILiveOpsEvent {
 public:
  std::string_view Id() const override;
  const engine::Ref<LiveOpsEventConfig>& Config() const override { return _config; }
  bool IsReady() const override;
  bool IsEventActive() const override;
  bool IsEventTriggered() const override { return bool(_liveOpsEventSnapshot); }
  engine::DateTime GetEndTime() const override;
  engine::TimeSpan GetTimeLeft() const override;
  void InitVisuials() override {}
  bool IsCollectableAvailable(ECollectableKind kind, int countOnLevel) const override;

  // ---- Called by the service ----
  /// `snapshot`: of an event that runs already.
  void Initialize(engine::Ref<LiveOpsEventConfig> config, engine::Ref<LiveOpsEventSnapshot> snapshot,
                  engine::Ref<ITimeProvider> timeProvider);
  /// Unset when its window has closed in the meantime.
  engine::Ref<LiveOpsEventSnapshot> TriggerEvent();
  /// A false one waits for the next check.
  virtual bool CanTriggerEvent() const { return true; }
  /// Who overrides it calls this one first.
  virtual void CompleteEvent();
  /// Another profile has come, with events of its own. Undoes what InnerInitialize did.
  virtual void DeInitialize() {}

 protected:
  virtual void InnerInitialize() {}
  virtual void InnerTrigger() {}
  virtual void InnerComplete() {}

 private:
  engine::DateTime Now() const { return _timeProvider->DateTime(); }

  engine::Ref<LiveOpsEventSnapshot> _liveOpsEventSnapshot;
  engine::Ref<ITimeProvider> _timeProvider;
  engine::Ref<LiveOpsEventConfig> _config;
};

/// One that tells of itself in a popup, which comes by itself while it runs.
class LiveOpsEventWithPopup : public LiveOpsEvent, public IViewExecutor {
 public:
  void InitVisuials() override;
  void CompleteEvent() override;
  void DeInitialize() override;
  engine::Task<bool> ExecuteView() override;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
