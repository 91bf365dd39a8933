// Which of the race's cameras follows the player: the one for nitro, for boost areas, or the usual one.
#pragma once

#include <array>

#include "Sources/game/Camera/FollowCarCameraBehaviour.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class CameraAnimator;
class CameraMotionBlurController;
class PlayerCarActor;

/// From the making of a level until Dispose.
class RaceModeCameraBehavioursController final : public engine::Object {
 public:
  RaceModeCameraBehavioursController(engine::Ref<CameraAnimator> cameraAnimator,
                                     const CameraParametersData& cameraParameters,
                                     engine::Ref<CameraMotionBlurController> cameraMotionBlurController,
                                     engine::Ref<PlayerCarActor> playerCarActor,
                                     const engine::Ref<RoadSlicesMap>& roadSlicesMap);
  /// Takes the camera over once the animations that somebody waits for have ended.
  void OnRaceStarted();
  void Dispose();

 private:
  enum Priority { Nitro, SpeedBoostArea, Regular };  // the first that is wanted has the camera
  struct CameraBehaviourInfo {
    engine::Ref<FollowCarCameraBehaviour> cameraBehaviour;
    MotionBlurOverCarSpeedParameters motionBlurOverCarSpeedParameters;
    bool isActive;
  };

  void OnBoosterActivated(EBoosterType type);
  void OnBoosterEffectEnded(EBoosterType type);
  void OnCarEnteredArea(const engine::Ref<CarActor>& car);
  void OnCarLeftArea(const engine::Ref<CarActor>& car);
  void StartTransition();
  void SetActive(Priority priority, bool active);
  Priority Wanted() const;
  void BlendTo(const engine::Ref<CameraBehaviourBase>& from, Priority to, float time,
               const engine::Curve& curve);

  const engine::Ref<CameraAnimator> cameraAnimator;
  const CameraParametersData cameraParameters;
  const engine::Ref<CameraMotionBlurController> cameraMotionBlurController;
  const engine::Ref<PlayerCarActor> playerCarActor;
  std::array<CameraBehaviourInfo, 3> cameraFollowCarBehavioursSortedByPriority;
  bool isRaceStarted = false;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
