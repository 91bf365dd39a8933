#include "Sources/game/UI/Utils/RewardedButton.h"

namespace Ortavia::Velodash {

REFLECT(RewardedButton) { BASE(AnimatedButton); }

}  // namespace Ortavia::Velodash
