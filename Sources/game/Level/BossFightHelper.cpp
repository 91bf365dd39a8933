/*
 * Keeps the player's way to the bosses in his profile and reads the rules for it from the game
 * parameters. Cups from regular levels add up until the current boss's price is reached; the boss
 * level is then flagged, and completing it takes the cups away and moves the index on. There is no
 * state here: the functions work on the one record in the profile, and those that change more than
 * the attempt count save it themselves.
 */
#include "Sources/game/Level/BossFightHelper.h"

#include <algorithm>

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/core/Format.h"

using namespace engine;

namespace Ortavia::Velodash {

static BossGameData& Progress() { return The::PlayerProfile()->BossData(); }
static const RewardsAndProgressionData& Rules() {
  // Needs the parameters to be there. MaxBossIndex() copes without them, which is why several
  // callers ask it first.
  return ParametersOf<RewardsAndProgressionGameParameters>()->data;
}

int BossFightHelper::MaxBossIndex() {
  auto parameters = ParametersOf<RewardsAndProgressionGameParameters>();
  // Converted to int before the subtraction, so an empty list gives 0 - 1 = -1, the same answer as
  // missing parameters.
  return parameters ? int(parameters->data.Bosses.size()) - 1 : -1;
}

bool BossFightHelper::IsBossLevel() {
  return Progress().IsBossLevel && !The::LevelChanger()->IsSpecialLevelSelected() && MaxBossIndex() >= 0;
}
void BossFightHelper::PrepareForBossLevel() {
  Progress().PrepareForBossLevel();
  The::PlayerProfile()->Save();
}
void BossFightHelper::CompleteBossLevel() {
  BossGameData& progress = Progress();
  progress.IsBossLevel = false;
  progress.CupsAmount = 0;
  progress.TotalBossPassedCount = SaturatingSum(progress.TotalBossPassedCount, 1);
  // With three bosses the index goes 0, 1, 2 and back to 0, while the total above keeps counting.
  // An index beyond a shortened list also returns to 0.
  progress.CurrentBossIndex = progress.CurrentBossIndex < MaxBossIndex() ? progress.CurrentBossIndex + 1 : 0;
  The::PlayerProfile()->Save();
  // Invoked after the record is changed and saved, so listeners already find the next boss as the
  // current one.
  The::LevelEvents()->NumberOfCompletedBossLevelsHasChanged.Invoke(progress.TotalBossPassedCount);
}
bool BossFightHelper::IsBossesMechanicsUnlocked() {
  return MaxBossIndex() >= 0 &&
         The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >= Rules().LevelsToActivateBossMechanic;
}

int BossFightHelper::CurrentBossIndex() { return Progress().CurrentBossIndex; }
int BossFightHelper::TotalBossPassedCount() { return Progress().TotalBossPassedCount; }
int BossFightHelper::CurrentAttemptCount() { return Progress().CurrentAttemptCount; }
void BossFightHelper::SetCurrentAttemptCount(int count) { Progress().CurrentAttemptCount = count; }

// ---- Cups ----

int BossFightHelper::CurrentCupsCount() { return Progress().CupsAmount; }
int BossFightHelper::NumberOfCupsRequiredToUnlockNextBoss() {
  return GetBossSettings(CurrentBossIndex()).CupCount;
}
int BossFightHelper::MaxPlayerPlaceToGetBossCup() { return Rules().MaxPlayerPlaceToGetBossCup; }
bool BossFightHelper::IsReadyToBoss() {
  // The first test has to stay first: without bosses the second one would throw RangeError.
  return MaxBossIndex() >= 0 && CurrentCupsCount() >= NumberOfCupsRequiredToUnlockNextBoss();
}
void BossFightHelper::OnCommonLevelCompleted(int playerPlace) {
  BossGameData& progress = Progress();
  if (playerPlace > MaxPlayerPlaceToGetBossCup() || progress.CupRewardAlreadyReceivedOnCurrentLevel) return;
  progress.CupRewardAlreadyReceivedOnCurrentLevel = true;
  // Cups stop at the current boss's price: with 3 of 3, one more gives clamp(4, 0, 3) = 3. The
  // inner max keeps the upper bound from falling below 0, which std::clamp requires.
  progress.CupsAmount =
      std::clamp(progress.CupsAmount + 1, 0, std::max(NumberOfCupsRequiredToUnlockNextBoss(), 0));
  The::PlayerProfile()->Save();
}
void BossFightHelper::OnCommonLevelRetryWasSelected() {
  Progress().IsBossLevel = false;
  // Marked as if the cup had been given, so OnCommonLevelCompleted() returns early for the
  // repeated race.
  Progress().CupRewardAlreadyReceivedOnCurrentLevel = true;
  The::PlayerProfile()->Save();
}

// ---- Who he is ----

const BossSettings& BossFightHelper::GetBossSettings(int bossIndex) {
  if (bossIndex < 0 || bossIndex > MaxBossIndex())
    throw RangeError(Format("there is no boss {0}", bossIndex));
  return Rules().Bosses[size_t(bossIndex)];
}
const BossParameters& BossFightHelper::GetBossParameters(int bossIndex) {
  const std::vector<BossParameters>& bosses = The::BossBank()->Bosses;
  // The rules list bosses in their order of appearance, the bank is searched by type. So the index
  // leads to a type, and the type to the parameters.
  auto boss = std::ranges::find(bosses, GetBossSettings(bossIndex).Type, &BossParameters::Type);
  if (boss == bosses.end()) throw KeyError("the bank has no boss of the current type");
  return *boss;
}
const BossParameters& BossFightHelper::CurrentBoss() { return GetBossParameters(CurrentBossIndex()); }
int BossFightHelper::CurrencyReward() { return GetBossSettings(CurrentBossIndex()).CurrencyReward; }
int BossFightHelper::PremiumCurrencyReward() {
  return GetBossSettings(CurrentBossIndex()).PremiumCurrencyReward;
}

int BossFightHelper::GetLevelIndexForBoss(EBoss bossType) {
  const std::vector<int> indices = The::LevelsConfig()->GetLevelIndices(true);
  // Bosses share levels when there are fewer levels than bosses: with 3 levels, boss 5 gets the
  // entry at 5 % 3 = 2.
  return indices.empty() ? 0 : indices[size_t(The::BossBank()->GetIndexOfBoss(bossType)) % indices.size()];
}

}  // namespace Ortavia::Velodash
