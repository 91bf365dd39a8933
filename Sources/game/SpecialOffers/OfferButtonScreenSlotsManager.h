// Shares the corners of the screens among the offers.
#pragma once

#include "Sources/game/Services/Service.h"
#include "Sources/game/SpecialOffers/IOfferDisplayableInOfferScreenSlot.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

class OfferButtonScreenSlotsManager : public engine::Object {
 public:
  OfferButtonScreenSlotsManager() { NOT_BUILT; }
  void Dispose() {}
  void RegisterScreenSlotOffer(const engine::Ref<IOfferDisplayableInOfferScreenSlot>&) {}
  void UnregisterScreenSlotOffer(const engine::Ref<IOfferDisplayableInOfferScreenSlot>&) {}
};

SERVICE(OfferButtonScreenSlotsManager, OfferButtonScreenSlotsManager);

}  // namespace Ortavia::Velodash
