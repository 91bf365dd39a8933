// Asks the device how it reaches the network, again and again.
#pragma once

#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"
#include "packages/bundles/Runtime/INetworkReachabilityProvider.h"
#include "packages/bundles/Runtime/Implementation/BundlesLog.h"

namespace RiruzuraVozav::Bundles {

/// Every two seconds of game time, from Start() on.
class PollingNetworkReachabilityProvider final : public engine::Object, public INetworkReachabilityProvider {
 public:
  explicit PollingNetworkReachabilityProvider(engine::Ref<Base::ILogger> logger);
  /// What the device says now.
  static NetworkReachabilityState DeviceReachability();

  NetworkReachabilityState CurrentReachability() const override { return currentReachability_; }
  engine::Event<NetworkReachabilityState>& ReachabilityChanged() override { return reachabilityChanged_; }
  void Start() override;
  void Stop();
  void Dispose() override;

 private:
  engine::Task<> Poll(engine::CancelToken token);
  void Look();

  const BundlesLog _log;
  NetworkReachabilityState currentReachability_ = DeviceReachability();
  engine::Event<NetworkReachabilityState> reachabilityChanged_;
  engine::CancelSource _cts;
  bool isRunning_ = false, _disposed = false;
};

}  // namespace RiruzuraVozav::Bundles
