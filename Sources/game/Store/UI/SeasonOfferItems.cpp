/*
 * Fills the two kinds of season card and passes their presses to the callback given in Init. Each
 * card keeps its own copy of the state and redraws from it. An item card asks the unlock helper
 * whether the item is received and refreshes itself when an item arrives, whereas a deal card
 * relies on its owner to tell it that a deal was viewed or purchased. Deals for an ad report the
 * press first and the ad's result later.
 */
#include "Sources/game/Store/UI/SeasonOfferItems.h"

#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardItem.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/Values/EAdPlacementType.h"

namespace Ortavia::Velodash {

REFLECT(SesonOfferStoreItem) {
  BASE(UiComponent);
  FIELD(purchaseButton);
  FIELD(reward);
  FIELD(starsText);
  FIELD(softPriceText);
  FIELD(seasonPriceText);
  FIELD(starsModeObjs);
  FIELD(offerTypePremiumModeObjs);
  FIELD(softPriceModeObjs);
  FIELD(seasonPriceModeObjs);
  FIELD(viewPriceModeObjs);
  FIELD(buyedModeObjs);
  FIELD(notBuyedModeObjs);
}
REFLECT(SesonOfferLimitedDealsItem) {
  BASE(UiComponent);
  FIELD(purchaseButton);
  FIELD(countText);
  FIELD(softPriceText);
  FIELD(reward);
  FIELD(tokensIcon);
  FIELD(x2Icon);
  FIELD(rewardedButton);
  FIELD(softPriceButton);
  FIELD(buyedModeObjs);
  FIELD(notBuyedModeObjs);
  FIELD(newModeObjs);
  FIELD(timeFormat);
}

// ---- Items ----

using Offer = SesonOfferStoreItem;
using MonthlyEvent::ActionType;
using MonthlyEvent::PurchaseType;

void Offer::OnCreate() {
  // Subscribed once at creation, so Init can run again with another card without doubling the
  // presses.
  purchaseButton->Clicked.Subscribe<&Offer::OnClicked>(this);
  listens_.To<&Offer::OnItemReceived>(The::ItemEvents()->ItemReceived, this);
}

void Offer::Init(const Card& card, const Clicked& onClicked) {
  // The copy has to be made before ShowPrice and ShowPurchased, which read it. The card must have
  // a reward, as it is dereferenced without a check.
  card_ = card;
  onClicked_ = onClicked;
  reward->Initialize(*card.reward);
  SetSeen(offerTypePremiumModeObjs, card.offerType == MonthlyEvent::OfferType::Premium);
  // Without extra stars the whole group is hidden, so "+0" is not seen; 20 gives "+20".
  SetSeen(starsModeObjs, card.starMultiplierPoints > 0);
  starsText->SetValue(engine::Format("+{0}", card.starMultiplierPoints));
  ShowPrice();
  ShowPurchased();
}

void Offer::ShowPrice() {
  // Anything but a purchase for game currency shows the view mode and neither price. A purchase
  // whose item costs 500 Money shows the soft price group with "500".
  const bool isSoldHere = card_.action == ActionType::Purchase && card_.purchaseType != PurchaseType::IAP;
  // The item's own price counts, whatever the card says.
  const Currency cost = UnlockItemTypeExtensions::GetItemCost(card_.reward->ItemType, card_.reward->ItemID);
  SetSeen(viewPriceModeObjs, !isSoldHere);
  SetSeen(softPriceModeObjs, isSoldHere && cost.Type == ECurrencyType::Money);
  SetSeen(seasonPriceModeObjs, isSoldHere && cost.Type == ECurrencyType::MonthlyEventCurrency);
  softPriceText->SetValue(std::to_string(cost.Value));
  seasonPriceText->SetValue(std::to_string(cost.Value));
}

void Offer::ShowPurchased() {
  const bool isReceived = UnlockCommonHelper::IsReceived(card_.reward->ItemType, card_.reward->ItemID);
  SetSeen(buyedModeObjs, isReceived);
  SetSeen(notBuyedModeObjs, !isReceived);
  // A received item can no longer be pressed, not even to look at it.
  purchaseButton->SetInteractable(!isReceived);
}
void Offer::OnItemReceived(int itemId, EUnlockableItemType itemType, EUnlockSource,
                           EItemUnlockCurrencySource) {
  // Items can arrive after OnCreate but before Init, when there is no reward yet. Type and ID are
  // both compared, since an ID alone does not identify an item.
  if (card_.reward && card_.reward->ItemType == itemType && card_.reward->ItemID == itemId) ShowPurchased();
}

// ---- Deals ----

using Limited = SesonOfferLimitedDealsItem;
using MonthlyEvent::DealItemType;

void Limited::OnCreate() { purchaseButton->Clicked.Subscribe<&Limited::OnClicked>(this); }

void Limited::Init(const Deal& deal, bool canBuy, const Clicked& onClicked) {
  deal_ = deal;
  canBuy_ = canBuy;
  onClicked_ = onClicked;
  ShowReward();
  const bool isForAd = deal.purchaseType == PurchaseType::Rewarded;
  SetSeen(rewardedButton, isForAd);
  SetSeen(softPriceButton, !isForAd);
  softPriceText->SetValue(std::to_string(deal.price));
  // The button is prepared for ad deals alone; the ad is started by OnClicked, not by a touch on
  // it.
  if (isForAd)
    rewardedButton->Init(EAdPlacementType::MonthlyEventLimitedDeal, engine::Bind<&Limited::OnAdWatched>(this),
                         false);
  ShowState();
}

void Limited::ShowReward() {
  const bool isBooster =
      deal_.itemType == DealItemType::BoosterX2Currency || deal_.itemType == DealItemType::BoosterX2Tokens;
  SetSeen(x2Icon, isBooster);
  SetSeen(tokensIcon, deal_.itemType == DealItemType::Tokens);
  SetSeen(reward, deal_.reward.has_value());
  if (deal_.reward) reward->Initialize(*deal_.reward);
  // A booster shows its duration even if a reward is set: 30 minutes give "30m" in the default
  // format. Otherwise a reward of 3 gives "3", and without a reward 150 tokens give "150".
  countText->SetValue(isBooster      ? timeFormat.Formatted({deal_.durationMinutes})
                      : deal_.reward ? std::to_string(deal_.reward->Amount)
                                     : std::to_string(deal_.tokenAmount));
}

void Limited::ShowState() {
  SetSeen(buyedModeObjs, deal_.isPurchased);
  SetSeen(notBuyedModeObjs, !deal_.isPurchased);
  SetSeen(newModeObjs, !deal_.isViewed);
  // canBuy_ keeps the value from Init, so a change in what can begin needs a new Init. The mark
  // for new deals does not depend on it.
  purchaseButton->SetInteractable(!deal_.isPurchased && canBuy_);
}
void Limited::SetOnViewed(int slotIndex) {
  // The owner may tell all cards; those with another slot ignore it.
  if (deal_.slotIndex != slotIndex) return;
  deal_.isViewed = true;
  ShowState();
}
void Limited::SetOnPurchased(int slotIndex) {
  if (deal_.slotIndex != slotIndex) return;
  deal_.isPurchased = true;
  ShowState();
}

void Limited::OnClicked() {
  const bool isForAd = deal_.purchaseType == PurchaseType::Rewarded;
  // The owner hears of the press before the ad begins. For a price the flag is true and this is
  // the one call; for an ad it is false, and OnAdWatched calls again with the outcome.
  onClicked_(deal_, !isForAd, &rect());
  if (isForAd) rewardedButton->ClickFromScrypt();
}

}  // namespace Ortavia::Velodash
