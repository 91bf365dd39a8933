// Asks the device how it reaches the network, again and again.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/bundles/Runtime/INetworkReachabilityProvider.h"

namespace RiruzuraVozav::Bundles {

class PollingNetworkReachabilityProvider final : public engine::Object, public INetworkReachabilityProvider {
 public:
  explicit PollingNetworkReachabilityProvider(engine::Ref<Base::ILogger>) {}
  NetworkReachabilityState CurrentReachability() const override {
    return NetworkReachabilityState::ReachableViaLocalAreaNetwork;
  }
  engine::Event<NetworkReachabilityState>& ReachabilityChanged() override { return _reachabilityChanged; }
  void Start() override { NOT_BUILT; }
  void Dispose() override {}

 private:
  engine::Event<NetworkReachabilityState> _reachabilityChanged;
};

}  // namespace RiruzuraVozav::Bundles
