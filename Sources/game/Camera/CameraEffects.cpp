/*
 * Turns race events and the state of the player's car into camera shake, blur, speed streaks and
 * cockpit movement. Hits arrive as events and start tweens that write the local pose of the
 * shaking object. Blur settings flow from the controller into the blur components, which copy them
 * in late update to the ImageEffects on their own object. The speed streaks and the cockpit read
 * the player's car directly, frame by frame, and do nothing or fade to rest without one.
 */
#include "Sources/game/Camera/CameraEffects.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/animation/Tween.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Noise.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarCollisionCameraShake) {
  BASE(Component);
  FIELD(shakeTime);
  FIELD(offsetTime);
}
REFLECT(MobileMotionBlur) {
  BASE(Component);
  FIELD(vignettePower);
  FIELD(vignetteCenter);
}
REFLECT(RadialBlur_2) {
  BASE(Component);
  FIELD(effectPower);
  FIELD(blurDownSample);
  FIELD(blurTextureFilterMode);
  FIELD(firstPassSamples);
  FIELD(firstPassEffectAmount);
  FIELD(firstPassRadius);
  FIELD(secondPassSamples);
  FIELD(secondPassEffectAmount);
  FIELD(secondPassRadius);
}
REFLECT(MotionBlurDisabled) { BASE(Component); }
REFLECT(CameraMotionBlurController) {
  BASE(Component);
  FIELD(motionBlur);
  FIELD(radialBlur);
}
REFLECT(SpeedAir) {
  BASE(Component);
  FIELD(streaks);
  FIELD(streakLength);
  FIELD(speedRange);
}
REFLECT(CameraFirstPersonModeHandler) {
  BASE(Component);
  FIELD(carInnerRotatePivot);
  FIELD(parentCam);
  FIELD(steeringWheel);
}
REFLECT(CameraBackgroundColor) { BASE(Component); }

Ref<CameraMotionBlurController> The::CameraMotionBlurController() {
  return Velodash::CameraMotionBlurController::Current();
}

// ---- Hits ----

const CameraShakeParameters& CarCollisionCameraShake::Parameters() const {
  return The::CameraParameters().CameraShakeParameters;
}

// Listens only while enabled; OnDisable drops all the subscriptions together, so enabling again
// does not double them.
void CarCollisionCameraShake::OnEnable() {
  RaceEvents& events = *The::RaceEvents();
  listens_.To<&CarCollisionCameraShake::OnCollidedWithCar>(events.CarCollidedWithOtherCar, this);
  listens_.To<&CarCollisionCameraShake::OnCollidedWithObstacle>(events.CarCollidedWithObstacle, this);
  listens_.To<&CarCollisionCameraShake::OnZombieKilled>(events.ZombieKilled, this);
  listens_.To<&CarCollisionCameraShake::OnFell>(events.CarFellOnTheGround, this);
  listens_.To<&CarCollisionCameraShake::OnTargetDestroyed>(events.MilitaryBaseModeTargetDestroyed, this);
}
void CarCollisionCameraShake::OnDisable() { listens_.Clear(); }

void CarCollisionCameraShake::OnCollidedWithCar(const Ref<CarActor>& car, Vec3 direction, float power) {
  // Cars also hit each other, so the player's car is checked as well as the power.
  if (power >= Parameters().CarCollisionPowerThresholdToTriggerCameraShake && car == The::PlayerCar()) {
    Shake(power, direction);
  }
}
void CarCollisionCameraShake::OnCollidedWithObstacle(const Ref<CarActor>& car, bool) {
  // A zero direction makes a push of no length: the view swings but is not moved or tilted to a
  // side.
  if (car == The::PlayerCar()) Shake(Parameters().ShakePowerOnObstacleCollision, Vec3(0));
}
void CarCollisionCameraShake::OnTargetDestroyed() {
  Shake(Parameters().ShakePowerOnTargetDestroyed, Vec3(0));
}
void CarCollisionCameraShake::OnZombieKilled() { Shake(Parameters().ShakePowerOnZombie, up); }
void CarCollisionCameraShake::OnFell(const Ref<CarActor>& car, float height) {
  const CameraShakeParameters& parameters = Parameters();
  if (height > parameters.MinFallHeightToTriggerShake && car == The::PlayerCar()) {
    // Maps the height from FallHeightRange onto the power range, and Shake clamps the result to 1.
    // The push goes down, the way the car fell.
    Shake(parameters.ShakePowerByFallHeight.LerpRelativeToOtherRange(parameters.FallHeightRange, height),
          -up);
  }
}

// Runs two tweens: a swing that restarts with each hit, and a push that is left to finish first.
// Power is clamped to 0..1, so the configured maxima are real limits for a direction of unit
// length.
void CarCollisionCameraShake::Shake(float power, Vec3 direction) {
  const CameraShakeParameters& parameters = Parameters();
  if (!parameters.IsCameraShakeEnabled) return;
  power = Clamp01(power);
  // A swing that dies away.
  auto swings = [](float t, float count) { return std::sin(t * count * 2 * pi) * (1 - t) * (1 - t); };
  // The old swing must stop first, or two tweens would write shake_ in turn.
  if (shakeAnimation) shakeAnimation->Kill();
  float turn = power * parameters.MaxCameraShakeRotation;
  // turn and swings are captured by value because the tween runs on after this call returns.
  shakeAnimation = Tween::Make(this, shakeTime, [this, turn, swings](float t) {
    shake_ = Vec3(swings(t, 3), swings(t, 2), 0) * turn;
    Show();
  });
  // The shape is in the formula already; another easing would bend the swings in time.
  shakeAnimation->SetEase(Ease::Linear);
  // Comes before mostOffset_ and mostTilt_ are written, since a running push reads them and would
  // jump if they changed midway.
  if (offsetAnimation && offsetAnimation->IsRunning()) return;
  // Hit from one side, it goes there and comes back. The direction is the world's, the camera's is needed.
  Vec3 local = transform().Parent() ? transform().Parent()->DirectionToLocal(direction) : direction;
  mostOffset_ = local * (power * parameters.MaxCameraShakeOffset);
  // A push up or down tilts about x, a push sideways about z, both in proportion to the local
  // direction.
  mostTilt_ =
      Vec3(local.y * parameters.MaxCameraVerticalTilt, 0, local.x * parameters.MaxCameraHorizontalTilt) *
      power;
  offsetAnimation = Tween::Make(this, offsetTime, [this](float t) {
    // Goes 0, 1, 0 over the tween, so the camera is farthest out at half time and back at rest at
    // the end.
    float way = std::sin(t * pi);
    offset_ = mostOffset_ * way;
    tilt_ = mostTilt_ * way;
    Show();
  });
  offsetAnimation->SetEase(Ease::Linear);
}

// Both tweens call this and it writes the sum of their parts, so neither wipes out the other while
// they overlap.
void CarCollisionCameraShake::Show() {
  transform().SetLocalPosition(offset_);
  transform().SetLocalEuler(shake_ + tilt_);
}

// ---- Speed ----

void MobileMotionBlur::OnDisable() {
  // The value stays in ImageEffects when this component stops updating, so it has to be cleared
  // here.
  if (effects_) effects_->edgeBlur = 0;
}

void MobileMotionBlur::OnLateUpdate() {
  if (!effects_) effects_ = Get<ImageEffects>();
  if (!effects_) return;
  // Very small powers become exactly 0 instead of leaving a faint blur.
  effects_->edgeBlur = effectPower < 0.01f ? 0 : Clamp01(effectPower);
  effects_->edgeBlurDivisor = resolutionDivisor;
  effects_->edgeBlurSamples = sampleCount;
  effects_->edgeBlurFalloff = vignettePower * 0.5f;
  Ref<CarActor> car = The::PlayerCar();
  auto camera = Get<Camera>();
  // Without a car or camera the last vanishing point stays, while the blur settings above are
  // still passed on.
  if (!car || !camera) return;
  // Everything rushes out of the point that the road leads to.
  Vec3 ahead =
      camera->WorldToViewport(car->transform().Position() + car->LastFrameRoadSample().forward * 60.f + up);
  // Only x follows the road, held within 0.2 to 0.8 so that a sharp bend cannot carry the point to
  // the edge. The height comes from the setting: a centre of 0.5 gives 0.58.
  effects_->vanishingPoint = {std::clamp(ahead.x, 0.2f, 0.8f), 0.58f + vignetteCenter.y - 0.5f};
}

// Power also switches the component, so at zero it costs no late update, and OnDisable clears what
// was last passed on.
void RadialBlur_2::SetEffectPower(float power) {
  effectPower = power;
  SetEnabled(power >= 0.001f);
}

void RadialBlur_2::OnDisable() {
  if (effects_) effects_->radialBlur.power = 0;
}

void RadialBlur_2::OnLateUpdate() {
  if (!effects_) effects_ = Get<ImageEffects>();
  if (!effects_) return;
  effects_->radialBlur = {effectPower > 0.001f ? effectPower : 0,
                          blurDownSample,
                          blurTextureFilterMode,
                          {{firstPassSamples, firstPassEffectAmount, firstPassRadius},
                           {secondPassSamples, secondPassEffectAmount, secondPassRadius}}};
}

// Walks the object and all its descendants. It runs again in each late update, so renderers added
// later are reached too.
static void KeepSharp(const SceneObject& object) {
  // Static, so the property name is turned into an id once and not for each object.
  static const PropertyId blurPower = "_BlurPower";
  for (const Ref<Component>& component : object.Components()) {
    if (auto* renderer = QuickCast<MeshRenderer>(component.object()))
      renderer->Overrides().SetFloat(blurPower, 1);
  }
  for (const Ref<SceneObject>& child : object.transform().Children()) KeepSharp(*child);
}
void MotionBlurDisabled::OnLateUpdate() { KeepSharp(sceneObject()); }

void CameraMotionBlurController::OnEnable() {
  listens_.To<&CameraMotionBlurController::OnRaceStarted>(The::RaceEvents()->RaceStarted, this);
  listens_.To<&CameraMotionBlurController::OnPlayerCarSpeedChanged>(The::RaceEvents()->PlayerCarSpeedChanged,
                                                                    this);
  // Finishing and clearing the level both lead to SwitchOff; the next RaceStarted sets the state
  // again from the stored parameters.
  listens_.To<&CameraMotionBlurController::SwitchOff>(The::RaceEvents()->PlayerFinished, this);
  listens_.To<&CameraMotionBlurController::SwitchOff>(The::LevelEvents()->LevelCleared, this);
}
void CameraMotionBlurController::OnDisable() { listens_.Clear(); }

void CameraMotionBlurController::SetParameters(const MotionBlurParameters& parameters) {
  // Kept as the base that OnPlayerCarSpeedChanged adds its offsets to, and for the next race
  // start.
  motionBlurParameters = parameters;
  SetIsMotionBlurEnabled(parameters.isMotionBlurEnabled);
  motionBlur->resolutionDivisor = parameters.resolutionDivisor;
  motionBlur->sampleCount = int(parameters.sampleCount);
  motionBlur->vignettePower = parameters.vignettePower;
  motionBlur->vignetteCenter = parameters.vignetteCenter;
}

void CameraMotionBlurController::OnRaceStarted() {
  // Clears the power of the last race, which would otherwise show until the first speed event.
  motionBlur->effectPower = 0;
  SetIsMotionBlurEnabled(motionBlurParameters.isMotionBlurEnabled);
}

void CameraMotionBlurController::OnPlayerCarSpeedChanged(float speed, float) {
  if (!IsMotionBlurEnabled()) return;
  const MotionBlurOverCarSpeedParameters& tuning = motionBlurPowerOverCarSpeedParameters;
  float t = tuning.carSpeedRange.GetInverseLerpValue(speed);
  const auto &slow = tuning.motionBlurParametersAtMinSpeed, &fast = tuning.motionBlurParametersAtMaxSpeed;
  motionBlur->effectPower = Lerp(slow.motionBlurPower, fast.motionBlurPower, t);
  // Added to the stored base and not to the current value, or the offset would pile up with each
  // event. With base 1, offsets 0 and 0.5 and t = 0.5 it is 1.25.
  motionBlur->vignettePower =
      motionBlurParameters.vignettePower + Lerp(slow.vignetterPowerOffset, fast.vignetterPowerOffset, t);
  motionBlur->vignetteCenter =
      motionBlurParameters.vignetteCenter + Lerp(slow.vignetteCenterOffset, fast.vignetteCenterOffset, t);
}

// Derives everything from the car's speed and nitro. With no active, registered car, fast is 0:
// the streaks go off and the tremble stops, while nitro and flash fade out by themselves.
void SpeedAir::OnLateUpdate() {
  Ref<PlayerCarActor> car = The::PlayerCar();
  bool isDriving = car && car->IsActiveAndEnabled() && car->IsRegistered();
  float fast = isDriving ? InverseLerp(speedRange.x, speedRange.y, car->SpeedInKmPerHour()) : 0;
  // Smooths both ends of the range: 0.25 becomes about 0.16, 0.5 stays 0.5, 1 stays 1.
  fast = fast * fast * (3 - 2 * fast);
  bool isNitro = isDriving && car->IsNitroActive();
  float step = Time::Step();
  // Rises at 4 per second and falls at 1.6, so full nitro takes 0.25 s to come and 0.625 s to go.
  nitro_ = MoveTowards(nitro_, isNitro ? 1 : 0, step * (isNitro ? 4 : 1.6f));
  // Fires on the step where nitro begins, not while it lasts, so wasNitro_ must be updated after
  // this test.
  if (isNitro && !wasNitro_) flash_ = 1;
  wasNitro_ = isNitro;
  // Halves every 0.1 s whatever the frame rate. From 1 it drops under the 0.01 cut-off below after
  // about 0.66 s.
  flash_ *= std::pow(0.5f, step / 0.1f);

  if (!effects_) effects_ = Get<ImageEffects>();
  if (effects_) effects_->flash = flash_ > 0.01f ? flash_ : 0;
  float rush = 0;
  if (isDriving) {  // the camera is seen between the last two steps
    // Time by which the drawn car lags behind the last physics step: with a step of 0.02 s and a
    // share of 0.25 it is 0.015 s.
    float since = Time::PhysicsStep() * (1 - Time::PhysicsShare());
    // Takes the distance back by that lag, or the streaks would jerk against the car: 72 km/h is
    // 20 m/s, so 0.3 m. Wrapping at streakLength hides the jump, as each streak then takes the
    // place of its neighbour.
    rush = Repeat(car->DistanceFromStart() - car->SpeedInKmPerHour() / 3.6f * since, streakLength);
  }
  // Starts at 0.2 as soon as there is some speed, so the streaks are visible at once; half of fast
  // gives 0.35 and all of it 0.8, before nitro.
  float strength = fast <= 0 ? 0 : 0.2f + 0.6f * fast * fast + 0.5f * nitro_;
  static const PropertyId color = "_BaseColor";
  for (size_t i = 0; i < streaks.size(); ++i) {
    streaks[i]->SetEnabled(strength > 0);
    // Streaks stand one length apart and slide back together: with length 20 and rush 5 they are
    // at -5, 15, 35.
    streaks[i]->transform().SetLocalPosition({0, 0, float(i) * streakLength - rush});
    streaks[i]->Overrides().SetColor(color, {1, 1, 1, strength});
  }
  float shake = 0.012f * fast * fast;
  // Wrapped before it is narrowed to float, so the time keeps its fine steps in a long session.
  auto seconds = float(std::fmod(Time::Game(), 1000));
  // Moves noise of 0..1 to -1..1 and scales it to at most 0.012 either way. Different seeds keep x
  // and y from moving together.
  auto tremble = [&](float seed) { return (Noise(seconds * 14, seed) - 0.5f) * 2 * shake; };
  transform().SetLocalPosition({tremble(3), tremble(7), 0});
}

// ---- The driver's seat ----

void CameraFirstPersonModeHandler::OnCreate() {
  // Bound from creation to destruction, not to enabling, so the last steering input is known even
  // after the component was disabled.
  listens_.To<&CameraFirstPersonModeHandler::OnPlayerInputMove>(The::RaceEvents()->PlayerInputMove, this);
}
void CameraFirstPersonModeHandler::OnDestroy() { listens_.Clear(); }

void CameraFirstPersonModeHandler::OnUpdate() {
  constexpr float innerSalonRotationSlerpSpeed = 3, wheelInputToAngleFactor = 1000,
                  wheelRotationLerpSpeed = 1;
  Ref<PlayerCarActor> car = The::PlayerCar();
  if (!car || !carInnerRotatePivot || !parentCam) return;
  float step = Time::Step();
  // Closes a share of the remaining turn each frame, 0.05 at 60 frames a second, so the cockpit
  // trails the car in bends and then catches up.
  carInnerRotatePivot->SetRotation(Slerp(carInnerRotatePivot->Rotation(), car->transform().Rotation(),
                                         step * innerSalonRotationSlerpSpeed));
  if (!steeringWheel) return;
  Vec3 angles = steeringWheel->LocalEuler();
  // DeltaAngle takes the short way round, so from 350 to 10 the wheel turns 20 degrees forward and
  // not 340 back. An input of 0.1 aims at 100 degrees.
  angles.z += DeltaAngle(angles.z, currentInputMove * wheelInputToAngleFactor) *
              Clamp01(step * wheelRotationLerpSpeed);
  steeringWheel->SetLocalEuler(angles);
}

// Taken at creation, and SetBackgroundColor leaves it alone, so the starting colour stays known
// after changes.
void CameraBackgroundColor::OnCreate() { defaultBackgroundColor = Get<Camera>()->BackgroundColor(); }
void CameraBackgroundColor::SetBackgroundColor(Color color) { Get<Camera>()->SetBackgroundColor(color); }

}  // namespace Ortavia::Velodash
