/*
 * Passes on to the obstacle, and to whatever receiver came in, that a collider has entered the
 * trigger. Nothing happens before the race has started. Then the obstacle answers first, as the
 * event type says, and the receiver is told after it, both between TriggerEnterStart() and
 * TriggerEnterEnd().
 */
#include "Sources/game/Track/ObstacleTrigger.h"

#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Race/Race.h"
#include "Sources/game/Track/Obstacle.h"
#include "Sources/game/Values/Constants.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ObstacleInfo) { BASE(Component); }
REFLECT(ObstacleTrigger) {
  BASE(Component);
  FIELD(obstacle);
  FIELD(obstacleInfo);
  FIELD(triggerEventType);
  FIELD(oneTime);
}

bool ObstacleTrigger::IsLethal() const { return sceneObject().Tag() == Tags::Wall; }
bool ObstacleTrigger::IsAttachedToDestructibleObstacle() const {
  return obstacle && obstacle->IsDestructible();
}

void ObstacleTrigger::OnCreate() {
  if (!obstacle) obstacle = GetInParents<Velodash::Obstacle>(true);
}

void ObstacleTrigger::OnTriggerEnter(Collider& other) {
  if (!Race::Current() || !Race::Current()->IsStarted()) return;
  auto receiver = other.Get<IObstacleTriggerEventReceiver>();
  // A collider without a receiver still sets the obstacle off, but not as a player.
  bool isPlayer = receiver && receiver->IsPlayer();
  TriggerEnterStart(receiver);
  if (obstacle && obstacle->Enabled()) {
    bool isDone = true;
    switch (triggerEventType) {
      case EObstacleTriggerEventType::Interaction:
        obstacle->Interact(&other.sceneObject(), isPlayer);
        // Activation and warning use the trigger up at once; an interaction does so only if the
        // obstacle allows just one.
        isDone = obstacle->oneTimeInteraction;
        break;
      case EObstacleTriggerEventType::Activation:
        obstacle->Activate(isPlayer);
        break;
      case EObstacleTriggerEventType::Warning:
        obstacle->ShowWarning();
        break;
    }
    // Comes before the receiver is told, which may therefore find the trigger's object already
    // inactive.
    if (isDone) sceneObject().SetActive(false);
  }
  if (receiver) receiver->OnObstacleTriggerTriggered(this);
  TriggerEnterEnd(receiver);
  // Also covers a trigger whose obstacle is absent or disabled, which the block above leaves on.
  if (oneTime) sceneObject().SetActive(false);
}

}  // namespace Ortavia::Velodash
