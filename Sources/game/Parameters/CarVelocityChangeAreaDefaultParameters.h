// Areas of the road that make cars faster.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "engine/assets/Asset.h"
#include "engine/core/Curve.h"
#include "engine/physics/RigidBody.h"

namespace Ortavia::Velodash {

struct CarVelocityChangeAreaParameters {
  float maxSpeedAllowed = 0, velocityGainPerSecond = 0;

  REFLECTED(CarVelocityChangeAreaParameters);
};

/// Areas of the road that make cars faster.
class CarVelocityChangeAreaDefaultParameters : public engine::Asset {
 public:
  // How well a car's way fits the direction of the area: 1 is exactly, 0 across.
  float MinVelocityDeviationDotValue = 0, MaxVelocityDeviationDotValue = 0;
  engine::Curve AreaParametersByVelocityDeviationInterpolationCurve;
  CarVelocityChangeAreaParameters AreaParametersAtMinVelocityDeviation, AreaParametersAtMaxVelocityDeviation;
  engine::Curve EffectAfterExitCurve;
  float EffectAfterExitTime = 0;  // seconds

  REFLECTED(CarVelocityChangeAreaDefaultParameters);
};

namespace The {
engine::Ref<class CarVelocityChangeAreaDefaultParameters> CarVelocityChangeAreaDefaultParameters();
}

}  // namespace Ortavia::Velodash
