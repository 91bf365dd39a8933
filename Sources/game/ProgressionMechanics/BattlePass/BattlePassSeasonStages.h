// The stages of a season, and what of them is the player's.
#pragma once

#include "Sources/game/Parameters/BattlePassParameters.h"

namespace Ortavia::Velodash {

class BattlePassSeason;

struct BattlePassSeasonStage {
  Velodash::BattlePassStageSettings BattlePassStageSettings;
  int NeedExperienceToUnlock;  // from the season's beginning
  int UnlockStageCost() const { return BattlePassStageSettings.UnlockCost; }
};

/// By the points that the player has now. All stages are counted from 0, and the first is reached at once.
class BattlePassSeasonStages {
 public:
  explicit BattlePassSeasonStages(const std::vector<BattlePassStageSettings>& settings);

  int CurrentStageIndex() const;
  int MaxStageIndex() const { return int(battlePassSeasonStages.size()) - 1; }
  bool IsMaxStage() const { return CurrentStageIndex() == MaxStageIndex(); }
  int NextStageIndex() const { return std::min(CurrentStageIndex() + 1, MaxStageIndex()); }
  int NextStageNeedExperience() const { return NextStage().NeedExperienceToUnlock; }
  int MaxStageNeedExperience() const { return battlePassSeasonStages.back().NeedExperienceToUnlock; }
  int UnlockNextStageCost() const { return NextStage().UnlockStageCost(); }
  const BattlePassSeasonStage& GetBattlePassSeasonStageByStageIndex(int stageIndex) const {
    return battlePassSeasonStages.at(size_t(stageIndex));
  }
  const std::vector<BattlePassSeasonStage>& CurrentBattlePassSeasonStages() const {
    return battlePassSeasonStages;
  }

  /// Takes the price and gives the points that are missing, or neither.
  bool TryUnlockNextStage() const;

 private:
  const BattlePassSeasonStage& NextStage() const {
    return GetBattlePassSeasonStageByStageIndex(NextStageIndex());
  }
  std::vector<BattlePassSeasonStage> battlePassSeasonStages;
};

/// Each reached stage has a free prize, and one for who has bought premium.
class BattlePassSeasonStageClaim {
 public:
  explicit BattlePassSeasonStageClaim(const BattlePassSeason& season) : season_(season) {}

  bool IsAnyNotClaimedFreeRewardAvailable() const;
  bool IsAnyNotClaimedPremiumRewardAvailable() const;
  bool IsAnyNotClaimedRewardAvailable() const {
    return IsAnyNotClaimedFreeRewardAvailable() || IsAnyNotClaimedPremiumRewardAvailable();
  }
  /// Premium ones too, of all reached stages.
  bool IsAllRewardsClaimed() const;
  static bool IsFreePrizeClaimedAtStage(int stageIndex);
  static bool IsPremiumPrizeClaimedAtStage(int stageIndex);
  // The last stage when there is none.
  int MinNotClaimedFreeStage() const;
  int MinNotClaimedPremiumStage() const;

  // Only for a reached stage. Nothing for a prize that the player has.
  void ClaimFreeAtStage(int stageIndex) const;
  void ClaimPremiumAtStage(int stageIndex) const;

 private:
  void Receive(int stageIndex, const BattlePassPrizeSettings& prize) const;
  const BattlePassSeason& season_;
};

}  // namespace Ortavia::Velodash
