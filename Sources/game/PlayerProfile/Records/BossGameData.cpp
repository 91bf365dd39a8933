/*
 * Lists the fields of the boss progress that reflection can reach; no logic lives here.
 */
#include "Sources/game/PlayerProfile/Records/BossGameData.h"

namespace Ortavia::Velodash {

REFLECT(BossGameData) {
  FIELD(IsBossLevel);
  FIELD(CupsAmount);
  FIELD(TotalBossPassedCount);
  FIELD(CurrentBossIndex);
  FIELD(CurrentAttemptCount);
  FIELD(CupRewardAlreadyReceivedOnCurrentLevel);
}

}  // namespace Ortavia::Velodash
