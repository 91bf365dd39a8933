/*
 * Registers the bank's list of configs as its one field.
 */
#include "Sources/game/SpecialOffers/ScreenSlotOfferConfigsBank.h"

namespace Ortavia::Velodash {

REFLECT(ScreenSlotOfferConfigsBank) {
  BASE(Asset);
  FIELD(screenSlotOfferConfigs);
}

}  // namespace Ortavia::Velodash
