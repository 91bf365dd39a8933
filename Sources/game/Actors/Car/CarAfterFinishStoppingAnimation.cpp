/*
 * Moves a car from where it is when Start is called to a slot in a two-column grid along the road,
 * chosen by its place in the race. Start checks its surroundings, fixes both ends of the path and
 * the duration, and joins the gameplay update layer. UpdateObject then sets the pose in each
 * update, following a curve, until the time is up and Stop leaves the layer. The flag isStarted
 * ties the three together.
 */
#include "Sources/game/Actors/Car/CarAfterFinishStoppingAnimation.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"
#include "Sources/game/Race/Race.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

void CarAfterFinishStoppingAnimation::Start(Ref<CarActor> car, const Ref<RoadSlicesMap>& road) {
  static const std::string failed = "Car after finish stopping animation failed. ";
  if (isStarted) return;
  if (!car) throw ArgumentError(failed + "Car actor is null.");
  if (!Race::Current()) throw StateError(failed + "Current level is null.");
  if (!Race::Current()->CarsRaceDataUpdateSystem()) {
    throw StateError(failed + "Car ID to car place in race map is null.");
  }
  const auto& places = Race::Current()->CarIDToCarPlaceInRaceMap();
  auto found = places.find(car->InstanceID());
  if (found == places.end()) {
    throw KeyError(failed +
                   Format("Can't find car place in race map for car {0} with ID {1}. Dictionary length: {2}",
                          car->Name(), car->InstanceID(), int(places.size())));
  }
  // Set after the checks that throw, so a Start that failed there can be tried again.
  isStarted = true;
  carActor = std::move(car);
  animationParameters = LevelPrefabConfig::Current()->carsFinishingAnimationParametesOverride.Or(
      GlobalGameParameters::Instance()->CarsFinishingAnimationParametes);

  // Places count from 1. Place 3 becomes 2, which gives row 1 and side -0.5; place 4 gives row 1
  // and side +0.5. Each further row lies rowsSpacing nearer to the start.
  int place = found->second - 1, row = place / 2;
  float side = float(place % 2) - 0.5f;
  RoadSliceNative slice =
      road->EvaluateByDistance(carActor->DistanceFromStart() + animationParameters.firstRowDistance -
                               animationParameters.rowsSpacing * float(row));
  startPosition = carActor->transform().Position();
  targetPosition = slice.CenterPointPosition() + slice.right * (animationParameters.columnsSpacing * side);
  targetRotation = LookRotation(targetPosition - startPosition, slice.Normal());
  stoppingTime = glm::distance(startPosition, targetPosition) / animationParameters.animationSpeed;
  // Returning before the layer is joined also keeps UpdateObject from dividing by a zero
  // stoppingTime.
  if (stoppingTime <= 0) {  // it stands there already
    isStarted = false;
    return;
  }
  AddToUpdate(EUpdateLayer::Gameplay, this);
}

void CarAfterFinishStoppingAnimation::Stop() {
  if (!isStarted) return;
  isStarted = false;
  if (carActor) carActor->MovementModule()->SetSpeed(0);
  RemoveFromUpdate(EUpdateLayer::Gameplay, this);
}

void CarAfterFinishStoppingAnimation::UpdateObject(float deltaTime) {
  if (!carActor) return Stop();
  stoppingTimer += deltaTime;
  // Turns from the present rotation by a share in each update, so the turn slows as it nears the
  // target and does not follow the curve.
  Quat rotation = Lerp(carActor->transform().Rotation(), targetRotation,
                       animationParameters.rotationToTargetSpeed * deltaTime);
  float progress = Clamp01(animationParameters.animationCurve.At(stoppingTimer / stoppingTime));
  Vec3 position = Lerp(startPosition, targetPosition, progress);
  // For what is heard and shown of it.
  if (deltaTime > 0) {
    // Has to come before SetPose, because the speed is measured from the position the car still
    // has. A zero deltaTime would divide by zero.
    carActor->MovementModule()->SetSpeed(glm::distance(position, carActor->transform().Position()) /
                                         deltaTime);
  }
  carActor->transform().SetPose(position, rotation);
  if (stoppingTimer >= stoppingTime) Stop();
}

}  // namespace Ortavia::Velodash
