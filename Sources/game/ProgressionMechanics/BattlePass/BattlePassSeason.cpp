/*
 * Runs one battle pass season: points and end time are read from the player's profile on each
 * call, while stages and product come from the constructor's settings. The constructor puts the
 * timer into the common update layer; when an update finds no time left, the timer takes itself
 * out and raises its event. The season combines stages, claims and time to tell whether it is
 * over.
 */
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"

namespace Ortavia::Velodash {

static BattlePassGameData& Progress() { return The::PlayerProfile()->BattlePassData(); }

// ---- Its time ----

void BattlePassSeasonTime::EnableBattlePassSeasonTimer() { AddToUpdate(EUpdateLayer::Common, this); }
void BattlePassSeasonTime::DisableBattlePassSeasonTimer() { RemoveFromUpdate(EUpdateLayer::Common, this); }

int64_t BattlePassSeasonTime::SeasonEndTime() { return Progress().seasonEndTime; }
int64_t BattlePassSeasonTime::LeftSeasonTime() const { return SeasonEndTime() - clock_->UnixTime(); }

void BattlePassSeasonTime::UpdateObject(float) {
  if (LeftSeasonTime() > 0) return;
  // Leaves the update before the event, so that later updates don't raise it again and a handler
  // that starts the timer anew is not undone.
  DisableBattlePassSeasonTimer();
  SeasonTimeEnded();
}

// ---- The season ----

BattlePassSeason::BattlePassSeason(int seasonIndex, const BattlePassSeasonSettings& settings,
                                   engine::Ref<UnixTimeProvider> clock)
    : seasonIndex_(seasonIndex),
      currentStoreProductName(settings.ProductStoreName),
      stages_(settings.stages),
      claim_(*this),
      time_(engine::New<BattlePassSeasonTime>(std::move(clock))) {
  time_->EnableBattlePassSeasonTimer();
}

bool BattlePassSeason::HasPremium() const {
  return The::PlayerProfile()->StoreProductsPlayerData().IsNonConsumablePurchased(currentStoreProductName);
}

float BattlePassSeason::CurrentNormalizedProgress() const {
  // With stages at 0, 100 and 250 points and 130 points now, this is 100, the way is 150, and the
  // result is 30 / 150 = 0.2.
  const int from =
      stages_.GetBattlePassSeasonStageByStageIndex(stages_.CurrentStageIndex()).NeedExperienceToUnlock;
  // At the last stage the next one is that stage itself, so the way would be 0 and could not be
  // divided by.
  if (from == stages_.MaxStageNeedExperience()) return 1;
  const int way = stages_.NextStageNeedExperience() - from;
  // Points below the first stage's need would give a negative share; the clamp makes it 0.
  return std::clamp(float(Progress().currentExperience - from) / float(way), 0.f, 1.f);
}
float BattlePassSeason::PrevNormalizedProgress() { return Progress().PrevNormalizedExperience; }

bool BattlePassSeason::IsSeasonEnded() const {
  if (stages_.IsMaxStage() && claim_.IsAllRewardsClaimed()) return true;
  // Once the time is up, a reached prize that can still be claimed keeps the season open. Premium
  // prizes count here only if premium was bought.
  return IsSeasonTimeEnded() && !claim_.IsAnyNotClaimedRewardAvailable();
}

std::vector<BattlePassStageSettings> BattlePassSeason::GetSeasonTopStages() const {
  std::vector<BattlePassStageSettings> top;
  for (const BattlePassSeasonStage& stage : stages_.CurrentBattlePassSeasonStages()) {
    if (stage.BattlePassStageSettings.StageInPopup.ShowStageInPopup)
      top.push_back(stage.BattlePassStageSettings);
  }
  // The lowest priority number comes first; stages with equal numbers stay in season order.
  std::ranges::stable_sort(top, {},
                           [](const auto& stage) { return stage.StageInPopup.ShowStageInPopupPriority; });
  return top;
}

}  // namespace Ortavia::Velodash
