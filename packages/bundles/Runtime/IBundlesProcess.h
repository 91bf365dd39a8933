// One download of several bundles.
#pragma once

#include <optional>

#include "engine/core/Callback.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"
#include "packages/bundles/Runtime/BundleLoadError.h"

namespace RiruzuraVozav::Bundles {

/// The last three are final.
enum class ProcessStatus : int {
  Pending = 0,
  Calculating = 1,
  Ready = 2,
  Loading = 3,
  Completed = 4,
  Cancelled = 5,
  Failed = 6,
};
inline bool IsFinal(ProcessStatus status) { return status >= ProcessStatus::Completed; }

struct ProgressInfo {
  std::string ProcessId;
  float Progress = 0;  // 0 to 1
  int64_t TotalBytes = 0, DownloadedBytes = 0;
  double BytesPerSecond = 0;
  int TotalBundles = 0, CompletedBundles = 0;

  std::string ToText() const;
};

/// A process as it was when it was asked.
struct ProcessSnapshot {
  std::string Id;
  ProcessStatus Status = ProcessStatus::Pending;
  std::vector<std::string> Labels;
  int64_t TotalBytes = 0, DownloadedBytes = 0;
  float Progress = 0;  // 0 to 1
  BundleLoadError Error;
  float CreatedAt = 0;  // seconds of real time since the start of the game, as the next two
  std::optional<float> StartedAt, CompletedAt;
  int RetryCount = 0;
  bool HasUncompressedBundles = false;

  /// Of one that still runs, until now.
  std::optional<float> DurationSeconds() const;
  double BytesPerSecond() const;
  std::string ToText() const;
};

class IBundlesProcess {
 public:
  virtual const std::string& Id() const = 0;
  virtual ProcessStatus Status() const = 0;
  virtual const std::vector<std::string>& Labels() const = 0;
  virtual float Progress() const = 0;  // 0 to 1
  /// Says why it has failed.
  virtual const BundleLoadError& Error() const = 0;
  virtual engine::Event<ProcessStatus>& StatusChanged() = 0;

  /// Starts it, or waits with whoever did. Ends also after a failure, which Status and Error tell; throws
  /// only Cancelled.
  virtual engine::Task<> LoadAsync(engine::CancelToken token = {}) = 0;
  virtual void Cancel() = 0;
  virtual ProcessSnapshot CreateSnapshot() const = 0;

 protected:
  ~IBundlesProcess() = default;
};

}  // namespace RiruzuraVozav::Bundles
