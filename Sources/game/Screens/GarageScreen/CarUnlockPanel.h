// Offers one car, for money or for an ad.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::Velodash {

enum class EShopUnlockMode : int { OnlyOnFinish = 0, Currency = 1, Ads = 2 };

/// Its owner says what it offers, and calls RefreshAll when that has changed.
class CarUnlockPanel : public engine::Component {
 public:
  engine::Action<> UnlockRequest;
  engine::Func<bool()> UnlockAvailable;  // else it shows nothing
  engine::Func<int()> GetCurrentCost;
  engine::Func<EShopUnlockMode()> GetCurrentMode;

  engine::Ref<engine::SceneObject> keepPlayLabel;
  engine::Ref<UI::AnimatedButton> unlockBySoftButton, unlockByAdsButton;
  std::vector<engine::Ref<engine::Text>> currencyUnlockCost;

  void RefreshAll();

 protected:
  void OnCreate() override;
  void OnDisable() override { isAdsButtonPresented = false; }

 private:
  void OnButtonClicked() { UnlockRequest(); }
  bool isAdsButtonPresented = false;  // reports know of the offer
  REFLECTED(CarUnlockPanel);
};

}  // namespace Ortavia::Velodash
