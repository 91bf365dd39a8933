// How a race ended, with everybody's place and what it earned.
#pragma once

#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedScreenBase.h"
#include "Sources/game/Screens/LevelCompleteScreen/RewardBlockLevelCompleted.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class CarTableLevelCompleted;
class RewardedButton;

class LevelCompletedUIA : public LevelCompletedScreenBase {
 public:
  struct Parameters : LevelCompletedScreenBase::Parameters {
    // SetReward copies this into the block, so multipliers change the block's sums and leave these
    // as they were before any bonus.
    RewardBlockLevelCompleted::Parameters rewardBlockData;
    bool isCarBonusActive = false, isDailyChalengeActive = false;
    // Read only when isCarBonusActive is set. 1 leaves a reward as it is.
    int carBonusCurrencyMultiplier = 1, carBonusScoreMultiplier = 1;
  };

  engine::Ref<CarTableLevelCompleted> carTable;
  engine::Ref<RewardBlockLevelCompleted> rewardBlock;
  engine::Ref<RewardedButton> doubleRewardButton;
  engine::Ref<UI::AnimatedButton> skipButton;
  engine::Ref<engine::SceneObject> confettiVfx;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  // Runs directly when the window is shown, or as the callback of the car bonus animation.
  void FlyBossCup();
  void OnSkipButtonClicked();
  // False leaves the choice open, so skip still works.
  void OnDoubleReward(bool earned);
  engine::Task<> Finish();
  REFLECTED(LevelCompletedUIA);
};

}  // namespace Ortavia::Velodash
