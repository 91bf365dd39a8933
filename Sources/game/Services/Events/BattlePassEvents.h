// What happens to the battle pass.
#pragma once

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

enum class EBattlePassExpIncomeSource : int;
struct BattlePassPrizeSettings;

struct BattlePassEvents {
  GameEvent<int> BattlePassExperienceAmountChanged;  // exp
  GameEvent<int, int, EBattlePassExpIncomeSource>
      BattlePassExperienceIncoming;  // amountBeforeIncome, incomeAmount, incomeSource
  GameEvent<> BattlePassPremiumPurchased;
  GameEvent<> BattlePassTimeWasSynced;
  GameEvent<> BattlePassSeasonHasStarted;
  GameEvent<> BattlePassSeasonHasEnded;
  GameEvent<bool> BattlePassScreenOpened;
  GameEvent<int, bool, EBattlePassExpIncomeSource>
      BattlePassStageCompleted;  // stage, hasPremium, incomeSource
  GameEvent<int, bool, const BattlePassPrizeSettings&> BattlePassRewardCollected;  // stage, hasPremium, prize
  GameEvent<int> BattlePassPremiumPopupOpened;
};

EVENT_AREA(BattlePassEvents);

}  // namespace Ortavia::Velodash
