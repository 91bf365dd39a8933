/*
 * Registers the settings for loading content bundles for reflection, with converters for the lists
 * in them, and gives the game an accessor to the loaded asset.
 */
#include "Sources/game/Parameters/BundlesParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(BundleConfig) {
  FIELD(Label);
  FIELD(Uncompressed);
  FIELD(Priority);
  // These three lists hold references to restrictions and not plain records, so they need another
  // converter than Bundles below.
  FIELD(HardLoadRestrictions).With(ReferenceJsonListConverter());
  FIELD(SoftLoadRestrictions).With(ReferenceJsonListConverter());
  FIELD(CacheRemovalRestrictions).With(ReferenceJsonListConverter());
}

REFLECT(BundlesData) {
  FIELD(FeatureEnabled);
  FIELD(MaxConcurrentDownloads);
  FIELD(MaxRetryAttempts);
  FIELD(InitialRetryDelaySeconds);
  FIELD(MaxRetryDelaySeconds);
  FIELD(UpdateCatalogBeforeLoading);
  FIELD(CatalogUpdateTotalTimeoutSeconds);
  FIELD(CatalogUpdatePerAttemptTimeoutSeconds);
  FIELD(CatalogUpdateRetryAttempts);
  FIELD(SoftBundlesWifiOnly);
  FIELD(AutoResumeSoftBundles);
  FIELD(Bundles).With(JsonListConverter());
}

REFLECT(BundlesParameters) {
  BASE(Asset);
  FIELD(data);
}

// Unset until the start-up has made the holders, and when the asset couldn't be loaded.
engine::Ref<BundlesParameters> The::BundlesParameters() {
  return ParametersOf<Velodash::BundlesParameters>();
}

}  // namespace Ortavia::Velodash
