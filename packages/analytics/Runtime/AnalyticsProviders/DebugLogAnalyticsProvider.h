// Writes events into the log.
#pragma once

#include "packages/analytics/Runtime/IAnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

// A provider that needs no service: SendEvent writes the event's text to the logger and at once
// reports it as delivered. Initialize, Construct and Dispose have nothing to do, so no order of
// calls matters.
class DebugLogAnalyticsProvider final : public engine::Object, public IAnalyticsProvider {
 public:
  static constexpr const char* ProviderId = "DebugLog";
  explicit DebugLogAnalyticsProvider(engine::Ref<Base::ILogger> logger) : _logger(std::move(logger)) {}

  std::string Id() const override { return ProviderId; }
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver>) override { co_return; }
  void Construct(const engine::Ref<Base::IAppLifecycleProvider>&,
                 const engine::Ref<AnalyticsSessionWatcher>&) override {}
  void Dispose() override {}
  void SendEvent(const engine::Ref<IEvent>& event) override {
    // The logger is used without a test for null, so the constructor must be given one.
    _logger->Message(event->ToText());
    // Reported after logging, so an event whose text can't be made isn't counted as delivered.
    OnEventsSuccess(*this, {event});
  }

 private:
  const engine::Ref<Base::ILogger> _logger;
};

}  // namespace RiruzuraVozav::AnalyticService
