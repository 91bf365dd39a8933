/*
 * Registers the fields that give an offer its places, priority and button.
 */
#include "Sources/game/SpecialOffers/ScreenSlotOfferConfigBase.h"

namespace Ortavia::Velodash {

REFLECT(ScreenSlotOfferConfigBase) {
  BASE(Asset);
  FIELD(screenSlots);
  FIELD(priority);
  FIELD(slotButtonAssetReference);
}

}  // namespace Ortavia::Velodash
