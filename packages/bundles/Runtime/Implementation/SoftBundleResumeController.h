// Goes on with what is loaded in the background when the network is back.
#pragma once

#include "packages/bundles/Runtime/IBundlesService.h"
#include "packages/bundles/Runtime/IBundlesTelemetry.h"
#include "packages/bundles/Runtime/INetworkReachabilityProvider.h"
#include "packages/bundles/Runtime/Implementation/BundlesLog.h"
#include "packages/bundles/Runtime/LoaderConfiguration.h"

namespace RiruzuraVozav::Bundles {

/// The service owns it, so it only looks back.
class SoftBundleResumeController final : public engine::Object {
 public:
  /// ArgumentError without a service or a provider. Logger and telemetry may be unset.
  SoftBundleResumeController(engine::Weak<IBundlesService> service,
                             engine::Ref<INetworkReachabilityProvider> networkProvider,
                             LoaderConfiguration configuration, engine::Ref<Base::ILogger> logger,
                             engine::Ref<IBundlesTelemetry> telemetry);
  void Dispose();

 private:
  bool IsSuitable(NetworkReachabilityState state) const;
  void OnReachabilityChanged(NetworkReachabilityState state);
  engine::Task<> ResumeAfterDebounce(engine::CancelToken token);
  void Resume();

  const engine::Weak<IBundlesService> _service;
  const engine::Ref<INetworkReachabilityProvider> _networkProvider;
  const LoaderConfiguration _configuration;
  const BundlesLog _log;
  const engine::Ref<IBundlesTelemetry> _telemetry;
  engine::CancelSource _debounceCts;
  engine::Subscription reachabilityChanged_;
  NetworkReachabilityState _lastReachability = NetworkReachabilityState::NotReachable;
};

}  // namespace RiruzuraVozav::Bundles
