// What all looks of the results share.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/tasks/Task.h"

namespace Ortavia::UI {
class CurrencyAnimatorBase;
}

namespace Ortavia::Velodash {

class BossCupFlight;
class CurrencyItemIndicatorBase;
class PlayerCupPanel;

class LevelCompletedScreenBase : public UIScreenWithoutWayBack {
 public:
  engine::Ref<PlayerCupPanel> playerCup;
  engine::Ref<BossCupFlight> bossCup;
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;
  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator;
  Sound::SoundItemID currencyAnimationSound;

 protected:
  void InitInternal() override;
  /// Ends when the money has arrived at the player's. At once when there is none.
  engine::Task<> CountUp(int currencyBefore, int currencyAfter);
  REFLECTED(LevelCompletedScreenBase);
};

}  // namespace Ortavia::Velodash
