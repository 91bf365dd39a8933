// How the device reaches the network, and when that changes.
#pragma once

#include "engine/core/Callback.h"

namespace RiruzuraVozav::Bundles {

enum class NetworkReachabilityState : int {
  NotReachable = 0,
  ReachableViaCarrierDataNetwork = 1,
  ReachableViaLocalAreaNetwork = 2,
};

class INetworkReachabilityProvider {
 public:
  virtual NetworkReachabilityState CurrentReachability() const = 0;
  virtual engine::Event<NetworkReachabilityState>& ReachabilityChanged() = 0;
  /// Nothing changes before.
  virtual void Start() = 0;
  virtual void Dispose() = 0;

 protected:
  ~INetworkReachabilityProvider() = default;
};

}  // namespace RiruzuraVozav::Bundles
