#include "Sources/game/Level/BossFightHelper.h"

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/The.h"

namespace Ortavia::Velodash {

int BossFightHelper::MaxBossIndex() {
  engine::Ref<RewardsAndProgressionGameParameters> parameters =
      ParametersOf<RewardsAndProgressionGameParameters>();
  return parameters ? int(parameters->data.Bosses.size()) - 1 : -1;
}

static const BossSettings& CurrentSettings() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.Bosses.at(
      size_t(The::PlayerProfile()->BossData().CurrentBossIndex));
}
int BossFightHelper::CurrencyReward() { return CurrentSettings().CurrencyReward; }
int BossFightHelper::PremiumCurrencyReward() { return CurrentSettings().PremiumCurrencyReward; }
int BossFightHelper::NumberOfCupsRequiredToUnlockNextBoss() { return CurrentSettings().CupCount; }
const BossParameters& BossFightHelper::CurrentBoss() {
  const std::vector<BossParameters>& bosses = The::BossBank()->Bosses;
  auto boss = std::ranges::find(bosses, CurrentSettings().Type, &BossParameters::Type);
  if (boss == bosses.end()) throw engine::KeyError("the bank has no boss of the current type");
  return *boss;
}

bool BossFightHelper::IsBossLevel() {
  return The::PlayerProfile()->BossData().IsBossLevel && !The::LevelChanger()->IsSpecialLevelSelected();
}
void BossFightHelper::PrepareForBossLevel() {
  BossGameData& bossData = The::PlayerProfile()->BossData();
  bossData.IsBossLevel = true;
  bossData.CurrentAttemptCount = 0;
  The::PlayerProfile()->Save();
}
bool BossFightHelper::IsBossesMechanicsUnlocked() {
  return The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >=
         ParametersOf<RewardsAndProgressionGameParameters>()->data.LevelsToActivateBossMechanic;
}

int BossFightHelper::CurrentCupsCount() { return The::PlayerProfile()->BossData().CupsAmount; }
int BossFightHelper::MaxPlayerPlaceToGetBossCup() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.MaxPlayerPlaceToGetBossCup;
}
void BossFightHelper::OnCommonLevelRetryWasSelected() {
  BossGameData& bossData = The::PlayerProfile()->BossData();
  bossData.IsBossLevel = false;
  bossData.CupRewardAlreadyReceivedOnCurrentLevel = true;
  The::PlayerProfile()->Save();
}

}  // namespace Ortavia::Velodash
