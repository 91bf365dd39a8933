// How far the player has come in the battle pass.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

enum class EBattlePassExpIncomeSource : int {
  Undefined = 0,
  LevelComplete = 1,
  PassStagePurchase = 2,
  DebugMenu = 3,
};

struct BattlePassGameData {
  int64_t seasonEndTime = 0;  // by the server's clock; 0 when the last season was ended
  int currentSeason = -1;     // the last one that has begun; -1 before the first
  int currentExperience = 0;
  std::vector<int> claimedFreeStages;
  bool tutorialWasPresented = true;  // false from the first season on, until the player has seen it
  std::vector<int> seasonsStarted;
  std::vector<int> claimedPremiumStages;
  float PrevNormalizedExperience = 0;  // of the stage, before the last points came; not stored

  // Each of these saves the profile.
  void StartNewSeason(int64_t endTime);
  void SetSeasonEndTime(int64_t endTime);
  void EndCurrentSeason() { SetSeasonEndTime(0); }
  void SetSeasonEndTimeFromDebugMenu(int64_t endTime) { SetSeasonEndTime(endTime); }
  // Once for each stage.
  void SetClaimedFreeStage(int stageIndex);
  void SetClaimedPremiumStage(int stageIndex);
  void SetTutorialWasPresented();
  /// False when there is nothing to give now.
  bool AddBattlePassExperience(int amount, EBattlePassExpIncomeSource source);

 private:
  REFLECTED(BattlePassGameData);
};

}  // namespace Ortavia::Velodash
