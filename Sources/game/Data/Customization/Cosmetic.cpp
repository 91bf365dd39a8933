/*
 * Names the reflected fields of a cosmetic: how it is unlocked and what it costs.
 */
#include "Sources/game/Data/Customization/Cosmetic.h"

namespace Ortavia::Velodash {

REFLECT(CosmeticData) {
  FIELD(unlockSource);
  FIELD(costCurrency);
}

}  // namespace Ortavia::Velodash
