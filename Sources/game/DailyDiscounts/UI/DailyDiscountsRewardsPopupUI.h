// Shows for a moment what the player has got.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class DailyDiscountsRewardsPopupUI final : public UIPopupWindowBase {
 public:
  // Whoever opens the popup fills this; ApplyWindowParameters casts to it, so the window needs
  // this type.
  struct Parameters : UIWindowParameters {
    std::vector<RewardItem> Rewards;
  };
  engine::Ref<engine::Transform> rewardsContainer;
  float rewardShowDuration = 2;  // seconds

  // The back button does nothing here; HideLater does the closing.
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnWindowShown() override;

 private:
  // Started at each showing; OnWindowShown doesn't wait for it.
  engine::Task<> HideLater();
  REFLECTED(DailyDiscountsRewardsPopupUI);
};

}  // namespace Ortavia::Velodash
