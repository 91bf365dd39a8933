/*
 * Decides what a cell of the car tree shows for its item and how the player gets the item from it.
 * InitByPool notes which children the template has switched on and connects the buttons; Init
 * restores those children for the next item, and RefreshStatus then sets the look for received,
 * unlocked or locked. A change of selection only swaps the buttons, through UpdateReceiveButtons.
 * The buttons keep no item of their own but act on the one the cell holds when they fire. Cars add
 * a name, tier stars and the arrows of their place in the tree.
 */
#include "Sources/game/Screens/GarageScreen/VariantC/GarageItemC.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/GarageScreen/SellingGarageScreenUI.h"
#include "Sources/game/Screens/GarageScreen/VariantC/SlotInfo.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/Values/EAdPlacementType.h"

using namespace engine;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;
using Items = UnlockItemTypeExtensions;

REFLECT(GarageItemC) {
  BASE(GarageItem);
  FIELD(centeredIcon);
  FIELD(receiveGroup);
  FIELD(rewardedButton);
  FIELD(rewardedButtonInactive);
  FIELD(purchaseButton);
  FIELD(purchaseButtonInactive);
  FIELD(getButton);
  FIELD(getButtonInactive);
  FIELD(priceTexts);
  FIELD(premiumPriceObjects);
  FIELD(premiumPriceTexts);
  FIELD(getTexts);
  FIELD(unlockSourceText);
  FIELD(premiumStateObjects);
  FIELD(premiumUnlockSources);
}
REFLECT(GarageItemCarC) {
  BASE(GarageItemC);
  FIELD(availableDetailsIcon);
  FIELD(nameText);
  FIELD(carTierStars);
  FIELD(comingSoon);
  FIELD(empty);
  FIELD(activeArrows);
  FIELD(inactiveArrows);
}

// ---- Used again ----

void GarageItemC::InitByPool() {
  // Init matches these flags to the children by index, so the children must keep their number and
  // order. This has to run once for a cell: a second call would append the flags again and
  // subscribe the buttons twice.
  for (const Ref<SceneObject>& child : transform().Children())
    _initialActiveObjects.push_back(child->ActiveSelf());
  if (purchaseButton) purchaseButton->Clicked.Subscribe<&GarageItemC::Purchase>(this);
  getButton->Clicked.Subscribe<&GarageItemC::GoToSource>(this);
  if (rewardedButton)
    rewardedButton->Init(EAdPlacementType::GarageCustomization, Bind<&GarageItemC::OnAdWatched>(this), false);
  GarageItem::InitByPool();
}
void GarageItemC::Init(Type type, int id) {
  // ShowOnly may have switched off all but one child for the last item. Without this, a car that
  // follows an empty place would stay hidden. It comes before the base call, so that nothing the
  // base switches is undone.
  for (size_t i = 0; i < _initialActiveObjects.size(); ++i)
    transform().Child(int(i)).sceneObject().SetActive(_initialActiveObjects[i]);
  GarageItem::Init(type, id);
}
void GarageItemC::ShowOnly(const Ref<SceneObject>& part) {
  // Only direct children are compared, so the part has to be one of them; one that lies deeper
  // would go dark along with its parent.
  for (const Ref<SceneObject>& child : transform().Children()) child->SetActive(child == part);
}

// ---- What it says of its item ----

void GarageItemC::RefreshStatus() {
  const bool isReceived = UnlockCommonHelper::IsReceived(ItemType(), ItemID());
  const bool isUnlocked = UnlockCommonHelper::IsUnlocked(ItemType(), ItemID());
  // Off once the item is received. A locked item still gets the group if its source is premium or
  // it has an active special offer; other locked items have only the source text.
  receiveGroup->SetActive(!isReceived && (isUnlocked || IsReadyToReceive()));
  SetSeen(premiumStateObjects, !isReceived && IsPremium());
  if (centeredIcon) {
    // Copied from iconImg, so the icon has to be set before this runs; for cars ShowCar does that.
    centeredIcon->sprite = iconImg->sprite;
    centeredIcon->color = iconImg->color;
    centeredIcon->sceneObject().SetActive(isReceived);
    iconImg->sceneObject().SetActive(!isReceived);
  }
  const auto source = UnlockCommonHelper::TryGetLocaleByUnlockType(ItemType(), ItemID());
  // Without a source the text is emptied, or a cell that is used again would keep that of its last
  // item.
  SetTexts(getTexts, source ? source->GetLocalizedText() : "");
  if (ItemType() == Type::Car) ShowPrice();
  // Comes last because it reads whether receiveGroup is active, which is set above.
  UpdateReceiveButtons();
}

void GarageItemC::ShowPrice() {
  const int gems = Offer().PremiumCost();
  SetTexts(priceTexts, std::to_string(Offer().Cost().Value));
  SetTexts(premiumPriceTexts, std::to_string(gems));
  SetSeen(premiumPriceObjects, gems > 0);
}

bool GarageItemC::IsReadyToReceive() const {
  // Named with its class, the call skips the override for cars: a car that is premium only by
  // GarageItemCarC::IsPremium gets the premium look, but the group does not open for that alone.
  return GarageItemC::IsPremium() || SpecialOffersManager::HasSpecialOffer(
                                         ItemType(), ItemID(), &SpecialOfferImplementationBase::IsActive);
}
bool GarageItemC::IsPremium() const {
  // The count turns into a bool: 0 is false, anything else true.
  return std::ranges::count(premiumUnlockSources, Items::GetUnlockSource(ItemType(), ItemID()));
}

void GarageItemC::ToggleSelectedUIState(bool selected) {
  GarageItem::ToggleSelectedUIState(selected);
  // The buttons depend on the selection and follow it without a full RefreshStatus. Places without
  // a car have the ID -1 and no item to ask about.
  if (!CanBeUsed() && ItemID() >= 0) UpdateReceiveButtons();
}

// At most one of the six buttons is switched on. An unlocked tire gives isForAds: rewardedButton
// when selected, else rewardedButtonInactive. An unlocked car does the same with the purchase
// pair. A locked item has none until it is selected, then getButton if its event is active, else
// getButtonInactive.
void GarageItemC::UpdateReceiveButtons() {
  const bool isUnlocked = UnlockCommonHelper::IsUnlocked(ItemType(), ItemID());
  const bool isForMoney = isUnlocked && ItemType() == Type::Car, isForAds = isUnlocked && !isForMoney;
  const bool isSourceAsked = !isUnlocked && IsSelected();
  const bool isSourceOpen = isSourceAsked && UnlockCommonHelper::IsItemInActiveEvent(ItemType(), ItemID());
  SetSeen(purchaseButton, isForMoney && IsSelected());
  SetSeen(purchaseButtonInactive, isForMoney && !IsSelected());
  SetSeen(rewardedButton, isForAds && IsSelected());
  SetSeen(rewardedButtonInactive, isForAds && !IsSelected());
  SetSeen(getButton, isSourceOpen);
  SetSeen(getButtonInactive, isSourceAsked && !isSourceOpen);
  // Names the source of a locked item wherever the get buttons do not: while it is not selected,
  // or while receiveGroup is off.
  SetSeen(unlockSourceText, !isUnlocked && !(IsSelected() && receiveGroup->ActiveSelf()));
}

bool GarageItemC::OffersAd() const {
  return rewardedButton &&
         (rewardedButton->sceneObject().ActiveInTree() || rewardedButtonInactive->ActiveInTree());
}

// ---- Getting it. The cell may show another item as soon as this one is received ----

void GarageItemC::Purchase() {
  // Offer and garage are both taken before TryPurchase, so that the popup gets the ID of the car
  // just bought and not of what the cell holds by then.
  const GarageOffer car = Offer();
  const auto garage = GetInParents<SellingGarageScreenUI>();
  if (car.TryPurchase()) return garage->ShowCarUnlockPopup(car.itemId);
  car.TellShortage();
}
void GarageItemC::OnAdWatched(bool earned) {
  if (!earned) return;
  // The item is read when the ad is over, so the cell has to keep its item while the ad runs.
  UnlockCommonHelper::ReceiveItem(ItemType(), ItemID(), Items::GetUnlockSource(ItemType(), ItemID()),
                                  EItemUnlockCurrencySource::Ads);
}
void GarageItemC::GoToSource() { Offer().GoWhereItIsGiven(); }

// ---- Cars ----

void GarageItemCarC::ShowCar() {
  const Ref<CarTier> tier = UnlockCommonHelper::GetCurrentCarTierOf(ItemID());
  SetIcon(tier->icon, tier->iconColor);
  nameText->SetValue(Items::GetLocalizedItemName(Type::Car, ItemID()));
  carTierStars->SetValue(UpgradeCarHelper::GetStars(ItemID()), UpgradeCarHelper::starsMax);
}

void GarageItemCarC::ShowSlot(const SlotInfo& slot) {
  if (slot.IsEmpty()) {
    ShowOnly(slot.IsComingSoon ? comingSoon : empty);
    // A plain empty place has no arrows. One that is coming soon goes on, because ShowOnly has
    // just switched off its arrows too if they are direct children.
    if (!slot.IsComingSoon) return;
  } else {
    ShowCar();
  }
  // The check for an empty place comes first, so that IsReceived is not asked about the ID -1.
  const bool leadsOn = !slot.IsEmpty() && UnlockCommonHelper::IsReceived(Type::Car, ItemID());
  const Ref<Arrows>& arrows = leadsOn ? activeArrows : inactiveArrows;
  arrows->sceneObject().SetActive(true);
  arrows->SetConnections(slot);
}

void GarageItemCarC::RefreshStatus() {
  GarageItemC::RefreshStatus();
  const bool isReceived = UnlockCommonHelper::IsReceived(Type::Car, ItemID());
  carTierStars->sceneObject().SetActive(isReceived);
  availableDetailsIcon->SetActive(isReceived && UpgradeCarHelper::HasAnyAvailableDetail(ItemID()));
}

bool GarageItemCarC::IsPremium() const {
  return UnlockCommonHelper::IsPremium(Type::Car, ItemID()) || GarageItemC::IsPremium();
}

}  // namespace Ortavia::Velodash
