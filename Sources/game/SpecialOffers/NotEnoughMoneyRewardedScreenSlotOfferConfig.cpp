/*
 * Registers the config for reflection; it adds no fields to its base.
 */
#include "Sources/game/SpecialOffers/NotEnoughMoneyRewardedScreenSlotOfferConfig.h"

namespace Ortavia::Velodash {

REFLECT(NotEnoughMoneyRewardedScreenSlotOfferConfig) { BASE(ScreenSlotOfferConfigBase); }

}  // namespace Ortavia::Velodash
