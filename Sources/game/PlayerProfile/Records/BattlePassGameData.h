// How far the player has come in the battle pass.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct BattlePassGameData {
  int64_t seasonEndTime = 0;
  int currentSeason = -1;
  int currentExperience = 0;
  std::vector<int> claimedFreeStages;
  bool tutorialWasPresented = true;
  std::vector<int> seasonsStarted;
  std::vector<int> claimedPremiumStages;
  REFLECTED(BattlePassGameData);
};

}  // namespace Ortavia::Velodash
