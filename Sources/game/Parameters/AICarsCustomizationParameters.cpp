/*
 * Registers the customization data of bots, hands their item ids over for checking, and gives the
 * game access to the loaded data or to defaults.
 */
#include "Sources/game/Parameters/AICarsCustomizationParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RewardItems/ConfigFaults.h"

namespace Ortavia::Velodash {

REFLECT(AICarsCustomizationData) {
  FIELD(MaxNumberOfPremiumCarsUses);
  FIELD(CarsProgress);
  FIELD(TiresProgress);
  FIELD(SkinsProgress);
  FIELD(NeonsProgress);
}
REFLECT(AICarsCustomizationParameters) {
  BASE(Asset);
  FIELD(data);
}

void AICarsCustomizationData::RefuseFaults() const {
  using enum EUnlockableItemType;
  // Each list goes with the item type that its ids are looked up under, so a new list needs its
  // own pair here.
  for (const auto& [type, items] : {std::pair(Car, &CarsProgress),
                                    {Tire, &TiresProgress},
                                    {Skin, &SkinsProgress},
                                    {Neon, &NeonsProgress}}) {
    for (const AICarCustomizationProgress& item : *items) RefuseMissing(type, item.ItemID);
  }
}

const AICarsCustomizationData& The::AICarsCustomizationParameters() {
  // Stands in when there is no config: empty lists and 2 uses of premium cars. Being static, it
  // can be returned by reference.
  static const AICarsCustomizationData none;
  engine::Ref<Velodash::AICarsCustomizationParameters> parameters =
      ParametersOf<Velodash::AICarsCustomizationParameters>();
  return parameters ? parameters->data : none;
}

}  // namespace Ortavia::Velodash
