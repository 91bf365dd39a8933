// How a race ended, with the way to the next boss. It goes on by itself, unless the race may be run again.
#pragma once

#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedScreenBase.h"
#include "engine/tasks/Routine.h"

namespace engine {
class RectTransform;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class BattlePassProgressBarLevelCompleted;

class LevelCompletedUI : public LevelCompletedScreenBase {
 public:
  struct Parameters : LevelCompletedScreenBase::Parameters {
    int totalCurrencyWithReward = 0;  // what the player has now
    int currencyReward = 0;           // how much of it the place has earned
    int collectedCurrency = 0;        // and how much was collected on the track
    int playerBattlePassExperienceInCommonRaceAmount = 0;
    // Unset when the pass was open already: it opens once for a race, and who shows this window waits for it.
    engine::Action<> onBattlePassUnavailable;
  };

  engine::Ref<UI::AnimatedButton> nextButton, retryButton;
  engine::Ref<engine::Text> currencyRewardLabel, collectedCurrencyText;
  engine::Ref<engine::RectTransform> wonCup;  // which flies to the boss
  engine::Ref<engine::SceneObject> cupTip;    // only the winner gets one
  std::vector<engine::Ref<engine::SceneObject>> battlePassObjects;
  engine::Ref<engine::Text> battlePassRewardExperience;
  engine::Ref<BattlePassProgressBarLevelCompleted> battlePassProgressBarLevelCompleted;
  engine::Ref<UI::CurrencyAnimatorBase> battlePassExperienceAnimator;
  int maxBattlePassExperienceVisualDropCount = 3;
  Sound::SoundItemID xpSound;
  float finishDelay = 1;  // seconds before the rewards move

  bool UnloadWindowWhenHidden() const override { return false; }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  void OnNext();
  void OnRetry();
  engine::Routine GiveRewards(engine::Ref<Parameters> race);
  REFLECTED(LevelCompletedUI);
};

}  // namespace Ortavia::Velodash
