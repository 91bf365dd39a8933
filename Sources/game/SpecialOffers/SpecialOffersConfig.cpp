#include "Sources/game/SpecialOffers/SpecialOffersConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(SpecialOffersConfig) { BASE(Asset); }

engine::Ref<SpecialOffersConfig> The::SpecialOffersConfig() {
  return ParametersOf<Velodash::SpecialOffersConfig>();
}

}  // namespace Ortavia::Velodash
