/*
 * Fills the shop with cells and passes their clicks on. ShopGridList spawns each cell from one of
 * two prefabs and gives it Forward as its callback, so a click goes from the cell's button through
 * the callback to OnClicked. Nothing is bought here: the listener gets the cell and the number of
 * ads, and decides.
 */
#include "Sources/game/Screens/ShopGridList.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Utils/UnlockButton.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ShopItem) {
  BASE(Component);
  FIELD(nativeSizeIcon);
  FIELD(iconImg);
  FIELD(nameTxt);
  FIELD(purchaseBtn);
  FIELD(rewardedBtn);
  FIELD(costTxts);
  FIELD(costAdditionalTxts);
  FIELD(costPanelElements);
  FIELD(costAdditionalPanelElements);
  FIELD(affordableMark);
}
REFLECT(ShopGridList) {
  BASE(Component);
  FIELD(itemPrefab);
  FIELD(itemPremiumPrefab);
  FIELD(spawnPivot);
}

// ---- A cell ----

void ShopItem::Init(EUnlockableItemType itemType, int itemId, const PurchaseCallback& onPurchase) {
  itemType_ = itemType;
  itemId_ = itemId;
  onPurchase_ = onPurchase;
  if (nameTxt) nameTxt->SetValue(UnlockItemTypeExtensions::GetLocalizedItemName(itemType, itemId));
  // Unsubscribing first keeps a single subscription when the same cell is initialised again;
  // otherwise one click would report twice.
  purchaseBtn->Clicked.Unsubscribe<&ShopItem::OnPurchaseClicked>(this);
  purchaseBtn->Clicked.Subscribe<&ShopItem::OnPurchaseClicked>(this);
  rewardedBtn->Init(EAdPlacementType::CarsOfferScreen, Bind<&ShopItem::OnAdWatched>(this), false);
}

void ShopItem::OnPurchaseClicked() { onPurchase_(this, 0); }
void ShopItem::OnAdWatched(int ads) {
  // Zero must not be passed on, because the callback reads it as a price still to pay.
  if (ads > 0) onPurchase_(this, ads);
}

void ShopItem::SetInteractable(bool interactable) {
  // The exchange stores the new value and returns the old one; when they are equal the buttons
  // aren't touched.
  if (std::exchange(isInteractable_, interactable) == interactable) return;
  purchaseBtn->SetInteractable(interactable);
  rewardedBtn->SetInteractable(interactable);
}

// The assignment inside the call stores the flag and passes it on, so CostEnabled agrees with what
// is seen.
void ShopItem::SetCostEnabled(bool enabled) { SetSeen(costPanelElements, isCostEnabled_ = enabled); }
void ShopItem::SetCostAdditionalEnabled(bool enabled) {
  SetSeen(costAdditionalPanelElements, isCostAdditionalEnabled_ = enabled);
}

void ShopItem::SetIcon(const AssetRef<Sprite>& icon) {
  iconImg->sprite = Assets::Get<Sprite>(icon.Address());
  if (nativeSizeIcon) iconImg->SetNativeSize();
}
void ShopItem::SetIconColor(Color color) { iconImg->color = color; }

void ShopItem::SetCost(const Currency& cost) {
  // Done before the currency is checked, so a price in some other currency hides the additional
  // cost too, though it leaves both buttons as they were.
  SetSeen(costAdditionalTxts, false);
  const bool byAds = cost.Type == ECurrencyType::AdsWatches;
  if (!byAds && cost.Type != ECurrencyType::Money) return;
  purchaseBtn->sceneObject().SetActive(!byAds);
  rewardedBtn->sceneObject().SetActive(byAds);
  if (byAds) {
    PlayerProfile& profile = *The::PlayerProfile();
    // Passes the price in ads, those already watched for this item, and the skip tickets. With a
    // price of 3 and one watched, it gets 3 and 1, not the 2 that remain.
    rewardedBtn->SetRequiredAdsAmount(cost.Value,
                                      profile.GetUnlockedItemData(itemType_).GetAdWatches(itemId_),
                                      profile.AdsSkipTicketAmount());
  } else {
    SetTexts(costTxts, std::to_string(cost.Value));
  }
}
void ShopItem::SetAdditionalCost(int amount) {
  SetTexts(costAdditionalTxts, std::to_string(amount));
  SetSeen(costAdditionalTxts, true);
}
void ShopItem::SetAffordable(bool affordable) { SetSeen(affordableMark, affordable); }

// ---- All of them ----

Ref<ShopItem> ShopGridList::SpawnShopItem(EUnlockableItemType itemType, int itemId, bool isPremium) {
  const Ref<ShopItem> item = Instantiate(isPremium ? itemPremiumPrefab : itemPrefab, &*spawnPivot);
  item->Init(itemType, itemId, Bind<&ShopGridList::Forward>(this));
  SpawnedItems.push_back(item);
  return item;
}
void ShopGridList::DeleteAllItems() {
  // The list is emptied before the first cell is destroyed, so SpawnedItems never holds a
  // destroyed one.
  for (const Ref<ShopItem>& item : std::exchange(SpawnedItems, {})) Destroy(&item->sceneObject());
}
void ShopGridList::SetNonInteractableAll() {
  for (const Ref<ShopItem>& item : SpawnedItems) item->SetInteractable(false);
}

}  // namespace Ortavia::Velodash
