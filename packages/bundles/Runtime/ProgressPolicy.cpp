/*
 * Works out what a progress bar should show: the status decides first, and the share of bytes
 * counts only where the status leaves it open.
 */
#include "packages/bundles/Runtime/ProgressPolicy.h"

#include <algorithm>

namespace RiruzuraVozav::Bundles {

ProgressResult DefaultProgressPolicy::CalculateProgress(const ProgressContext& context) const {
  // 50 of 200 bytes give 0.25, and 210 are held at 1; an empty total can't be divided by.
  const float fraction =
      context.TotalBytes == 0
          ? 1  // all of it is here
          : std::clamp(float(context.DownloadedBytes) / float(context.TotalBytes), 0.f, 1.f);
  switch (context.Status) {
    case ProcessStatus::Completed:
      return ProgressResult::Completed();
    case ProcessStatus::Cancelled:
    case ProcessStatus::Failed:
      return {fraction, false, true};
    case ProcessStatus::Pending:
    case ProcessStatus::Calculating:
      return ProgressResult::Indeterminate();
    case ProcessStatus::Ready:
      return ProgressResult::Determinate(0);
    default:
      return ProgressResult::Determinate(fraction);
  }
}

}  // namespace RiruzuraVozav::Bundles
