// A tile with all ways to get an item, for those that no other tile knows.
#pragma once

#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemReceivedBV.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/ReceiveButtonsBV.h"

namespace Ortavia::Velodash {

class UnlockedItemData;

class GarageItemBV : public GarageItemBaseBV,
                     public PurchaseButtonBV,
                     public RewardButtonBV,
                     public GetButtonBV {
 public:
  engine::Ref<engine::SceneObject> lockIndicator, appliedIndicator, lockIndicatorImageSelected,
      lockIndicatorImageUnSelected;
  engine::Color iconImgLockedColor, iconImgUnlockedColor;
  engine::Ref<engine::Image> centeredIcon;  // in place of the other for what the player owns; may be unset
  // Other looks of the same, for premium items and those of a season.
  engine::Ref<UI::AnimatedButton> premiumPurchaseButton, seasonPurchaseButton;
  engine::Ref<engine::SceneObject> premiumPurchaseButtonInactive, seasonPurchaseButtonInactive;
  std::vector<engine::Ref<engine::Text>> seasonPriceTexts;
  engine::Ref<engine::SceneObject> receiveGroup;          // around all buttons
  engine::Ref<engine::SceneObject> limitedTimeIndicator;  // may be unset

  bool IsAdOfferActive() const override { return IsRewardShown(); }
  bool IsItemLocked() const;
  bool IsItemReceived() const;

  void InitByPool() override;
  void RefreshStatus() override;
  void Disable() override;
  void SetIcon(const engine::Ref<engine::Sprite>& icon) override;
  void SetIconColor(engine::Color color) override;
  void ToggleSelectedUIState(bool selected) override;

 protected:
  void OnHandleDataUpdated(const IGarageItemDataProviderBV& page) override;

 private:
  UnlockedItemData& PlayerProfileUnlockedItemData() const;
  void OnPurchaseTapped() { IsSeason() ? PurchaseInSeason() : Purchase(); }
  void UpdateReceiveButtons(bool selected);
  void SetLocked(bool locked);
  void SetApplied(bool applied);
  void TintIcon(bool locked);
  engine::Color _iconColor;
  bool _isApplied = false, _isLocked = false;
  REFLECTED(GarageItemBV);
};

using GarageItemTireBV = GarageItemBV;
using GarageItemSkinBV = GarageItemBV;
using GarageItemNeonBV = GarageItemBV;

class GarageItemCarBV : public GarageItemBV, public CarBonusBV {
 public:
  engine::Ref<engine::SceneObject> availableDetailsIcon;  // may be unset
  engine::Ref<UI::ProgressStickBar> carTierStars;

  void RefreshStatus() override;
  void SetStarsValue(int current, int max) { carTierStars->SetValue(current, max); }
  void ToggleSelectedUIState(bool selected) override;

 private:
  bool _isAlerted = false;
  REFLECTED(GarageItemCarBV);
};

}  // namespace Ortavia::Velodash
