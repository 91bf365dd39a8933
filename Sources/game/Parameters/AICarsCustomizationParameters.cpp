#include "Sources/game/Parameters/AICarsCustomizationParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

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

const AICarsCustomizationData& The::AICarsCustomizationParameters() {
  static const AICarsCustomizationData none;
  engine::Ref<Velodash::AICarsCustomizationParameters> parameters =
      ParametersOf<Velodash::AICarsCustomizationParameters>();
  return parameters ? parameters->data : none;
}

}  // namespace Ortavia::Velodash
