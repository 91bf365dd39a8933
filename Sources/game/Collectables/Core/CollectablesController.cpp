#include "Sources/game/Collectables/Core/CollectablesController.h"

#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"

namespace Ortavia::Velodash {

REFLECT(CarTriggerForCollectables) { BASE(Component); }
REFLECT(CollectablesController) { BASE(Component); }
REFLECT(LevelCollectablesBalance) { BASE(Asset); }

}  // namespace Ortavia::Velodash
