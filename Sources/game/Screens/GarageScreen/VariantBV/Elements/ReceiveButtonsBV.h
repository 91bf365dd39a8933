// What a tile has to get its item with: each time a button while it is selected, and its quiet look else.
#pragma once

#include "Sources/game/Screens/GarageScreen/GarageOffer.h"
#include "Sources/game/UI/Utils/RewardedButton.h"

namespace Ortavia::Velodash {

/// Either may be unset.
void ShowButton(const engine::Ref<UI::AnimatedButton>& button,
                const engine::Ref<engine::SceneObject>& inactive, bool shown, bool selected);

// Parts may be unset in all of these.

struct PurchaseButtonBV {
  engine::Ref<UI::AnimatedButton> purchaseButton;
  engine::Ref<engine::SceneObject> purchaseButtonInactive;
  std::vector<engine::Ref<engine::Text>> priceTexts;
  void ShowPurchase(bool shown, bool selected) const {
    ShowButton(purchaseButton, purchaseButtonInactive, shown, selected);
  }
};

/// For what costs gems, too.
struct PremiumPriceBV {
  std::vector<engine::Ref<engine::Text>> premiumPriceTexts;
  std::vector<engine::Ref<engine::SceneObject>> premiumPriceObjects;  // not seen without any
  void WriteGems(const GarageOffer& offer) const;
};

struct RewardButtonBV {
  engine::Ref<RewardedButton> rewardedButton;
  engine::Ref<RewardedButtonInactive> rewardedButtonInactive;
  void ShowReward(bool shown, bool selected) const;
  void WriteAds(const GarageOffer& offer) const;
  bool IsRewardShown() const;
};

struct GetButtonBV {
  engine::Ref<UI::AnimatedButton> getButton;
  engine::Ref<engine::SceneObject> getButtonInactive, getTextInactive;
  std::vector<engine::Ref<engine::Text>> getTexts;
  void HideGet() const;
  /// The button leads to who gives the item; without one now it is dead.
  void ShowGet(const GarageOffer& offer, bool selected) const;
  void WriteWhoGives(const GarageOffer& offer) const;
};

}  // namespace Ortavia::Velodash
