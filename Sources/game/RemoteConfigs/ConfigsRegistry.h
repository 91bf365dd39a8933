// Chooses the set of remote configs that this run of the game uses.
#pragma once

#include "Sources/game/RemoteConfigs/IConfigs.h"
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"

namespace Ortavia::Velodash {

/// Owns the sets on this device. The next start begins with what it chose last.
class ConfigsRegistry final : public engine::Object {
 public:
  ConfigsRegistry(engine::Ref<RiruzuraVozav::Base::ILogger> logger, std::string applicationVersion);

  /// Those that the cache has, before the choice. A set with fatal problems is an ArgumentError.
  void TryAddConfigs(engine::Ref<IConfigs> configs);
  void OnReceivedServerManifestVersion(std::string version) { _serverManifestVersion = std::move(version); }
  bool HasServerConfigVersion() const { return _serverManifestVersion.has_value(); }
  /// The game never got to a level with it.
  bool HasFailed(const std::string& version) const;
  /// What this run uses has done no harm.
  void OnLevelReached();
  bool IsActualServerVersion(const engine::Ref<IConfigs>& configs) const;
  bool HasActualWithServerSyncedConfigs() const;

  bool HasChosenSessionConfigs() const { return hasChosenSessionConfigs_; }
  /// Once: the server's version if it is whole, else the one used last, else any. Unset: the built-in
  /// configs.
  engine::Ref<IConfigs> ChooseSessionConfigs();

  /// The set of the server's version that lacks files, if there is one. It leaves the registry.
  engine::Ref<IConfigs> TryReleaseUnSynchronizedActualToServerVersion();
  /// Uses it now, or at the next start when the choice was made before. All others are deleted.
  void OnActualServerConfigsSynchronizeCompleted(const engine::Ref<IConfigs>& serverConfigs);
  /// The server has nothing new, or nothing that can be used.
  void OnActualServerConfigsSynchronizeCanceled();

 private:
  using Sets = std::vector<engine::Ref<IConfigs>>;
  engine::Ref<IConfigs> FirstOfVersion(const Sets& sets, const std::string& version) const;
  void RememberAsLastUsed(const IConfigs& configs);
  void DisposeRedundantConfigs();

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const std::string _applicationVersion;
  Sets _syncedConfigs, _unsyncedConfigs;
  RiruzuraVozav::Base::StructPlayerPrefsStorage<ConfigVersionInfo> _configVersionStorage, _onTrialStorage;
  const std::optional<ConfigVersionInfo> failed_;
  std::optional<std::string> _serverManifestVersion;
  engine::Ref<IConfigs> _sessionConfigs, _backgroundActualConfigs;
  bool hasChosenSessionConfigs_ = false;
};

}  // namespace Ortavia::Velodash
