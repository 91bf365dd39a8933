// Which boosters belong together.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"

namespace Ortavia::Velodash {

struct BoosterTypeExtensions {
  /// Not the one that is given after a crash.
  static bool IsNitro(EBoosterType type) {
    return type == EBoosterType::Nitro || type == EBoosterType::CollectableNitro;
  }
  static bool IsShield(EBoosterType type) {
    return type == EBoosterType::Shield || type == EBoosterType::CollectableShield;
  }
  static bool IsCollectable(EBoosterType type) {
    return type >= EBoosterType::CollectableMagnet && type <= EBoosterType::CollectableShield;
  }
  static int ToAnalyticsCode(EBoosterType type) {
    return type == EBoosterType::Shield ? 2 : type == EBoosterType::Nitro ? 1 : 0;
  }
};

}  // namespace Ortavia::Velodash
