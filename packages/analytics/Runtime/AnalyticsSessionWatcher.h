// The session that all events of some time belong to.
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Subscriptions.h"
#include "engine/tasks/Cancel.h"
#include "packages/base/Runtime/Extensions/BaseExtensions.h"
#include "packages/base/Runtime/Initialization/Initializer.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

struct SessionWatcherSettings {
  float AllowedGapMinutes = 30;  // a longer one ends the session
  float UpdateIntervalSeconds = 60;
  std::string DataStorageKey = "session-watcher-data";
};

/// It outlasts a restart and a short pause: the preferences hold when it was last alive.
class AnalyticsSessionWatcher final : public engine::Object,
                                      public Base::IInitializable,
                                      public Base::IDisposable {
 public:
  AnalyticsSessionWatcher(engine::Ref<Base::ILogger> logger,
                          const engine::Ref<Base::IAppLifecycleProvider>& lifecycleProvider,
                          SessionWatcherSettings settings = {});
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver>) override;
  void Dispose() override;

  engine::Event<const std::string&> OnSessionStart;            // the new one's id
  const std::string& SessionId() const { return sessionId_; }  // empty until it is initialised
  engine::DateTime SessionStartTime() const { return sessionStartTime_; }
  engine::TimeSpan SessionDuration() const;

 private:
  void ResolveSession();
  void StartNewSession();
  void WriteReport() const;
  engine::Task<> ReportFromTimeToTime();
  void OnPause(bool isPaused);
  void OnFocus(bool hasFocus);
  void HandleFocusLost();

  const engine::Ref<Base::ILogger> _logger;
  const SessionWatcherSettings settings_;
  bool _isInitialized = false;
  std::string sessionId_;
  engine::DateTime sessionStartTime_;  // local, as all times here
  engine::Subscriptions listens_;
  engine::CancelSource life_;
};

}  // namespace RiruzuraVozav::AnalyticService
