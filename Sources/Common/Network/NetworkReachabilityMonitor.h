// Tells when the network comes and goes.
#pragma once

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/core/Callback.h"
#include "engine/host/Device.h"

namespace Ortavia {

/// Looks once in every pass of its layer, and only at what the system says.
class NetworkReachabilityMonitor final : public engine::Object, public IRegisterableUpdatable {
 public:
  explicit NetworkReachabilityMonitor(EUpdateLayer updateLayer) : updateLayer(updateLayer) {
    IRegisterableExtensions::AddToUpdate(engine::Ref<IRegisterableUpdatable>(this), updateLayer);
  }
  void Disable() {
    IRegisterableExtensions::RemoveFromUpdate(engine::Ref<IRegisterableUpdatable>(this), updateLayer);
  }

  engine::Event<engine::Reachability> NetworkReachibilityStateChanged;

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float) override {
    engine::Reachability now = engine::Device::Profile().network;
    if (std::exchange(lastNetworkReachabilityState, now) != now) NetworkReachibilityStateChanged(now);
  }
  bool IsRegistered() const override { return isRegistered_; }
  void SetIsRegistered(bool registered) override { isRegistered_ = registered; }

 private:
  const EUpdateLayer updateLayer;
  engine::Reachability lastNetworkReachabilityState = engine::Device::Profile().network;
  bool isRegistered_ = false;
};

}  // namespace Ortavia
