/*
 * Registers CarsOfferScreenUI for reflection, with UIScreen as its base.
 */
#include "Sources/game/UI/Windows/CarsOfferScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(CarsOfferScreenUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
