/*
 * Registers for reflection the settings that steer the download of levels and bundles, and gives
 * access to the assets that hold them. The settings proper sit in plain records, which the assets
 * carry in their data field. Level download settings are fetched by a fixed path, while the bundle
 * settings are looked up by type through ParametersOf.
 */
#include "Sources/game/Parameters/ContentParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(LevelContentDownloadData) {
  FIELD(isContentDownloadEnabled);
  FIELD(numberOfLevelsNeedToCompleteToStartDownload);
  FIELD(numberOfRegularLevelsToDownloadInAdvance);
  FIELD(numberOfBossLevelsToDownloadInAdvance);
  FIELD(numberOfLevelsNeedToCompleteToStartSpecialLevelsDownload);
  FIELD(maxDownloadAttemptsNumber);
  FIELD(redownloadDelayIncreasePerAttempt);
  FIELD(maxRedownloadDelay);
  FIELD(downloadStallTimeoutSeconds);
}

REFLECT(BundleConfig) {
  FIELD(Label);
  FIELD(Uncompressed);
  FIELD(Priority);
  // The three lists of restrictions share one converter, which is not the one that Bundles uses
  // below. A further list of restrictions needs the same converter to be read and written alike.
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

REFLECT(ContentPreloadConfig) {
  BASE(Asset);
  FIELD(GameObjectsToPreload);
}

REFLECT(LevelContentDownloadParameters) {
  BASE(Asset);
  FIELD(data);
}
REFLECT(BundlesParameters) {
  BASE(Asset);
  FIELD(data);
}

engine::Ref<LevelContentDownloadParameters> LevelContentDownloadParameters::Instance() {
  // Nothing is kept here: each call asks Assets again, so the path must match the place of the
  // asset.
  return engine::Assets::Get<LevelContentDownloadParameters>("Parameters/LevelContentDownloadParameters");
}
engine::Ref<ContentPreloadConfig> ContentPreloadConfig::Instance() {
  return engine::Assets::Get<ContentPreloadConfig>("Parameters/ContentPreloadConfig");
}
// Only forwards to Instance(), so both ways lead to the same lookup.
engine::Ref<LevelContentDownloadParameters> The::LevelContentDownloadParameters() {
  return Velodash::LevelContentDownloadParameters::Instance();
}
engine::Ref<BundlesParameters> The::BundlesParameters() {
  return ParametersOf<Velodash::BundlesParameters>();
}

}  // namespace Ortavia::Velodash
