#include "Sources/game/Level/BossFightHelper.h"

#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"

namespace Ortavia::Velodash {

int BossFightHelper::MaxBossIndex() {
  engine::Ref<RewardsAndProgressionGameParameters> parameters =
      ParametersOf<RewardsAndProgressionGameParameters>();
  return parameters ? int(parameters->data.Bosses.size()) - 1 : -1;
}

bool BossFightHelper::IsBossLevel() {
  return PlayerProfile::Current()->BossData().IsBossLevel && !The::LevelChanger()->IsSpecialLevelSelected();
}
void BossFightHelper::PrepareForBossLevel() {
  BossGameData& bossData = PlayerProfile::Current()->BossData();
  bossData.IsBossLevel = true;
  bossData.CurrentAttemptCount = 0;
  PlayerProfile::Current()->Save();
}

}  // namespace Ortavia::Velodash
