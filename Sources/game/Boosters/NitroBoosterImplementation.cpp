/*
 * Speeds a car up for a limited time, with one timer deciding when everything ends. Applying
 * starts that timer, lets the car break obstacles, installs three movement modifiers and creates
 * the flames; removing takes these back. The two speed modifiers and the entity share one timer
 * info, so speed and display follow the same countdown. The variants differ in where the duration
 * comes from and in how they can be extended. For the player a magnet is switched on and off along
 * with the nitro.
 */
#include "Sources/game/Boosters/NitroBoosterImplementation.h"

#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterServiceProviders.h"
#include "Sources/game/Boosters/BoosterTimerInfoProvider.h"
#include "Sources/game/Boosters/MagnetBoosterImplementation.h"
#include "Sources/game/Boosters/NitroBoosterEntity.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

namespace {

// Shared by the three modifiers and by the MaxSpeedUnder query, so that a change here moves them
// together.
constexpr int nitroPriority = 10;

// Raises the top speed by a strength that a curve gives for the timer's progress, so the boost can
// fade in and out instead of jumping.
class NitroMaxSpeedCarMovementParameterModifier final : public CarMovementParameterModifierBase {
 public:
  NitroMaxSpeedCarMovementParameterModifier(const CarActor& car, Ref<NitroBoosterDefinition> definition,
                                            Ref<BoosterTimerInfoProvider> time)
      : car_(car), definition_(std::move(definition)), boosterTimerInfoProvider(std::move(time)) {}
  EModifiableCarMovementParameterType ModifiedParameterType() const override {
    return EModifiableCarMovementParameterType::MaxSpeed;
  }
  int Priority() const override { return nitroPriority; }
  void ModifyFloatLerpableParameter(float& value, float) const override {
    const NitroBossterDefinitionInternalData& data = definition_->internalData;
    const float strength =
        definition_->maxSpeedOverTimeChangingCurve.At(boosterTimerInfoProvider->NormalizedProgress());
    // The multiplied speed is capped: 30 times 1.5 would be 45, but with 40 allowed it is 40.
    const float most = std::min(data.maxSpeedAllowed, value * data.speedParameterMultiplier);
    // Strength blends from what MaxSpeedUnder returns to the boosted speed: between 30 and 40, a
    // strength of 0.5 gives 35. At strength 0 the nitro adds nothing of its own.
    value = Lerp(car_.MovementModule()->MaxSpeedUnder(nitroPriority, value, strength), most, strength);
  }

 private:
  const CarActor& car_;  // which holds this
  const Ref<NitroBoosterDefinition> definition_;
  const Ref<BoosterTimerInfoProvider> boosterTimerInfoProvider;
};

class NitroMinSpeedCarMovementParameterModifier final : public CarMovementParameterModifierBase {
 public:
  NitroMinSpeedCarMovementParameterModifier(Ref<NitroBoosterDefinition> definition,
                                            Ref<BoosterTimerInfoProvider> time)
      : definition_(std::move(definition)), boosterTimerInfoProvider(std::move(time)) {}
  EModifiableCarMovementParameterType ModifiedParameterType() const override {
    return EModifiableCarMovementParameterType::MinSpeed;
  }
  int Priority() const override { return nitroPriority; }
  void ModifyFloatLerpableParameter(float& value, float) const override {
    // Replaces the incoming value instead of scaling it. A range from 10 to 30 with the curve at
    // 0.25 gives 15; the clamp keeps a curve that overshoots 0 to 1 within the range.
    value = definition_->internalData.minSpeedRangeOverBoosterDuration.Lerp(Clamp01(
        definition_->minSpeedOverTimeChangingCurve.At(boosterTimerInfoProvider->NormalizedProgress())));
  }

 private:
  const Ref<NitroBoosterDefinition> definition_;
  const Ref<BoosterTimerInfoProvider> boosterTimerInfoProvider;
};

// Scales the torque by a fixed factor for as long as it is installed, so unlike the speed
// modifiers it needs no timer.
class NitroMotorTorqueCarMovementParameterModifier final : public CarMovementParameterModifierBase {
 public:
  explicit NitroMotorTorqueCarMovementParameterModifier(Ref<NitroBoosterDefinition> definition)
      : definition_(std::move(definition)) {}
  EModifiableCarMovementParameterType ModifiedParameterType() const override {
    return EModifiableCarMovementParameterType::MotorTorqueOverSpeed;
  }
  int Priority() const override { return nitroPriority; }
  void ModifyFloatLerpableParameter(float& value, float) const override {
    value *= definition_->internalData.torqueParameterMultiplier;
  }

 private:
  const Ref<NitroBoosterDefinition> definition_;
};

}  // namespace

NitroBoosterImplementation::NitroBoosterImplementation(Ref<NitroBoosterDefinition> definition,
                                                       Ref<CarActor> car)
    : NitroBoosterImplementation(definition, std::move(car),
                                 definition->internalData.boosterTimeDurationSeconds) {}

// Members are initialised in the order of their declaration in the header. The modifiers copy the
// definition and the timer info, so they must stay declared after both, and the info after the
// timer it wraps. The members are used here because the parameters have been moved from.
NitroBoosterImplementation::NitroBoosterImplementation(Ref<NitroBoosterDefinition> definition,
                                                       Ref<CarActor> car, float seconds)
    : BoosterImplementationBase(std::move(car)),
      boosterDefinition(std::move(definition)),
      _boosterTimeDurationSeconds(seconds),
      boosterTimer(New<BaseTimer>()),
      boosterTimerInfoProvider(New<Velodash::BoosterTimerInfoProvider>(boosterTimer)),
      modifiers_{New<NitroMaxSpeedCarMovementParameterModifier>(*carActor, boosterDefinition,
                                                                boosterTimerInfoProvider),
                 New<NitroMinSpeedCarMovementParameterModifier>(boosterDefinition, boosterTimerInfoProvider),
                 New<NitroMotorTorqueCarMovementParameterModifier>(boosterDefinition)} {
  // Other cars keep a null magnet, hence the checks in ActivateBooster and Remove. It gets no
  // effect of its own and reports None, so that it doesn't count as a separate booster type.
  if (IsPlayer()) {
    _magnetBoosterImplementation =
        New<MagnetBoosterImplementation>(carActor, AssetRef<SceneObject>(), EBoosterType::None,
                                         boosterDefinition->m_CollectableTriggerRadiusMultiplier);
  }
}

EBoosterType NitroBoosterImplementation::BoosterType() const { return EBoosterType::Nitro; }

void NitroBoosterImplementation::ActivateBooster(int numberOfCharges) {
  BoosterImplementationBase::ActivateBooster(numberOfCharges);
  if (_magnetBoosterImplementation) _magnetBoosterImplementation->ActivateBooster(numberOfCharges);
}

// Also what the timer calls at its end. The magnet made here is the kind without a timer, so it
// has to be ended together with the nitro.
void NitroBoosterImplementation::Remove() {
  BoosterImplementationBase::Remove();
  if (_magnetBoosterImplementation) _magnetBoosterImplementation->Remove();
}

// Also used on a timer that is already running, to give it a new length.
void NitroBoosterImplementation::StartTimer(float seconds) {
  boosterTimer->Start(seconds, Bind<&NitroBoosterImplementation::Remove>(this));
  AddToUpdate(EUpdateLayer::Gameplay, boosterTimer);
}

// With 2 seconds left and 3 more, the timer is started again with 5. A nitro that has ended is not
// revived.
void NitroBoosterImplementation::Prolong(float seconds) {
  if (IsBoosterActivated()) StartTimer(boosterTimer->TimeLeft() + seconds);
}

void NitroBoosterImplementation::OnBoosterApplying() {
  // The timer comes first because the modifiers and the HUD read it; a HUD that found it inactive
  // would leave its update layer and not come back.
  StartTimer(_boosterTimeDurationSeconds);
  StartBreakingObstacles();
  for (const auto& modifier : modifiers_) carActor->SetMovementParameterModifier(modifier);
  carActor->EnableAcceleration();
  nitroBoosterEntityInstance = NitroBoosterEntity::Make(
      boosterDefinition->m_NitroBoosterEntityPrefab.Address(), carActor, boosterTimerInfoProvider);
  boosterDefinition->activationSound.Play(&carActor->sceneObject());
}

void NitroBoosterImplementation::OnBoosterRemoving() {
  boosterTimer->Stop();
  StopBreakingObstacles();
  for (const auto& modifier : modifiers_) carActor->RemoveMovementParameterModifier(modifier);
  // The member is emptied before the entity is disposed of, so a repeated removal finds nothing
  // left to destroy.
  if (auto entity = std::exchange(nitroBoosterEntityInstance, nullptr)) entity->Dispose();
}

// Spends the charges at the start, whatever time is used later. The found nitro is ended before
// the base applies this one, since its removal would otherwise take away the effects just set up.
void PlayerNitroBoosterImplementation::OnBoosterApplying() {
  float more = 0;
  if (auto player = As<PlayerCarActor>(carActor)) {
    The::PlayerProfile()->BoostersChargesData().SpendBoosterCharges(EBoosterType::Nitro,
                                                                    numberOfChargesToUse);
    more = player->Boosters()->Nitro().EndFound();
  }
  NitroBoosterImplementation::OnBoosterApplying();
  // Starts the timer a second time with the remainder added: a duration of 5 and 2 seconds left
  // over give 7.
  if (more > 0) StartTimer(_boosterTimeDurationSeconds + more);
}

// A free function, because the duration is needed as an argument for the base constructor, before
// members such as IsPlayer may be used.
static float CollectableDuration(const NitroBoosterDefinition& definition, const Ref<CarActor>& car) {
  return As<PlayerCarActor>(car) ? definition.internalData.durationSecondsForPlayer
                                 : definition.internalData.durationSecondsForBot;
}

CollectableNitroBoosterImplementation::CollectableNitroBoosterImplementation(
    const Ref<NitroBoosterDefinition>& definition, const Ref<CarActor>& car)
    : NitroBoosterImplementation(definition, car, CollectableDuration(*definition, car)) {}

EBoosterType CollectableNitroBoosterImplementation::BoosterType() const {
  return EBoosterType::CollectableNitro;
}

void CollectableNitroBoosterImplementation::ExtendByCharges(int numberOfCharges) {
  if (!IsBoosterActivated()) return;
  numberOfChargesToUse += numberOfCharges;
  // A charge is worth one full duration, so with 4 seconds, 2 charges add 8 to what is left.
  Prolong(_boosterTimeDurationSeconds * float(numberOfCharges));
}

EBoosterType CrashNitroBoosterImplementation::BoosterType() const { return EBoosterType::CrashNitro; }

}  // namespace Ortavia::Velodash
