/*
 * Calls a start and, after a delay, a finish when a car lands or hits an obstacle. Landings are
 * found by polling the height above the road in each update, hits come in as a race event. Both
 * end in PlayEffect, which keeps a single routine running per handler and starts it anew.
 */
#include "Sources/game/Actors/Car/CarCollisionHandlers.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

// Two heights keep a car that bobs near one of them from landing over and over: it must rise above
// 0.5 to be airborne and drop below 0.12 to be down; at 0.3 the state stays as it was.
static constexpr float groundedHeight = 0.12f, airborneHeight = 0.5f;

REFLECT(CarEffectHandler) {
  BASE(Component);
  FIELD(targetCar);
  FIELD(duration);
  FIELD(onEffectStart);
  FIELD(onEffectFinish);
}
REFLECT(CarFallCollisionHandler) { BASE(CarEffectHandler); }
REFLECT(CarObstacleCollisionHandler) {
  BASE(CarEffectHandler);
  FIELD(playerOnly);
  FIELD(triggerThreshold);
}

void CarEffectHandler::PlayEffect() {
  running_.Stop();
  running_ = Run();
}
Routine CarEffectHandler::Run() {
  onEffectStart();
  co_await Delay(duration);
  onEffectFinish();
}
void CarEffectHandler::OnDisable() {
  running_.Stop();
  LayerComponent::OnDisable();
}

void CarFallCollisionHandler::OnEnable() {
  isCarInAirborneState = false;
  JoinLayer(EUpdateLayer::Common);
}

void CarFallCollisionHandler::UpdateObject(float) {
  if (!targetCar) return;
  float height = targetCar->HeightAboveRoad();
  if (targetCar->IsRespawning()) {
    isCarInAirborneState = false;
  } else if (!isCarInAirborneState) {
    isCarInAirborneState = height > airborneHeight;
    fallHeight = height;
  } else {
    fallHeight = std::max(fallHeight, height);
    if (!targetCar->IsAboveRoad() || height >= groundedHeight) return;
    isCarInAirborneState = false;
    The::RaceEvents()->CarFellOnTheGround.Invoke(targetCar, fallHeight);
    PlayEffect();
  }
}

void CarObstacleCollisionHandler::OnEnable() {
  listens_.To<&CarObstacleCollisionHandler::OnCollided>(The::RaceEvents()->CarCollidedWithObstacle, this);
}
void CarObstacleCollisionHandler::OnDisable() {
  listens_.Clear();
  CarEffectHandler::OnDisable();
}
void CarObstacleCollisionHandler::OnCollided(const Ref<CarActor>& car, bool) {
  // Hits turned away here leave lastTriggerTime alone, so steady contact plays the effect again
  // once the threshold has passed.
  if (Time::Game() < lastTriggerTime + triggerThreshold) return;
  if (!(car == (playerOnly ? Ref<CarActor>(The::PlayerCar()) : targetCar))) return;
  lastTriggerTime = Time::Game();
  PlayEffect();
}

}  // namespace Ortavia::Velodash
