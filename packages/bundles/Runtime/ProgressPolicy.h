// How far a process is.
#pragma once

#include "packages/bundles/Runtime/IBundlesProcess.h"

namespace RiruzuraVozav::Bundles {

struct ProgressContext {
  int64_t TotalBytes = 0, DownloadedBytes = 0;
  ProcessStatus Status = ProcessStatus::Pending;
  // DefaultProgressPolicy goes by bytes and status and leaves both counts unread.
  int TotalBundles = 0, CompletedBundles = 0;
};

struct ProgressResult {
  float Progress = 0;            // 0 to 1
  bool IsIndeterminate = false;  // it says nothing yet
  bool IsFrozen = false;         // it won't move again

  // Flags left out keep their defaults, so the bar can still move.
  static ProgressResult Determinate(float progress) { return {progress}; }
  // The 0 only fills the place; IsIndeterminate tells the reader not to take it for an empty bar.
  static ProgressResult Indeterminate() { return {0, true}; }
  static ProgressResult Completed() { return {1}; }
};

class IProgressPolicy {
 public:
  virtual ProgressResult CalculateProgress(const ProgressContext& context) const = 0;

 protected:
  // Neither public nor virtual: a policy can't be deleted through this interface.
  ~IProgressPolicy() = default;
};

/// By bytes.
class DefaultProgressPolicy final : public engine::Object, public IProgressPolicy {
 public:
  ProgressResult CalculateProgress(const ProgressContext& context) const override;
};

}  // namespace RiruzuraVozav::Bundles
