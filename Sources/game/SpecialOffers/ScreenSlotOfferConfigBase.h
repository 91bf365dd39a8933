// An offer that may stand in a corner of a screen.
#pragma once

#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

/// Places for buttons; an offer allows several.
enum class EOfferButtonScreenSlotTypes : int {
  None = 0,
  RaceStart_LeftUp = 1,
  RaceStar_RightUp = 2,
  RaceStart_LeftDown = 4,
  RaceStart_RightDown = 8,
  Garage_RightDown = 32,
  CarUpgradeScreen_RightUp = 64,
  CarUpgradeScreen_RightDown = 128,
  CarPurchaseScreen = 256,
};
constexpr EOfferButtonScreenSlotTypes operator|(EOfferButtonScreenSlotTypes a,
                                                EOfferButtonScreenSlotTypes b) {
  return EOfferButtonScreenSlotTypes(int(a) | int(b));
}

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
