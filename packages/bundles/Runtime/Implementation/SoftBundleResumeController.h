// Goes on with the downloads of the background once the network suits them again.
#pragma once

#include "packages/bundles/Runtime/IBundlesService.h"
#include "packages/bundles/Runtime/Implementation/NetworkReachability.h"
#include "packages/bundles/Runtime/LoaderConfiguration.h"

namespace RiruzuraVozav::Bundles {

class SoftBundleResumeController final : public engine::Object {
 public:
  /// ArgumentError without a service or a provider. `logger` may be unset.
  SoftBundleResumeController(const engine::Ref<IBundlesService>& service,
                             engine::Ref<INetworkReachabilityProvider> networkProvider,
                             const LoaderConfiguration& configuration, engine::Ref<Base::ILogger> logger);
  void Dispose();

 private:
  bool IsSuitable(NetworkReachabilityState state) const;
  void OnReachabilityChanged(NetworkReachabilityState state);
  engine::Task<> ResumeAfterDebounce(engine::CancelToken token);
  void Resume();
  void Print(const std::string& line) const;

  const engine::Weak<IBundlesService> _service;  // which owns this
  const engine::Ref<INetworkReachabilityProvider> _networkProvider;
  const LoaderConfiguration _configuration;
  const engine::Ref<Base::ILogger> _logger;
  engine::CancelSource _debounceCts;
  engine::Subscription reachabilityChanged_;
  NetworkReachabilityState _lastReachability = NetworkReachabilityState::NotReachable;
};

}  // namespace RiruzuraVozav::Bundles
