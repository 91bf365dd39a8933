// When the content of levels is loaded.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RemoteConfigs/ListConverters.h"
#include "Sources/game/RemoteConfigs/SerializableRestriction.h"

namespace Ortavia::Velodash {

// Holds the numbers that decide when level content is fetched ahead of the player, how much of it,
// and how failed downloads are retried. They are plain data with defaults, wrapped in a config
// class that is reached through Instance or the accessor in The. The code that downloads isn't
// here.
struct LevelContentDownloadData {
  bool isContentDownloadEnabled = true;
  int numberOfLevelsNeedToCompleteToStartDownload = 20;
  int numberOfRegularLevelsToDownloadInAdvance = 20;
  int numberOfBossLevelsToDownloadInAdvance = 1;
  int numberOfLevelsNeedToCompleteToStartSpecialLevelsDownload = 1;
  int maxDownloadAttemptsNumber = 5;
  float redownloadDelayIncreasePerAttempt = 5;  // all in seconds
  float maxRedownloadDelay = 15;
  float downloadStallTimeoutSeconds = 30;

  REFLECTED(LevelContentDownloadData);
};

class LevelContentDownloadParameters final : public ConfigWithData<LevelContentDownloadData> {
 public:
  static engine::Ref<LevelContentDownloadParameters> Instance();
  REFLECTED(LevelContentDownloadParameters);
};

namespace The {
// The word class makes the argument name the type, even where this function of the same name hides
// it.
engine::Ref<class LevelContentDownloadParameters> LevelContentDownloadParameters();
}

}  // namespace Ortavia::Velodash
