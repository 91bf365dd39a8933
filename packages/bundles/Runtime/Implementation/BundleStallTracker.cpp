/*
 * Runs one download beside a detached monitor, both on the token of _stallSource, so that either
 * can end the other. Progress reports move a clock, and the monitor wakes at intervals to measure
 * how long it has stood still. Its verdict goes into _stallError or _isConfirmedComplete before it
 * cancels, because the download's handler reads them to choose between throwing, returning and
 * passing the cancellation on.
 */
#include "packages/bundles/Runtime/Implementation/BundleStallTracker.h"

#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Extensions/UniTaskExtensions.h"

using namespace engine;

namespace RiruzuraVozav::Bundles {

Task<> BundleStallTracker::DownloadWithStallMonitorAsync(Ref<IAddressablesAdapter> adapter,
                                                         IAddressablesAdapter::ProgressCallback onProgress) {
  // Cancels on success and failure alike, or the monitor would go on waking after the download is
  // over.
  struct End {
    CancelSource& monitor;
    ~End() { monitor.Cancel(); }
  } end{_stallSource};
  MonitorStallAsync().Forget();
  try {
    co_await adapter->DownloadDependenciesAsync(
        _label,
        [self = Ref<BundleStallTracker>(this), onProgress](float progress) {
          self->OnProgress(progress);
          onProgress(progress);
        },
        _stallSource.Token());
  } catch (const Cancelled&) {
    if (_isConfirmedComplete) {
      _log.Print("Download completed for '" + _label + "' — resources confirmed on disk by stall resolver");
      co_return;
    }
    if (_stallError) throw DownloadStalledException(*_stallError);
    // With no verdict from the monitor, the cancellation came from elsewhere and stays one.
    throw;
  }
}

void BundleStallTracker::OnProgress(float progress) {
  // The first report starts the clock even at 0, later ones only when they rise: of 0, 0 and 0.2,
  // the first and the third set it.
  if (_lastProgressChangeTime && progress <= _lastProgressValue) return;
  _lastProgressValue = progress;
  _lastProgressChangeTime = Time::Real();
}

void BundleStallTracker::Stall(const std::string& message, bool isRecoverable) {
  _stallError.emplace(message, isRecoverable);
  _stallSource.Cancel();
}

Task<> BundleStallTracker::MonitorStallAsync() {
  constexpr int mostWaits = 20;
  const CancelToken token = _stallSource.Token();
  for (int waits = 0;;) {
    co_await Delay(_config.StallMonitorInterval.TotalSeconds(), token);
    if (!_lastProgressChangeTime) continue;
    const TimeSpan stalled = TimeSpan::FromSeconds(Time::Real() - *_lastProgressChangeTime);
    if (stalled <= _config.DownloadStallTimeout) continue;

    Ref<IDownloadStallResolver> resolver = DownloadStallResolverRegistry::Resolver();
    // Past 0% the resolver isn't asked. So waits needs no reset: once progress has risen, it isn't
    // used again.
    if (_lastProgressValue > 0 || !resolver)
      co_return Stall(Format("Download stalled at {0:F1}% - no progress for {1:F0}s",
                             _lastProgressValue * 100, stalled.TotalSeconds()));
    StallResolution resolution;
    try {
      resolution = co_await Base::UniTaskExtensions::Timeout(
          resolver->ResolveAsync(_label, _lastProgressValue, stalled, token), ResolverTimeout, token);
    } catch (const Cancelled&) {
      throw;
    } catch (...) {
      const std::string message = ErrorInfo(std::current_exception()).message;
      _log.Warning("Stall resolver failed for " + _label + ": " + message);
      co_return Stall("Download stalled at 0% - resolver error: " + message);
    }
    switch (resolution) {
      case StallResolution::WaitAndRetry:
        // The 20th such answer ends the attempt. Each of the 19 before restarts the clock, which
        // grants another full DownloadStallTimeout.
        if (++waits == mostWaits) {
          _log.Warning(Format("WaitAndRetry exhausted ({0}x) for {1}", mostWaits, _label));
          co_return Stall(
              Format("Download stalled at 0% - WaitAndRetry exhausted after {0} checks", mostWaits));
        }
        _log.Print(Format("Stall resolver: WaitAndRetry for {0} (#{1})", _label, waits));
        _lastProgressChangeTime = Time::Real();
        break;
      case StallResolution::Fail:
        // ClassifyError makes PadCancelled of a stall that isn't recoverable, and Stalled of the
        // others.
        co_return Stall("Download stalled at 0% - non-recoverable (resolver returned Fail)", false);
      case StallResolution::Complete:
        _log.Print("Stall resolver confirmed resources on disk for '" + _label + "' — completing download");
        _isConfirmedComplete = true;
        co_return _stallSource.Cancel();
      default:
        co_return Stall("Download stalled at 0% - resolver returned Retry");
    }
  }
}

}  // namespace RiruzuraVozav::Bundles
