/*
 * Registers RewardedButton with reflection as an AnimatedButton, adding no fields.
 */
#include "Sources/game/Widgets/RewardedButton.h"

namespace Ortavia::Velodash {

REFLECT(RewardedButton) { BASE(AnimatedButton); }

}  // namespace Ortavia::Velodash
