/*
 * Keeps the player's season, experience and claimed stages in the battle pass. Each method changes
 * the fields and then saves the whole profile through The::PlayerProfile(), so a profile must be
 * loaded by then. Where listeners are told of new experience, the save comes first, so they find
 * the new state already marked for writing.
 */
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"

namespace Ortavia::Velodash {

REFLECT(BattlePassGameData) {
  FIELD(seasonEndTime);
  FIELD(currentSeason);
  FIELD(currentExperience);
  FIELD(claimedFreeStages);
  FIELD(tutorialWasPresented);
  FIELD(seasonsStarted);
  FIELD(claimedPremiumStages);
}

static void Save() { The::PlayerProfile()->Save(); }

void BattlePassGameData::StartNewSeason(int64_t endTime) {
  // A number below 0 means that no season has begun; from -1 the first becomes 0. Later seasons
  // keep the tutorial mark.
  if (currentSeason < 0) tutorialWasPresented = false;
  ++currentSeason;
  claimedFreeStages.clear();
  claimedPremiumStages.clear();
  currentExperience = 0;
  seasonEndTime = endTime;
  seasonsStarted.push_back(currentSeason);
  Save();
  The::BattlePassEvents()->BattlePassExperienceAmountChanged.Invoke(0);
}
void BattlePassGameData::SetSeasonEndTime(int64_t endTime) {
  seasonEndTime = endTime;
  Save();
}
void BattlePassGameData::SetClaimedFreeStage(int stageIndex) {
  claimedFreeStages.push_back(stageIndex);
  Save();
}
void BattlePassGameData::SetClaimedPremiumStage(int stageIndex) {
  claimedPremiumStages.push_back(stageIndex);
  Save();
}
void BattlePassGameData::SetTutorialWasPresented() {
  tutorialWasPresented = true;
  Save();
}

bool BattlePassGameData::AddBattlePassExperience(int amount, EBattlePassExpIncomeSource source) {
  const auto manager = The::BattlePassManager();
  if (amount <= 0 || !manager || !manager->NeedGiveExperience()) return false;
  const engine::Ref<BattlePassSeason> season = manager->CurrentBattlePassSeason();
  const BattlePassSeasonStages& stages = season->Stages();
  const BattlePassEvents& events = *The::BattlePassEvents();
  // Told before anything changes: listeners get the old experience and the full amount, even if
  // the limit below cuts it.
  events.BattlePassExperienceIncoming.Invoke(currentExperience, amount, source);
  // Has to be read before the experience grows, or the old progress is lost.
  PrevNormalizedExperience = season->CurrentNormalizedProgress();
  const int stageBefore = stages.CurrentStageIndex();
  // The sum stops at the limit of int instead of overflowing, then at what the last stage needs:
  // 950 and 100 with a limit of 1000 give 1000.
  currentExperience = std::min(SaturatingSum(currentExperience, amount), stages.MaxStageNeedExperience());
  Save();
  const int stage = stages.CurrentStageIndex();
  // A gain that passes several stages is told once, with the stage reached in the end.
  if (stage != stageBefore) events.BattlePassStageCompleted.Invoke(stage, season->HasPremium(), source);
  events.BattlePassExperienceAmountChanged.Invoke(currentExperience);
  return true;
}

}  // namespace Ortavia::Velodash
