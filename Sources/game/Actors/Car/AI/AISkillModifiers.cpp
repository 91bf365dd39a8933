/*
 * Turns a bot's skill into changes of its car's movement parameters. Each modifier stands for one
 * parameter and asks the driver for its skill when it is applied, so a changing skill takes effect
 * without setting anything again. Some replace the value they are given and others scale it or add
 * to it. The function at the end creates the set, registers it with the car and hands it back, so
 * that the driver can remove it later.
 */
#include "Sources/game/Actors/Car/AI/AISkillModifiers.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Parameters/AIParameters.h"

using namespace engine;

namespace Ortavia::Velodash {

namespace {

template <EModifiableCarMovementParameterType type>
class AISkillModifier : public CarMovementParameterModifierBase {
 public:
  explicit AISkillModifier(const IAICarStateInfo& driver)
      : driver_(driver), parameters_(*The::AIParameters()) {}
  EModifiableCarMovementParameterType ModifiedParameterType() const override { return type; }
  int Priority() const override { return 0; }

 protected:
  float Skill() const { return driver_.AISkillLevel(); }
  // Blends the two ranges by skill, then picks the point t in the result. With 0.6 to 0.8 at low
  // skill and 1.0 to 1.2 at high skill, a skill of 0.5 gives 0.8 to 1.0, and t of 0.5 gives 0.9.
  float AtSkill(const FloatRange& low, const FloatRange& high, float t) const {
    return FloatRange::Lerp(low, high, Skill()).Lerp(t);
  }
  // Outside catch-up mode this is 1, so callers can multiply by it without asking about the mode.
  float CatchUp(const FloatRange& bySkill) const {
    return driver_.IsInCatchUpMode() ? bySkill.Lerp(Skill()) : 1;
  }

  // Held by reference, so the driver has to take its modifiers off the car before it goes, as
  // AIDriverBase::OnDestroy does.
  const IAICarStateInfo& driver_;
  const AIParameters& parameters_;
};
using Type = EModifiableCarMovementParameterType;

class CarMaxSpeedByAISkillParameterModifier final : public AISkillModifier<Type::MaxSpeed> {
 public:
  CarMaxSpeedByAISkillParameterModifier(const IAICarStateInfo& driver, const CarActor& car)
      : AISkillModifier(driver), car_(car) {}
  void ModifyFloatLerpableParameter(float& value, float) const override {
    float factor = parameters_.MaxSpeedFactorByAISkill.Lerp(Skill()) *
                   CatchUp(parameters_.MaxSpeedMultiplierInCatchUpModeByAISkill);
    float offset = driver_.OffsetFromPlayerCar();
    // Beside the player nobody is so much faster that it looks unfair.
    if (factor > parameters_.MaxSpeedBoostFactorIfNearPlayer &&
        parameters_.DistanceBehindPlayerForMaxSpeedBoostClamping < offset &&
        offset < parameters_.DistanceAheadOfPlayerForMaxSpeedBoostClamping) {
      // This can lower the factor but not raise it. With a limit of 1.05 and a zone from -30 to
      // 40, a factor of 1.2 at an offset of 5 becomes 1.05, while 0.9 stays.
      factor = parameters_.MaxSpeedBoostFactorIfNearPlayer;
    }
    // Replaces the incoming value and starts from the car's own top speed, read anew in each call
    // because the profile can change between races.
    value = factor * car_.MaxSpeed();
  }

 private:
  const CarActor& car_;  // which gets another profile in each race
};

class CarMotorTorqueByAISkillParameterModifier final : public AISkillModifier<Type::MotorTorqueOverSpeed> {
 public:
  using AISkillModifier::AISkillModifier;
  void ModifyFloatLerpableParameter(float& value, float t) const override {
    value *=
        AtSkill(parameters_.MotorTorqueFactorAtMinAISkill, parameters_.MotorTorqueFactorAtMaxAISkill, t) *
        CatchUp(parameters_.MotorTorqueMultiplierInCatchUpModeByAISkill);
  }
};

class CarVelocityClampingByAISkillParameterModifier final
    : public AISkillModifier<Type::VelocityAngleDeviationFromDirectionToTargetPoint> {
 public:
  using AISkillModifier::AISkillModifier;
  void ModifyFloatLerpableParameter(float& value, float t) const override {
    // An offset added to the angle the car already allows, so 0 in both ranges would leave the
    // handling unchanged.
    value += AtSkill(parameters_.VelocityAngleDeviationOffsetAtMinAISkill,
                     parameters_.VelocityAngleDeviationOffsetAtMaxAISkill, t);
  }
};

class CarYRotationClampingByAISkillParameterModifier final
    : public AISkillModifier<Type::AllowedYAngleDeviationFromRoadDirection> {
 public:
  using AISkillModifier::AISkillModifier;
  void ModifyFloatLerpableParameter(float& value, float t) const override {
    value += AtSkill(parameters_.YAngleDeviationFromRoadDirectionOffsetAtMinAISkill,
                     parameters_.YAngleDeviationFromRoadDirectionOffsetAtMaxAISkill, t);
  }
};

class WheelsForwardFrictionStiffnessByAISkillModifier final
    : public AISkillModifier<Type::WheelsForwardFrictionStiffness> {
 public:
  using AISkillModifier::AISkillModifier;
  void ModifyFloatLerpableParameter(float& value, float) const override {
    // The curve bends the skill before it picks from the range, and the incoming value is replaced
    // rather than scaled.
    value = parameters_.WheelsForwardFrictionStiffnessByAISkill.Lerp(
                parameters_.WheelsForwardFrictionStiffnessInterpolationCurve.At(Skill())) *
            CatchUp(parameters_.WheelsFrictionStiffnessMultiplierInCatchUpModeByAISkill);
  }
};

}  // namespace

std::vector<Ref<CarMovementParameterModifierBase>> SetAISkillModifiers(CarActor& car,
                                                                       const IAICarStateInfo& driver,
                                                                       bool andSpeed) {
  std::vector<Ref<CarMovementParameterModifierBase>> modifiers{
      New<CarVelocityClampingByAISkillParameterModifier>(driver),
      New<CarYRotationClampingByAISkillParameterModifier>(driver),
      New<CarMotorTorqueByAISkillParameterModifier>(driver)};
  // A driver that races on its own leaves these two out and so keeps the car's own top speed and
  // forward grip.
  if (andSpeed) {
    modifiers.push_back(New<WheelsForwardFrictionStiffnessByAISkillModifier>(driver));
    modifiers.push_back(New<CarMaxSpeedByAISkillParameterModifier>(driver, car));
  }
  for (const auto& modifier : modifiers) car.SetMovementParameterModifier(modifier);
  return modifiers;
}

}  // namespace Ortavia::Velodash
