// The next race is against a boss: who he is, and what he is worth.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class BossUnlockScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    int rewardAmount = 0, premiumRewardAmount = 0;
    engine::Action<> onFinish;
  };
  REFLECTED(BossUnlockScreenUI);
};

}  // namespace Ortavia::Velodash
