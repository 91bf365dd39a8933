// How a bot's skill shows in its driving.
#pragma once

#include "Sources/game/Actors/Car/Movement/CarMovementParameterModifier.h"

namespace Ortavia::Velodash {

class AIParameters;
class CarActor;

class IAISkillLevelProvider {
 public:
  virtual float AISkillLevel() const = 0;  // 0 to 1

 protected:
  ~IAISkillLevelProvider() = default;
};

class IAICarStateInfo : public IAISkillLevelProvider {
 public:
  virtual float OffsetFromPlayerCar() const = 0;  // metres; above 0 it is ahead
  virtual bool IsInCatchUpMode() const = 0;

 protected:
  ~IAICarStateInfo() = default;
};

/// Heading, rotation and torque follow the skill; with `andSpeed` also tires and the highest speed. All give
/// way to areas and boosters. A driver that goes before its car removes them.
std::vector<engine::Ref<CarMovementParameterModifierBase>> SetAISkillModifiers(CarActor& car,
                                                                               const IAICarStateInfo& driver,
                                                                               bool andSpeed);

}  // namespace Ortavia::Velodash
