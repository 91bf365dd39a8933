/*
 * Decides which set of configs this session uses and which one waits for the next. Added sets are
 * sorted into synchronized and unsynchronized ones, and the session's set is chosen once from the
 * synchronized. When the synchronization with the server completes or is cancelled, the sets that
 * are neither in use nor waiting are deleted with their data. Two stored versions outlive the
 * session: the one last used, and the one on trial until a level is reached.
 */
#include "Sources/game/RemoteConfigs/ConfigsRegistry.h"

#include <algorithm>

using engine::Ref;
using RiruzuraVozav::Base::EJsonType;

namespace Ortavia::Velodash {

// failed_ keeps what was on trial at the start: a version that an earlier session chose without
// getting as far as OnLevelReached. Later writes to the storage don't change it.
ConfigsRegistry::ConfigsRegistry(Ref<RiruzuraVozav::Base::ILogger> logger, std::string applicationVersion)
    : _logger(std::move(logger)),
      _applicationVersion(std::move(applicationVersion)),
      _configVersionStorage(_logger, "LastUsedConfigsVersion_v2", {}, EJsonType::FieldByField),
      _onTrialStorage(_logger, "ConfigsVersionOnTrial", {}, EJsonType::FieldByField),
      failed_(_onTrialStorage.Get()) {}

// The application's version has to match too, so a set that failed under one version of the game
// isn't held to have failed under the next.
bool ConfigsRegistry::HasFailed(const std::string& version) const {
  return failed_ == ConfigVersionInfo{_applicationVersion, version};
}
void ConfigsRegistry::OnLevelReached() {
  if (_sessionConfigs && !_sessionConfigs->Configs().empty()) _onTrialStorage.Set({}, true);
}

void ConfigsRegistry::TryAddConfigs(Ref<IConfigs> configs) {
  if (ConfigsExtensions::HasFatalProblems(*configs))
    throw engine::ArgumentError("trying add incorrect configs " + configs->Manifest().ToString());
  Sets& sets = ConfigsExtensions::IsSynchronizedAndCorrect(*configs) ? _syncedConfigs : _unsyncedConfigs;
  sets.push_back(std::move(configs));
}

bool ConfigsRegistry::IsActualServerVersion(const Ref<IConfigs>& configs) const {
  return configs && _serverManifestVersion == configs->Manifest().ConfigVersion();
}
// The chosen sets are taken out of _syncedConfigs, so they have to be asked separately.
bool ConfigsRegistry::HasActualWithServerSyncedConfigs() const {
  return IsActualServerVersion(_sessionConfigs) || IsActualServerVersion(_backgroundActualConfigs) ||
         std::ranges::any_of(_syncedConfigs, [&](const auto& set) { return IsActualServerVersion(set); });
}

Ref<IConfigs> ConfigsRegistry::FirstOfVersion(const Sets& sets, const std::string& version) const {
  auto found =
      std::ranges::find(sets, version, [](const auto& set) { return set->Manifest().ConfigVersion(); });
  return found == sets.end() ? nullptr : *found;
}

// Prefers the server's version, then the one last used by this version of the application, then
// the first that was added. With sets 5 and 7 here and 8 on the server, a last used 7 wins;
// without it 5 does. The first answer stands for the whole session, even if it is unset.
Ref<IConfigs> ConfigsRegistry::ChooseSessionConfigs() {
  if (hasChosenSessionConfigs_) return _sessionConfigs;
  hasChosenSessionConfigs_ = true;
  if (_syncedConfigs.empty()) return nullptr;
  if (_serverManifestVersion) _sessionConfigs = FirstOfVersion(_syncedConfigs, *_serverManifestVersion);
  if (!_sessionConfigs) {
    const std::optional<ConfigVersionInfo> last = _configVersionStorage.Get();
    if (last && last->ApplicationVersion == _applicationVersion)
      _sessionConfigs = FirstOfVersion(_syncedConfigs, last->ConfigVersion);
  }
  if (!_sessionConfigs) _sessionConfigs = _syncedConfigs.front();
  // Out of the list, it escapes DisposeRedundantConfigs.
  std::erase(_syncedConfigs, _sessionConfigs);
  // An empty set is not put on trial; OnLevelReached makes the same distinction.
  if (!_sessionConfigs->Configs().empty())
    _onTrialStorage.Set(ConfigVersionInfo{_applicationVersion, _sessionConfigs->Manifest().ConfigVersion()},
                        true);
  RememberAsLastUsed(*_sessionConfigs);
  return _sessionConfigs;
}

void ConfigsRegistry::RememberAsLastUsed(const IConfigs& configs) {
  const ConfigVersionInfo used{_applicationVersion, configs.Manifest().ConfigVersion()};
  if (_configVersionStorage.Get() != used) _configVersionStorage.Set(used, true);
}

// The set leaves the list, so the caller holds it from now on and DisposeRedundantConfigs won't
// delete its data.
Ref<IConfigs> ConfigsRegistry::TryReleaseUnSynchronizedActualToServerVersion() {
  if (!_serverManifestVersion || _serverManifestVersion->empty()) return nullptr;
  const Ref<IConfigs> released = FirstOfVersion(_unsyncedConfigs, *_serverManifestVersion);
  std::erase(_unsyncedConfigs, released);
  return released;
}

void ConfigsRegistry::OnActualServerConfigsSynchronizeCompleted(const Ref<IConfigs>& serverConfigs) {
  // A running session keeps its set. The new one waits in the background, replacing and deleting
  // an earlier one that waited, and is remembered so that the next start can find it.
  if (hasChosenSessionConfigs_) {
    if (_backgroundActualConfigs) _backgroundActualConfigs->DeleteManifestAndAnyData();
    _backgroundActualConfigs = serverConfigs;
    RememberAsLastUsed(*serverConfigs);
  } else {
    TryAddConfigs(serverConfigs);
    ChooseSessionConfigs();
  }
  DisposeRedundantConfigs();
}

void ConfigsRegistry::OnActualServerConfigsSynchronizeCanceled() {
  // This has to come first: it settles the session's set, which is then compared with the server's
  // version.
  ChooseSessionConfigs();
  if (_serverManifestVersion && !IsActualServerVersion(_sessionConfigs)) {
    // The server went back to a set that is still here.
    _backgroundActualConfigs = FirstOfVersion(_syncedConfigs, *_serverManifestVersion);
    std::erase(_syncedConfigs, _backgroundActualConfigs);
  }
  DisposeRedundantConfigs();
  // The waiting set goes before the current one, because this record is for the next start.
  if (const Ref<IConfigs>& next = _backgroundActualConfigs ? _backgroundActualConfigs : _sessionConfigs)
    RememberAsLastUsed(*next);
}

// Deletes everything still listed, so whatever is to be kept must have been taken out of both
// lists before.
void ConfigsRegistry::DisposeRedundantConfigs() {
  for (Sets* sets : {&_unsyncedConfigs, &_syncedConfigs}) {
    for (const Ref<IConfigs>& set : *sets) set->DeleteManifestAndAnyData();
    sets->clear();
  }
}

}  // namespace Ortavia::Velodash
