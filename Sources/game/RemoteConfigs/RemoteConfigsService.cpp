/*
 * Decides which set of configs a run uses, and brings the sets on this device in step with the
 * server. The constructor loads the stored sets into the registry. After that
 * StartSynchronizeConfigsAsync works through the server's manifest, while
 * InitializeWithTimeoutAsync looks each frame whether a choice was made. Both end by asking the
 * registry they share to choose, so a slow server delays the start no longer than the timeout, and
 * a set that comes later waits for the next start.
 */
#include "Sources/game/RemoteConfigs/RemoteConfigsService.h"

#include <algorithm>

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"

using engine::Ref;
using engine::Task;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using Keys = RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace Ortavia::Velodash {

/// What may stand in the name of a folder, whatever the server says.
static std::string Censored(std::string_view version) {
  constexpr size_t longest = 64;
  std::string censored;
  // Cut first, so the result has at most 64 letters. Each run of other characters becomes one dot:
  // "1.2--b" gives "1.2.b" and "../x" gives ".x", so neither a separator nor ".." can get into the
  // name.
  for (char letter : version.substr(0, longest)) {
    if (std::isalnum(static_cast<unsigned char>(letter))) {
      censored += letter;
    } else if (!censored.ends_with('.')) {
      censored += '.';
    }
  }
  return censored;
}

RemoteConfigsService::RemoteConfigsService(bool isEnabled, Ref<RiruzuraVozav::Base::ILogger> logger,
                                           Ref<IReducedProjectConfigsService> projectConfigs,
                                           std::string clientVersion)
    : _isEnabled(isEnabled),
      _logger(std::move(logger)),
      _reducedProjectConfigsService(std::move(projectConfigs)),
      _clientVersion(std::move(clientVersion)),
      _configsRegistry(engine::New<ConfigsRegistry>(_logger, _clientVersion)) {
  constexpr const char* CacheRootDirName = "RemoteConfigsCache";
  // Disabled, builtin_ and _cacheService stay unset. InitializeWithTimeoutAsync then returns
  // unset, and for that GetConfigsSyncStatus asks just the registry, which exists either way.
  if (!_isEnabled) return;
  builtin_ = engine::New<ConfigFilesCrc32Parameters>(*_reducedProjectConfigsService);
  _cacheService = engine::New<FilesCacheService>(_logger, _reducedProjectConfigsService, _clientVersion,
                                                 CacheRootDirName);
  // Sets that were registered before an error stay in the registry.
  try {
    ReadAndProcessLocalStorage();
  } catch (const std::exception&) {  // an unreadable disk costs the sets, not the start
    _logger->Exception(std::current_exception(), "RemoteConfigsService");
  }
}

void RemoteConfigsService::ReadAndProcessLocalStorage() {
  auto scope = PerformanceLogger::Begin(Keys::ProcessingLocalConfigs);
  std::vector<Ref<LocalConfigManifest>> manifests = _cacheService->ReadAllStoragesWithManifests();
  // The fullest sets are offered to the registry first; sets with equally many files keep the
  // order in which they were read.
  std::ranges::stable_sort(manifests, std::greater(), &LocalConfigManifest::DownloadedCount);
  for (const Ref<LocalConfigManifest>& manifest : manifests) {
    auto set = engine::New<ConfigsWithServerSynchronization>(_logger, _cacheService, builtin_, manifest);
    // Has to come before HasFatalProblems, which judges the set by its state.
    set->ValidateAllFilesPresentAndCorrect();
    const bool hasFailed = _configsRegistry->HasFailed(manifest->ConfigVersion());
    if (hasFailed) {
      _logger->Warning("The game never got to a level with the remote configs of version " +
                       manifest->ConfigVersion() + ": they are dropped");
    }
    // A set is deleted from the disk, not just passed over, so the next start doesn't read it
    // again.
    if (hasFailed || ConfigsExtensions::HasFatalProblems(*set)) {
      set->DeleteManifestAndAnyData();
    } else {
      _configsRegistry->TryAddConfigs(set);
    }
  }
}

// Both limits run at once, the second just in frames without a network, and it isn't refilled when
// the network returns. With 10 and 3 seconds an online player waits 10 at most, while one who is
// offline for 2 seconds and later for 1 more stops there.
Task<Ref<IConfigs>> RemoteConfigsService::InitializeWithTimeoutAsync(float timeoutSec,
                                                                     float noInetTimeoutSec) {
  auto scope = PerformanceLogger::Begin(Keys::RemoteConfigsInitialization, Keys::GameLoading);
  if (!_isEnabled) co_return nullptr;
  while (!_configsRegistry->HasChosenSessionConfigs()) {
    timeoutSec -= engine::Time::UnscaledStep();
    if (engine::Device::Profile().network == engine::Reachability::None)
      noInetTimeoutSec -= engine::Time::UnscaledStep();
    if (timeoutSec <= 0 || noInetTimeoutSec <= 0) break;
    co_await engine::NextFrame();
  }
  if (_configsRegistry->HasChosenSessionConfigs()) {
    _logger->Print("Got in time to choose configs");
  } else {
    _logger->Warning("Timeout to choose configs, forced to choose presented");
  }
  // After a timeout this makes the choice from the sets that are there by now.
  co_return _configsRegistry->ChooseSessionConfigs();
}

Task<> RemoteConfigsService::StartSynchronizeConfigsAsync(Ref<RemoteConfigManifest> manifest) {
  if (!_isEnabled) co_return;
  try {
    if (manifest) co_await Synchronize(manifest);
  } catch (const std::exception&) {
    _logger->Exception(std::current_exception(), "StartSynchronizeConfigsAsync");
  }
  // Reached after success, after an error and without a manifest. InitializeWithTimeoutAsync would
  // otherwise wait for its whole timeout although nothing more can come.
  _configsRegistry->ChooseSessionConfigs();
}

Task<> RemoteConfigsService::Synchronize(Ref<RemoteConfigManifest> manifest) {
  _logger->Print("Arrived RemoteConfigManifest:\n" +
                 engine::json::Write(engine::PlaceOf(*manifest), {.indented = true}));
  // Told first, as the questions below compare sets with the server's version.
  _configsRegistry->OnReceivedServerManifestVersion(manifest->Version());
  // Nothing is downloaded when the current set is already here, nor for a version that failed
  // before: the next start would drop that one again.
  if (_configsRegistry->HasActualWithServerSyncedConfigs() ||
      _configsRegistry->HasFailed(manifest->Version()))
    co_return _configsRegistry->OnActualServerConfigsSynchronizeCanceled();

  // A set that the registry hands back is continued under its own manifest. A new one is made just
  // when there is none.
  auto set = engine::As<ConfigsWithServerSynchronization>(
      _configsRegistry->TryReleaseUnSynchronizedActualToServerVersion());
  if (!set) {
    // The ticks keep the folders of two attempts at the same version apart.
    const std::string name = engine::Format("T-{0}__V-{1}__C-{2}", engine::Time::UtcNow().Ticks(),
                                            Censored(manifest->Version()), Censored(_clientVersion));
    set = engine::New<ConfigsWithServerSynchronization>(
        _logger, _cacheService, builtin_,
        engine::New<LocalConfigManifest>(*_logger, *manifest, _clientVersion, name,
                                         *_reducedProjectConfigsService));
  }
  // A set that changes nothing can be chosen before a slow disk has it.
  const bool isReady = builtin_->IsBuiltinConfig(set->Manifest()) &&
                       !ConfigFilesCrc32Parameters::ForceLoadAllRemoteConfigFiles();
  // The waiting start can go on from here, while the files are still being downloaded below.
  if (isReady) _configsRegistry->OnActualServerConfigsSynchronizeCompleted(set);
  auto downloads = engine::New<DownloadService>(_logger, _reducedProjectConfigsService, 3);
  co_await set->SynchronizeFilesAsync(downloads, manifest->url);
  const bool isCorrect = ConfigsExtensions::IsSynchronizedAndCorrect(*set);
  // Partial data isn't left for a later start, whether the set was already announced or not.
  if (!isCorrect) set->DeleteManifestAndAnyData();
  // The registry was told of this set above; a second report, or a cancellation, would contradict
  // that.
  if (isReady) co_return;
  if (isCorrect) {
    _configsRegistry->OnActualServerConfigsSynchronizeCompleted(set);
  } else {
    _configsRegistry->OnActualServerConfigsSynchronizeCanceled();
  }
}

// Describes the set a run uses, not the state of the download. Without a set it is Expired if the
// registry has a synchronized one that this run missed, otherwise DefaultBuiltin.
ESyncConfigsStatus RemoteConfigsService::GetConfigsSyncStatus(const Ref<IConfigs>& configs) const {
  if (!configs) {
    return _configsRegistry->HasActualWithServerSyncedConfigs() ? ESyncConfigsStatus::Expired
                                                                : ESyncConfigsStatus::DefaultBuiltin;
  }
  // A set equal to the built-in configs counts as built-in even if it came from the server. So
  // does any set as long as no server version is known, since there is nothing to compare it with.
  if (builtin_->IsBuiltinConfig(configs->Manifest()) || !_configsRegistry->HasServerConfigVersion())
    return ESyncConfigsStatus::DefaultBuiltin;
  return _configsRegistry->IsActualServerVersion(configs) ? ESyncConfigsStatus::Remote
                                                          : ESyncConfigsStatus::Expired;
}

}  // namespace Ortavia::Velodash
