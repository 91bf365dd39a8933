// Writes every event into the game's log.
#pragma once

#include "packages/analytics/Runtime/IAnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Analytics::Velodash {

// Keeps no state beyond the logger and a counter, and both are ready once the constructor ends, so
// the empty start-up and shutdown overrides have nothing to prepare or release.
class DecoratedLogAnalyticsProvider final : public engine::Object,
                                            public RiruzuraVozav::AnalyticService::IAnalyticsProvider {
 public:
  using IEvent = RiruzuraVozav::AnalyticService::IEvent;
  using ILogger = RiruzuraVozav::Base::ILogger;
  static constexpr const char* ProviderId = "DecoratedLog";
  explicit DecoratedLogAnalyticsProvider(engine::Ref<ILogger> logger) : _logger(std::move(logger)) {}

  std::string Id() const override { return ProviderId; }
  engine::Task<> Initialize(engine::Ref<RiruzuraVozav::Base::IProgressReceiver>) override { co_return; }
  void Construct(const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider>&,
                 const engine::Ref<RiruzuraVozav::AnalyticService::AnalyticsSessionWatcher>&) override {}
  void Dispose() override {}
  void SendEvent(const engine::Ref<IEvent>& event) override;

 private:
  const engine::Ref<ILogger> _logger;
  // Raised before it is printed, so the first entry is #1 and the second #2. It belongs to this
  // object and isn't saved, so a new provider counts from 1 again.
  int _eventsCount = 0;
};

}  // namespace Ortavia::Analytics::Velodash
