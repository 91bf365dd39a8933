/*
 * Passes what a car's trigger collider meets on to the car's actor. Obstacles call in through
 * OnObstacleTriggerTriggered, which raises the race event, then tells the actor, then raises its
 * own event. Another car's collider is asked for a receiver, which gets this trigger. SetCarActor
 * has to come first, as obstacles are dropped without an actor.
 */
#include "Sources/game/Actors/Car/CarTrigger.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTrigger) { BASE(Component); }

void CarTrigger::SetCarActor(Ref<Velodash::CarActor> actor) {
  carActor = std::move(actor);
  isPlayer_ = bool(As<PlayerCarActor>(carActor));
}

void CarTrigger::OnEnable() {
  if (!trigger) trigger = Get<Collider>();
  if (trigger) trigger->SetEnabled(true);
}
void CarTrigger::OnDisable() {
  if (trigger) trigger->SetEnabled(true);
}

void CarTrigger::SetIgnoreObstacleMode(bool value) {
  inIgnoreObstacleModeCount += value ? 1 : -1;
  if (!value && inIgnoreObstacleModeCount <= 0 && trigger && trigger->IsActiveAndEnabled()) {
    // The last user has let go, so obstacles that were harmless until now have to be reported
    // again.
    ToggleTrigger();
  }
  // A release without a request would leave -1 and swallow the next request, so the count goes
  // back to 0.
  inIgnoreObstacleModeCount = std::max(inIgnoreObstacleModeCount, 0);
}

/// So that it hears anew of the obstacles in which it stands.
Routine CarTrigger::ToggleTrigger() {
  trigger->SetEnabled(false);
  co_await NextFrame();
  trigger->SetEnabled(true);
}

void CarTrigger::OnObstacleTriggerTriggered(const Ref<ObstacleTrigger>& obstacle) {
  if (!carActor) return;
  bool isLethal =
      obstacle->IsLethal() && !(IsInObstacleIgnoreMode() && obstacle->IsAttachedToDestructibleObstacle());
  The::RaceEvents()->ObstacleTriggerTriggeredByCar.Invoke(carActor, obstacle->obstacleInfo, isLethal);
  // Asks the obstacle itself, so the actor also hears of a lethal one that is being ignored, with
  // isLethal false.
  if (obstacle->IsLethal()) carActor->OnCollidedWithObstacle(isLethal, obstacle);
  ObstacleTriggerTriggered(obstacle);
}

void CarTrigger::OnTriggerEnter(Collider& other) {
  if (auto receiver = other.Get<ICarTriggerEventReceiver>()) receiver->OnCarTriggerTriggered(this);
}

void CarTrigger::OnCarTriggerTriggered(const Ref<CarTrigger>&) {
  if (isPlayer_) carActor->OnCollidedWithCar();
}

}  // namespace Ortavia::Velodash
