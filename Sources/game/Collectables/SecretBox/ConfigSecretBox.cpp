/*
 * Makes the first reward and the later bundles known to reflection.
 */
#include "Sources/game/Collectables/SecretBox/ConfigSecretBox.h"

namespace Ortavia::Velodash {

REFLECT(ConfigSecretBox) {
  BASE(Asset);
  FIELD(_firstReward);
  FIELD(_rewardBundles);
}

}  // namespace Ortavia::Velodash
