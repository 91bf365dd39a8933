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
  struct Parameters : UIWindowParameters {
    int placeInRace = 1;
    bool bossActive = false, wonBossCup = false;
    int bossCupCount = 0;                // with the one that was won
    engine::Action<> onFinish, onRetry;  // the player goes on, or runs this race again
  };

  engine::Ref<PlayerCupPanel> playerCup;
  engine::Ref<BossCupFlight> bossCup;
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;
  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator;
  Sound::SoundItemID currencyAnimationSound;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  /// False when the player has chosen how to go on: an ad may answer late. Else he can't press anything more.
  bool Choose();
  bool HasChosen() const { return hasChosen_; }
  /// Ends when the money has arrived at the player's. At once when there is none.
  engine::Task<> CountUp(int currencyBefore, int currencyAfter);

 private:
  bool hasChosen_ = false;
  REFLECTED(LevelCompletedScreenBase);
};

// What the points that a race has brought do for the season pass, also one against a boss.
bool GivesExperience(int amount);
/// When they have reached its next stage.
bool TryOpenBattlePass(int amount, const engine::Action<>& onUnavailable);

}  // namespace Ortavia::Velodash
