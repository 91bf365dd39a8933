// What is downloaded after the game, when, and how.
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Bundles {

/// Asked anew each time.
class IBundleLoadingRestriction {
 public:
  virtual bool IsPasses() const = 0;

 protected:
  ~IBundleLoadingRestriction() = default;
};
using BundleLoadingRestrictions = std::vector<engine::Ref<IBundleLoadingRestriction>>;

struct BundleDefinition {
  std::string Label;
  // Before the game, in the background, and out of the cache again: when any of them passes.
  BundleLoadingRestrictions HardLoadRestrictions, SoftLoadRestrictions, CacheRemovalRestrictions;
  bool Uncompressed = false;
  int Priority = 0;
};

struct LoaderConfiguration {
  int MaxConcurrentDownloads = 4, MaxRetryAttempts = 3;
  engine::TimeSpan InitialRetryDelay = engine::TimeSpan::FromSeconds(1),
                   MaxRetryDelay = engine::TimeSpan::FromSeconds(30),
                   DownloadStallTimeout = engine::TimeSpan::FromSeconds(30);
  bool UpdateCatalogBeforeLoading = true;
  bool SoftBundlesWifiOnly = false, AutoResumeSoftBundles = false;
};

}  // namespace RiruzuraVozav::Bundles
