// Downloads its bundles one batch after the other, and each again when that may help.
#pragma once

#include <map>
#include <set>

#include "packages/bundles/Runtime/Implementation/BundlesEventDispatcher.h"
#include "packages/bundles/Runtime/Implementation/BundlesLog.h"
#include "packages/bundles/Runtime/Implementation/IAddressablesAdapter.h"
#include "packages/bundles/Runtime/LoadingPolicy.h"
#include "packages/bundles/Runtime/ProgressPolicy.h"
#include "packages/bundles/Runtime/RetryPolicy.h"

namespace RiruzuraVozav::Bundles {

/// What a failure means, by its kind and its words.
BundleLoadError ClassifyError(const std::exception_ptr& failure, const std::string& label = "");

// One load of a fixed set of bundles, which can be started again after a failure. The policies
// decide on batches, retries and the progress figure; this class keeps the status, the counts and
// the events in step.
class BundlesProcess final : public engine::Object, public IBundlesProcess {
 public:
  BundlesProcess(std::string id, std::vector<BundleDefinition> bundleDefinitions,
                 engine::Ref<IAddressablesAdapter> adapter, engine::Ref<IRetryPolicy> retryPolicy,
                 engine::Ref<IProgressPolicy> progressPolicy, engine::Ref<ILoadingPolicy> loadingPolicy,
                 LoaderConfiguration config, engine::Ref<Base::ILogger> logger,
                 engine::Ref<BundlesEventDispatcher> eventDispatcher);

  const std::string& Id() const override { return _id; }
  ProcessStatus Status() const override { return _status; }
  const std::vector<std::string>& Labels() const override { return _labels; }
  // Depends on the status as well as on bytes and labels, as the policy is given all of them.
  float Progress() const override;
  // Meaningful while the status is Failed; the next LoadAsync empties it.
  const BundleLoadError& Error() const override { return _error; }
  engine::Event<ProcessStatus>& StatusChanged() override { return _statusChanged; }
  // Throws when cancelled. Other failures of the load end in the status Failed, with the reason in
  // Error.
  engine::Task<> LoadAsync(engine::CancelToken token = {}) override;
  // Only signals; the status changes when the running work notices.
  void Cancel() override;
  ProcessSnapshot CreateSnapshot() const override;

  /// Throws what went wrong. LoadAsync begins with it.
  engine::Task<SizeInfo> CalculateSizeAsync(engine::CancelToken token = {});
  bool HasUncompressedBundles() const;

  // Raised directly on the thread that reports, before the dispatcher's ProgressUpdated, which
  // moves to the main thread if need be.
  engine::Event<const ProgressInfo&> ProgressChanged;

 private:
  void SetStatus(ProcessStatus status);
  // For the three final statuses, as it also sets the completion time.
  void EndAs(ProcessStatus status);
  void Fail(const std::exception_ptr& failure, const std::string& what);
  void CompleteSuccessfully();

  engine::Task<> LoadBatchAsync(LoadingBatch batch, engine::CancelToken token);
  engine::Task<> LoadBundleWithRetryAsync(std::string label, engine::CancelToken token);
  engine::Task<> DownloadAsync(std::string label, engine::CancelToken token);
  engine::Task<> ClearCacheAsync(std::string label, engine::CancelToken token);
  engine::Task<BundleLoadError> ClassifyAsync(std::exception_ptr failure, std::string label,
                                              engine::CancelToken token);

  void OnBundleProgress(const std::string& label, float progress);
  int64_t CountDownloadedBytes() const;
  void RaiseProgressIfNeeded(bool isForced);

  const std::string _id;
  const std::vector<BundleDefinition> _bundleDefinitions;
  // In the order of the definitions, filled once by the constructor.
  std::vector<std::string> _labels;
  const engine::Ref<IAddressablesAdapter> _adapter;
  const engine::Ref<IRetryPolicy> _retryPolicy;
  const engine::Ref<IProgressPolicy> _progressPolicy;
  const engine::Ref<ILoadingPolicy> _loadingPolicy;
  const LoaderConfiguration _config;
  const BundlesLog _log;
  const engine::Ref<BundlesEventDispatcher> _eventDispatcher;

  // Replaced at the start of each size calculation and each load, so take its token afresh after
  // that.
  engine::CancelSource _cts;
  ProcessStatus _status = ProcessStatus::Pending;
  engine::Event<ProcessStatus> _statusChanged;
  BundleLoadError _error;
  // Bytes to download and bytes of these that have come, the second kept no higher than the first
  // while loading.
  int64_t _totalBytes = 0, _downloadedBytes = 0;
  // Over all bundles, and not reset when a failed process is loaded again.
  int _retryCount = 0;
  float _createdAt;
  std::optional<float> _startedAt, _completedAt;
  float _lastProgress = 0;
  std::optional<double> _lastProgressUpdate;  // of Time::Real
  // Unset when the adapter gave no sizes by label; the total is then shared out equally.
  std::optional<std::map<std::string, int64_t>> _perLabelDownloadBytes;
  std::set<std::string> _completedLabelSet;
  // The last fraction of each label, from 0 to 1, emptied when a load starts.
  std::map<std::string, float> _activeLabelProgress;
};

}  // namespace RiruzuraVozav::Bundles
