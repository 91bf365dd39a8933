// When bundles of content are loaded.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RemoteConfigs/ListConverters.h"
#include "Sources/game/RemoteConfigs/SerializableRestriction.h"

namespace Ortavia::Velodash {

// One bundle and the conditions for it. A new one has priority 0 and three empty lists of
// restrictions.
struct BundleConfig {
  std::string Label;
  bool Uncompressed = false;
  int Priority = 0;
  // Before the game, in the background, and out of the cache again.
  std::vector<engine::Ref<SerializableRestriction>> HardLoadRestrictions, SoftLoadRestrictions,
      CacheRemovalRestrictions;

  REFLECTED(BundleConfig);
};

// The settings for all downloads, and the list of bundles. The values here hold until the asset or
// a JSON text brings others; Bundles starts empty.
struct BundlesData {
  bool FeatureEnabled = true;
  int MaxConcurrentDownloads = 4, MaxRetryAttempts = 3;
  float InitialRetryDelaySeconds = 1, MaxRetryDelaySeconds = 30;
  bool UpdateCatalogBeforeLoading = false;
  float CatalogUpdateTotalTimeoutSeconds = 10, CatalogUpdatePerAttemptTimeoutSeconds = 5;
  int CatalogUpdateRetryAttempts = 2;
  bool SoftBundlesWifiOnly = true, AutoResumeSoftBundles = true;
  // A JsonList and not a plain vector; it goes with the JsonListConverter that the registration of
  // this field names.
  JsonList<BundleConfig> Bundles;

  REFLECTED(BundlesData);
};

// Adds nothing of its own: what can be tuned is in BundlesData, and ConfigWithData carries it.
class BundlesParameters final : public ConfigWithData<BundlesData> {
  REFLECTED(BundlesParameters);
};

namespace The {
engine::Ref<class BundlesParameters> BundlesParameters();
}

}  // namespace Ortavia::Velodash
