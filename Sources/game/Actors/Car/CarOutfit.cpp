/*
 * Makes the outfit's ids and tier known to reflection by name.
 */
#include "Sources/game/Actors/Car/CarOutfit.h"

namespace Ortavia::Velodash {

REFLECT(CarOutfit) {
  BASE(Component);
  FIELD(carId);
  FIELD(tier);
  FIELD(tireId);
  FIELD(skinId);
  FIELD(neonId);
}

}  // namespace Ortavia::Velodash
