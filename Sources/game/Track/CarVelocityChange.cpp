/*
 * Speeds cars up in areas of the road and lets the boost fade once they leave. A trigger contact
 * goes from the area to the system, which keeps one effect for each boosted car. The effect puts
 * two modifiers on the car's movement, and both ask it for parameters and strength whenever they
 * are applied, so the car's direction and the fade count anew. The effect times its own fade and
 * then has the system remove it.
 */
#include "Sources/game/Track/CarVelocityChange.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/GuideSpline.h"
#include "engine/host/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr int areaPriority = 5;

REFLECT(CarVelocityChangeArea) {
  BASE(Component);
  FIELD(overrideAreaParametersAtMinVelocityDeviation);
  FIELD(areaParametersAtMinVelocityDeviation);
  FIELD(overrideAreaParametersAtMaxVelocityDeviation);
  FIELD(areaParametersAtMaxVelocityDeviation);
  FIELD(spline);
}

Ref<CarVelocityChangeSystem> The::CarVelocityChangeSystem() {
  return Velodash::CarVelocityChangeSystem::Instance();
}

namespace {

class SpeedBoostAreaCarMaxSpeedParameterModifier final : public CarMovementParameterModifierBase {
 public:
  explicit SpeedBoostAreaCarMaxSpeedParameterModifier(const CarSpeedBoostAreaEffect& effect)
      : effect_(effect) {}
  EModifiableCarMovementParameterType ModifiedParameterType() const override {
    return EModifiableCarMovementParameterType::MaxSpeed;
  }
  int Priority() const override { return areaPriority; }
  void ModifyFloatLerpableParameter(float& value, float) const override {
    const float multiplier = effect_.Multiplier();
    value = effect_.CarActor()->MovementModule()->MaxSpeedUnder(areaPriority, value, multiplier);
    // At multiplier 1 the result is the area's limit, whatever came in, even if that was higher.
    // At 0.5, 100 from the line above and 140 allowed give 120.
    value = Lerp(value, effect_.Parameters().maxSpeedAllowed, multiplier);
  }

 private:
  const CarSpeedBoostAreaEffect& effect_;  // which owns this
};

class SpeedBoostAreaCarVelocityParameterModifier final : public CarMovementParameterModifierBase {
 public:
  explicit SpeedBoostAreaCarVelocityParameterModifier(const CarSpeedBoostAreaEffect& effect)
      : effect_(effect) {}
  EModifiableCarMovementParameterType ModifiedParameterType() const override {
    return EModifiableCarMovementParameterType::Velocity;
  }
  int Priority() const override { return areaPriority; }
  void ModifyVector3Parameter(Vec3& velocity) const override {
    // Adds along the present direction, so the car gains speed without being steered. The gain is
    // per second and takes one call per physics step for granted: 20 at full strength and a step
    // of 0.02 adds 0.4.
    velocity += Normalize(velocity) *
                (effect_.Parameters().velocityGainPerSecond * effect_.Multiplier() * Time::PhysicsStep());
  }

 private:
  // Must not outlive the effect, so `End` takes the modifier off the car before the effect is let
  // go.
  const CarSpeedBoostAreaEffect& effect_;
};

}  // namespace

CarVelocityChangeAreaParameters CarVelocityChangeArea::ParametersFor(const CarActor& car) const {
  const Velodash::CarVelocityChangeAreaDefaultParameters& defaults =
      *The::CarVelocityChangeAreaDefaultParameters();
  Vec3 direction = spline ? spline->DirectionNear(car.transform().Position()) : transform().Forward();
  // For unit vectors, 1 is the area's way, 0 is across it and -1 is against it.
  float deviation = dot(car.MovementModule()->VelocityDirection(), direction);
  // With bounds of 0.5 and 1, a dot product of 0.75 enters the curve as 0.5. Clamping the curve's
  // answer keeps the result between the two sets, even where the curve overshoots.
  float t = Clamp01(defaults.AreaParametersByVelocityDeviationInterpolationCurve.At(
      InverseLerp(defaults.MinVelocityDeviationDotValue, defaults.MaxVelocityDeviationDotValue, deviation)));
  // `a` counts alone at t = 0 and `b` alone at t = 1. Each has its own flag, so an area can
  // override one end and take the other from the defaults.
  const CarVelocityChangeAreaParameters& a = overrideAreaParametersAtMinVelocityDeviation
                                                 ? areaParametersAtMinVelocityDeviation
                                                 : defaults.AreaParametersAtMinVelocityDeviation;
  const CarVelocityChangeAreaParameters& b = overrideAreaParametersAtMaxVelocityDeviation
                                                 ? areaParametersAtMaxVelocityDeviation
                                                 : defaults.AreaParametersAtMaxVelocityDeviation;
  return {Lerp(a.maxSpeedAllowed, b.maxSpeedAllowed, t),
          Lerp(a.velocityGainPerSecond, b.velocityGainPerSecond, t)};
}

void CarVelocityChangeArea::OnTriggerEnter(Collider& other) {
  auto trigger = other.Get<CarTrigger>();
  // Colliders without a `CarTrigger`, and triggers without a car, are passed over.
  if (trigger && trigger->CarActor())
    The::CarVelocityChangeSystem()->OnTriggerEnter(trigger->CarActor(), this);
}
void CarVelocityChangeArea::OnTriggerExit(Collider& other) {
  auto trigger = other.Get<CarTrigger>();
  if (trigger && trigger->CarActor()) The::CarVelocityChangeSystem()->OnTriggerExit(trigger->CarActor());
}

// Works from the moment it is made: `isCarInArea` starts as true, so the modifiers have full
// strength before any update. What is attached here, `End` must detach.
CarSpeedBoostAreaEffect::CarSpeedBoostAreaEffect(Ref<Velodash::CarActor> car, Ref<CarVelocityChangeArea> area)
    : carActor(std::move(car)), carVelocityChangeArea(std::move(area)) {
  maxSpeedModifier_ = New<SpeedBoostAreaCarMaxSpeedParameterModifier>(*this);
  velocityModifier_ = New<SpeedBoostAreaCarVelocityParameterModifier>(*this);
  carActor->SetMovementParameterModifier(maxSpeedModifier_);
  carActor->SetMovementParameterModifier(velocityModifier_);
  IRegisterableExtensions::AddToUpdate(this, EUpdateLayer::Gameplay);
}

void CarSpeedBoostAreaEffect::SetInArea(bool inArea) {
  isCarInArea = inArea;
  // Coming back during the fade restores full strength, and the next exit fades from the start
  // again.
  if (inArea) currentTime = 0;
}

void CarSpeedBoostAreaEffect::End() {
  carActor->RemoveMovementParameterModifier(maxSpeedModifier_);
  carActor->RemoveMovementParameterModifier(velocityModifier_);
  IRegisterableExtensions::RemoveFromUpdate(this, EUpdateLayer::Gameplay);
}

CarVelocityChangeAreaParameters CarSpeedBoostAreaEffect::Parameters() const {
  return carVelocityChangeArea->ParametersFor(*carActor);
}

float CarSpeedBoostAreaEffect::Multiplier() const {
  const Velodash::CarVelocityChangeAreaDefaultParameters& defaults =
      *The::CarVelocityChangeAreaDefaultParameters();
  // The curve is read by the share of the fade that has passed: 0.5 s after the exit, with a fade
  // of 2 s, it is read at 0.25.
  return isCarInArea ? 1 : defaults.EffectAfterExitCurve.At(currentTime / defaults.EffectAfterExitTime);
}

void CarSpeedBoostAreaEffect::UpdateObject(float deltaTime) {
  if (isCarInArea) return;
  currentTime += deltaTime;
  if (currentTime >= The::CarVelocityChangeAreaDefaultParameters()->EffectAfterExitTime) {
    // Drops the system's reference to this effect, so nothing here may use its members afterwards.
    The::CarVelocityChangeSystem()->RemoveModifiers(carActor);
  }
}

CarVelocityChangeSystem::CarVelocityChangeSystem() {
  The::LevelEvents()->LevelCompleted.Subscribe<&CarVelocityChangeSystem::OnLevelCompleted>(this);
  The::LevelEvents()->LevelCleared.Subscribe<&CarVelocityChangeSystem::RemoveAll>(this);
}

void CarVelocityChangeSystem::OnTriggerEnter(const Ref<CarActor>& car,
                                             const Ref<CarVelocityChangeArea>& area) {
  // Makes an empty entry for a car that has none, and the null reference then tells a first entry
  // from a return. Only a first entry sends the event; a return during the fade is silent.
  Ref<CarSpeedBoostAreaEffect>& effect = effects_[car->InstanceID()];
  if (effect) return effect->SetInArea(true);
  effect = New<CarSpeedBoostAreaEffect>(car, area);
  The::RaceEvents()->CarEnteredSpeedBoostArea.Invoke(car);
}

void CarVelocityChangeSystem::OnTriggerExit(const Ref<CarActor>& car) {
  // Without an effect, as when the level's end has already removed it, an exit does nothing.
  if (auto* effect = effects_.TryGet(car->InstanceID())) (*effect)->SetInArea(false);
}

void CarVelocityChangeSystem::RemoveModifiers(const Ref<CarActor>& car) {
  auto* found = effects_.TryGet(car->InstanceID());
  if (!found) return;
  // Holds the effect past the erase. `found` points into the map, and `car` may be the effect's
  // own member, as it is when `UpdateObject` calls, so without this both could dangle.
  Ref<CarSpeedBoostAreaEffect> effect = *found;
  effects_.erase(car->InstanceID());
  effect->End();
  // Sent last, when the modifiers are off and the entry is gone: a listener sees the car without
  // its boost.
  The::RaceEvents()->CarLeftSpeedBoostArea.Invoke(effect->CarActor());
}

void CarVelocityChangeSystem::OnLevelCompleted(bool) {
  // Whoever still races lets go of it as behind a pad: at once would be a brake of 80 km/h.
  for (const auto& [id, effect] : effects_) effect->SetInArea(false);
  // The player's car loses the boost at once, while the others fade. Effects that were fading
  // already keep their time, as `SetInArea(false)` does not reset it.
  RemoveModifiers(The::PlayerCar());
}

// Every call erases an entry, so the loop takes the first one anew each round; a range loop would
// be left standing on an erased one.
void CarVelocityChangeSystem::RemoveAll() {
  while (!effects_.empty()) RemoveModifiers(Ref<CarActor>(effects_.begin()->second->CarActor()));
}

}  // namespace Ortavia::Velodash
