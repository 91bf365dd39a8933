/*
 * Tests the settings from top to bottom and throws at the first bad one, so further bad settings
 * stay unreported until that one is put right.
 */
#include "packages/bundles/Runtime/LoaderConfiguration.h"

#include "engine/core/Error.h"

using engine::TimeSpan;

namespace RiruzuraVozav::Bundles {

void LoaderConfiguration::Validate() const {
  auto refuse = [](bool isWrong, const char* why) {
    if (isWrong) throw engine::ArgumentError(why);
  };
  const TimeSpan zero;
  refuse(MaxConcurrentDownloads < 1, "MaxConcurrentDownloads must be at least 1.");
  refuse(ProgressUpdateInterval < zero, "ProgressUpdateInterval cannot be negative.");
  refuse(ConnectionTimeout <= zero, "ConnectionTimeout must be positive.");
  refuse(MaxRetryAttempts < 0, "MaxRetryAttempts cannot be negative.");
  refuse(InitialRetryDelay < zero, "InitialRetryDelay cannot be negative.");
  // Negated so that NaN is refused too: NaN >= 1 is false, but so is NaN < 1, which would let it
  // through.
  refuse(!(RetryDelayMultiplier >= 1), "RetryDelayMultiplier must be at least 1.");
  // As InitialRetryDelay is known not to be negative here, this keeps MaxRetryDelay from being
  // negative as well.
  refuse(MaxRetryDelay < InitialRetryDelay, "MaxRetryDelay must be at least InitialRetryDelay.");
  refuse(DownloadStallTimeout < zero, "DownloadStallTimeout cannot be negative.");
  // The interval only matters with a stall timeout; if that is 0, an interval of 0 passes.
  refuse(DownloadStallTimeout > zero && StallMonitorInterval <= zero,
         "StallMonitorInterval must be positive when DownloadStallTimeout is enabled.");
  refuse(CatalogUpdateInterval < zero, "CatalogUpdateInterval cannot be negative.");
  refuse(SoftLoadResumeDebounce < zero, "SoftLoadResumeDebounce cannot be negative.");
  refuse(MaxParallelDownloadOperations < 0, "MaxParallelDownloadOperations cannot be negative.");
}

}  // namespace RiruzuraVozav::Bundles
