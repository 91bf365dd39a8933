/*
 * Switches things beside the road on and off to match where the cars are. Two of the components
 * measure their own place on the road once and compare it with the cars' distances; a third reads
 * a changing distance from a provider, and the last compares only z positions with the camera. The
 * first three join an update layer when enabled and do their checks in UpdateObject, at intervals
 * kept by IsDue.
 */
#include "Sources/game/Track/TrackSideObjects.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/LevelDesign/LevelBehaviours.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Track/IDistanceFromStartProvider.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ObjectOnTrackActiveStateController) {
  BASE(Component);
  FIELD(minDistanceBeforeCarsToBeActive);
  FIELD(minDistanceBehindCarsToBeActive);
  FIELD(activeStateCheckTimeInterval);
  FIELD(componentsToToggle);
  FIELD(objectsToToggle);
  FIELD(checkDistanceOnlyAgainstPlayerCar);
  FIELD(disablePermanentlyIfBehindCars);
  FIELD(waitFrameBeforeStart);
}
REFLECT(DestructibleObjectOnTrackController) {
  BASE(Component);
  FIELD(minDistanceBehindCarsToBeActive);
  FIELD(checkTimeInterval);
  FIELD(mainObject);
  FIELD(pieces);
}
// The provider isn't in this list; it is set from code or looked up in OnEnable.
REFLECT(ComponentsTogglerByDistanceFromPlayerCar) {
  BASE(Component);
  FIELD(components);
  FIELD(distanceAheadOfPlayerToBeActive);
  FIELD(distanceBehindPlayerToBeActive);
  FIELD(checkInterval);
}
REFLECT(DisableObjectByZDistanceBehindCamera) {
  BASE(Component);
  FIELD(zDistanceToDisable);
}

/// True once in each interval.
static bool IsDue(float& timer, float interval, float deltaTime) {
  // The remainder is kept, so late frames don't shift the rhythm: with an interval of 0.5 and
  // frames of 0.2, the third call is due and leaves 0.1. An interval of 0 is due at every call.
  timer += deltaTime;
  if (timer < interval) return false;
  timer -= interval;
  return true;
}

static float PlaceOnTrack(const Transform& object) {
  // No last known distance is given, so the whole track may be searched. Callers therefore do this
  // once and keep the result.
  return LevelPrefabConfig::Current()->RoadSlicesMap()->Project(object.Position()).distanceFromStart;
}

/// Metres that the car has still to go; below 0 it is past. On a loop the shorter way.
static float WayTo(float place, const CarActor& car) {
  return RaceTrackDistancesCalculator::Instance()->GetShorterSignedDistance(place, car.DistanceFromStart());
}

void ObjectOnTrackActiveStateController::OnCreate() {
  std::erase_if(componentsToToggle, [](const Ref<Component>& one) { return !one; });
  std::erase_if(objectsToToggle, [](const Ref<SceneObject>& one) { return !one; });
}

void ObjectOnTrackActiveStateController::OnEnable() {
  // OnCreate has removed the empty entries, so this really means that there is nothing to switch.
  // It then joins no layer.
  if (componentsToToggle.empty() && objectsToToggle.empty()) return SetEnabled(false);
  JoinLayer(EUpdateLayer::Gameplay);
}

void ObjectOnTrackActiveStateController::OnStart() {
  if (waitFrameBeforeStart) {
    // Until the measurement is done, isMeasured_ holds back UpdateObject, which would otherwise
    // take the place to be 0, the start of the track.
    MeasureInNextFrame().Forget();
  } else {
    Measure();
  }
}
Task<> ObjectOnTrackActiveStateController::MeasureInNextFrame() {
  co_await NextFrame(Point::Update, Life());
  Measure();
}
void ObjectOnTrackActiveStateController::Measure() {
  distanceFromRaceTrackStart = PlaceOnTrack(transform());
  isMeasured_ = true;
}

// The caller sets isBehind to true first; a single car that still has this ahead of it clears it.
// With limits of 100 before and 20 behind, a car with 60 to go is near, and one that is 30 past is
// not.
bool ObjectOnTrackActiveStateController::IsNear(const CarActor& car, bool& isBehind) const {
  // More than half a lap ahead is no less ahead.
  if (RaceTrackDistancesCalculator::Instance()->GetSignedDistanceBetweenObjects(
          distanceFromRaceTrackStart, car.DistanceFromStart()) > 0) {
    isBehind = false;
  }
  float way = WayTo(distanceFromRaceTrackStart, car);
  return way > 0 ? way < minDistanceBeforeCarsToBeActive : -way < minDistanceBehindCarsToBeActive;
}

void ObjectOnTrackActiveStateController::UpdateObject(float deltaTime) {
  if (!isMeasured_ || !IsDue(activeStateCheckTimer, activeStateCheckTimeInterval, deltaTime)) return;
  bool isBehind = true, active = false;
  if (checkDistanceOnlyAgainstPlayerCar) {
    active = The::PlayerCar() && IsNear(*The::PlayerCar(), isBehind);
  } else {
    for (const Ref<CarActor>& car : GameUtils::GetAllCarsInRace()) {
      if (car && (active = IsNear(*car, isBehind))) break;
    }
  }
  if (isBehind) OnBehind();
  // isActive begins as true, so the things to switch are expected to be on until the first check
  // that finds no car near.
  if (active != isActive) Toggle(active);
  // If active is false, no car ended the loop early, so isBehind takes in every car that was
  // looked at.
  if (!active && isBehind && disablePermanentlyIfBehindCars) sceneObject().SetActive(false);
}

void ObjectOnTrackActiveStateController::Toggle(bool active) {
  isActive = active;
  for (const Ref<Component>& one : componentsToToggle) {
    if (one) one->SetEnabled(active);
  }
  for (const Ref<SceneObject>& one : objectsToToggle) {
    if (one) one->SetActive(active);
  }
}

void DestructibleObjectOnTrackController::OnStart() {
  distanceFromRaceTrackStart = PlaceOnTrack(transform());
}
void DestructibleObjectOnTrackController::OnEnable() {
  JoinLayer(EUpdateLayer::Gameplay);
  mainObject->onCollisionEnter.Subscribe<&DestructibleObjectOnTrackController::OnCollided>(this);
}
void DestructibleObjectOnTrackController::OnDisable() {
  LayerComponent::OnDisable();
  if (mainObject) {
    mainObject->onCollisionEnter.Unsubscribe<&DestructibleObjectOnTrackController::OnCollided>(this);
  }
}

void DestructibleObjectOnTrackController::OnCollided(const Contact&) {
  // Unsubscribing first makes one contact enough; later ones don't break it again.
  mainObject->onCollisionEnter.Unsubscribe<&DestructibleObjectOnTrackController::OnCollided>(this);
  mainObject->sceneObject().SetActive(false);
  for (const Ref<SceneObject>& piece : pieces) piece->SetActive(true);
  isDestructed = true;
}

void DestructibleObjectOnTrackController::UpdateObject(float deltaTime) {
  if (!isDestructed || !IsDue(checkTimer, checkTimeInterval, deltaTime)) return;
  bool isAnyoneNear = std::ranges::any_of(GameUtils::GetAllCarsInRace(), [&](const Ref<CarActor>& car) {
    // The sign is turned, so this is how far the car is past. With a limit of 30, a car with 200
    // to go gives -200 and still counts as near, while one 50 past does not.
    return -WayTo(distanceFromRaceTrackStart, *car) < minDistanceBehindCarsToBeActive;
  });
  if (isAnyoneNear) return;
  for (const Ref<SceneObject>& piece : pieces) piece->SetActive(false);
  sceneObject().SetActive(false);
}

void ComponentsTogglerByDistanceFromPlayerCar::OnEnable() {
  if (!distanceFromStartProvider) distanceFromStartProvider = Get<IDistanceFromStartProvider>();
  if (!distanceFromStartProvider) return LogError("Can't find 'IDistanceFromStartProvider'");
  JoinLayer(EUpdateLayer::LateUpdate);
}

void ComponentsTogglerByDistanceFromPlayerCar::UpdateObject(float deltaTime) {
  if (!IsDue(checkTimer, checkInterval, deltaTime) || !The::PlayerCar()) return;
  float ahead = distanceFromStartProvider->DistanceFromStart() - The::PlayerCar()->DistanceFromStart();
  // The limit behind is itself negative. With 80 and -15, the components are on at 40 ahead and 10
  // behind, and off at 20 behind. The difference is a plain one, without the shorter way round a
  // loop that WayTo takes.
  bool active = ahead > 0 ? ahead < distanceAheadOfPlayerToBeActive : ahead > distanceBehindPlayerToBeActive;
  if (active == isComponentsActive) return;
  isComponentsActive = active;
  for (const Ref<Component>& one : components) one->SetEnabled(active);
}

void DisableObjectByZDistanceBehindCamera::OnLateUpdate() {
  auto camera = Camera::Main();
  // With a limit of 20, a camera at z 105 switches off an object at 80. Nothing here switches it
  // on again.
  if (camera && camera->transform().Position().z - transform().Position().z > zDistanceToDisable) {
    sceneObject().SetActive(false);
  }
}

}  // namespace Ortavia::Velodash
