/*
 * Drives the tile that can offer an item in several ways and, for cars, adds stars and an alert.
 * InitByPool binds the buttons, RefreshStatus writes the prices and the state of the current item,
 * and the page's data then sets the lock and the applied mark. Selection comes in separately and
 * goes through UpdateReceiveButtons as well, so one place decides which button is seen. The item's
 * type has to be set before InitByPool, and its id before RefreshStatus, because they are read
 * there.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemBV.h"

#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(GarageItemBV) {
  BASE(GarageItemBaseBV);
  FIELD(lockIndicator);
  FIELD(appliedIndicator);
  FIELD(lockIndicatorImageSelected);
  FIELD(lockIndicatorImageUnSelected);
  FIELD(iconImgLockedColor);
  FIELD(iconImgUnlockedColor);
  FIELD(centeredIcon);
  FIELD(rewardedButton);
  FIELD(rewardedButtonInactive);
  FIELD(purchaseButton);
  FIELD(purchaseButtonInactive);
  FIELD(premiumPurchaseButton);
  FIELD(premiumPurchaseButtonInactive);
  FIELD(getButton);
  FIELD(getButtonInactive);
  FIELD(getTextInactive);
  FIELD(seasonPurchaseButton);
  FIELD(seasonPurchaseButtonInactive);
  FIELD(priceTexts);
  FIELD(seasonPriceTexts);
  FIELD(receiveGroup);
  FIELD(limitedTimeIndicator);
  FIELD(getTexts);
}
REFLECT(GarageItemCarBV) {
  BASE(GarageItemBV);
  FIELD(availableDetailsIcon);
  FIELD(carTierStars);
  FIELD(carBonusMultiplierText);
  FIELD(carBonusMultiplierIcon);
  FIELD(carBonusBackground);
}

UnlockedItemData& GarageItemBV::PlayerProfileUnlockedItemData() const {
  return UnlockItemTypeExtensions::GetPlayerProfileUnlockedItemsData(ItemType());
}
bool GarageItemBV::IsItemLocked() const { return !PlayerProfileUnlockedItemData().IsUnlocked(ItemID()); }
bool GarageItemBV::IsItemReceived() const { return PlayerProfileUnlockedItemData().IsReceived(ItemID()); }

void GarageItemBV::InitByPool() {
  GarageItemBaseBV::InitByPool();
  // These three may be unset and share one handler, which picks the purchase by the item's season
  // and not by the button. getButton and rewardedButton are used unchecked and must be set.
  for (const auto& button : {purchaseButton, premiumPurchaseButton, seasonPurchaseButton}) {
    if (button) taps_.To<&GarageItemBV::OnPurchaseTapped>(button->Clicked, this);
  }
  taps_.To<&GarageItemBV::GoWhereItIsGiven>(getButton->Clicked, this);
  rewardedButton->Init(GarageOffer::AdPlacement(ItemType()), engine::Bind<&GarageItemBV::OnRewarded>(this),
                       false);
}

// ---- What it shows ----

void GarageItemBV::OnHandleDataUpdated(const IGarageItemDataProviderBV& page) {
  SetLocked(page.GetIsLocked(ItemID()));
  SetApplied(page.GetIsApplied(ItemID()));
}
void GarageItemBV::SetLocked(bool locked) {
  // The state starts as false, so a first false changes nothing: the prefab has to come with its
  // lock hidden.
  if (!Changes(_isLocked, locked)) return;
  lockIndicator->SetActive(locked);
  TintIcon(locked);
}
void GarageItemBV::SetApplied(bool applied) {
  if (Changes(_isApplied, applied)) appliedIndicator->SetActive(applied);
}
void GarageItemBV::Disable() {
  SetLocked(false);
  SetApplied(false);
  GarageItemBaseBV::Disable();
}

void GarageItemBV::SetIcon(const engine::Ref<engine::Sprite>& icon) {
  GarageItemBaseBV::SetIcon(icon);
  if (centeredIcon) centeredIcon->sprite = icon;
}
void GarageItemBV::SetIconColor(engine::Color color) {
  _iconColor = color;
  // The page's lock state arrives later than the color; the stored color lets SetLocked tint again
  // without starting from an already tinted image.
  TintIcon(_isLocked);
  if (centeredIcon) centeredIcon->color = color;
}
void GarageItemBV::TintIcon(bool locked) {
  iconImg->color = _iconColor * (locked ? iconImgLockedColor : iconImgUnlockedColor);
}

void GarageItemBV::RefreshStatus() {
  GarageItemBaseBV::RefreshStatus();
  const bool received = IsItemReceived();
  if (!received) {
    const Currency cost = Offer().Cost();
    const std::string price = std::to_string(cost.Value);
    // A price of 500 in money gives "500", another currency an empty text, so a reused tile
    // doesn't keep the price of the item before.
    SetTexts(priceTexts, cost.Type == ECurrencyType::Money ? price : "");
    if (cost.Type == ECurrencyType::MonthlyEventCurrency) SetTexts(seasonPriceTexts, price);
    WriteWhoGives({ItemType(), ItemID()});
  }
  if (limitedTimeIndicator) limitedTimeIndicator->SetActive(!received && IsSeason());
  if (centeredIcon) {
    iconImg->sceneObject().SetActive(!received);
    centeredIcon->sceneObject().SetActive(received);
  }
  UpdateReceiveButtons(IsSelected());
}

void GarageItemBV::UpdateReceiveButtons(bool selected) {
  // An id of 0 means that Init hasn't run yet, so the profile isn't asked and the whole group is
  // hidden.
  const bool isForSale = ItemID() > 0 && !IsItemReceived();
  receiveGroup->SetActive(isForSale);
  if (!isForSale) return;
  const GarageOffer own{ItemType(), ItemID()}, offer = Offer();
  const bool isGiven = UnlockCommonHelper::IsSpecialBuyMethodForItem(own.itemType, own.itemId);
  const ECurrencyType currency = offer.Cost().Type;
  // At most one way is shown: an item that is given and also costs money has forMoney false, so
  // just the get button remains. A currency without a branch here leaves no button.
  const bool forMoney = !isGiven && currency == ECurrencyType::Money, isPremium = IsPremium();
  ShowPurchase(forMoney && !isPremium, selected);
  ShowButton(premiumPurchaseButton, premiumPurchaseButtonInactive, forMoney && isPremium, selected);
  ShowButton(seasonPurchaseButton, seasonPurchaseButtonInactive,
             !isGiven && currency == ECurrencyType::MonthlyEventCurrency, selected);
  const bool forAds = !isGiven && currency == ECurrencyType::AdsWatches;
  ShowReward(forAds, selected);
  if (forAds) WriteAds(offer);
  isGiven ? ShowGet(own, selected) : HideGet();
}

void GarageItemBV::ToggleSelectedUIState(bool selected) {
  GarageItemBaseBV::ToggleSelectedUIState(selected);
  if (ItemID() <= 0) return;
  UpdateReceiveButtons(selected);
  // An unlocked item keeps its tint; a locked one takes the unlocked color while selected and the
  // locked color otherwise.
  if (!IsItemLocked()) return;
  if (lockIndicatorImageSelected) lockIndicatorImageSelected->SetActive(selected);
  if (lockIndicatorImageUnSelected) lockIndicatorImageUnSelected->SetActive(!selected);
  TintIcon(!selected);
}

// ---- Cars ----

void GarageItemCarBV::RefreshStatus() {
  GarageItemBV::RefreshStatus();
  carTierStars->sceneObject().SetActive(IsItemReceived());
}
void GarageItemCarBV::ToggleSelectedUIState(bool selected) {
  GarageItemBV::ToggleSelectedUIState(selected);
  const bool alerted =
      selected && IsItemReceived() &&
      !UnlockItemTypeExtensions::GetPlayerProfileUnlockedItemsData(ItemType()).IsViewed(ItemID());
  // Changes stands first so that the state is recorded even when there is no icon to switch.
  if (Changes(_isAlerted, alerted) && availableDetailsIcon) availableDetailsIcon->SetActive(alerted);
}

}  // namespace Ortavia::Velodash
