// Tiles of what the player lacks, by the way to get it.
#pragma once

#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemBaseBV.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/ReceiveButtonsBV.h"

namespace Ortavia::Velodash {

class UITimerController;

// Writes the number with an x before it, so 3 reads "x3". multiplierText must be set before Setup
// is called.
class BonusViewBV : public engine::Component {
 public:
  engine::Ref<engine::Text> multiplierText;
  void Setup(int multiplier) { multiplierText->SetValue("x" + std::to_string(multiplier)); }
  REFLECTED(BonusViewBV);
};

// Each kind of locked tile derives from this and says through UpdateReceiveButtons how its item
// can be had. The buttons themselves come from a second base, such as PurchaseButtonBV or
// GetButtonBV, so this class needs to know none of them.
class GarageItemLockedBV : public GarageItemBaseBV {
 public:
  // Each may be unset.
  engine::Ref<engine::SceneObject> lockIndicatorImageSelected, lockIndicatorImageUnSelected, lockIndicator,
      limitedTimeIndicator;
  engine::Ref<engine::Text> timerText;  // of the season that has the item
  engine::Ref<engine::CanvasGroup> timerCanvasGroup;
  engine::Ref<engine::Image> timerBGImage;
  engine::Color timerSelectedColor, timerUnselectedColor, timerBGSelectedColor, timerBGUnselectedColor;
  // Made for the first item with a bonus.
  engine::Ref<BonusViewBV> bonusViewPrefab;
  engine::Ref<engine::SceneObject> bonusBackgroundPrefab;

  void SetMultiplier(int multiplier);
  /// They dim the icon's own colour.
  void SetLockedColors(engine::Color locked, engine::Color unlocked);
  void SetIconColor(engine::Color color) override;

  void RefreshStatus() override;
  void Disable() override;
  void ToggleSelectedUIState(bool selected) override;

 protected:
  virtual void UpdateReceiveButtons(bool selected) = 0;

 private:
  void TintIcon(bool selected);
  void UpdateTimer(bool isSeason);
  engine::Color _iconColor, _lockedColor, _unlockedColor;
  engine::Ref<BonusViewBV> _bonusView;
  engine::Ref<engine::SceneObject> _bonusBackground;
  engine::Ref<UITimerController> _timerController;
  REFLECTED(GarageItemLockedBV);
};

class GarageItemUnlockByPurchaseBV : public GarageItemLockedBV, public PurchaseButtonBV {
 public:
  void InitByPool() override;
  void RefreshStatus() override;

 protected:
  // With shown passed as true, one of the two looks is wanted at any time: the button while the
  // tile is selected, the inactive one else.
  void UpdateReceiveButtons(bool selected) override { ShowPurchase(true, selected); }
  // Virtual so that a tile which is paid for in another way can replace the purchase and keep the
  // buttons.
  virtual void OnPurchaseTapped() { Purchase(); }
  REFLECTED(GarageItemUnlockByPurchaseBV);
};

/// For coins and gems.
class GarageItemUnlockByPremiumPurchaseBV : public GarageItemUnlockByPurchaseBV, public PremiumPriceBV {
 public:
  void RefreshStatus() override;
  REFLECTED(GarageItemUnlockByPremiumPurchaseBV);
};

/// For what the season's event pays in.
class GarageItemUnlockByTokensBV : public GarageItemUnlockByPurchaseBV {
 protected:
  // The buttons and prices stay those of the base; the tap alone leads elsewhere.
  void OnPurchaseTapped() override { PurchaseInSeason(); }
  REFLECTED(GarageItemUnlockByTokensBV);
};

class GarageItemUnlockByRewardBV : public GarageItemLockedBV, public RewardButtonBV {
 public:
  // The answer is read from the scene objects, and the quiet look counts as well, so a tile that
  // isn't selected still reports its ad. It holds only once UpdateReceiveButtons has set them.
  bool IsAdOfferActive() const override { return IsRewardShown(); }
  void InitByPool() override;
  void RefreshStatus() override;

 protected:
  void UpdateReceiveButtons(bool selected) override { ShowReward(true, selected); }
  REFLECTED(GarageItemUnlockByRewardBV);
};

class GarageItemUnlockBySpecialBV : public GarageItemLockedBV, public GetButtonBV {
 public:
  void InitByPool() override;
  void RefreshStatus() override;

 protected:
  // The offer is made from the tile's type and id on each call, and ShowGet asks it whether the
  // item is given now.
  void UpdateReceiveButtons(bool selected) override { ShowGet({ItemType(), ItemID()}, selected); }
  REFLECTED(GarageItemUnlockBySpecialBV);
};

}  // namespace Ortavia::Velodash
