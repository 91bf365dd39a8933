/*
 * Loads labelled bundles through an adapter and keeps processes that would load the same label
 * from running side by side. Callers initialize first, which readies the adapter, may refresh the
 * catalogs and may set up resuming of soft bundles. Each load then goes through CreateProcess,
 * which makes a new process or joins an active one, and status changes keep the list of active
 * processes current. LoadToEndAsync builds on this for callers that need their labels loaded to
 * the end, such as required bundles and single assets. Telemetry hears of processes through the
 * event dispatcher, but of catalog updates directly.
 */
#include "packages/bundles/Runtime/Implementation/BundlesService.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"
#include "packages/bundles/Runtime/Implementation/AddressablesAdapter.h"
#include "packages/bundles/Runtime/Implementation/PollingNetworkReachabilityProvider.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

// Holds the tick count as decimal text. A missing or unreadable value counts as not fresh, so
// deleting the key is enough to make the next unforced check ask again.
static constexpr const char* catalogTimeKey = "Bundles_CatalogLastUpdateTimestamp";  // UTC ticks

// Keeps the order of the input. The condition is a pointer to a const member function, which
// copy_if calls on each definition.
static std::vector<BundleDefinition> Those(const std::vector<BundleDefinition>& bundles,
                                           bool (BundleDefinition::*condition)() const) {
  std::vector<BundleDefinition> those;
  std::ranges::copy_if(bundles, std::back_inserter(those), condition);
  return those;
}

// Compares labels alone, so two definitions that differ in anything else still collide when their
// labels match.
static bool Loads(const IBundlesProcess& process, const BundleDefinition& bundle) {
  return std::ranges::count(process.Labels(), bundle.Label) > 0;
}

// The time provider and the key-value store get defaults when unset. An unset network provider
// stays unset here, and InitializeOnceAsync makes one if soft bundles are to resume.
BundlesService::BundlesService(std::vector<BundleDefinition> bundleDefinitions,
                               Ref<IAddressablesAdapter> adapter, Ref<IRetryPolicy> retryPolicy,
                               Ref<IProgressPolicy> progressPolicy, Ref<ILoadingPolicy> loadingPolicy,
                               const LoaderConfiguration& configuration, Ref<Base::ILogger> logger,
                               Ref<IBundlesTelemetry> telemetry, Ref<ITimeProvider> timeProvider,
                               Ref<IKeyValueStore> keyValueStore,
                               Ref<INetworkReachabilityProvider> networkProvider)
    : _bundleDefinitions(std::move(bundleDefinitions)),
      _adapter(std::move(adapter)),
      _retryPolicy(std::move(retryPolicy)),
      _progressPolicy(std::move(progressPolicy)),
      _loadingPolicy(std::move(loadingPolicy)),
      _configuration(configuration),
      _log(std::move(logger)),
      _telemetry(std::move(telemetry)),
      _timeProvider(timeProvider ? std::move(timeProvider) : New<SystemTimeProvider>()),
      _keyValueStore(keyValueStore ? std::move(keyValueStore) : New<PlayerPrefsKeyValueStore>()),
      _networkProvider(std::move(networkProvider)) {
  // Validation and the null checks come before any subscription, so a constructor that throws
  // leaves no listener behind.
  _configuration.Validate();
  if (!_adapter) throw ArgumentError("adapter");
  if (!_retryPolicy) throw ArgumentError("retryPolicy");
  if (!_progressPolicy) throw ArgumentError("progressPolicy");
  if (!_loadingPolicy) throw ArgumentError("loadingPolicy");
  // Without telemetry there is nothing to subscribe. Code that must run for every service belongs
  // above this line.
  if (!_telemetry) return;
  using Process = BundlesEventDispatcher::Process;
  _listens.To(_eventDispatcher->ProcessStarted, {this, [this](const Process& process) {
                                                   _telemetry->OnProcessStarted(process->CreateSnapshot());
                                                 }});
  _listens.To(_eventDispatcher->ProcessCompleted,
              {this, [this](const Process& process) {
                 // One snapshot serves all three arguments, so the duration and the speed belong
                 // to the same moment. A process without a duration is reported as 0 seconds.
                 const ProcessSnapshot snapshot = process->CreateSnapshot();
                 _telemetry->OnProcessCompleted(snapshot,
                                                TimeSpan::FromSeconds(snapshot.DurationSeconds().value_or(0)),
                                                snapshot.BytesPerSecond());
               }});
  _listens.To(_eventDispatcher->ProcessFailed,
              {this, [this](const Process& process, const BundleLoadError& error) {
                 _telemetry->OnProcessFailed(process->CreateSnapshot(), error);
               }});
}

BundlesService::BundlesService(std::vector<BundleDefinition> bundleDefinitions,
                               const LoaderConfiguration& configuration, Ref<Base::ILogger> logger,
                               Ref<IBundlesTelemetry> telemetry)
    : BundlesService(std::move(bundleDefinitions),
                     New<AddressablesAdapter>(configuration.MaxParallelDownloadOperations),
                     New<DefaultRetryPolicy>(configuration), New<DefaultProgressPolicy>(),
                     New<DefaultLoadingPolicy>(), configuration, std::move(logger), std::move(telemetry)) {}

void BundlesService::RequireNotDisposed() const {
  if (_isDisposed) throw DestroyedError("BundlesService");
}
// Checks for disposal first, so a disposed service throws DestroyedError even if it was never
// initialized.
void BundlesService::RequireInitialized() const {
  RequireNotDisposed();
  if (!_isInitialized) throw StateError("BundlesService is not initialized. Call InitializeAsync first.");
}

// The flag is set before anything else: a second call returns at once, and a process whose status
// changes during the teardown is not put back in the list. The resume controller goes before the
// network provider it was given. A provider passed in by the caller is left for the caller to
// dispose. Subscriptions are cleared after the cancelling, so telemetry can still hear what that
// raises.
void BundlesService::Dispose() {
  if (std::exchange(_isDisposed, true)) return;
  if (_resumeController) _resumeController->Dispose();
  _resumeDebounceCts.Cancel();
  if (_ownsNetworkProvider) _networkProvider->Dispose();
  CancelAll();
  _listens.Clear();
  _activeProcesses.clear();
}

// ---- Catalogs ----

Task<> BundlesService::InitializeAsync(CancelToken token) {
  RequireNotDisposed();
  if (_isInitialized) co_return;
  // Callers that arrive while initialization runs share its one task. A task that is done while
  // _isInitialized is still false has failed, so the next caller starts afresh.
  if (!_initialization || _initialization->Done()) _initialization = InitializeOnceAsync();
  // The shared task gets no caller's token, so one impatient caller does not cancel it for the
  // others.
  co_await Cancellable(*_initialization, token);
}

Task<> BundlesService::InitializeOnceAsync() {
  _log.Print("Initializing the asset system");
  co_await _adapter->InitializeAsync();
  // Calls the inner method because the public one throws until _isInitialized is set. A failed
  // update does not stop initialization: it is logged and counts as 0 updated catalogs.
  if (_configuration.UpdateCatalogBeforeLoading) co_await UpdateCatalogsNowAsync(false, {});
  // Dispose may have run during the awaits above. Without this check a disposed service would go
  // on to make a controller and start a provider that nobody disposes.
  RequireNotDisposed();
  // Set before the controller exists and the provider starts, since RequestSoftLoadResume throws
  // on a service that is not initialized.
  _isInitialized = true;
  if (_configuration.AutoResumeSoftBundles) {
    if (!_networkProvider) {
      _networkProvider = New<PollingNetworkReachabilityProvider>(_log.Logger());
      _ownsNetworkProvider = true;
    }
    _resumeController =
        New<SoftBundleResumeController>(this, _networkProvider, _configuration, _log.Logger(), _telemetry);
    _networkProvider->Start();
  }
  _log.Print("Initialization complete");
}

Task<int> BundlesService::UpdateCatalogsAsync(bool forced, CancelToken token) {
  RequireNotDisposed();
  if (!_isInitialized) throw StateError("Cannot update catalogs before InitializeAsync has completed.");
  co_return co_await UpdateCatalogsNowAsync(forced, token);
}

// Unless forced, does nothing while the last update is still fresh. The result 0 can mean that the
// check was skipped, that it failed or that nothing was new; the log tells them apart.
Task<int> BundlesService::UpdateCatalogsNowAsync(bool forced, CancelToken token) {
  if (const TimeSpan left = CatalogFreshFor(); !forced && left > TimeSpan()) {
    _log.Print(Format("Catalog update skipped — TTL has {0:F0}s remaining", left.TotalSeconds()));
    co_return 0;
  }
  _log.Print("Checking for catalog updates...");
  const double start = Time::Real();
  // Measured anew at each call, in real time.
  auto duration = [start] { return TimeSpan::FromSeconds(Time::Real() - start); };
  int updated = 0;
  try {
    updated = co_await _adapter->UpdateCatalogsAsync(token);
    if (_telemetry) _telemetry->OnCatalogUpdated(duration(), updated);
    _log.Print(Format("Catalog update completed: {0} catalogs updated in {1:F1}s", updated,
                      duration().TotalSeconds()));
  } catch (const Cancelled&) {
    // Cancelling is no failure: it reaches the caller, telemetry hears of no failed update and the
    // stored time stays as it was.
    throw;
  } catch (...) {
    const std::exception_ptr failure = std::current_exception();
    if (_telemetry) _telemetry->OnCatalogUpdateFailed(duration(), failure);
    _log.Warning(Format("Catalog update failed after {0:F1}s, continuing with cached catalog: {1}",
                        duration().TotalSeconds(), ErrorInfo(failure).message));
    // A forced update can fail while the stored time is still fresh. Clearing it lets the next
    // unforced call try again instead of waiting out the interval.
    KeepCatalogTime(false);
    co_return 0;
  }
  KeepCatalogTime(true);
  co_return updated;
}

// How long the last update still counts as fresh; zero or less means that an update is due. With
// an interval of 60 minutes and an update 20 minutes ago it gives 40 minutes, and with one 90
// minutes ago it gives -30. An interval of zero or less turns freshness off, so each call asks the
// adapter.
TimeSpan BundlesService::CatalogFreshFor() const {
  if (_configuration.CatalogUpdateInterval <= TimeSpan()) return {};
  const std::string text = _keyValueStore->GetString(catalogTimeKey, "");
  int64_t ticks = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), ticks);
  // The whole text must be a number. For "123x" the parse succeeds but stops at the x, so the
  // value is dropped.
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return {};
  const TimeSpan age = _timeProvider->UtcNow() - DateTime(ticks);
  if (age < TimeSpan()) return {};  // the clock was wound back
  return _configuration.CatalogUpdateInterval - age;
}

// The time is taken after the update has ended, not when it began. Errors of the store are logged
// and go no further, because a lost timestamp costs no more than an extra check and should not
// fail an update that went well.
void BundlesService::KeepCatalogTime(bool isUpdated) {
  try {
    if (isUpdated) {
      _keyValueStore->SetString(catalogTimeKey, std::to_string(_timeProvider->UtcNow().Ticks()));
    } else {
      _keyValueStore->DeleteKey(catalogTimeKey);
    }
  } catch (...) {
    _log.Warning(Format("Failed to {0} catalog update timestamp: {1}", isUpdated ? "save" : "clear",
                        ErrorInfo(std::current_exception()).message));
  }
}

// ---- Processes ----

std::vector<Ref<IBundlesProcess>> BundlesService::ActiveProcesses() const {
  // A copy, so the caller can walk it while processes start and end.
  return {_activeProcesses.begin(), _activeProcesses.end()};
}

// An empty list of labels ends in the ArgumentError of the other overload.
Ref<IBundlesProcess> BundlesService::CreateProcess(const std::vector<std::string>& labels) {
  std::vector<BundleDefinition> bundles;
  for (const std::string& label : labels) bundles.emplace_back(label);
  return CreateProcess(bundles);
}

// Returns a new process, or an active one that already loads some of the labels. It does not start
// a new one: the caller must call LoadAsync. Until its status becomes final, a process stays
// active and its labels stay taken.
Ref<IBundlesProcess> BundlesService::CreateProcess(const std::vector<BundleDefinition>& bundles) {
  RequireInitialized();
  if (bundles.empty()) throw ArgumentError("At least one bundle must be specified.");

  std::string taken;
  // Say an active process loads a and b, and b and c are wanted. With Join the caller gets that
  // process, and c is loaded after it. Otherwise the call throws and names b.
  for (const Ref<BundlesProcess>& process : _activeProcesses) {
    std::vector<BundleDefinition> missing;
    for (const BundleDefinition& bundle : bundles) {
      if (Loads(*process, bundle)) {
        taken += (taken.empty() ? "" : ", ") + bundle.Label;
      } else {
        missing.push_back(bundle);
      }
    }
    // Equal sizes mean that no label is shared with this process. When joining is off, the loop
    // still visits the remaining processes, so the error names every clash.
    if (missing.size() == bundles.size() ||
        _configuration.CollisionBehavior != ProcessCollisionBehavior::Join)
      continue;
    _log.Print("Joining existing process " + process->Id() + " for requested labels");
    // The caller does not wait for these labels: the returned process ends without them.
    if (!missing.empty()) LoadMissingAsync(process, missing).Forget();
    return process;
  }
  // Reached with taken labels just when joining is off, since Join returns at the first overlap.
  if (!taken.empty()) throw StateError("Labels already being loaded: " + taken);

  // The counter goes up here and nowhere else. LoadToEndAsync relies on that to tell a new process
  // from a joined one.
  auto process = New<BundlesProcess>(Format("proc_{0}_{1}", ++_processIdCounter, Time::UtcNow().Ticks()),
                                     bundles, _adapter, _retryPolicy, _progressPolicy, _loadingPolicy,
                                     _configuration, _log.Logger(), _eventDispatcher);
  // Listed before ProcessCreated is raised, so a listener already finds it among the active
  // processes.
  _activeProcesses.push_back(process);
  // The handler holds a plain pointer. A Ref would make the process own a handler that owns the
  // process, and neither would be freed.
  process->StatusChanged() +=
      {this, [this, process = &*process](ProcessStatus status) { OnStatusChanged(*process, status); }};
  _log.Print(Format("Created process {0} with {1} bundles", process->Id(), bundles.size()));
  _eventDispatcher->RaiseProcessCreated(process);
  return process;
}

// Keeps the list to processes that are not final. A final status frees the labels for new
// processes, and a process that leaves its final status is listed again, unless the service is
// disposed.
void BundlesService::OnStatusChanged(BundlesProcess& process, ProcessStatus status) {
  auto place = std::ranges::find(_activeProcesses, Ref<BundlesProcess>(&process));
  const bool isKnown = place != _activeProcesses.end();
  if (IsFinal(status)) {
    if (isKnown) _activeProcesses.erase(place);
  } else if (!isKnown && !_isDisposed) {  // one that failed is tried again
    _activeProcesses.push_back(&process);
  }
}

/// Who joined a process that loads only some of the labels gets the others after it.
Task<> BundlesService::LoadMissingAsync(Ref<IBundlesProcess> joined, std::vector<BundleDefinition> missing) {
  co_await Until([joined] { return IsFinal(joined->Status()); });
  // A cancelled process takes the follow-up with it, but a failed one does not: the missing labels
  // are other bundles and may still load.
  if (_isDisposed || joined->Status() == ProcessStatus::Cancelled) co_return;
  // Goes through CreateProcess again, so if someone else has begun to load these labels meanwhile,
  // this joins them.
  co_await CreateProcess(missing)->LoadAsync();
}

/// Also when others load some of them already, and fail or are cancelled.
Task<Ref<IBundlesProcess>> BundlesService::LoadToEndAsync(std::vector<BundleDefinition> bundles,
                                                          CancelToken token) {
  while (true) {
    // An unchanged counter after CreateProcess means that an active process was joined.
    const int created = _processIdCounter;
    Ref<IBundlesProcess> process = CreateProcess(bundles);
    const bool isJoined = _processIdCounter == created;
    try {
      co_await process->LoadAsync(token);
    } catch (const Cancelled&) {
      // If someone else cancelled the joined process, this caller still wants its bundles and goes
      // round again. Its own token, or the cancelling of a process made for it, ends the wait.
      if (!isJoined || token.IsCancelled()) throw;
    }
    // A process of its own is returned however it ended, so the caller must look at its status for
    // a failure.
    if (!isJoined) co_return process;
    // The labels stay wanted. The ended process has left the active list, so the next round makes
    // a new one or joins another.
    if (process->Status() != ProcessStatus::Completed) continue;
    // If a, b and c are wanted and the joined process completed a and b, the next round asks for c
    // alone. The process returned at last may therefore hold just part of the labels.
    std::erase_if(bundles, [&](const BundleDefinition& bundle) { return Loads(*process, bundle); });
    if (bundles.empty()) co_return process;
  }
}

void BundlesService::CancelAll() {
  for (const Ref<BundlesProcess>& process : _activeProcesses) process->Cancel();
}

// ---- Before the game, in the background, and out again ----

Task<Ref<IBundlesProcess>> BundlesService::LoadRequiredAsync(CancelToken token) {
  RequireNotDisposed();
  // Without required bundles this returns null before initializing, so callers must expect null
  // and cannot count on the service being initialized.
  const std::vector<BundleDefinition> required = Those(_bundleDefinitions, &BundleDefinition::ShouldHardLoad);
  if (required.empty()) {
    _log.Print("No hard bundles in configuration to load");
    co_return nullptr;
  }
  co_await InitializeAsync(token);
  co_return co_await LoadToEndAsync(required, token);
}

Ref<IBundlesProcess> BundlesService::LoadInBackground(CancelToken token) {
  return LoadInBackground(_bundleDefinitions, token);
}

// Returns null when there is nothing to load or the network does not suit. Otherwise the service
// must be initialized, or CreateProcess throws. The load is started but not awaited, so the caller
// follows it through the returned process.
Ref<IBundlesProcess> BundlesService::LoadInBackground(const std::vector<BundleDefinition>& bundles,
                                                      CancelToken token) {
  RequireNotDisposed();
  const std::vector<BundleDefinition> wanted = Those(bundles, &BundleDefinition::ShouldSoftLoad);
  if (wanted.empty()) {
    _log.Print("No soft bundles to load in background");
    return nullptr;
  }
  // Asks the device directly rather than the network provider, whose answer may be as old as its
  // last poll.
  if (_configuration.SoftBundlesWifiOnly && Device::Profile().network != Reachability::LocalNetwork) {
    _log.Print("Skipping soft bundle loading - not on Wi-Fi");
    return nullptr;
  }
  Ref<IBundlesProcess> process = CreateProcess(wanted);
  LoadQuietlyAsync(process, token).Forget();
  return process;
}

// Nobody awaits this task, so cancelling, an ordinary end for a background load, is logged here
// instead of leaving the task as an exception.
Task<> BundlesService::LoadQuietlyAsync(Ref<IBundlesProcess> process, CancelToken token) {
  try {
    co_await process->LoadAsync(token);
  } catch (const Cancelled&) {
    _log.Print("Background loading cancelled for process " + process->Id());
  }
}

void BundlesService::RequestSoftLoadResume() {
  RequireInitialized();
  _log.Print("Soft load resume requested");
  // The token comes from the source that Dispose cancels, so a request still waiting out its delay
  // ends with the service.
  ResumeSoftLoadAsync(_resumeDebounceCts.Renew()).Forget();
}

Task<> BundlesService::ResumeSoftLoadAsync(CancelToken token) {
  if (_configuration.SoftLoadResumeDebounce > TimeSpan())
    co_await Delay(_configuration.SoftLoadResumeDebounce.TotalSeconds(), token);
  // The service may have been disposed during the delay. The soft bundles and the network are
  // judged now, not when the request was made.
  if (!_isDisposed) LoadInBackground();
}

Task<std::vector<std::string>> BundlesService::RemoveFromCacheAsync(CancelToken token) {
  return RemoveFromCacheAsync(_bundleDefinitions, token);
}

// Returns the labels that were really cleared. One that the adapter refuses or fails on is logged
// and left out, and the loop goes on to the next.
Task<std::vector<std::string>> BundlesService::RemoveFromCacheAsync(std::vector<BundleDefinition> bundles,
                                                                    CancelToken token) {
  co_await InitializeAsync(token);
  const std::vector<BundleDefinition> unwanted = Those(bundles, &BundleDefinition::ShouldRemoveFromCache);
  if (unwanted.empty()) _log.Print("No bundles to remove from cache");
  std::vector<std::string> removed;
  for (const BundleDefinition& bundle : unwanted) {
    token.ThrowIfCancelled();
    try {
      if (co_await _adapter->ClearCacheAsync(bundle.Label, token)) {
        removed.push_back(bundle.Label);
        _log.Print("Removed from cache: " + bundle.Label);
      } else {
        _log.Print("Failed to remove from cache: " + bundle.Label);
      }
    } catch (...) {
      _log.Exception(std::current_exception(), "Error removing from cache: " + bundle.Label);
    }
  }
  co_return removed;
}

// ---- Sizes and single assets ----

Task<SizeInfo> BundlesService::CalculateSizeAsync(std::vector<std::string> labels, CancelToken token) {
  co_await InitializeAsync(token);
  if (labels.empty()) co_return SizeInfo();
  co_return co_await _adapter->GetSizeInfoAsync(labels, token);
}

Task<std::map<std::string, SizeInfo>> BundlesService::CalculateSizeBatchAsync(std::vector<std::string> labels,
                                                                              CancelToken token) {
  co_await InitializeAsync(token);
  if (labels.empty()) co_return std::map<std::string, SizeInfo>();
  co_return co_await _adapter->GetBatchSizeInfoAsync(labels, token);
}

// Downloads what the label needs if it is not here yet, then loads the asset. The type is
// dereferenced, so it must not be null. Initialization stands before the started event and outside
// the try, so a failure there raises no asset event.
Task<Handle<Object>> BundlesService::LoadAssetAsync(std::string label, const TypeInfo* type,
                                                    CancelToken token) {
  co_await InitializeAsync(token);
  _eventDispatcher->RaiseAssetLoadStarted(label);
  try {
    const DownloadInfo info = co_await _adapter->GetDownloadInfoAsync(label, token);
    if (!info.IsDownloaded()) {
      Ref<IBundlesProcess> process = co_await LoadToEndAsync({BundleDefinition(label)}, token);
      // LoadToEndAsync can return a failed process without throwing. Turning that into an
      // exception stops the asset load and keeps the process's own error for the event below.
      if (process->Status() == ProcessStatus::Failed) throw BundleLoadException(process->Error());
    }
    Handle<Object> asset = co_await _adapter->LoadAssetAsync(label, *type, {}, token);
    _eventDispatcher->RaiseAssetLoadCompleted(label, asset.Result());
    co_return asset;
  } catch (const BundleLoadException& failure) {
    _eventDispatcher->RaiseAssetLoadFailed(label, failure.Error);
    throw;
  } catch (...) {
    const std::exception_ptr failure = std::current_exception();
    // The event needs a BundleLoadError, so other exceptions are wrapped as non-recoverable for
    // the listeners. The caller still gets the original exception.
    _eventDispatcher->RaiseAssetLoadFailed(
        label, BundleLoadError::NonRecoverable(BundleErrorType::Unknown, label, ErrorInfo(failure).message,
                                               failure));
    throw;
  }
}

}  // namespace RiruzuraVozav::Bundles
