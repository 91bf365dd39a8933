// How a race ended, with an arrow that says how many times the player gets the money for an ad.
#pragma once

#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedScreenBase.h"
#include "engine/core/Maths.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class BonusMeterAnimation;
class CarTableWithBonusmeterLevelCompleted;
class RewardedButton;

/// Takes LevelCompletedUIA::Parameters.
class LevelCompletedBonusMeterUI : public LevelCompletedScreenBase {
 public:
  engine::Ref<CarTableWithBonusmeterLevelCompleted> carTable;
  engine::Ref<BonusMeterAnimation> bonusMeterAnimation;
  engine::Ref<engine::CanvasGroup> rewardCanvasGroup, bonusmeterCanvasGroup;
  engine::Ref<engine::Text> rewardAmountLabel, collectedCurrencyText;
  engine::Color regularRewardColor, bonusRewardColor;
  engine::Ref<RewardedButton> rewardButton;
  engine::Ref<UI::AnimatedButton> continueButton;  // with the plain reward
  engine::Ref<engine::Text> continueButtonText;
  float continueDelay = 1.5f;  // seconds until it can be pressed

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  void Reveal();
  void OnRevealed();
  int AmountUnderArrow() const;
  void ShowAmount(int amount, engine::Color color);
  void OnSectorChanged(int index);
  void OnRewardButtonClicked();
  void PauseMeter();
  void OnAdAnswered(bool earned);
  void OnSkip();
  engine::Task<> Finish(int reward);

  std::vector<float> _bonusMultipliers;
  int _currencyReward = 0;
  int _multiplierIndex = 0;
  bool isRevealed_ = false;
  REFLECTED(LevelCompletedBonusMeterUI);
};

}  // namespace Ortavia::Velodash
