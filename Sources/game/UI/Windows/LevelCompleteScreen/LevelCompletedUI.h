// How a race ended, with the way to the next boss.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class LevelCompletedUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    int placeInRace = 1;
    int totalCurrencyWithReward = 0;  // what the player has now
    int currencyReward = 0;           // and how much of it is new
    bool bossActive = false, wonBossCup = false;
    int bossCupCount = 0;  // with the one that was won
    int playerBattlePassExperienceInCommonRaceAmount = 0;
    bool mayOpenBattlePass = true;  // once for a race; whoever shows this window waits until it is closed
    engine::Action<> onFinish, onRetry;
  };
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(LevelCompletedUI);
};

}  // namespace Ortavia::Velodash
