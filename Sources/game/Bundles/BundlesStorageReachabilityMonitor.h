// Whether bundles can be fetched just now.
#pragma once

#include <string>

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Callback.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

/// Asks for a small file again and again. Unreachable until the first answer.
class BundlesStorageReachabilityMonitor final : public engine::Object, public IRegisterableUpdatable {
 public:
  explicit BundlesStorageReachabilityMonitor(std::string bundlesStorageURL);

  engine::Event<bool> BundleStorageReachabilityHasChanged;
  bool IsBundlesStorageReachable() const { return isBundlesStorageReachable; }

  /// Asks at once, and from then on.
  void Enable();
  void Disable();
  void ChangeBundlesStorageURL(std::string address) { bundlesStorageURL = std::move(address); }
  /// An answer that is still awaited does as well.
  void CheckForBundlesServerReachability();

  void UpdateObject(float deltaTime) override;
  bool CanBeRemovedFromUpdate() override { return false; }
  bool IsRegistered() const override { return isRegistered; }
  void SetIsRegistered(bool registered) override { isRegistered = registered; }

 private:
  engine::Task<> Probe();
  void SetBundleStorageReachability(bool reachable);

  std::string bundlesStorageURL;
  bool isRequestToBundlesStorageBeingActive = false, isBundlesStorageReachable = false, isRegistered = false;
  double lastRequestSendTime = 0;  // seconds since the start, in real time
};

}  // namespace Ortavia::Velodash
