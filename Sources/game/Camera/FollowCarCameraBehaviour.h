// Keeps the camera behind the player's car, in the way that the road runs.
#pragma once

#include "Sources/Common/Values/SmoothDampers.h"
#include "Sources/game/Actors/Car/CarCrashEventDetector.h"
#include "Sources/game/Camera/CameraBehaviours.h"
#include "Sources/game/Parameters/CameraParameters.h"

namespace Ortavia::Velodash {

class CarActor;
class RoadSlicesMap;
struct RoadSliceNative;

class FollowCarCameraBehaviour final : public CameraBehaviourBase {
 public:
  FollowCarCameraBehaviour(engine::Ref<CarActor> target, const FollowCarCameraParameters& parameters,
                           engine::Ref<RoadSlicesMap> roadSlicesMap, EUpdateLayer updateLayer);
  void Enable(bool calculateOnlyMode) override;
  void Disable() override;
  /// Once a physics step, however often it is asked.
  const Velodash::CameraData& CalculateCameraData(float deltaTime) override;

 private:
  engine::Vec3 LookAtPoint(const RoadSliceNative& atCar, const RoadSliceNative& ahead) const;
  engine::Vec3 TargetPosition(RoadSliceNative atCar, engine::Vec3 lookAt, float speed);

  const engine::Ref<CarActor> target;
  const FollowCarCameraParameters followCarCameraParameters;
  const engine::Ref<RoadSlicesMap> roadSlicesMap;
  engine::Vec3 roadSampleForwardSmoothingVelocity{0}, roadSampleUpwardsSmoothingVelocity{0};
  RoadSample currentRoadSample;
  engine::Vec3 positionSmoothingVelocity{0};
  // As of the last time that it was on the road.
  engine::Vec3 carPosition{0};
  float carDistanceFromStart = 0, carSpeedKmPerHour = 0;
  Vector3SmoothDamp rotationForwardSmoothDamp{engine::forward, 0, INFINITY},
      rotationUpwardsSmoothDamp{engine::up, 0, INFINITY};
  float fovSmoothingVelocity = 0;
  float wreckInView_ = 0;  // how far it has stepped back
  bool isEnabled = false;
  double fixedTimeOfLastCameraDataCalculation = -1;
};

}  // namespace Ortavia::Velodash
