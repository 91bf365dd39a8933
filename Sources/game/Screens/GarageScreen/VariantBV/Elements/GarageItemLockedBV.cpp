/*
 * Runs the tiles for items that the player lacks, split by the way to get them. The shared base
 * handles the lock images, tint, bonus badge and event timer; the classes below it bind their
 * button in InitByPool and write their price, ads or giver in RefreshStatus after the base has
 * done its part. Both RefreshStatus and a change of selection end in UpdateReceiveButtons, so the
 * button's look follows the selection. Disable drops the timer and hides the bonus before the tile
 * goes back to its pool.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemLockedBV.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/UITimerController.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(BonusViewBV) {
  BASE(Component);
  FIELD(multiplierText);
}
REFLECT(GarageItemLockedBV) {
  BASE(GarageItemBaseBV);
  FIELD(lockIndicatorImageSelected);
  FIELD(lockIndicatorImageUnSelected);
  FIELD(lockIndicator);
  FIELD(limitedTimeIndicator);
  FIELD(timerText);
  FIELD(timerCanvasGroup);
  FIELD(bonusViewPrefab);
  FIELD(bonusBackgroundPrefab);
  FIELD(timerBGImage);
  FIELD(timerSelectedColor);
  FIELD(timerUnselectedColor);
  FIELD(timerBGSelectedColor);
  FIELD(timerBGUnselectedColor);
}
REFLECT(GarageItemUnlockByPurchaseBV) {
  BASE(GarageItemLockedBV);
  FIELD(purchaseButton);
  FIELD(purchaseButtonInactive);
  FIELD(priceTexts);
}
REFLECT(GarageItemUnlockByPremiumPurchaseBV) {
  BASE(GarageItemUnlockByPurchaseBV);
  FIELD(premiumPriceTexts);
  FIELD(premiumPriceObjects);
}
REFLECT(GarageItemUnlockByTokensBV) { BASE(GarageItemUnlockByPurchaseBV); }
REFLECT(GarageItemUnlockByRewardBV) {
  BASE(GarageItemLockedBV);
  FIELD(rewardedButton);
  FIELD(rewardedButtonInactive);
}
REFLECT(GarageItemUnlockBySpecialBV) {
  BASE(GarageItemLockedBV);
  FIELD(getButton);
  FIELD(getButtonInactive);
  FIELD(getTextInactive);
  FIELD(getTexts);
}

// ---- What it shows ----

void GarageItemLockedBV::SetMultiplier(int multiplier) {
  // A multiplier of 2 shows the badge, while 1 and 0 hide it. The views are made on first need and
  // then kept, so a tile that had no bonus yet has none, and a later bonus reuses them.
  const bool hasBonus = multiplier > 1;
  if (hasBonus && !_bonusView && bonusViewPrefab) {
    _bonusView = engine::Instantiate(bonusViewPrefab, iconImg->transform().Parent());
    // Puts the badge directly after the icon among its siblings: with the icon at 2 it gets 3.
    _bonusView->transform().SetSiblingIndex(iconImg->transform().SiblingIndex() + 1);
  }
  if (hasBonus && !_bonusBackground && bonusBackgroundPrefab && lockIndicator)
    _bonusBackground = engine::Instantiate(bonusBackgroundPrefab, &lockIndicator->transform());
  if (_bonusView) {
    _bonusView->sceneObject().SetActive(hasBonus);
    if (hasBonus) _bonusView->Setup(multiplier);
  }
  if (_bonusBackground) _bonusBackground->SetActive(hasBonus);
}

void GarageItemLockedBV::SetLockedColors(engine::Color locked, engine::Color unlocked) {
  _lockedColor = locked;
  _unlockedColor = unlocked;
}
void GarageItemLockedBV::SetIconColor(engine::Color color) {
  // Keeps the untinted color, since a tint is a product with it; starting from the image's own
  // color would tint twice.
  _iconColor = color;
  TintIcon(IsSelected());
}
void GarageItemLockedBV::TintIcon(bool selected) {
  iconImg->color = _iconColor * (selected ? _unlockedColor : _lockedColor);
}

void GarageItemLockedBV::RefreshStatus() {
  GarageItemBaseBV::RefreshStatus();
  TintIcon(IsSelected());
  const bool isSeason = IsSeason();
  if (limitedTimeIndicator) limitedTimeIndicator->SetActive(isSeason);
  UpdateTimer(isSeason);
  UpdateReceiveButtons(IsSelected());
}

void GarageItemLockedBV::UpdateTimer(bool isSeason) {
  // A season item outside the current event still gets the limited-time mark but no countdown.
  const bool runs = isSeason && UnlockCommonHelper::IsInCurrentMonthlyEvent(ItemType(), ItemID());
  if (timerText) timerText->sceneObject().SetActive(runs);
  if (timerBGImage) timerBGImage->sceneObject().SetActive(runs);
  if (!runs || !timerText) {
    _timerController = nullptr;
  } else if (!_timerController) {
    // Made once and kept over later refreshes; it counts for the event that was current at this
    // moment.
    _timerController = engine::New<UITimerController>(
        engine::Bind<&engine::Text::SetValue>(timerText),
        engine::Bind<&MonthlyEvent::MonthlyEvent::TimeLeft>(The::MonthlyEventService()->CurrentEvent()),
        UITimerController::Configuration::DaysOrHours());
  }
}

void GarageItemLockedBV::ToggleSelectedUIState(bool selected) {
  GarageItemBaseBV::ToggleSelectedUIState(selected);
  if (lockIndicatorImageSelected) lockIndicatorImageSelected->SetActive(selected);
  if (lockIndicatorImageUnSelected) lockIndicatorImageUnSelected->SetActive(!selected);
  if (timerCanvasGroup) timerCanvasGroup->alpha = selected ? 1 : 0.5f;
  if (timerBGImage) timerBGImage->color = selected ? timerBGSelectedColor : timerBGUnselectedColor;
  if (timerText) timerText->color = selected ? timerSelectedColor : timerUnselectedColor;
  TintIcon(selected);
  if (ItemID() > 0) UpdateReceiveButtons(selected);
}

void GarageItemLockedBV::Disable() {
  GarageItemBaseBV::Disable();
  // UpdateTimer keeps a controller it finds, so without this the next season item would go on with
  // the event bound for this one.
  _timerController = nullptr;
  SetMultiplier(0);
}

// ---- The ways to get it ----

void GarageItemUnlockByPurchaseBV::InitByPool() {
  GarageItemLockedBV::InitByPool();
  taps_.To<&GarageItemUnlockByPurchaseBV::OnPurchaseTapped>(purchaseButton->Clicked, this);
}
void GarageItemUnlockByPurchaseBV::RefreshStatus() {
  GarageItemLockedBV::RefreshStatus();
  // The currency isn't checked here, since the factory has already chosen this tile by it.
  SetTexts(priceTexts, std::to_string(Offer().Cost().Value));
}
void GarageItemUnlockByPremiumPurchaseBV::RefreshStatus() {
  GarageItemUnlockByPurchaseBV::RefreshStatus();
  WriteGems(Offer());
}

void GarageItemUnlockByRewardBV::InitByPool() {
  GarageItemLockedBV::InitByPool();
  // The placement depends on the item's type, which the look has set by now.
  rewardedButton->Init(GarageOffer::AdPlacement(ItemType()),
                       engine::Bind<&GarageItemUnlockByRewardBV::OnRewarded>(this), false);
}
void GarageItemUnlockByRewardBV::RefreshStatus() {
  GarageItemLockedBV::RefreshStatus();
  WriteAds(Offer());
}

void GarageItemUnlockBySpecialBV::InitByPool() {
  GarageItemLockedBV::InitByPool();
  taps_.To<&GarageItemUnlockBySpecialBV::GoWhereItIsGiven>(getButton->Clicked, this);
}
void GarageItemUnlockBySpecialBV::RefreshStatus() {
  GarageItemLockedBV::RefreshStatus();
  // Asks for the item itself and not for Offer(), as GoWhereItIsGiven does on a tap.
  WriteWhoGives({ItemType(), ItemID()});
}

}  // namespace Ortavia::Velodash
