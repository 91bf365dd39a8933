// An offer that may stand in a corner of a screen.
#pragma once

#include "Sources/game/SpecialOffers/IOfferDisplayableInOfferScreenSlot.h"

namespace Ortavia::Velodash {

class ScreenSlotOfferConfigBase : public engine::Asset {
 public:
  EOfferButtonScreenSlotTypes screenSlots{};
  int priority = 0;
  engine::AssetRef<engine::SceneObject> slotButtonAssetReference;

 protected:
  ScreenSlotOfferConfigBase() = default;

  REFLECTED(ScreenSlotOfferConfigBase);
};

}  // namespace Ortavia::Velodash
