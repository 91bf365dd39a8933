#include "Sources/game/Actors/Car/CarActor.h"

namespace Ortavia::Velodash {

REFLECT(CarActor) { BASE(Component); }

}  // namespace Ortavia::Velodash
