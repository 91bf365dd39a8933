#include "Sources/game/Collectables/SecretBox/ConfigSecretBox.h"

#include <numeric>

#include "engine/core/Random.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

REFLECT(ConfigSecretBox) {
  BASE(Asset);
  FIELD(_firstReward);
  FIELD(_rewardBundles);
}

}  // namespace Ortavia::Velodash
