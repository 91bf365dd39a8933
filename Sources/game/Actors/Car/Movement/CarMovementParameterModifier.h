// What changes how a car moves for a while: a booster, an area of the road, a bot's skill.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

enum class EModifiableCarMovementParameterType : int {
  MaxSpeed = 0,
  MinSpeed = 1,
  MotorTorqueOverSpeed = 2,
  VelocityAngleDeviationFromDirectionToTargetPoint = 3,
  AllowedYAngleDeviationFromRoadDirection = 4,
  Velocity = 5,
  WheelsForwardFrictionStiffness = 6
};

/// Of those for one parameter only the one with the highest priority counts: 0 for a bot's skill, 5 for
/// areas, 10 for nitro.
class CarMovementParameterModifierBase : public engine::Object {
 public:
  virtual EModifiableCarMovementParameterType ModifiedParameterType() const = 0;
  virtual int Priority() const = 0;
  /// `parametersLerpT`: where in its range the car reads the value, 0 to 1.
  virtual void ModifyFloatLerpableParameter(float& sourceValue, float parametersLerpT) const;
  virtual void ModifyVector3Parameter(engine::Vec3& sourceValue) const;
};

}  // namespace Ortavia::Velodash
