/*
 * Chooses between three follow cameras by whether the player has nitro, is in a speed boost area,
 * or neither. The constructor makes all three and listens to the race events, whose handlers set
 * flags through SetActive. The flags are kept up before the race too, but blends begin only after
 * OnRaceStarted. StartTransition then brings in whichever camera is wanted by the time the tracked
 * animations are over. Dispose stops the listening and turns a StartTransition that is still to
 * come into nothing.
 */
#include "Sources/game/Camera/RaceModeCameraBehavioursController.h"

#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterTypeExtensions.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/CameraEffects.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr EUpdateLayer cameraLayer = EUpdateLayer::LatePhysics;

RaceModeCameraBehavioursController::RaceModeCameraBehavioursController(Ref<CameraAnimator> animator,
                                                                       const CameraParametersData& parameters,
                                                                       Ref<CameraMotionBlurController> blur,
                                                                       Ref<PlayerCarActor> player,
                                                                       const Ref<RoadSlicesMap>& road)
    : cameraAnimator(std::move(animator)),
      cameraParameters(parameters),
      cameraMotionBlurController(std::move(blur)),
      playerCarActor(std::move(player)) {
  // Reads the member playerCarActor, as the parameter player has already been moved from. The blur
  // in here is the lambda's own parameter, not the controller.
  auto info = [&](const FollowCarCameraParameters& follow, const MotionBlurOverCarSpeedParameters& blur,
                  bool active) {
    return CameraBehaviourInfo{New<FollowCarCameraBehaviour>(playerCarActor, follow, road, cameraLayer), blur,
                               active};
  };
  // The order must be that of Priority, whose values serve as indices into this array.
  cameraFollowCarBehavioursSortedByPriority = {
      info(parameters.followCarCameraParametersDuringNitro,
           parameters.motionBlurOverCarSpeedParametersDuringNitro, false),
      info(parameters.followCarCameraParametersInSpeedBoostArea,
           parameters.motionBlurOverCarSpeedParametersInSpeedBoostArea, false),
      info(parameters.followCarCameraParameters, parameters.motionBlurOverCarSpeedParameters, true)};
  RaceEvents& events = *The::RaceEvents();
  using Self = RaceModeCameraBehavioursController;
  listens_.To<&Self::OnBoosterActivated>(events.PlayerBoosterActivated, this);
  listens_.To<&Self::OnBoosterEffectEnded>(events.PlayerBoosterEffectEnded, this);
  listens_.To<&Self::OnCarEnteredArea>(events.CarEnteredSpeedBoostArea, this);
  listens_.To<&Self::OnCarLeftArea>(events.CarLeftSpeedBoostArea, this);
}

void RaceModeCameraBehavioursController::Dispose() {
  // A callback that OnRaceStarted left with the tracker may still arrive; without the flag it does
  // nothing.
  isRaceStarted = false;
  listens_.Clear();
}

void RaceModeCameraBehavioursController::OnBoosterActivated(EBoosterType type) {
  if (BoosterTypeExtensions::IsNitro(type)) SetActive(Nitro, true);
}
void RaceModeCameraBehavioursController::OnBoosterEffectEnded(EBoosterType type) {
  if (BoosterTypeExtensions::IsNitro(type)) SetActive(Nitro, false);
}
void RaceModeCameraBehavioursController::OnCarEnteredArea(const Ref<CarActor>& car) {
  // The event can name other cars than the player's, and those must not move this camera.
  if (car == playerCarActor) SetActive(SpeedBoostArea, true);
}
void RaceModeCameraBehavioursController::OnCarLeftArea(const Ref<CarActor>& car) {
  if (car == playerCarActor) SetActive(SpeedBoostArea, false);
}

RaceModeCameraBehavioursController::Priority RaceModeCameraBehavioursController::Wanted() const {
  // From the highest priority down. Regular needs no test, as it is what remains.
  for (Priority priority : {Nitro, SpeedBoostArea}) {
    if (cameraFollowCarBehavioursSortedByPriority[priority].isActive) return priority;
  }
  return Regular;
}

void RaceModeCameraBehavioursController::SetActive(Priority priority, bool active) {
  // Compares the wanted camera before and after, because a flag can change without effect.
  // Entering a boost area during nitro gives Nitro both times, so nothing blends; when the nitro
  // ends there, the camera goes from Nitro to SpeedBoostArea with the blend-out time.
  Priority before = Wanted();
  cameraFollowCarBehavioursSortedByPriority[priority].isActive = active;
  Priority now = Wanted();
  if (!isRaceStarted || now == before) return;
  BlendTo(cameraFollowCarBehavioursSortedByPriority[before].cameraBehaviour, now,
          active ? cameraParameters.CameraBehavioursTransitionDuringRaceBlendInTime
                 : cameraParameters.CameraBehavioursTransitionDuringRaceBlendOutTime,
          cameraParameters.CameraBehavioursTransitionDuringRaceCurve);
}

void RaceModeCameraBehavioursController::BlendTo(const Ref<CameraBehaviourBase>& from, Priority to,
                                                 float time, const Curve& curve) {
  const CameraBehaviourInfo& info = cameraFollowCarBehavioursSortedByPriority[to];
  // The controller may be null, and then just the camera changes. The blur's parameters switch at
  // once, while the camera takes its time to blend.
  if (cameraMotionBlurController) {
    cameraMotionBlurController->SetMotionBlurPowerOverCarSpeedParameters(
        info.motionBlurOverCarSpeedParameters);
  }
  cameraAnimator->BlendCameraBehaviours(from, info.cameraBehaviour, time, curve, cameraLayer);
}

void RaceModeCameraBehavioursController::OnRaceStarted() {
  // Set before the callback is handed over, since StartTransition gives up without it.
  isRaceStarted = true;
  The::AnimationsTracker()->CallActionWhenAllAnimationsCompleted(
      Bind<&RaceModeCameraBehavioursController::StartTransition>(this));
}

void RaceModeCameraBehavioursController::StartTransition() {
  // Dispose may have come while the animations were still running.
  if (!isRaceStarted) return;
  // Asked now and not at the start of the race, as nitro or a boost area may have begun in the
  // meantime.
  Priority to = Wanted();
  // No follow camera had the view yet, so the blend starts from a static behaviour. A boost area
  // takes the nitro time too, since only Regular has the other one.
  BlendTo(New<CameraStaticBehaviour>(), to,
          to == Regular ? cameraParameters.StartScreenToInGameCameraTransitionTime
                        : cameraParameters.StartScreenToInGameNitroCameraTransitionTime,
          cameraParameters.StartScreenToGameTransitionCurve);
}

}  // namespace Ortavia::Velodash
