/*
 * Registers the fields of the speed area defaults for reflection and gives access to the shared
 * asset, which ParametersOf looks up by its type.
 */
#include "Sources/game/Parameters/CarVelocityChangeAreaDefaultParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/assets/Assets.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

REFLECT(CarVelocityChangeAreaParameters) {
  FIELD(maxSpeedAllowed);
  FIELD(velocityGainPerSecond);
}

REFLECT(CarVelocityChangeAreaDefaultParameters) {
  BASE(Asset);
  FIELD(MinVelocityDeviationDotValue);
  FIELD(MaxVelocityDeviationDotValue);
  FIELD(AreaParametersByVelocityDeviationInterpolationCurve);
  FIELD(AreaParametersAtMinVelocityDeviation);
  FIELD(AreaParametersAtMaxVelocityDeviation);
  FIELD(EffectAfterExitCurve);
  FIELD(EffectAfterExitTime);
}

// The function hides the class of the same name, so the template argument needs Velodash:: to mean
// the type.
engine::Ref<CarVelocityChangeAreaDefaultParameters> The::CarVelocityChangeAreaDefaultParameters() {
  return ParametersOf<Velodash::CarVelocityChangeAreaDefaultParameters>();
}

}  // namespace Ortavia::Velodash
