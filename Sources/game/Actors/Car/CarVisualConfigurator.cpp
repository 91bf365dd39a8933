#include "Sources/game/Actors/Car/CarVisualConfigurator.h"

namespace Ortavia::Velodash {

REFLECT(CarVisualConfigurator) { BASE(Component); }

}  // namespace Ortavia::Velodash
