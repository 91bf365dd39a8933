// Shares the places of the screens among the offers that want a button.
#pragma once

#include <vector>

#include "Sources/Common/Update/IUpdatable.h"
#include "Sources/game/Services/Service.h"
#include "Sources/game/SpecialOffers/IOfferDisplayableInOfferScreenSlot.h"

namespace Ortavia::Velodash {

enum class EPopupShowingContexts : int;
class OfferButtonScreenSlot;

/// The screens, each with its places.
enum class EOfferScreenSlotGroup : int {
  RaceStartScreen = 0,
  Garage = 1,
  CarUpgradeScreen = 2,
  CarPurchaseScreen = 3
};

struct ESpecialOfferButtonScreenPositionsExtensions {
  // Of a single place.
  static EOfferScreenSlotGroup GetSlotGroup(EOfferButtonScreenSlotTypes place);
  /// Where popups of its buttons may open.
  static EPopupShowingContexts GetPopupShowingContexts(EOfferButtonScreenSlotTypes place);
};

/// An active offer has one place on each screen: the first that it allows. Several may share it. It is all
/// settled after everybody's update, in frames in which something changed.
class OfferButtonScreenSlotsManager final : public engine::Object, public ::IUpdatable {
 public:
  using Offer = engine::Ref<IOfferDisplayableInOfferScreenSlot>;

  OfferButtonScreenSlotsManager();
  void Dispose();

  // Twice is once.
  void RegisterScreenSlotOffer(const Offer& offer);
  void UnregisterScreenSlotOffer(Offer offer);  // which may be the list's own

  // By the slots themselves, while their screen is shown. The latest of a place has it.
  void RegisterOfferButtonScreenSlot(const engine::Ref<OfferButtonScreenSlot>& slot);
  void UnregisterOfferButtonScreenSlot(const engine::Ref<OfferButtonScreenSlot>& slot);

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float deltaTime) override;

 private:
  struct Place {
    EOfferButtonScreenSlotTypes type;
    std::vector<Offer> offers;  // the highest priority first
    engine::Ref<OfferButtonScreenSlot> slot;
  };
  void Forget(const Offer& offer);
  Place& PlaceOf(const OfferButtonScreenSlot& slot);
  void OnOfferEnabled(const Offer&) { refreshOffersInSlots = true; }
  void OnOfferDisabled(const Offer& offer);

  std::vector<Offer> screenSlotOffers;
  std::vector<Place> places_;  // those of a screen follow one another
  bool refreshOffersInSlots = false;
};

SERVICE(OfferButtonScreenSlotsManager, OfferButtonScreenSlotsManager);

}  // namespace Ortavia::Velodash
