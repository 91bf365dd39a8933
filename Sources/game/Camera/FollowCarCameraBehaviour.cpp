/*
 * Works out where the camera behind a car stands, where it looks and how wide it sees, from the
 * road at the car's distance along the track. Enable takes the present state of car and camera as
 * the start, and CalculateCameraData moves it on once per physics step. It finds the look-at point
 * first, then the position, then the rotation, as each needs the one before. While the car
 * respawns, its last place, distance and speed stand in for the live ones. The dampers keep their
 * state in members between the steps.
 */
#include "Sources/game/Camera/FollowCarCameraBehaviour.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/Values/Constants.h"
#include "engine/host/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

// Height over width: an aspect of 9/16 gives a factor of 1 for the field of view, 0.45 gives 1 /
// (0.45 * 16 / 9) = 1.25, and wider windows stay at 1.
static constexpr float usualAspect = 16.f / 9;
static constexpr float stepBack = 0.5f, stepBackTime = 0.3f;  // share of the distance; seconds
static constexpr float lookAtRayHeight = 3, lookAtRayLength = 5;

FollowCarCameraBehaviour::FollowCarCameraBehaviour(Ref<CarActor> target,
                                                   const FollowCarCameraParameters& parameters,
                                                   Ref<RoadSlicesMap> road, EUpdateLayer layer)
    : CameraBehaviourBase(layer),
      target(std::move(target)),
      followCarCameraParameters(parameters),
      roadSlicesMap(std::move(road)) {}

void FollowCarCameraBehaviour::Enable(bool calculateOnlyMode) {
  CameraBehaviourBase::Enable(calculateOnlyMode);
  // A second call while enabled reaches the base class only, so a camera that already follows
  // keeps its damped state.
  if (std::exchange(isEnabled, true)) return;
  currentRoadSample = target->LastFrameRoadSample();
  // It may be respawning just now: then this is where it crashed.
  carPosition = currentRoadSample.position + currentRoadSample.upwards * target->HeightAboveRoad();
  carDistanceFromStart = target->RoadSliceAtPosition().distanceFromStart;
  carSpeedKmPerHour = target->SpeedInKmPerHour();
  // Starts from where the pivot is now, so that the view glides from there instead of jumping.
  // Both rotation dampers get the same view, as directions.
  m_CameraData = Velodash::CameraData::ReadFrom(*cameraPivot);
  rotationForwardSmoothDamp.SetInitialValue(m_CameraData.rotation * forward);
  rotationUpwardsSmoothDamp.SetInitialValue(m_CameraData.rotation * up);
}

void FollowCarCameraBehaviour::Disable() {
  CameraBehaviourBase::Disable();
  // Lets the next Enable read car and camera afresh.
  isEnabled = false;
}

const CameraData& FollowCarCameraBehaviour::CalculateCameraData(float deltaTime) {
  // Each calculation moves the dampers on, so a second one in the same step would make the camera
  // run ahead. A repeated call gets the stored result, whatever its deltaTime.
  if (fixedTimeOfLastCameraDataCalculation == Time::Physics()) return m_CameraData;
  fixedTimeOfLastCameraDataCalculation = Time::Physics();
  const FollowCarCameraParameters& parameters = followCarCameraParameters;
  if (!target->IsRespawning()) {
    carPosition = target->transform().Position();
    carDistanceFromStart = target->DistanceFromStart();
    carSpeedKmPerHour = target->SpeedInKmPerHour();
  }
  // Not km/h but the place within the parameters' speed range: with 50 to 250, a speed of 150
  // gives 0.5. Look-ahead, follow time, offset and field of view all go by it.
  float speed = parameters.TargetSpeedRangeForCalculations.GetInverseLerpValue(carSpeedKmPerHour);
  RoadSliceNative atCar = roadSlicesMap->EvaluateByDistance(carDistanceFromStart);
  RoadSliceNative ahead = roadSlicesMap->EvaluateByDistance(
      carDistanceFromStart + parameters.LookAtPointOnOffsetByCarSpeed.Lerp(speed));
  Vec3 lookAt = LookAtPoint(atCar, ahead);
  // Must come before the rotation, which aims from this damped position and not from the target
  // one.
  m_CameraData.position =
      SmoothDamp(m_CameraData.position, TargetPosition(atCar, lookAt, speed), positionSmoothingVelocity,
                 parameters.CameraFollowSmoothingTimeRangeBySpeed.Lerp(speed), deltaTime);

  // Either the camera rolls with the road, or it keeps to the world's up and takes just the road's
  // heading.
  Quat rotation = parameters.CameraRotationMethodType == ECameraRotationMethodType::KeepInSplineLocalSpace
                      ? atCar.Rotation()
                      : LookRotation(atCar.forward, up);
  // Turns the road's forward onto the line to the look-at point by the shortest way, so the roll
  // chosen above is kept as far as possible.
  rotation = FromToRotation(rotation * forward, Normalize(lookAt - m_CameraData.position)) * rotation;
  rotationUpwardsSmoothDamp.Update(rotation * up, parameters.RotationUpwardsSmoothingTime, deltaTime);
  rotationForwardSmoothDamp.Update(rotation * forward, parameters.RotationForwardSmoothingTime, deltaTime);
  // The two directions are damped apart and with different times, so they need not stay at right
  // angles; LookRotation makes a proper rotation of them again.
  m_CameraData.rotation =
      LookRotation(rotationForwardSmoothDamp.CurrentValue(), rotationUpwardsSmoothDamp.CurrentValue());
  // A taller window shows as much of the road's width.
  const float taller = std::max(1 / (cameraPivot->Camera()->Aspect() * usualAspect), 1.f);
  m_CameraData.fieldOfView =
      SmoothDamp(m_CameraData.fieldOfView, parameters.CameraFovRangeByCarSpeed.Lerp(speed) * taller,
                 fovSmoothingVelocity, parameters.CameraFovSmoothingTime, deltaTime);
  return m_CameraData;
}

/// On the road ahead, and higher when the car flies.
Vec3 FollowCarCameraBehaviour::LookAtPoint(const RoadSliceNative& atCar, const RoadSliceNative& ahead) const {
  const FollowCarCameraParameters& parameters = followCarCameraParameters;
  float offset = target->LateralOffset();
  RoadSlicePoint below = atCar.GetRoadSlicePointByLateralOffset(offset);
  // The point follows the car sideways by a share only: with 0.5, a car 2 m off the middle moves
  // it by 1 m.
  RoadSlicePoint point =
      ahead.GetRoadSlicePointByLateralOffset(offset * parameters.LookAtPointMaxLateralOffsetByCar);
  // The car's height is measured along the road's normal and cut at 0, but the result can still be
  // negative once the difference between the slices is taken off.
  float height = std::max(dot(carPosition - below.position, below.normal), 0.f) -
                 roadSlicesMap->GetHeightDiffBetweenRoadSlices(atCar, ahead);
  height *= Clamp01(parameters.MaxYOffsetByCarAboveRoadOffset);
  if (parameters.UseRaycastValidationForLookAtPoint) {
    // The ray runs from 3 m above the computed point to 2 m below it. If it meets no road there,
    // the computed point is used as it is.
    if (RayHit hit = Physics::Raycast(point.position + point.normal * lookAtRayHeight, -point.normal,
                                      lookAtRayLength, RaycastMasksAndLayers::RoadLayerMask())) {
      return hit.point + hit.normal * height;
    }
  }
  return point.position + point.normal * height;
}

/// Mirrors how the normal leans aside against the road's own: by half it stands upright.
static Vec3 InverseNormalXDirection(Vec3 normal, Quat road, float ratio) {
  // In the road's own frame x points aside, so turning its sign mirrors the lean. A local normal
  // of (0.6, 0.8, 0) becomes (0, 1, 0) at a ratio of 0.5, and stays as it is at 0.
  Vec3 local = glm::conjugate(road) * normal;
  return road * Slerp(local, Vec3(-local.x, local.y, local.z), ratio);
}

// Also moves wreckInView_ and currentRoadSample on by a time step, so it may run just once per
// calculation.
Vec3 FollowCarCameraBehaviour::TargetPosition(RoadSliceNative atCar, Vec3 lookAt, float speed) {
  const FollowCarCameraParameters& parameters = followCarCameraParameters;
  float lateralOffset = target->LateralOffset() * parameters.PositionMaxLateralOffsetByCar;
  Vec3 upwards = atCar.GetRoadSlicePointByLateralOffset(lateralOffset).normal, ahead = atCar.forward;
  if (parameters.UserCarLastFrameRoadSample) {
    upwards = target->LastFrameRoadSample().upwards;
    ahead = target->LastFrameRoadSample().forward;
  }
  Vec3 offset = Lerp(parameters.OffsetFromCarAtMinSpeed, parameters.OffsetFromCarAtMaxSpeed, speed);
  // A wreck that rolls needs room, or it fills the picture.
  wreckInView_ = MoveTowards(wreckInView_, target->IsRespawning() ? 1 : 0, Time::Step() / stepBackTime);
  // At full step back the offset is 1.5 times as long: 8 m become 12 m, reached after 0.3 s of
  // respawning and given back as gradually.
  offset *= 1 + stepBack * wreckInView_;
  Vec3 from = carPosition;
  // Measures the way back along the road instead of in a straight line, which matters in bends: at
  // 200 m with an offset.z of -8, the camera belongs to the slice at 192 m. This replaces the
  // directions chosen above, and z is cleared so that it doesn't count twice.
  if (parameters.CameraOffsetZUsingDistanceFromStart) {
    atCar = roadSlicesMap->EvaluateByDistance(carDistanceFromStart + offset.z);
    RoadSlicePoint behind = atCar.GetRoadSlicePointByLateralOffset(lateralOffset);
    upwards = behind.normal;
    ahead = atCar.forward;
    from = behind.position;
    offset.z = 0;
  }
  // Damped from the sample that Enable took, so that a sudden change in the road's direction
  // doesn't swing the camera about.
  currentRoadSample.forward = SmoothDamp(currentRoadSample.forward, ahead, roadSampleForwardSmoothingVelocity,
                                         parameters.RoadSampleForwardSmoothingTime, Time::Step());
  currentRoadSample.upwards =
      SmoothDamp(currentRoadSample.upwards, upwards, roadSampleUpwardsSmoothingVelocity,
                 parameters.RoadSampleUpwardsSmoothingTime, Time::Step());
  upwards = InverseNormalXDirection(currentRoadSample.upwards, atCar.Rotation(),
                                    parameters.SurfaceNormalInversationRatio);
  // The offset's z axis points either at the look-at point or along the damped road.
  ahead = parameters.OffsetCameraRelativeToLookAtPointDirection ? Normalize(lookAt - carPosition)
                                                                : currentRoadSample.forward;
  return from + LookRotation(ahead, upwards) * offset;
}

}  // namespace Ortavia::Velodash
