/*
 * Decides what happens when a car hits a zombie, and keeps ZombiesOnLevel informed of which are
 * enabled. OnInteraction counts the kill, then draws whether it bursts. TryBurst plays the effect
 * and switches the object off at once; if it does not burst, the ragdoll takes over, a
 * ZombieFlight throws it if there is one, and Disappear follows after the delay. The walking kind
 * does the same and then stops its own movers.
 */
#include "Sources/game/SpecialLevels/Zombies/ZombieObstacleInteractionBehaviour.h"

#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/LevelDesign/CallLater.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/Zombies/ZombieFigure.h"
#include "Sources/game/SpecialLevels/Zombies/ZombieRouteFollower.h"
#include "Sources/game/SpecialLevels/Zombies/ZombiesOnLevel.h"
#include "Sources/game/Track/Obstacle.h"
#include "Sources/game/Track/RagdollStateController.h"
#include "Sources/game/Track/TrackSideObjects.h"
#include "engine/core/Random.h"
#include "engine/physics/RigidBody.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ZombieObstacleInteractionBehaviour) {
  BASE(ObstacleInteractionBehaviourBase);
  FIELD(m_Obstacle);
  FIELD(ragdollStateController);
  FIELD(ragdollDisableDelay);
  FIELD(explosionVFX);
  FIELD(chanceToExplode);
  FIELD(bumpSound);
  FIELD(explodeSound);
}
REFLECT(MovingZombieObstacleInteractionBehaviour) {
  BASE(ZombieObstacleInteractionBehaviour);
  FIELD(zombieRouteFollower);
  FIELD(trackActiveStateController);
}

void ZombieObstacleInteractionBehaviour::OnCreate() {
  if (!m_Obstacle) m_Obstacle = Get<Obstacle>();
}
void ZombieObstacleInteractionBehaviour::OnEnable() { ZombiesOnLevel::Instance()->AddZombie(this); }
void ZombieObstacleInteractionBehaviour::OnDisable() { ZombiesOnLevel::Instance()->RemoveZombie(this); }

void ZombieObstacleInteractionBehaviour::OnStart() {
  constexpr int mostAtOnce = 8;
  if (The::VFXManager() && !explosionVFX.empty()) {
    The::VFXManager()->Prepare(explosionVFX, mostAtOnce).Forget();
  }
}

void ZombieObstacleInteractionBehaviour::OnInteraction(const Ref<SceneObject>& source) {
  // Further contacts with the same zombie end here, so the event is raised once and neither the
  // flight nor the timer starts again.
  if (std::exchange(isZombieKilled, true)) return;
  The::RaceEvents()->ZombieKilled.Invoke();
  // The draw is at least 1, so a chance of 0 never bursts; with 30 the draws 1 to 30 do. It is
  // made before TryBurst looks at the settings, so switching the effects off does not change how
  // many numbers are drawn from the rules.
  const bool explodes = chanceToExplode >= Random::Rules().Range(1, 101);
  if (explodes && TryBurst(*source)) return;
  ragdollStateController->Activate();
  if (auto flight = Get<ZombieFlight>()) flight->Start(source);
  CallLater<&ZombieObstacleInteractionBehaviour::Disappear>(*this, ragdollDisableDelay);
  bumpSound.Play(&sceneObject());
}

bool ZombieObstacleInteractionBehaviour::TryBurst(const SceneObject& car) {
  if (!bloodVFXEnabled || explosionVFX.empty()) return false;
  // Just the heading is kept, so a car that pitches or rolls does not tilt the effect: (20, 90, 5)
  // becomes (0, 90, 0).
  const Quat way = Euler(0, EulerOf(car.transform().Rotation()).y, 0);
  const Ref<RigidBody> carBody = car.GetInParents<RigidBody>();
  const float speed = carBody ? Length(carBody->Velocity()) : 0;
  The::VFXManager()
      ->PlayEffect(explosionVFX, transform().Position(), way, New<VFX::CarriedVFXParameters>(speed))
      .Forget();
  explodeSound.Play(&sceneObject());
  Disappear();
  return true;
}

void ZombieObstacleInteractionBehaviour::Disappear() { sceneObject().SetActive(false); }

void MovingZombieObstacleInteractionBehaviour::OnCreate() {
  // The base finds m_Obstacle, so it has to be called from here.
  ZombieObstacleInteractionBehaviour::OnCreate();
  if (!zombieRouteFollower) zombieRouteFollower = Get<ZombieRouteFollower>();
}

void MovingZombieObstacleInteractionBehaviour::OnInteraction(const Ref<SceneObject>& source) {
  ZombieObstacleInteractionBehaviour::OnInteraction(source);
  // Otherwise the route would go on pulling at a body that is flying.
  if (zombieRouteFollower) zombieRouteFollower->SetEnabled(false);
  if (trackActiveStateController) trackActiveStateController->SetEnabled(false);
}

}  // namespace Ortavia::Velodash
