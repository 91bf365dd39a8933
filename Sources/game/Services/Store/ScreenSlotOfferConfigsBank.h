// Which offers may stand in the corners of the screens.
#pragma once

#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

// Flags, each a power of two, so that one offer can name several places: RaceStart_LeftUp |
// RaceStart_RightDown is 1 | 8 = 9. Keep a new value to a free bit, and don't renumber those that
// stored configs may hold.
enum class EOfferButtonScreenSlotTypes : int {
  None = 0,
  RaceStart_LeftUp = 1,
  RaceStar_RightUp = 2,
  RaceStart_LeftDown = 4,
  RaceStart_RightDown = 8,
  Garage_RightDown = 32,
  CarUpgradeScreen_RightUp = 64,
  CarUpgradeScreen_RightDown = 128,
  CarPurchaseScreen = 256
};
// A scoped enum has no | of its own, hence the casts to int and back.
constexpr EOfferButtonScreenSlotTypes operator|(EOfferButtonScreenSlotTypes a,
                                                EOfferButtonScreenSlotTypes b) {
  return EOfferButtonScreenSlotTypes(int(a) | int(b));
}

class ScreenSlotOfferConfigBase : public engine::Asset {
 public:
  // Starts as None, so an offer without this field names no place.
  EOfferButtonScreenSlotTypes screenSlots{};
  int priority = 0;
  engine::AssetRef<engine::SceneObject> slotButtonAssetReference;

 protected:
  ScreenSlotOfferConfigBase() = default;

  REFLECTED(ScreenSlotOfferConfigBase);
};

class NotEnoughMoneyRewardedScreenSlotOfferConfig final : public ScreenSlotOfferConfigBase {
  REFLECTED(NotEnoughMoneyRewardedScreenSlotOfferConfig);
};

class ScreenSlotOfferConfigsBank : public engine::Asset {
 public:
  // Refs to the base, so that one list can hold offers of different kinds.
  std::vector<engine::Ref<ScreenSlotOfferConfigBase>> screenSlotOfferConfigs;

  REFLECTED(ScreenSlotOfferConfigsBank);
};

}  // namespace Ortavia::Velodash
