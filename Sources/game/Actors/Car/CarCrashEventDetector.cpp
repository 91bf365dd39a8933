/*
 * Decides when a car can't go on and where that began. Process hands the car, the road sample and
 * the elapsed game time to three detectors, each of which notes the place where its state began
 * and runs a timer while it holds. The first timer to run out makes the crash stick until Reset.
 * LastCarCrashData then compares the places noted by the detectors, so the reason reported may
 * belong to another state than the one whose timer ran out.
 */
#include "Sources/game/Actors/Car/CarCrashEventDetector.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/Values/Constants.h"
#include "engine/host/Time.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float heightUnderRoad = -0.2f;
static constexpr float movingSpeed = 1;  // km/h
static constexpr float checkInterval = 0.25f;
static constexpr float samePlace = 0.01f;  // metres: rounding names no reason
static constexpr int minWheelsOnGround = 3;
static constexpr float groundRayExtraLength = 0.15f;
static constexpr float frontRayReach = 0.25f, frontRayHeight = 0.35f;
static constexpr float frontRaySideOffset = 0.1f, frontRayStep = 0.2f;

void CarCrashStateDetectorBase::Reset() {
  detected_ = false;
  timer_ = 0;
}

void CarCrashStateDetectorBase::Begin(const CarActor& car) {
  // While the state goes on this is called again and again; without the guard the noted place
  // would travel along with the car.
  if (detected_) return;
  detected_ = true;
  distanceFromStart_ = car.DistanceFromStart();
  position_ = car.transform().Position();
}

// Only unbroken time counts: one step in which the state doesn't hold clears both the timer and
// the noted place.
bool CarCrashStateDetectorBase::Lasts(const CarActor& car, bool holds, float timeDelta, float time) {
  if (!holds) {
    CarCrashStateDetectorBase::Reset();
    return false;
  }
  Begin(car);
  timer_ += timeDelta;
  return timer_ >= time;
}

bool CarOffTrackStateDetector::Process(const CarActor& car, const RoadSample& road, float roadWidth,
                                       float timeDelta) {
  Vec3 local = road.ToLocal(car.transform().Position());
  // On a road 8 m wide the car is on it while its position is less than 4 m from the middle and at
  // most 0.2 m under the surface. There is no upper limit, so a jump isn't off the track.
  bool onRoad = std::abs(local.x) < roadWidth * 0.5f && local.y >= heightUnderRoad;
  return Lasts(car, !onRoad, timeDelta, GlobalGameParameters::Instance()->CarOffTrackStateDetectionTime);
}

bool CarUpsideDownStateDetector::Process(const CarActor& car, const RoadSample& road, float,
                                         float timeDelta) {
  // Measured against the road's normal and not the world's up, so driving upside down through a
  // loop is no crash. At 90 degrees of tilt the product is 0 and already counts.
  return Lasts(car, dot(road.upwards, car.transform().Up()) <= 0, timeDelta,
               GlobalGameParameters::Instance()->CarUpsideDownStateDetectionTime);
}

void CarStuckStateDetector::Reset() {
  CarCrashStateDetectorBase::Reset();
  checkTimer_ = checkInterval;  // a slow car is looked at at once
}

bool CarStuckStateDetector::Process(const CarActor& car, const RoadSample&, float, float timeDelta) {
  if (car.SpeedInKmPerHour() >= movingSpeed) {
    if (IsCrashDetected()) Reset();
    return false;
  }
  checkTimer_ += timeDelta;
  if (checkTimer_ >= checkInterval) {
    // The rays are cast only about every quarter of a second. Between two checks the last answer
    // stands, and the timer below goes on in each step.
    checkTimer_ -= checkInterval;
    if (HasObstacleInFront(car) || !HasGroundUnderWheels(car)) {
      Begin(car);
    } else if (IsCrashDetected()) {
      Reset();
    }
  }
  if (!IsCrashDetected()) return false;
  timer_ += timeDelta;
  return timer_ >= GlobalGameParameters::Instance()->CarStuckStateDetectionTime;
}

bool CarStuckStateDetector::HasGroundUnderWheels(const CarActor& car) {
  return car.CheckThatCarIsGrounded(minWheelsOnGround, groundRayExtraLength);
}

bool CarStuckStateDetector::HasObstacleInFront(const CarActor& car) {
  const Bounds& bounds = car.CarBounds();
  float width = 2 * (bounds.extents.x - frontRaySideOffset);
  int count = std::max(RoundToInt(width / frontRayStep), 1);
  // Spreads the rays evenly from side to side: with extents.x 0.9 the width is 1.6, which gives 8
  // rays about 0.23 apart. A single ray gets step 0, as count - 1 would divide by zero.
  float step = count > 1 ? width / float(count - 1) : 0, front = bounds.center.z + bounds.extents.z;
  Pose pose = car.transform().Pose();
  for (int i = 0; i < count; ++i) {
    float x = bounds.center.x - width / 2 + step * float(i);
    auto at = [&](float z) { return pose.position + pose.rotation * Vec3(x, frontRayHeight, z); };
    RayHit hit = Physics::Linecast(at(front - frontRayReach), at(front + frontRayReach),
                                   RaycastMasksAndLayers::RoadAndDefaultLayerMask(), Triggers::Ignore);
    // The first ray that meets something decides. A body moved by physics can be pushed away, so
    // it doesn't hold the car.
    if (hit) return !hit.body || hit.body->IsKinematic();
  }
  return false;
}

bool CarCrashEventDetector::Process(const RoadSample& road, float roadWidth) {
  // Several physics steps may fall into one frame; only the first is checked, and the next check's
  // elapsed time covers the rest.
  if (isCarCrashed || lastCheckFrame == Time::Frame()) return isCarCrashed;
  // Time between a reset and the first check isn't charged to the detectors.
  if (lastCheckFrame == 0) lastUpdateTime = Time::Game();
  auto elapsed = float(Time::Game() - lastUpdateTime);
  for (CarCrashStateDetectorBase* detector : carCrashStateDetectors) {
    if (detector->Process(carActor, road, roadWidth, elapsed)) return isCarCrashed = true;
  }
  lastUpdateTime = Time::Game();
  lastCheckFrame = Time::Frame();
  return false;
}

void CarCrashEventDetector::Reset() {
  for (CarCrashStateDetectorBase* detector : carCrashStateDetectors) detector->Reset();
  lastCheckFrame = 0;
  isCarCrashed = false;
  lastUpdateTime = Time::Game();
}

CarCrashData CarCrashEventDetector::LastCarCrashData() const {
  const CarCrashStateDetectorBase* first = nullptr;
  for (const CarCrashStateDetectorBase* detector : carCrashStateDetectors) {
    // Finds the earliest place along the road. With off track noted at 120 m, a turn over at
    // 119.995 m doesn't replace it, one at 118 m does; within samePlace the order of the array
    // decides.
    if (detector->IsCrashDetected() && (!first || first->CrashEventDistanceFromStart() >
                                                      detector->CrashEventDistanceFromStart() + samePlace)) {
      first = detector;
    }
  }
  if (!first) return {};
  return {first->CrashEventPosition(),
          first->CrashEventDistanceFromStart(),
          roadSlicesMap->TrackLength(),
          first->CrashReason(),
          {}};
}

}  // namespace Ortavia::Velodash
