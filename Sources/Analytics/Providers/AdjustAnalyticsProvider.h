// The attribution service: it gets some events, and knows who this device is.
#pragma once

#include "engine/core/Subscriptions.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProvider.h"

namespace Ortavia::Analytics::Velodash {

/// A provider that can say who this is. Each answer is empty where nobody knows.
class IExtendedAnalyticsProvider {
 public:
  virtual engine::Task<std::string> GetStoreIdAsync() = 0;   // for advertisers
  virtual engine::Task<std::string> GetDeviceIdAsync() = 0;  // the player's account
  virtual engine::Task<std::string> GetAdjustIdAsync() = 0;  // the attribution id
  /// Where the player came from.
  virtual engine::Task<engine::Map<std::string, std::string>> GetAttributionAsync() = 0;

 protected:
  ~IExtendedAnalyticsProvider() = default;
};

/// While there is no network, the service is told so.
class AdjustAnalyticsProvider final : public engine::Object,
                                      public RiruzuraVozav::AnalyticService::IAnalyticsProvider,
                                      public IExtendedAnalyticsProvider {
 public:
  using IEvent = RiruzuraVozav::AnalyticService::IEvent;
  static constexpr const char* ProviderId = "AdjustVD";

  /// Without an update sender it doesn't follow the network.
  AdjustAnalyticsProvider(engine::Ref<RiruzuraVozav::Base::ILogger> logger, const std::string& appToken,
                          const engine::Ref<RiruzuraVozav::Base::IUpdateSender>& updateSender);

  std::string Id() const override { return ProviderId; }
  engine::Task<> Initialize(engine::Ref<RiruzuraVozav::Base::IProgressReceiver>) override { co_return; }
  void Construct(const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider>& appLifecycleProvider,
                 const engine::Ref<RiruzuraVozav::AnalyticService::AnalyticsSessionWatcher>&
                     analyticsSessionWatcher) override {
    _adjustProvider->Construct(appLifecycleProvider, analyticsSessionWatcher);
  }
  void SendEvent(const engine::Ref<IEvent>& event) override;
  void Dispose() override;

  engine::Task<std::string> GetStoreIdAsync() override;
  engine::Task<std::string> GetDeviceIdAsync() override;
  engine::Task<std::string> GetAdjustIdAsync() override;
  engine::Task<engine::Map<std::string, std::string>> GetAttributionAsync() override;

 private:
  void FollowNetwork(float);

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<RiruzuraVozav::AnalyticService::AdjustProvider> _adjustProvider;
  std::optional<bool> _offlineStatus;
  std::string _storeId, _adjustId, _deviceId;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Analytics::Velodash
