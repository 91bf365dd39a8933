// Sets of configs that the server offers.
#pragma once

#include "Sources/game/RemoteConfigs/ConfigsRegistry.h"
#include "Sources/game/RemoteConfigs/ConfigsWithServerSynchronization.h"
#include "Sources/game/Services/Service.h"

namespace Ortavia::Velodash {

class IRemoteConfigsService {
 public:
  /// Chooses the set for this run: after so many seconds, of which so many without a network, from what there
  /// is. Unset: the built-in configs.
  virtual engine::Task<engine::Ref<IConfigs>> InitializeWithTimeoutAsync(float timeoutSec,
                                                                         float noInetTimeoutSec) = 0;
  /// Brings the sets on this device in step with the manifest; unset when the server has none. What comes
  /// after the choice is for the next start.
  virtual engine::Task<> StartSynchronizeConfigsAsync(engine::Ref<RemoteConfigManifest> manifest) = 0;
  /// A set with which a run never gets so far is used no more.
  virtual void OnLevelReached() = 0;
  virtual ESyncConfigsStatus GetConfigsSyncStatus(const engine::Ref<IConfigs>& configs) const = 0;

 protected:
  ~IRemoteConfigsService() = default;
};

class RemoteConfigsService final : public engine::Object, public IRemoteConfigsService {
 public:
  /// Reads the sets on this device. The configs are still the built-in ones.
  RemoteConfigsService(bool isEnabled, engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                       engine::Ref<IReducedProjectConfigsService> projectConfigs, std::string clientVersion);

  engine::Task<engine::Ref<IConfigs>> InitializeWithTimeoutAsync(float timeoutSec,
                                                                 float noInetTimeoutSec) override;
  engine::Task<> StartSynchronizeConfigsAsync(engine::Ref<RemoteConfigManifest> manifest) override;
  void OnLevelReached() override { _configsRegistry->OnLevelReached(); }
  ESyncConfigsStatus GetConfigsSyncStatus(const engine::Ref<IConfigs>& configs) const override;

 private:
  void ReadAndProcessLocalStorage();
  engine::Task<> Synchronize(engine::Ref<RemoteConfigManifest> manifest);

  const bool _isEnabled;
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<IReducedProjectConfigsService> _reducedProjectConfigsService;
  const std::string _clientVersion;
  const engine::Ref<ConfigsRegistry> _configsRegistry;
  engine::Ref<ConfigFilesCrc32Parameters> builtin_;
  engine::Ref<FilesCacheService> _cacheService;
};

SERVICE(IRemoteConfigsService, RemoteConfigsService);

}  // namespace Ortavia::Velodash
