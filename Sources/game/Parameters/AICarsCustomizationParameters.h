// Which cars and cosmetics bots have, by the player's level.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RewardItems/RewardQueues.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

/// Which cars and cosmetics bots have, by the player's level.
struct AICarsCustomizationData {
  int MaxNumberOfPremiumCarsUses = 2;  // in one race
  std::vector<AICarCustomizationProgress> CarsProgress, TiresProgress, SkinsProgress, NeonsProgress;
  void RefuseFaults() const;
  REFLECTED(AICarsCustomizationData);
};
class AICarsCustomizationParameters final : public ConfigWithData<AICarsCustomizationData> {
  REFLECTED(AICarsCustomizationParameters);
};

namespace The {
const struct AICarsCustomizationData& AICarsCustomizationParameters();
}

}  // namespace Ortavia::Velodash
