// From a booster as configs know it to one at work.
#pragma once

#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class BoosterDefinitionBase;
class CarActor;
class IBoosterImplementation;

struct BoosterDefinitionExtensions {
  /// To be activated with charges: the player's own, which his car keeps, or a new one for a bot, which the
  /// caller keeps. Unset, and logged, for boosters without charges.
  static engine::Ref<IBoosterImplementation> GetBoosterImplementationFor(
      const engine::Ref<BoosterDefinitionBase>& definition, const engine::Ref<CarActor>& car);
};

}  // namespace Ortavia::Velodash
