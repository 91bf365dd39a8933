// Keeps the catalogs new and the processes apart.
#pragma once

#include "engine/core/Subscriptions.h"
#include "packages/bundles/Runtime/IBundlesService.h"
#include "packages/bundles/Runtime/IBundlesTelemetry.h"
#include "packages/bundles/Runtime/INetworkReachabilityProvider.h"
#include "packages/bundles/Runtime/Implementation/BundlesProcess.h"
#include "packages/bundles/Runtime/Implementation/SoftBundleResumeController.h"
#include "packages/bundles/Runtime/KeyValueStore.h"
#include "packages/bundles/Runtime/TimeProvider.h"

namespace RiruzuraVozav::Bundles {

// Owns the active processes and the dispatcher they report to. InitializeAsync must complete
// before processes are created or catalogs updated; the size, cache, required and single-asset
// calls await it themselves. After Dispose, calls that check the state throw DestroyedError.
// Nothing here takes a lock, so concurrent calls from several threads are not provided for.
class BundlesService final : public engine::Object, public IBundlesService {
 public:
  /// ArgumentError for a configuration that makes no sense, and when one of the adapter and policies is
  /// unset. What comes after the configuration may be left out.
  BundlesService(std::vector<BundleDefinition> bundleDefinitions, engine::Ref<IAddressablesAdapter> adapter,
                 engine::Ref<IRetryPolicy> retryPolicy, engine::Ref<IProgressPolicy> progressPolicy,
                 engine::Ref<ILoadingPolicy> loadingPolicy, const LoaderConfiguration& configuration,
                 engine::Ref<Base::ILogger> logger = nullptr,
                 engine::Ref<IBundlesTelemetry> telemetry = nullptr,
                 engine::Ref<ITimeProvider> timeProvider = nullptr,
                 engine::Ref<IKeyValueStore> keyValueStore = nullptr,
                 engine::Ref<INetworkReachabilityProvider> networkProvider = nullptr);
  /// With the engine's content and the default policies.
  BundlesService(std::vector<BundleDefinition> bundleDefinitions, const LoaderConfiguration& configuration,
                 engine::Ref<Base::ILogger> logger = nullptr,
                 engine::Ref<IBundlesTelemetry> telemetry = nullptr);

  std::vector<engine::Ref<IBundlesProcess>> ActiveProcesses() const override;
  engine::Task<> InitializeAsync(engine::CancelToken token = {}) override;
  // Throws StateError before initialization instead of starting it, unlike the size and cache
  // methods.
  engine::Task<int> UpdateCatalogsAsync(bool forced, engine::CancelToken token = {}) override;
  engine::Ref<IBundlesProcess> CreateProcess(const std::vector<std::string>& labels) override;
  // The coroutines take lists and strings by value, because a reference could dangle once the
  // caller moves on while the task is suspended.
  engine::Task<SizeInfo> CalculateSizeAsync(std::vector<std::string> labels,
                                            engine::CancelToken token = {}) override;
  engine::Task<std::map<std::string, SizeInfo>> CalculateSizeBatchAsync(
      std::vector<std::string> labels, engine::CancelToken token = {}) override;
  engine::Task<engine::Ref<IBundlesProcess>> LoadRequiredAsync(engine::CancelToken token = {}) override;
  engine::Ref<IBundlesProcess> LoadInBackground(engine::CancelToken token = {}) override;
  void RequestSoftLoadResume() override;
  engine::Task<std::vector<std::string>> RemoveFromCacheAsync(engine::CancelToken token = {}) override;
  using IBundlesService::LoadAssetAsync;
  engine::Task<engine::Handle<engine::Object>> LoadAssetAsync(std::string label, const engine::TypeInfo* type,
                                                              engine::CancelToken token) override;
  void Dispose() override;

  const LoaderConfiguration& Configuration() const { return _configuration; }
  // Stays true after Dispose, so it does not tell whether the service can still be used.
  bool IsInitialized() const { return _isInitialized; }
  /// Unlike labels alone, definitions say what comes first.
  engine::Ref<IBundlesProcess> CreateProcess(const std::vector<BundleDefinition>& bundles);
  // Picks the soft bundles out of the given list, so definitions of other kinds may be passed too.
  engine::Ref<IBundlesProcess> LoadInBackground(const std::vector<BundleDefinition>& bundles,
                                                engine::CancelToken token = {});
  engine::Task<std::vector<std::string>> RemoveFromCacheAsync(std::vector<BundleDefinition> bundles,
                                                              engine::CancelToken token = {});
  void CancelAll();
  /// Tells of all that this service does.
  BundlesEventDispatcher& Events() { return *_eventDispatcher; }

 private:
  void RequireNotDisposed() const;
  void RequireInitialized() const;
  // The body of the shared initialization; InitializeAsync sees to it that one runs at a time.
  engine::Task<> InitializeOnceAsync();
  // Has no check of the state, so that initialization can use it before the service counts as
  // initialized.
  engine::Task<int> UpdateCatalogsNowAsync(bool forced, engine::CancelToken token);
  engine::TimeSpan CatalogFreshFor() const;
  void KeepCatalogTime(bool isUpdated);

  void OnStatusChanged(BundlesProcess& process, ProcessStatus status);
  engine::Task<> LoadMissingAsync(engine::Ref<IBundlesProcess> joined, std::vector<BundleDefinition> missing);
  engine::Task<engine::Ref<IBundlesProcess>> LoadToEndAsync(std::vector<BundleDefinition> bundles,
                                                            engine::CancelToken token);
  engine::Task<> LoadQuietlyAsync(engine::Ref<IBundlesProcess> process, engine::CancelToken token);
  engine::Task<> ResumeSoftLoadAsync(engine::CancelToken token);

  // The bundles meant when a caller names none. Never changed after construction, so a filter run
  // later sees the same list.
  const std::vector<BundleDefinition> _bundleDefinitions;
  const engine::Ref<IAddressablesAdapter> _adapter;
  const engine::Ref<IRetryPolicy> _retryPolicy;
  const engine::Ref<IProgressPolicy> _progressPolicy;
  const engine::Ref<ILoadingPolicy> _loadingPolicy;
  const LoaderConfiguration _configuration;
  const BundlesLog _log;
  const engine::Ref<IBundlesTelemetry> _telemetry;
  const engine::Ref<ITimeProvider> _timeProvider;
  const engine::Ref<IKeyValueStore> _keyValueStore;
  // Made before the constructor body runs, which subscribes telemetry to it, and handed to each
  // process.
  const engine::Ref<BundlesEventDispatcher> _eventDispatcher = engine::New<BundlesEventDispatcher>();

  // Processes whose status is not final. CreateProcess looks for label clashes here, so a process
  // missing from this list could be loaded twice.
  std::vector<engine::Ref<BundlesProcess>> _activeProcesses;
  // Not const, because initialization fills it in when the caller gave none and soft bundles are
  // to resume.
  engine::Ref<INetworkReachabilityProvider> _networkProvider;
  // True just for a provider made here; Dispose leaves any other alone.
  bool _ownsNetworkProvider = false;
  // Unset unless the configuration asks for soft bundles to resume.
  engine::Ref<SoftBundleResumeController> _resumeController;
  engine::CancelSource _resumeDebounceCts;
  // The telemetry handlers, which capture this; Dispose drops them.
  engine::Subscriptions _listens;
  // Kept after it ends: a finished task without _isInitialized marks a failed attempt that may be
  // repeated.
  std::optional<engine::Task<>> _initialization;
  bool _isInitialized = false, _isDisposed = false;
  // Counts processes made, not those active. It is part of each id and shows LoadToEndAsync
  // whether a process was new.
  int _processIdCounter = 0;
};

}  // namespace RiruzuraVozav::Bundles
