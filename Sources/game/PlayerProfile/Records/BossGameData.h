// How far the player has come with the bosses.
#pragma once

#include <algorithm>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct BossGameData {
  bool IsBossLevel = false;  // the next level
  int CupsAmount = 0;
  int TotalBossPassedCount = 0;
  int CurrentBossIndex = 0;
  int CurrentAttemptCount = 0;
  bool CupRewardAlreadyReceivedOnCurrentLevel = false;

  void PrepareForBossLevel() {
    IsBossLevel = true;
    CurrentAttemptCount = 0;
  }
  void ValidateOnLoad(int maxBossIndex) {
    CurrentBossIndex = std::clamp(CurrentBossIndex, 0, std::max(maxBossIndex, 0));
  }
  REFLECTED(BossGameData);
};

}  // namespace Ortavia::Velodash
