/*
 * Works out from the player's points which stage of a season is reached, sells the next one, and
 * hands out free and premium prizes. Needs are kept as running totals, so the current stage is
 * found by a search and never stored. Claims are two lists of stage indices in the profile,
 * compared with the reached stage on each question. A claim is first recorded there, then the
 * prize is given, then the event is raised.
 */
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeasonStages.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"

namespace Ortavia::Velodash {

static BattlePassGameData& Progress() { return The::PlayerProfile()->BattlePassData(); }

// ---- Stages ----

BattlePassSeasonStages::BattlePassSeasonStages(const std::vector<BattlePassStageSettings>& settings) {
  int experience = 0;
  // Turns the points of each stage into totals: 0, 100 and 150 become 0, 100 and 250. The totals
  // must not fall from one stage to the next, since CurrentStageIndex does a binary search on
  // them.
  for (const BattlePassStageSettings& stage : settings)
    battlePassSeasonStages.push_back({stage, experience = SaturatingSum(experience, stage.Exp)});
}

int BattlePassSeasonStages::CurrentStageIndex() const {
  // Finds the first stage that needs more than the player has; the one before it is current. With
  // totals 0, 100 and 250, 100 points find index 2 and so give stage 1.
  const auto next = std::ranges::upper_bound(battlePassSeasonStages, Progress().currentExperience, {},
                                             &BattlePassSeasonStage::NeedExperienceToUnlock);
  // Points below the first total, or an empty list, would give -1; they count as stage 0.
  return std::max(int(next - battlePassSeasonStages.begin()) - 1, 0);
}

bool BattlePassSeasonStages::TryUnlockNextStage() const {
  // Asked before anything is spent, so a refusal costs the player nothing.
  if (!The::BattlePassManager()->NeedGiveExperience()) return false;
  constexpr auto source = ECurrencyOutcomeSource::BattlePassStagePurchase;
  // With 130 points and the next stage at 250, 120 are missing. The points already earned count
  // towards the stage, but the price stays the same.
  const int missing = NextStageNeedExperience() - Progress().currentExperience;
  const int cost = UnlockNextStageCost();
  if (!The::PlayerProfile()->TrySpendCurrency(cost, source)) {
    The::CurrencyEvents()->PurchaseFailed.Invoke(source, ECurrencyType::Money, cost);
    return false;
  }
  return Progress().AddBattlePassExperience(missing, EBattlePassExpIncomeSource::PassStagePurchase);
}

// ---- Prizes ----

using Claim = BattlePassSeasonStageClaim;

static bool Contains(const std::vector<int>& stages, int stageIndex) {
  return std::ranges::find(stages, stageIndex) != stages.end();
}
// Prizes may be claimed in any order, so this looks for the first gap: {0, 1, 3} with last stage 5
// gives 2. It stops at lastStage without looking it up, so that result doesn't tell whether
// lastStage itself is claimed.
static int FirstMissing(const std::vector<int>& claimed, int lastStage) {
  int stage = 0;
  while (stage < lastStage && Contains(claimed, stage)) ++stage;
  return stage;
}

/// An update may have put stages out of reach again whose prizes the player has.
static bool HasAll(const std::vector<int>& claimed, int reachedStage) {
  // Searching one stage further settles that question for the reached stage: for stage 2, {0, 1,
  // 2} gives 3 and is complete, {0, 1} gives 2 and is not. Claims above the reached stage don't
  // matter.
  return FirstMissing(claimed, reachedStage + 1) > reachedStage;
}

bool Claim::IsAnyNotClaimedFreeRewardAvailable() const {
  return !HasAll(Progress().claimedFreeStages, season_.Stages().CurrentStageIndex());
}
bool Claim::IsAnyNotClaimedPremiumRewardAvailable() const {
  return season_.HasPremium() &&
         !HasAll(Progress().claimedPremiumStages, season_.Stages().CurrentStageIndex());
}
bool Claim::IsAllRewardsClaimed() const {
  const int reached = season_.Stages().CurrentStageIndex();
  // Doesn't ask whether premium was bought: open premium prizes count as unclaimed either way, so
  // they keep the season from ending early.
  return HasAll(Progress().claimedFreeStages, reached) && HasAll(Progress().claimedPremiumStages, reached);
}
bool Claim::IsFreePrizeClaimedAtStage(int stageIndex) {
  return Contains(Progress().claimedFreeStages, stageIndex);
}
bool Claim::IsPremiumPrizeClaimedAtStage(int stageIndex) {
  return Contains(Progress().claimedPremiumStages, stageIndex);
}
int Claim::MinNotClaimedFreeStage() const {
  return FirstMissing(Progress().claimedFreeStages, season_.Stages().MaxStageIndex());
}
int Claim::MinNotClaimedPremiumStage() const {
  const int last = season_.Stages().MaxStageIndex();
  // Without premium there is nothing to point the player to, so the answer is the same as when no
  // gap is left.
  return season_.HasPremium() ? FirstMissing(Progress().claimedPremiumStages, last) : last;
}

void Claim::ClaimFreeAtStage(int stageIndex) const {
  // Looked up before anything is recorded: an index outside the season throws here and leaves the
  // profile as it was.
  const auto& stage = season_.Stages().GetBattlePassSeasonStageByStageIndex(stageIndex);
  if (IsFreePrizeClaimedAtStage(stageIndex)) return;
  // Recorded before the prize is given, so handlers of the event already see it as claimed, and a
  // second call returns above.
  Progress().SetClaimedFreeStage(stageIndex);
  Progress().SetTutorialWasPresented();  // it leads to just that, and points count from then on
  Receive(stageIndex, stage.BattlePassStageSettings.FreePrizeSettings);
}
void Claim::ClaimPremiumAtStage(int stageIndex) const {
  const auto& stage = season_.Stages().GetBattlePassSeasonStageByStageIndex(stageIndex);
  if (IsPremiumPrizeClaimedAtStage(stageIndex)) return;
  // The same order as for the free prize, but the tutorial is left alone.
  Progress().SetClaimedPremiumStage(stageIndex);
  Receive(stageIndex, stage.BattlePassStageSettings.PremiumPrizeSettings);
}

void Claim::Receive(int stageIndex, const BattlePassPrizeSettings& prize) const {
  static constexpr RewardItemSourcesData sources{ECurrencyIncomeSource::BattlePass,
                                                 EPremiumCurrencyIncomeSource::BattlePass,
                                                 EUnlockSource::BattlePass,
                                                 EItemUnlockCurrencySource::BattlePass,
                                                 EBoosterUnlockCurrencySource::BattlePass,
                                                 EAdsSkipTicketIncomeSource::BattlePass,
                                                 EMonthlyEventCurrencyIncomeSource::Undefined};
  // Read before the prize is given, so the event tells what held at the moment of the claim.
  const bool hasPremium = season_.HasPremium();
  // A refused reward is only logged: the claim stays recorded and the event is still raised.
  if (!RewardItemExtensions::TryGiveReward(prize.ToRewardItem(), sources, -1))
    engine::LogWarning(engine::Format("The prize of stage {0} was already received", stageIndex));
  The::BattlePassEvents()->BattlePassRewardCollected.Invoke(stageIndex, hasPremium, prize);
}

}  // namespace Ortavia::Velodash
