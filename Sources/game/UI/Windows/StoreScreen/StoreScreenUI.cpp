/*
 * Gives the two store screens their reflection data, which lists no fields.
 */
#include "Sources/game/UI/Windows/StoreScreen/StoreScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(StoreScreenUI) { BASE(UIScreen); }
REFLECT(StoreScreenWithOffersUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
