#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(DailyDiscountsParameters) { BASE(Asset); }

engine::Ref<DailyDiscountsParameters> The::DailyDiscountsParameters() {
  return ParametersOf<Velodash::DailyDiscountsParameters>();
}

}  // namespace Ortavia::Velodash
