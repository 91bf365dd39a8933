// Sets of configs that the server offers.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class IReducedProjectConfigsService;
class RemoteConfigManifest;

/// The texts of configs and banks that one run of the game uses.
class IConfigs;

class IRemoteConfigsService {
 public:
  /// Brings the sets on this device in step with the manifest.
  virtual engine::Task<> StartSynchronizeConfigsAsync(engine::Ref<RemoteConfigManifest> manifest) = 0;
  /// Chooses the set for this run: after so many seconds, of which so many without a network, from what there
  /// is. Unset: the built-in configs.
  virtual engine::Task<engine::Ref<IConfigs>> InitializeWithTimeoutAsync(float timeoutSec,
                                                                         float noInetTimeoutSec) = 0;

 protected:
  ~IRemoteConfigsService() = default;
};

class RemoteConfigsService final : public engine::Object, public IRemoteConfigsService {
 public:
  RemoteConfigsService(bool, const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                       const engine::Ref<IReducedProjectConfigsService>&, const std::string&) {
    NOT_BUILT;
  }
  engine::Task<> StartSynchronizeConfigsAsync(engine::Ref<RemoteConfigManifest>) override { co_return; }
  engine::Task<engine::Ref<IConfigs>> InitializeWithTimeoutAsync(float, float) override { co_return nullptr; }
};

SERVICE(IRemoteConfigsService, RemoteConfigsService);

}  // namespace Ortavia::Velodash
