/*
 * Takes a set of bundles from Pending through Calculating, Ready and Loading to Completed, Failed
 * or Cancelled. LoadAsync gets the size, has the loading policy cut the bundles into batches and
 * awaits these in turn, while the bundles of a batch load together, each in its own retry loop. A
 * failure is classified there, offered to the retry policy and, if final, travels up as a
 * BundleLoadException to Fail. Progress reports flow the other way, into byte counts that all
 * bundles share. State is stored before the matching event is raised, so handlers see the new one.
 */
#include "packages/bundles/Runtime/Implementation/BundlesProcess.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/reflection/Type.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Extensions/UniTaskExtensions.h"
#include "packages/bundles/Runtime/Implementation/BundleStallTracker.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

// A stall is told by its type, all else by searching the message for the words below, with case
// mattering. The order decides: "Failed to move cache data: disk full" is InsufficientStorage and
// not retryable, because the disk rule stands before the cache rule. What matches nothing is
// Unknown and recoverable.
BundleLoadError ClassifyError(const std::exception_ptr& failure, const std::string& label) {
  using Type = BundleErrorType;
  // One matching word is enough.
  struct Rule {
    std::vector<std::string_view> words;
    bool isRecoverable;
    Type type;
  };
  // The first one counts.
  static const std::vector<Rule> rules = {
      {{"Cancelled asset pack download request"}, false, Type::PadCancelled},
      {{"is unavailable for this application", "Failed to retrieve the state of asset pack"},
       false,
       Type::PadUnavailable},
      {{"404", "Not Found"}, false, Type::NotFound},
      {{"Invalid key", "InvalidKeyException"}, false, Type::InvalidKey},
      {{"hash", "Hash"}, false, Type::InvalidHash},
      {{"certificate", "SSL", "TLS"}, false, Type::CertificateError},
      {{"disk", "storage", "space"}, false, Type::InsufficientStorage},
      {{"timeout", "Timeout"}, true, Type::Timeout},
      {{"connection", "network"}, true, Type::ConnectionLost},
      {{"500", "502", "503", "504"}, true, Type::ServerError},
      {{"DNS", "resolve"}, true, Type::DnsFailure},
      {{"Cache integrity check failed", "move cache data", "DataProcessingError"}, true, Type::CacheError},
  };
  std::string message = ErrorInfo(failure).message;
  if (message.empty()) message = "Unknown error";
  auto error = [&](bool isRecoverable, Type type) {
    return isRecoverable ? BundleLoadError::Recoverable(type, label, message, failure)
                         : BundleLoadError::NonRecoverable(type, label, message, failure);
  };
  // Rethrowing is the way to learn the type behind an exception_ptr. Other types fall through to
  // the rules.
  try {
    std::rethrow_exception(failure);
  } catch (const DownloadStalledException& stall) {
    return error(stall.IsRecoverable, stall.IsRecoverable ? Type::Stalled : Type::PadCancelled);
  } catch (...) {
  }
  for (const Rule& rule : rules) {
    if (std::ranges::any_of(rule.words, [&](auto word) { return message.find(word) != message.npos; }))
      return error(rule.isRecoverable, rule.type);
  }
  return error(true, Type::Unknown);
}

/// How a task fails; unset when it doesn't. Throws Cancelled.
template <class T>
static Task<std::exception_ptr> FailureOf(Task<T> task) {
  try {
    // The result is dropped. Cancelled passes through, so that the retry loop can't take a
    // cancellation for a failed attempt.
    co_await task;
  } catch (const Cancelled&) {
    throw;
  } catch (...) {
    co_return std::current_exception();
  }
  co_return nullptr;
}

BundlesProcess::BundlesProcess(std::string id, std::vector<BundleDefinition> bundleDefinitions,
                               Ref<IAddressablesAdapter> adapter, Ref<IRetryPolicy> retryPolicy,
                               Ref<IProgressPolicy> progressPolicy, Ref<ILoadingPolicy> loadingPolicy,
                               LoaderConfiguration config, Ref<Base::ILogger> logger,
                               Ref<BundlesEventDispatcher> eventDispatcher)
    : _id(std::move(id)),
      _bundleDefinitions(std::move(bundleDefinitions)),
      _adapter(std::move(adapter)),
      _retryPolicy(std::move(retryPolicy)),
      _progressPolicy(std::move(progressPolicy)),
      _loadingPolicy(std::move(loadingPolicy)),
      _config(config),
      _log(std::move(logger)),
      _eventDispatcher(std::move(eventDispatcher)),
      _createdAt(float(Time::Real())) {
  for (const BundleDefinition& bundle : _bundleDefinitions) _labels.push_back(bundle.Label);
}

bool BundlesProcess::HasUncompressedBundles() const {
  return std::ranges::any_of(_bundleDefinitions, &BundleDefinition::Uncompressed);
}

float BundlesProcess::Progress() const {
  // Worked out anew at each call from the current counts, so it is never stored stale.
  return _progressPolicy
      ->CalculateProgress(
          {_totalBytes, _downloadedBytes, _status, int(_labels.size()), int(_completedLabelSet.size())})
      .Progress;
}

ProcessSnapshot BundlesProcess::CreateSnapshot() const {
  return {_id,    _status,    _labels,    _totalBytes,  _downloadedBytes, Progress(),
          _error, _createdAt, _startedAt, _completedAt, _retryCount,      HasUncompressedBundles()};
}

void BundlesProcess::Cancel() { _cts.Cancel(); }

// ---- From one status to the next ----

void BundlesProcess::SetStatus(ProcessStatus status) {
  // The new status is in place before handlers run, and setting the same one again raises nothing.
  if (std::exchange(_status, status) != status) _statusChanged(status);
}

void BundlesProcess::EndAs(ProcessStatus status) {
  // Set first, so that a handler of the status change already finds the time in a snapshot.
  _completedAt = float(Time::Real());
  SetStatus(status);
}

void BundlesProcess::Fail(const std::exception_ptr& failure, const std::string& what) {
  try {
    std::rethrow_exception(failure);
  } catch (const BundleLoadException& known) {
    // Already classified with its label by the retry loop; classifying again would lose what the
    // resolver said.
    _error = known.Error;
  } catch (...) {
    _error = ClassifyError(failure);
  }
  const std::string text = what + ": " + _error.Message;
  // A network that comes and goes is nothing to mend.
  if (_error.IsOfNetwork()) {
    _log.Warning(text);
  } else {
    _log.Error(text);
  }
  EndAs(ProcessStatus::Failed);
  _eventDispatcher->RaiseProcessFailed(this, _error);
}

void BundlesProcess::CompleteSuccessfully() {
  // Sets the exact total, as the running count may fall short through rounding or labels without a
  // last report.
  _downloadedBytes = _totalBytes;
  _completedLabelSet = {_labels.begin(), _labels.end()};
  EndAs(ProcessStatus::Completed);
  // After EndAs, so that the progress policy sees Completed; forced, as the last regular report
  // may have been a moment ago.
  RaiseProgressIfNeeded(true);
  _eventDispatcher->RaiseProcessCompleted(this);
  _log.Print(Format("Process {0} completed in {1:F1}s", _id, *CreateSnapshot().DurationSeconds()));
}

Task<SizeInfo> BundlesProcess::CalculateSizeAsync(CancelToken token) {
  // Thrown before anything changes, so a wrong call leaves a running load and its cancel source
  // alone.
  if (_status != ProcessStatus::Pending && _status != ProcessStatus::Ready)
    throw StateError("Cannot calculate size in status " + NameOf(_status));
  _cts = CancelSource({token});
  try {
    SetStatus(ProcessStatus::Calculating);
    SizeInfo size = co_await _adapter->GetSizeInfoAsync(_labels, _cts.Token());
    // Only what is left to download, not the full size: 0 makes LoadAsync complete without a
    // batch.
    _totalBytes = size.DownloadBytes;
    _perLabelDownloadBytes = size.PerLabelDownloadBytes;
    _log.Print(
        Format("Size calculated for process {0}: {1} bytes to download, {2} bytes total, {3} resources", _id,
               size.DownloadBytes, size.TotalBytes, size.ResourceCount));
    SetStatus(ProcessStatus::Ready);
    _eventDispatcher->RaiseSizeCalculated(this, size);
    co_return size;
  } catch (const Cancelled&) {
    EndAs(ProcessStatus::Cancelled);
    _eventDispatcher->RaiseProcessCancelled(this);
    throw;
  } catch (...) {
    const std::exception_ptr failure = std::current_exception();
    Fail(failure, "Size calculation failed for process " + _id);
    // For those who call this directly. LoadAsync drops it, since Fail has already told of it by
    // status and event.
    throw;
  }
}

Task<> BundlesProcess::LoadAsync(CancelToken token) {
  // Starts over from Pending, so the size is asked for again and counts only what is still
  // missing. Completed labels are cleared to match that new total.
  if (_status == ProcessStatus::Failed) {  // the player tries again
    _error = {};
    _startedAt = _completedAt = {};
    _completedLabelSet.clear();
    SetStatus(ProcessStatus::Pending);
  }
  // A failed calculation ends the load here without a throw. A cancelled one throws past the
  // handlers below, which would otherwise raise ProcessCancelled a second time.
  if (_status == ProcessStatus::Pending && co_await FailureOf(CalculateSizeAsync(token))) co_return;

  auto isBusy = [this] { return _status == ProcessStatus::Calculating || _status == ProcessStatus::Loading; };
  // Another call is at work. If it was only calculating, this one goes on from Ready; if it was
  // loading, the status is Completed or Failed afterwards and there is nothing left to do.
  if (isBusy()) co_await Until([isBusy] { return !isBusy(); }, token);
  if (_status == ProcessStatus::Cancelled) throw Cancelled();
  if (_status != ProcessStatus::Ready) co_return;

  // A fresh source for the load, as the one of the size calculation may be spent. Cancel acts on
  // whichever is current.
  _cts = CancelSource({token});
  _startedAt = float(Time::Real());
  _activeLabelProgress.clear();
  try {
    SetStatus(ProcessStatus::Loading);
    _eventDispatcher->RaiseProcessStarted(this);
    _log.Print(
        Format("Loading started for process {0}: {1} labels, {2} bytes", _id, _labels.size(), _totalBytes));
    if (_totalBytes > 0) {
      const CancelToken own = _cts.Token();
      for (const LoadingBatch& batch :
           _loadingPolicy->CreateBatches({_bundleDefinitions, _config.MaxConcurrentDownloads, {}})) {
        // Awaited inside the loop, so a batch that throws keeps the later ones from starting.
        co_await LoadBatchAsync(batch, own);
      }
    }
    CompleteSuccessfully();
  } catch (const Cancelled&) {
    _log.Warning("Process " + _id + " was cancelled");
    EndAs(ProcessStatus::Cancelled);
    _eventDispatcher->RaiseProcessCancelled(this);
    throw;
  } catch (...) {
    // Not rethrown: callers learn of a failure from Status and Error, and only a cancellation
    // reaches them as an exception.
    Fail(std::current_exception(), "Process " + _id + " failed");
  }
}

// ---- Bundles ----

Task<> BundlesProcess::LoadBatchAsync(LoadingBatch batch, CancelToken token) {
  // All are created before the first await, so the bundles of a batch overlap.
  std::vector<Task<>> loads;
  for (const BundleDefinition& bundle : batch.Bundles)
    loads.push_back(LoadBundleWithRetryAsync(bundle.Label, token));
  try {
    co_await WhenAll(loads);
  } catch (...) {
    for (const Task<>& load : loads)
      FailureOf(load).Forget();  // the others run on, and their events tell how
    throw;
  }
}

Task<> BundlesProcess::LoadBundleWithRetryAsync(std::string label, CancelToken token) {
  // Taken once, so the time given to the policy and the results covers all attempts and the delays
  // between them.
  const double start = Time::Real();
  auto seconds = [start] { return Time::Real() - start; };
  _eventDispatcher->RaiseBundleStarted(label, this);
  // Counts from 1 and has no limit of its own; the policy ends it. Two failures and a success give
  // attempt 3 in the result and add 2 to _retryCount.
  for (int attempt = 1;; ++attempt) {
    std::exception_ptr failure = co_await FailureOf(DownloadAsync(label, token));
    if (!failure) {
      // From here CountDownloadedBytes takes the label's full size instead of its last reported
      // fraction.
      _completedLabelSet.insert(label);
      _eventDispatcher->RaiseBundleCompleted(label, this);
      _eventDispatcher->RaiseBundleResultReady({label, float(seconds()), attempt, {}}, this);
      co_return;
    }
    BundleLoadError error = co_await ClassifyAsync(failure, label, token);
    RetryDecision decision =
        _retryPolicy->ShouldRetry({error, attempt, TimeSpan::FromSeconds(seconds()), label, _id});
    if (!decision.ShouldRetry) {
      _eventDispatcher->RaiseBundleFailed(label, error, this);
      _eventDispatcher->RaiseBundleResultReady({label, float(seconds()), attempt, error}, this);
      throw BundleLoadException(error);
    }
    ++_retryCount;
    _log.Warning(
        Format("Retrying {0} after {1:F1}s: {2}", label, decision.Delay.TotalSeconds(), decision.Reason));
    // Only damaged cache data is thrown away; after other failures the next attempt keeps what is
    // there.
    if (error.ErrorType == BundleErrorType::CacheError) co_await ClearCacheAsync(label, token);
    co_await Delay(decision.Delay.TotalSeconds(), token);
  }
}

Task<> BundlesProcess::DownloadAsync(std::string label, CancelToken token) {
  Ref<IDownloadStallResolver> resolver = DownloadStallResolverRegistry::Resolver();
  // A skipped bundle counts as completed. If the check itself throws, that is a failed attempt
  // like any other.
  if (resolver && co_await resolver->CanSkipDownloadAsync(label, token)) {
    _log.Print("Pre-check: all resources on disk for '" + label + "', skipping download");
    co_return;
  }
  // Holds the process, as reports may come while nobody else does.
  auto onProgress = [self = Ref<BundlesProcess>(this), label](float progress) {
    self->OnBundleProgress(label, progress);
  };
  // A timeout of zero or less turns the stall monitor off. Otherwise each attempt gets a new
  // tracker, since clock, verdict and cancel source serve only once.
  if (_config.DownloadStallTimeout > TimeSpan()) {
    co_await New<BundleStallTracker>(label, _config, _log, token)
        ->DownloadWithStallMonitorAsync(_adapter, onProgress);
  } else {
    co_await _adapter->DownloadDependenciesAsync(label, onProgress, token);
  }
}

Task<> BundlesProcess::ClearCacheAsync(std::string label, CancelToken token) {
  if (Assets::Exists(label)) co_return;  // an older version, which isn't what came damaged
  try {
    co_await _adapter->ClearCacheAsync(label, token);
    _log.Print("Cleared cache for '" + label + "' before retry");
  } catch (const Cancelled&) {
    throw;
  } catch (...) {
    // Clearing is only an aid, so its failure doesn't end the retries.
    _log.Warning("Failed to clear cache for '" + label + "': " + ErrorInfo(std::current_exception()).message);
  }
}

Task<BundleLoadError> BundlesProcess::ClassifyAsync(std::exception_ptr failure, std::string label,
                                                    CancelToken token) {
  // The resolver has the first word, within 15 seconds. If it is absent, silent, late or failing,
  // ClassifyError decides by type and message.
  if (Ref<IDownloadStallResolver> resolver = DownloadStallResolverRegistry::Resolver()) {
    try {
      std::optional<BundleLoadError> error = co_await Base::UniTaskExtensions::Timeout(
          resolver->TryClassifyProviderFailureAsync(failure, label, token),
          BundleStallTracker::ResolverTimeout, token);
      if (error) co_return *error;
    } catch (const Cancelled&) {
      throw;
    } catch (...) {  // it has nothing to say
    }
  }
  co_return ClassifyError(failure, label);
}

// ---- Progress ----

void BundlesProcess::OnBundleProgress(const std::string& label, float progress) {
  // Overwrites, so a retry that starts again at 0.1 after 0.8 lowers the count.
  _activeLabelProgress[label] = progress;
  // Two labels of 100 bytes with 50 in common make a total of 150 but a sum of 200, which is
  // capped at 150.
  _downloadedBytes = std::min(CountDownloadedBytes(), _totalBytes);  // labels may share some
  RaiseProgressIfNeeded(false);
}

int64_t BundlesProcess::CountDownloadedBytes() const {
  auto bytesOf = [&](const std::string& label) -> int64_t {
    // Without sizes by label, each gets an equal share, rounded down: 100 bytes over 3 labels are
    // 33 each, 99 together.
    if (!_perLabelDownloadBytes) return _totalBytes / int64_t(_labels.size());
    auto place = _perLabelDownloadBytes->find(label);
    return place == _perLabelDownloadBytes->end() ? 0 : place->second;
  };
  int64_t sum = 0;
  for (const std::string& label : _completedLabelSet) sum += bytesOf(label);
  for (const auto& [label, progress] : _activeLabelProgress) {
    // A completed label keeps its entry here and would be counted twice without this check. Half
    // of 200 bytes adds 100.
    if (!_completedLabelSet.contains(label)) sum += int64_t(progress * float(bytesOf(label)));
  }
  return sum;
}

void BundlesProcess::RaiseProgressIfNeeded(bool isForced) {
  const double now = Time::Real();
  const float progress = Progress();
  if (!isForced) {
    // Neither early return touches _lastProgressUpdate, so after a quiet interval the next real
    // change goes out at once.
    if (_lastProgressUpdate && now - *_lastProgressUpdate < _config.ProgressUpdateInterval.TotalSeconds())
      return;
    // Less than 0.1 percentage points isn't worth an event. The difference is absolute, so a fall
    // after a retry is told too.
    if (std::abs(progress - _lastProgress) < 0.001f) return;
  }
  _lastProgress = progress;
  _lastProgressUpdate = now;
  const ProgressInfo info{_id,
                          progress,
                          _totalBytes,
                          _downloadedBytes,
                          CreateSnapshot().BytesPerSecond(),
                          int(_labels.size()),
                          int(_completedLabelSet.size())};
  ProgressChanged(info);
  _eventDispatcher->RaiseProgressUpdated(this, info);
}

}  // namespace RiruzuraVozav::Bundles
