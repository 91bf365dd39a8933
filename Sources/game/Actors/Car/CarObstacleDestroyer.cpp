/*
 * Lets a car break obstacles instead of colliding with them. The first user switches off
 * collisions between the car and the registered obstacles, puts the car's trigger into its ignore
 * mode and listens to it; the trigger's event then destroys what can be destroyed. The last user
 * to leave, or the end of the component, undoes this through Release.
 */
#include "Sources/game/Actors/Car/CarObstacleDestroyer.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarBody.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/Track/CollisionIgnoreSystem.h"
#include "Sources/game/Track/LevelObstacles.h"
#include "Sources/game/Track/Obstacle.h"
#include "Sources/game/Track/ObstacleBehaviours.h"
#include "Sources/game/Track/ObstacleTrigger.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarObstacleDestroyer) { BASE(Component); }

void CarObstacleDestroyer::EnableObstacleDestroyer() {
  // With two users the second call only counts, and the first Disable merely brings the count from
  // 2 to 1.
  if (_usageCount++ > 0) return;
  for (const auto& obstacle : LevelObstacles::Instance()->RegisteredObstacles()) IgnoreObstacle(obstacle);
  // Obstacles registered later come in through this event; the loop above covers those already
  // there.
  listens_.To<&CarObstacleDestroyer::IgnoreObstacle>(LevelObstacles::Instance()->ObstacleRegistered, this);
  _carTrigger = _carActor->CarBody()->Trigger;
  listens_.To<&CarObstacleDestroyer::OnObstacleTriggered>(_carTrigger->ObstacleTriggerTriggered, this);
  _carTrigger->SetIgnoreObstacleMode(true);
}

void CarObstacleDestroyer::DisableObstacleDestroyer() {
  // A Disable too many stops at 0, so the count can't go negative and swallow the next Enable.
  if (_usageCount == 0 || --_usageCount > 0) return;
  Release();
}

void CarObstacleDestroyer::Release() {
  // The trigger is set only while the mode is on, so OnDestroy after a last Disable finds nothing
  // to undo.
  if (!_carTrigger) return;
  for (int id : _currentlyIgnoredObjectIDs) {
    The::CollisionIgnoreSystem()->DisableCollisionIgnoreBetweenObjects(_carActor->InstanceID(), id);
  }
  _currentlyIgnoredObjectIDs.clear();
  listens_.Clear();
  _carTrigger->SetIgnoreObstacleMode(false);
  _carTrigger = nullptr;
}

void CarObstacleDestroyer::IgnoreObstacle(const Ref<Obstacle>& obstacle) {
  int id = obstacle->sceneObject().InstanceId();
  _currentlyIgnoredObjectIDs.push_back(id);
  The::CollisionIgnoreSystem()->EnableCollisionIgnoreBetweenObjects(
      _carActor->InstanceID(), id, _carActor->CarColliders(), obstacle->ObstacleColliders());
}

void CarObstacleDestroyer::OnObstacleTriggered(const Ref<ObstacleTrigger>& trigger) {
  if (!trigger->IsAttachedToDestructibleObstacle()) return;
  auto destroyer = trigger->obstacle->Get<ObstacleDestroyerBase>();
  if (!destroyer) return;
  if (_carTrigger->IsPlayer()) sdk::Haptics::Current().Play(sdk::HapticPreset::MediumImpact);
  destroyer->DestroyObstacle(_carActor);
  if (The::SoundParameters())
    The::SoundParameters()->ObstacleDestroyingSound.Play(&_carTrigger->sceneObject());
}

}  // namespace Ortavia::Velodash
