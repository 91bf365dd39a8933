// Tells when the device's network changes.
#pragma once

#include "engine/core/Callback.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace RiruzuraVozav::Bundles {

// The values match no order of quality that the code relies on; states are compared for equality
// alone.
enum class NetworkReachabilityState : int {
  NotReachable = 0,
  ReachableViaCarrierDataNetwork = 1,
  ReachableViaLocalAreaNetwork = 2,  // Wi-Fi or cable
};
/// The device's, now.
NetworkReachabilityState DeviceNetworkReachability();

// The service calls Start once its resume controller has been made with the provider, so listeners
// added by then miss no change.
class INetworkReachabilityProvider {
 public:
  virtual NetworkReachabilityState CurrentReachability() const = 0;
  virtual engine::Event<NetworkReachabilityState>& ReachabilityChanged() = 0;
  virtual void Start() = 0;
  /// For good.
  virtual void Dispose() = 0;

 protected:
  ~INetworkReachabilityProvider() = default;
};

/// Asks the device every two seconds of game time.
class PollingNetworkReachabilityProvider final : public engine::Object, public INetworkReachabilityProvider {
 public:
  /// `logger` may be unset.
  explicit PollingNetworkReachabilityProvider(engine::Ref<Base::ILogger> logger);

  // The state at the last poll, or at construction before the first one. It can lag behind
  // DeviceNetworkReachability and stands still while polling is stopped.
  NetworkReachabilityState CurrentReachability() const override { return currentReachability_; }
  engine::Event<NetworkReachabilityState>& ReachabilityChanged() override { return reachabilityChanged_; }
  void Start() override;
  void Stop();
  void Dispose() override;

 private:
  engine::Task<> Poll(engine::CancelToken token);
  // Compares two moments and not what lay between: a network lost and regained between two polls
  // raises no event.
  void Look();

  const engine::Ref<Base::ILogger> _logger;
  NetworkReachabilityState currentReachability_;
  engine::Event<NetworkReachabilityState> reachabilityChanged_;
  engine::CancelSource _cts;
  // Start refuses when either is set. Stop clears the first, but nothing clears the second.
  bool isRunning_ = false, _disposed = false;
};

}  // namespace RiruzuraVozav::Bundles
