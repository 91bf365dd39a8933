/*
 * Decides which button slots get which offers. Registering offers and their enabling merely set
 * refreshOffersInSlots; the next UpdateObject() then sorts the offers by priority, rebuilds the
 * list of each place and passes it to the slot registered there. An offer that is disabled or
 * unregistered leaves its places at once, without waiting for that pass. A place keeps its list
 * while it has no slot, so that a slot which registers later can be filled from it right away.
 */
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlot.h"
#include "Sources/game/UI/Windows/Base/UIPopupWindowsController.h"
#include "engine/core/Format.h"

using engine::Ref;
using enum Ortavia::Velodash::EOfferButtonScreenSlotTypes;

namespace Ortavia::Velodash {

// Works on one flag at a time. A combination such as 1 | 4 = 5 matches no case and throws, as None
// does.
EOfferScreenSlotGroup ESpecialOfferButtonScreenPositionsExtensions::GetSlotGroup(
    EOfferButtonScreenSlotTypes place) {
  switch (place) {
    case RaceStart_LeftUp:
    case RaceStar_RightUp:
    case RaceStart_LeftDown:
    case RaceStart_RightDown:
      return EOfferScreenSlotGroup::RaceStartScreen;
    case Garage_RightDown:
      return EOfferScreenSlotGroup::Garage;
    case CarUpgradeScreen_RightUp:
    case CarUpgradeScreen_RightDown:
      return EOfferScreenSlotGroup::CarUpgradeScreen;
    case CarPurchaseScreen:
      return EOfferScreenSlotGroup::CarPurchaseScreen;
    case None:
      break;
  }
  throw engine::RangeError(engine::Format("{0} is no single place of a screen", int(place)));
}

EPopupShowingContexts ESpecialOfferButtonScreenPositionsExtensions::GetPopupShowingContexts(
    EOfferButtonScreenSlotTypes place) {
  switch (GetSlotGroup(place)) {
    case EOfferScreenSlotGroup::RaceStartScreen:
      return EPopupShowingContexts::StartScreen;
    case EOfferScreenSlotGroup::Garage:
      return EPopupShowingContexts::Garage;
    case EOfferScreenSlotGroup::CarUpgradeScreen:
      return EPopupShowingContexts::CarUpgradeScreen;
    case EOfferScreenSlotGroup::CarPurchaseScreen:
      return EPopupShowingContexts::CarPurchaseScreen;
  }
  // A place without a group doesn't get here, since GetSlotGroup() has thrown by then.
  return EPopupShowingContexts::None;
}

using Manager = OfferButtonScreenSlotsManager;

Manager::OfferButtonScreenSlotsManager() {
  // The order matters twice. Places of one group must be neighbours, because UpdateObject()
  // compares with the last group it placed into, and within a group the earlier place wins when an
  // offer allows several.
  for (EOfferButtonScreenSlotTypes type :
       {RaceStart_LeftUp, RaceStar_RightUp, RaceStart_LeftDown, RaceStart_RightDown, Garage_RightDown,
        CarUpgradeScreen_RightUp, CarUpgradeScreen_RightDown, CarPurchaseScreen}) {
    places_.push_back({.type = type, .offers = {}, .slot = nullptr});
  }
  AddToUpdate(EUpdateLayer::LateUpdate, Ref<::IUpdatable>(this));
}

void Manager::Dispose() {
  // Forget() rather than UnregisterScreenSlotOffer(), which would erase from the list that this
  // loop walks over.
  for (const Offer& offer : screenSlotOffers) Forget(offer);
  screenSlotOffers.clear();
  places_.clear();
  refreshOffersInSlots = false;
  RemoveFromUpdate(EUpdateLayer::LateUpdate, Ref<::IUpdatable>(this));
}

// ---- Offers ----

void Manager::RegisterScreenSlotOffer(const Offer& offer) {
  // A second entry would put the offer twice into the same place.
  if (std::ranges::count(screenSlotOffers, offer)) return;
  screenSlotOffers.push_back(offer);
  offer->OnEnabled().Subscribe<&Manager::OnOfferEnabled>(this);
  offer->OnDisabled().Subscribe<&Manager::OnOfferDisabled>(this);
  // An inactive offer changes nothing yet; its OnEnabled() sets the flag later.
  if (offer->IsActive()) refreshOffersInSlots = true;
}
void Manager::UnregisterScreenSlotOffer(Offer offer) {
  // A reference to an element of screenSlotOffers would denote another offer, or none, after this
  // erase. That is why the parameter is a copy.
  if (std::erase(screenSlotOffers, offer) == 0) return;
  Forget(offer);
  OnOfferDisabled(offer);
}
void Manager::Forget(const Offer& offer) {
  offer->OnEnabled().Unsubscribe<&Manager::OnOfferEnabled>(this);
  offer->OnDisabled().Unsubscribe<&Manager::OnOfferDisabled>(this);
}
void Manager::OnOfferDisabled(const Offer& offer) {
  for (Place& place : places_) {
    // Slots whose place didn't hold the offer are left alone.
    if (std::erase(place.offers, offer) != 0 && place.slot) place.slot->SetOffers(place.offers);
  }
  refreshOffersInSlots = true;
}

// ---- Places ----

Manager::Place& Manager::PlaceOf(const OfferButtonScreenSlot& slot) {
  // Compares for equality, so a slotType that combines flags finds no place.
  auto place = std::ranges::find(places_, slot.slotType, &Place::type);
  if (place == places_.end())
    throw engine::KeyError(engine::Format("{0}: {1} is no single place", slot.Name(), int(slot.slotType)));
  return *place;
}
void Manager::RegisterOfferButtonScreenSlot(const Ref<OfferButtonScreenSlot>& slot) {
  Place& place = PlaceOf(*slot);
  place.slot = slot;
  slot->SetOffers(place.offers);  // some may have gone while its screen was hidden
}
void Manager::UnregisterOfferButtonScreenSlot(const Ref<OfferButtonScreenSlot>& slot) {
  for (Place& place : places_) {
    // Compares the slot itself, so one that has been replaced by a later slot doesn't clear its
    // successor's place.
    if (place.slot == slot) place.slot = nullptr;
  }
}

void Manager::UpdateObject(float) {
  // The flag is cleared before any slot is called, so a change that happens during this pass is
  // kept for the next frame.
  if (!std::exchange(refreshOffersInSlots, false)) return;
  // Stable, so offers of equal priority keep their order from frame to frame, and with it their
  // order in the slots.
  std::ranges::stable_sort(screenSlotOffers, std::greater(),
                           [](const Offer& offer) { return offer->Priority(); });
  for (Place& place : places_) place.offers.clear();
  for (const Offer& offer : screenSlotOffers) {
    if (!offer->IsActive()) continue;
    // The group that took the offer last. With ScreenSlotTypes 1 | 8 | 32 = 41 it goes to
    // RaceStart_LeftUp (1), skips RaceStart_RightDown (8) because that is the same group, and goes
    // to Garage_RightDown (32) too.
    std::optional<EOfferScreenSlotGroup> placedIn;
    for (Place& place : places_) {
      const EOfferScreenSlotGroup group =
          ESpecialOfferButtonScreenPositionsExtensions::GetSlotGroup(place.type);
      if (group == placedIn || (int(offer->ScreenSlotTypes()) & int(place.type)) == 0) continue;
      place.offers.push_back(offer);
      placedIn = group;
    }
  }
  for (const Place& place : places_) {
    if (place.slot) place.slot->SetOffers(place.offers);
  }
}

}  // namespace Ortavia::Velodash
