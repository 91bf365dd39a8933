// How bundles are downloaded.
#pragma once

#include "engine/core/TimeSpan.h"

namespace RiruzuraVozav::Bundles {

/// For labels that are being loaded already: wait with whoever loads them, or refuse.
enum class ProcessCollisionBehavior : int { Join = 0, Reject = 1 };

struct LoaderConfiguration {
  int MaxConcurrentDownloads = 4;
  engine::TimeSpan ProgressUpdateInterval = engine::TimeSpan::FromMilliseconds(100);
  engine::TimeSpan ConnectionTimeout = engine::TimeSpan::FromSeconds(30);
  int MaxRetryAttempts = 3;
  engine::TimeSpan InitialRetryDelay = engine::TimeSpan::FromSeconds(1);
  float RetryDelayMultiplier = 2;
  engine::TimeSpan MaxRetryDelay = engine::TimeSpan::FromSeconds(30);
  bool UpdateCatalogBeforeLoading = true;
  engine::TimeSpan CatalogUpdateInterval;  // 0: each time
  bool SoftBundlesWifiOnly = false, AutoResumeSoftBundles = false;
  engine::TimeSpan SoftLoadResumeDebounce = engine::TimeSpan::FromSeconds(5);
  ProcessCollisionBehavior CollisionBehavior = ProcessCollisionBehavior::Join;
  engine::TimeSpan DownloadStallTimeout = engine::TimeSpan::FromSeconds(30);  // 0: never
  engine::TimeSpan StallMonitorInterval = engine::TimeSpan::FromSeconds(5);
  int MaxParallelDownloadOperations = 1;  // of all processes together; 0: no limit

  /// ArgumentError for the first setting that makes no sense.
  void Validate() const;
};

}  // namespace RiruzuraVozav::Bundles
