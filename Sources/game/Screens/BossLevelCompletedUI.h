// A boss is beaten: what the player gets for it, and more for an ad.
#pragma once

#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Sound/SoundItemID.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/tasks/Task.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
class CurrencyAnimatorBase;
}  // namespace Ortavia::UI

namespace Ortavia::Velodash {

class BattlePassProgressBarLevelCompleted;
class PlayerCurrencyIndicator;
class PlayerPremiumCurrencyIndicator;
class RewardedButton;

class BossLevelCompletedUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    BossParameters boss;
    // What the player has now, and how much of it the boss has earned him.
    int totalCurrencyWithReward = 0, currencyReward = 0;
    int totalPremiumCurrencyWithReward = 0, premiumCurrencyReward = 0;
    int collectedCurrency = 0;                // on the track, of the total; nothing multiplies it
    int premiumCurrencyRewardMultiplier = 1;  // of both, for an ad
    int battlePassExperience = 0;
    engine::Action<> onPremiumAdsWatched;  // gives what the ad adds
    engine::Action<> onBattlePassUnavailable;
  };

  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator, premiumCurrencyAnimator;
  engine::Ref<PlayerCurrencyIndicator> currencyIndicator;
  engine::Ref<PlayerPremiumCurrencyIndicator> premiumCurrencyIndicator;
  engine::Ref<RewardedButton> premiumRewardedButton;
  engine::Ref<engine::Text> rewardTxt, premiumRewardTxt, collectedCurrencyText;
  engine::Ref<UI::AnimatedButton> continueBtn;
  std::vector<engine::Ref<engine::SceneObject>> currencyObjs, premiumCurrencyObjs;  // seen with their reward
  engine::Ref<engine::Image> avatarImg;
  engine::Ref<engine::Text> bossName, bossWord;
  // The season pass.
  std::vector<engine::Ref<engine::SceneObject>> battlePassObjects;
  engine::Ref<engine::Text> battlePassRewardExperience;
  engine::Ref<BattlePassProgressBarLevelCompleted> battlePassProgressBarLevelCompleted;
  engine::Ref<UI::CurrencyAnimatorBase> battlePassExperienceAnimator;
  int maxBattlePassExperienceVisualDropCount = 5;
  Sound::SoundItemID currencySound, multipliedSound;

  bool UnloadWindowWhenHidden() const override { return false; }

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  void OnRewardedAdWasViewed(bool earned);
  void Finish();
  engine::Task<> CountIn();
  void ShowRewards() const;

  engine::Ref<Parameters> race_;  // until the player goes on
  int currentCurrency = 0, currentPremiumCurrency = 0;
  int currentCurrencyReward = 0, currentPremiumCurrencyReward = 0;
  REFLECTED(BossLevelCompletedUI);
};

}  // namespace Ortavia::Velodash
