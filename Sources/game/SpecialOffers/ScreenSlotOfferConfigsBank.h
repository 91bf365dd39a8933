// Which offers may stand in the corners of the screens.
#pragma once

#include "Sources/game/SpecialOffers/ScreenSlotOfferConfigBase.h"
#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class ScreenSlotOfferConfigsBank : public engine::Asset {
 public:
  std::vector<engine::Ref<ScreenSlotOfferConfigBase>> screenSlotOfferConfigs;

  REFLECTED(ScreenSlotOfferConfigsBank);
};

}  // namespace Ortavia::Velodash
