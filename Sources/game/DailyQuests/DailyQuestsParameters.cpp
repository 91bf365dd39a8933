#include "Sources/game/DailyQuests/DailyQuestsParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(DailyQuestsParameters) { BASE(Asset); }

engine::Ref<DailyQuestsParameters> The::DailyQuestsParameters() {
  return ParametersOf<Velodash::DailyQuestsParameters>();
}

}  // namespace Ortavia::Velodash
