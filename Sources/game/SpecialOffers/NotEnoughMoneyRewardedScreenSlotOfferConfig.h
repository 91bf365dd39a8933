// Money for an ad, where the player lacks some.
#pragma once

#include "Sources/game/SpecialOffers/ScreenSlotOfferConfigBase.h"
#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class NotEnoughMoneyRewardedScreenSlotOfferConfig final : public ScreenSlotOfferConfigBase {
  REFLECTED(NotEnoughMoneyRewardedScreenSlotOfferConfig);
};

}  // namespace Ortavia::Velodash
