/*
 * Registers the config with reflection under ScreenSlotOfferConfigBase and adds no fields.
 */
#include "Sources/game/Store/NotEnoughMoneyRewardedScreenSlotOfferConfig.h"

namespace Ortavia::Velodash {

REFLECT(NotEnoughMoneyRewardedScreenSlotOfferConfig) { BASE(ScreenSlotOfferConfigBase); }

}  // namespace Ortavia::Velodash
