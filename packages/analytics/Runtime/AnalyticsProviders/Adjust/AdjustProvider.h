// Hands events on to the attribution service.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/sdk/Attribution.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

class AdjustProvider final : public engine::Object, public IAnalyticsProvider {
 public:
  static constexpr const char* ProviderId = "Adjust";
  /// An event's custom attribute: the name that the service has given it.
  static constexpr const char* AdjustTokenAttributeKey = "adjust-token";
  static constexpr const char* SessionIdAttributeKey = "sid";

  /// Without a logger it is silent.
  explicit AdjustProvider(engine::sdk::AttributionConfig adjustConfig,
                          engine::Ref<Base::ILogger> logger = nullptr);

  std::string Id() const override { return ProviderId; }
  /// The device's attribution id; empty until the service has told it.
  const std::string& CachedAdid() const { return _cachedAdid; }
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver>) override { co_return; }
  /// Starts the service.
  void Construct(const engine::Ref<Base::IAppLifecycleProvider>& appLifecycleProvider,
                 const engine::Ref<AnalyticsSessionWatcher>& analyticsSessionWatcher) override;
  /// AnalyticsServiceException for one without a token.
  void SendEvent(const engine::Ref<IEvent>& event) override;
  void Dispose() override { listens_.Clear(); }

  static engine::sdk::TextPairs CallbackParameters(IEvent& event);

 private:
  void SetSession(const std::string& sessionId);
  void OnSessionSuccess(const std::string& adid);
  void OnSessionFailure(const std::string& message, bool willRetry);
  void OnEventSuccess(const std::string& token);
  void OnEventFailure(const std::string& token);
  void Print(const std::string& text) const;

  const engine::sdk::AttributionConfig _adjustConfig;
  const engine::Ref<Base::ILogger> _logger;
  std::string _cachedAdid;
  engine::Subscriptions listens_;
};

}  // namespace RiruzuraVozav::AnalyticService
