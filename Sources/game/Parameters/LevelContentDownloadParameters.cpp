/*
 * Registers the settings for downloading level content and fetches the asset that holds them by
 * its path. The values sit in a nested LevelContentDownloadData, so a new setting is registered
 * there and not in the asset.
 */
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"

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

REFLECT(LevelContentDownloadParameters) {
  BASE(Asset);
  FIELD(data);
}

// Keeps nothing between calls: each one asks engine::Assets again, so a caller that needs several
// values should hold on to the Ref.
engine::Ref<LevelContentDownloadParameters> LevelContentDownloadParameters::Instance() {
  return engine::Assets::Get<LevelContentDownloadParameters>("Parameters/LevelContentDownloadParameters");
}
engine::Ref<LevelContentDownloadParameters> The::LevelContentDownloadParameters() {
  return Velodash::LevelContentDownloadParameters::Instance();
}

}  // namespace Ortavia::Velodash
