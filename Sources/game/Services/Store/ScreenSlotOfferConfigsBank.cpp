/*
 * Lists for reflection the fields of the offer configs and of the bank that holds them.
 */
#include "Sources/game/Services/Store/ScreenSlotOfferConfigsBank.h"

namespace Ortavia::Velodash {

REFLECT(ScreenSlotOfferConfigBase) {
  BASE(Asset);
  FIELD(screenSlots);
  FIELD(priority);
  FIELD(slotButtonAssetReference);
}

REFLECT(ScreenSlotOfferConfigsBank) {
  BASE(Asset);
  FIELD(screenSlotOfferConfigs);
}

// Adds no fields of its own; BASE brings in the three above.
REFLECT(NotEnoughMoneyRewardedScreenSlotOfferConfig) { BASE(ScreenSlotOfferConfigBase); }

}  // namespace Ortavia::Velodash
