// Brings events to the makers' own collector, however long that takes.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/tasks/Semaphore.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/EventsCache.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/Implementation/TarnwickAnalyticsClient.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace RiruzuraVozav::AnalyticService {

class ITarnwickProviderSettings {
 public:
  virtual engine::Ref<ITarnwickAnalyticsClientSettings> DefaultAnalyticsClientSettings() const = 0;

 protected:
  ~ITarnwickProviderSettings() = default;
};

/// Every 6 seconds of the game's time the oldest 40 go out. Until the collector has taken them they are kept
/// in a file, which is never older than 5 seconds.
class TarnwickProvider final : public engine::Object, public IAnalyticsProvider {
 public:
  static constexpr const char* ProviderId = "Tarnwick";
  static constexpr double BatchSendIntervalSeconds = 6;
  static constexpr double SaveIntervalSeconds = 5;
  static constexpr size_t DefaultBatchSize = 40;
  static constexpr size_t DefaultCacheSize = 10'000;

  /// Without a client it makes one of its own. It ends either with itself.
  TarnwickProvider(engine::Ref<Base::ILogger> logger, engine::Ref<ITarnwickProviderSettings> settings,
                   std::string adjustToken, std::string appId,
                   engine::Ref<ITarnwickAnalyticsClient> client = nullptr);

  std::string Id() const override { return ProviderId; }
  size_t CacheEventsCount() const { return _eventsCache->EventsCount(); }
  /// Nobody will hear of what hasn't gone out yet.
  void ClearCache() { _eventsCache->Clear(); }

  void Construct(const engine::Ref<Base::IAppLifecycleProvider>& appLifecycleProvider,
                 const engine::Ref<AnalyticsSessionWatcher>& analyticsSessionWatcher) override;
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver>) override;
  void SendEvent(const engine::Ref<IEvent>& event) override;
  /// Then another one may use the file.
  void Dispose() override;

 private:
  engine::Task<> SaveFromTimeToTime();
  engine::Task<> SendFromTimeToTime();
  engine::Task<> SendAll();
  engine::Task<bool> SendBatch();
  void OnPause(bool isPaused);
  void OnFocus(bool hasFocus);
  void OnQuit();

  const engine::Ref<Base::ILogger> _logger;
  const engine::Ref<ITarnwickProviderSettings> _settings;
  const std::string _adjustToken, _appId;
  engine::Ref<ITarnwickAnalyticsClient> _client;
  const engine::Ref<EventsCache> _eventsCache;
  const engine::Ref<EventsCache> refusedEvents_;  // for those who look into what was wrong with them
  bool _isInitialized = false, _isAppPaused = false, sendsAll_ = false;
  engine::Semaphore sending_;  // one batch at a time: none goes out twice
  engine::Subscriptions listens_;
  engine::CancelSource life_;
};

}  // namespace RiruzuraVozav::AnalyticService
