// Tells of downloads, always on the main thread.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/MainThread.h"
#include "engine/tasks/Worker.h"
#include "packages/bundles/Runtime/IBundlesProcess.h"
#include "packages/bundles/Runtime/SizeInfo.h"

namespace RiruzuraVozav::Bundles {

/// What is raised on the main thread is heard before the call returns, the rest in the next frame.
class BundlesEventDispatcher final : public engine::Object {
 public:
  using Process = engine::Ref<IBundlesProcess>;

  // A process may end without ProcessStarted: BundlesProcess calculates the size first, and a
  // cancellation or failure there already raises ProcessCancelled or ProcessFailed.
  engine::Event<const Process&> ProcessCreated, ProcessStarted, ProcessCompleted, ProcessCancelled;
  // Raised after the status became Failed, so the process itself already shows the same error.
  engine::Event<const Process&, const BundleLoadError&> ProcessFailed;
  // Comes once the process is Ready and has stored the size.
  engine::Event<const Process&, const SizeInfo&> SizeCalculated;
  // BundlesProcess thins these out by time and by change, except for the one on completion.
  engine::Event<const Process&, const ProgressInfo&> ProgressUpdated;

  // BundleStarted comes once for a bundle in a load, however often it is retried. BundleCompleted
  // also comes when the download was skipped because all was on disk.
  engine::Event<const std::string&, const Process&> BundleStarted, BundleCompleted;
  /// It won't be tried again.
  engine::Event<const std::string&, const BundleLoadError&, const Process&> BundleFailed;
  /// After either of the two.
  engine::Event<const BundleResult&, const Process&> BundleResultReady;

  engine::Event<const std::string&> AssetLoadStarted;
  engine::Event<const std::string&, const engine::Ref<engine::Object>&> AssetLoadCompleted;
  engine::Event<const std::string&, const BundleLoadError&> AssetLoadFailed;

  void RaiseProcessCreated(const Process& process) { Raise(ProcessCreated, process); }
  void RaiseProcessStarted(const Process& process) { Raise(ProcessStarted, process); }
  void RaiseProcessCompleted(const Process& process) { Raise(ProcessCompleted, process); }
  void RaiseProcessCancelled(const Process& process) { Raise(ProcessCancelled, process); }
  void RaiseProcessFailed(const Process& process, const BundleLoadError& error) {
    Raise(ProcessFailed, process, error);
  }
  void RaiseSizeCalculated(const Process& process, const SizeInfo& size) {
    Raise(SizeCalculated, process, size);
  }
  void RaiseProgressUpdated(const Process& process, const ProgressInfo& progress) {
    Raise(ProgressUpdated, process, progress);
  }
  void RaiseBundleStarted(const std::string& label, const Process& process) {
    Raise(BundleStarted, label, process);
  }
  void RaiseBundleCompleted(const std::string& label, const Process& process) {
    Raise(BundleCompleted, label, process);
  }
  void RaiseBundleFailed(const std::string& label, const BundleLoadError& error, const Process& process) {
    Raise(BundleFailed, label, error, process);
  }
  void RaiseBundleResultReady(const BundleResult& result, const Process& process) {
    Raise(BundleResultReady, result, process);
  }
  void RaiseAssetLoadStarted(const std::string& label) { Raise(AssetLoadStarted, label); }
  void RaiseAssetLoadCompleted(const std::string& label, const engine::Ref<engine::Object>& asset) {
    Raise(AssetLoadCompleted, label, asset);
  }
  void RaiseAssetLoadFailed(const std::string& label, const BundleLoadError& error) {
    Raise(AssetLoadFailed, label, error);
  }

 private:
  // The types come from the event alone, as type_identity_t keeps the arguments out of deduction;
  // they only have to convert. An event must take const references to fit.
  template <class... Args>
  void Raise(engine::Event<const Args&...>& event, const std::type_identity_t<Args>&... args) {
    if (engine::IsMainThread()) return event(args...);
    // The arguments are copied, since what they refer to may be gone when this runs. The event
    // goes by reference, so self must keep the dispatcher that holds it alive; an event from
    // outside this object would lack that protection.
    engine::PostToMain([self = engine::Ref<const Object>(this), &event, args...] { event(args...); });
  }
};

}  // namespace RiruzuraVozav::Bundles
