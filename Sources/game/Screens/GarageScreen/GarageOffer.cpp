/*
 * Prices and buys an unlockable item, and finds out who gives it, by handing an item type and id
 * to the unlock helpers, the monthly event service and the special offers. An offer stores nothing
 * but that pair, so price, ownership and ad count are looked up anew on each call. Of settles
 * which item is meant, and the other methods then use the pair as it is. A GarageOffer that is
 * filled in directly skips that step.
 */
#include "Sources/game/Screens/GarageScreen/GarageOffer.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/Popups/UnlockBuyConfirmationHelper.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Items = UnlockItemTypeExtensions;

GarageOffer GarageOffer::Of(EUnlockableItemType itemType, int itemId) {
  // If tire 7 comes with the offer of car 3, the result is {Car, 3}, and the cost, the purchase
  // and the ad count all concern the car.
  if (Ref<Car> car = UnlockCommonHelper::GetCarOfOffer(itemType, itemId))
    return {EUnlockableItemType::Car, car->ID()};
  return {itemType, itemId};
}

Currency GarageOffer::Cost() const { return Items::GetItemCost(itemType, itemId); }
int GarageOffer::PremiumCost() const { return UnlockCommonHelper::GetPremiumCost(itemType, itemId); }
int GarageOffer::AdWatches() const {
  return Items::GetPlayerProfileUnlockedItemsData(itemType).GetAdWatches(itemId);
}
bool GarageOffer::IsReceived() const { return UnlockCommonHelper::IsReceived(itemType, itemId); }

bool GarageOffer::TryPurchase() const { return UnlockCommonHelper::TryPurchaseItem(itemType, itemId); }

void GarageOffer::PurchaseInSeason(const engine::Action<bool>& onResult) const {
  const auto& service = The::MonthlyEventService();
  Ref<MonthlyEvent::MonthlyEvent> season = service ? service->CurrentEvent() : nullptr;
  // Returning here leaves onResult uncalled, so a caller must not wait for it to learn that no
  // season is on.
  if (!season) return;
  UnlockBuyConfirmationHelper::TryPurchaseWithConfirmation(itemType, itemId, season->EndDate(), onResult,
                                                           false, EUnlockSource::GarageMonthlyEvent);
}

void GarageOffer::TellShortage() const {
  const auto missing = UnlockCommonHelper::IsEnoughCurrencyToPurchase(itemType, itemId);
  // A shortage of some other currency ends here without an event.
  if (missing.currency != ECurrencyType::Premium && missing.currency != ECurrencyType::Money &&
      missing.currency != ECurrencyType::MonthlyEventCurrency)
    return;
  The::CurrencyEvents()->PurchaseFailed.Invoke(
      UnlockCommonHelper::GetOutcomeSourceByUnlockableItemType(itemType), missing.currency, missing.amount);
}

void GarageOffer::CountAds(int ads) const {
  Items::GetPlayerProfileUnlockedItemsData(itemType).OnAdWatched(itemId, ads);
}

bool GarageOffer::IsGivenNow() const {
  // The special offers are asked only if no active event has the item. One that is hidden but
  // available counts as much as an active one.
  return UnlockCommonHelper::IsItemInActiveEvent(itemType, itemId) ||
         SpecialOffersManager::HasSpecialOffer(itemType, itemId,
                                               [](const SpecialOfferImplementationBase& offer) {
                                                 return offer.IsActive() || offer.IsHiddenAvailable();
                                               });
}
void GarageOffer::GoWhereItIsGiven() const {
  RedirectToItemReceivingUtils::RedirectToItemReceiving(itemType, itemId, EPopupShowingContexts::Garage);
}

bool GarageOffer::IsGarageCovered() {
  const Ref<UIController> ui = The::UIController();
  // A popup counts from the moment it starts loading, before the player can see it.
  return ui->ScreenTransitionState() != EScreenTransitionState::None ||
         ui->Popups().IsAnyPopupShownOrBeingLoaded();
}

EAdPlacementType GarageOffer::AdPlacement(EUnlockableItemType itemType) {
  switch (itemType) {
    case EUnlockableItemType::Car:
      return EAdPlacementType::GarageCar;
    case EUnlockableItemType::Tire:
      return EAdPlacementType::CustomizationWheels;
    case EUnlockableItemType::Skin:
      return EAdPlacementType::CustomizationPaint;
    case EUnlockableItemType::Neon:
      return EAdPlacementType::CustomizationNeon;
    default:
      // A type without a placement throws, so that its ads aren't reported under another one. A
      // new item type needs its own case before it gets here.
      throw engine::RangeError("itemType: " + engine::NameOf(itemType));
  }
}

}  // namespace Ortavia::Velodash
