/*
 * Gives things on the track hit points and decides what happens when these run out. A target
 * subtracts damage, and at 0 it raises its event, runs its destroy behaviour and plays a sound.
 * The behaviour either sets off an obstacle or switches objects and components on and off. A
 * separate listener turns the event into a haptic and a race event.
 */
#include "Sources/game/SpecialLevels/Weapons/CarWeaponTarget.h"

#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/Obstacle.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarWeaponTargetDestroyBehaviorBase) { BASE(Component); }
REFLECT(CarWeaponTarget) {
  BASE(Component);
  FIELD(m_Collider);
  FIELD(initialHP);
  FIELD(m_TargetGunType);
  FIELD(carGunTargetObstacleDestroyBehavior);
  FIELD(destroySound);
}
REFLECT(CarWeaponTargetDestroyObstacleTriggerBehavior) {
  BASE(CarWeaponTargetDestroyBehaviorBase);
  FIELD(obstacle);
  FIELD(triggerEventType);
}
REFLECT(CarWeaponTargetToggleObjectsOnDestroy) {
  BASE(CarWeaponTargetDestroyBehaviorBase);
  FIELD(gameObjectsToDisableOnDestroy);
  FIELD(gameObjectsToEnableOnDestroy);
  FIELD(componentsToDisableOnDestroy);
  FIELD(componentsToEnableOnDestroy);
}
REFLECT(MilitaryBaseModeTargetObstacle) {
  BASE(Component);
  FIELD(carWeaponTargetObstacle);
  FIELD(haptic);
}
REFLECT(MilitaryBaseObstacleInfo) {
  BASE(ObstacleInfo);
  FIELD(m_ObstacleAttributes);
}

void CarWeaponTarget::OnCreate() {
  // A collider or behaviour set beforehand is kept; only a missing one is looked up on this
  // object.
  if (!m_Collider) m_Collider = Get<engine::Collider>();
  if (!carGunTargetObstacleDestroyBehavior) {
    carGunTargetObstacleDestroyBehavior = Get<CarWeaponTargetDestroyBehaviorBase>();
  }
  ResetHP();
}

void CarWeaponTarget::DealDamage(float amount) {
  // Later hits on a destroyed target end here, so its destruction isn't played out again.
  if (!IsAlive()) return;
  m_CurrentHP -= amount;
  if (m_CurrentHP > 0) return;
  // Set before the event, so that listeners read 0 and not an overshoot such as 10 - 30 = -20.
  m_CurrentHP = 0;
  destroyed_();
  if (carGunTargetObstacleDestroyBehavior) carGunTargetObstacleDestroyBehavior->DestroyTargetObstacle();
  destroySound.Play(&sceneObject());
}

void CarWeaponTargetDestroyObstacleTriggerBehavior::OnCreate() {
  // Without one set, it is looked for up the hierarchy; if none is found, destroying the target
  // does nothing here.
  if (!obstacle) obstacle = GetInParents<Velodash::Obstacle>(true);
}
void CarWeaponTargetDestroyObstacleTriggerBehavior::DestroyTargetObstacle() {
  if (!obstacle || !obstacle->Enabled()) return;
  switch (triggerEventType) {
    using enum ObstacleTrigger::EObstacleTriggerEventType;
    case Interaction:
      obstacle->Interact(nullptr, false);
      // An obstacle that can be interacted with repeatedly leaves this object active; a one-time
      // one goes on to switch it off.
      if (!obstacle->oneTimeInteraction) return;
      break;
    case Activation:
      obstacle->Activate(false);
      break;
    case Warning:
      obstacle->ShowWarning();
      break;
    default:
      // Other event types leave both the obstacle and this object as they are.
      return;
  }
  // Switches off the object that holds this behaviour, which needn't be the obstacle's own.
  sceneObject().SetActive(false);
}

void CarWeaponTargetToggleObjectsOnDestroy::DestroyTargetObstacle() {
  for (const auto& object : gameObjectsToDisableOnDestroy) object->SetActive(false);
  // Enabling comes after disabling, so an object in both lists ends up active. The same goes for
  // the components below.
  for (const auto& object : gameObjectsToEnableOnDestroy) object->SetActive(true);
  for (const auto& component : componentsToDisableOnDestroy) component->SetEnabled(false);
  for (const auto& component : componentsToEnableOnDestroy) component->SetEnabled(true);
}

void MilitaryBaseModeTargetObstacle::OnStart() {
  listens_.To<&MilitaryBaseModeTargetObstacle::OnTargetDestroyed>(carWeaponTargetObstacle->Destroyed(), this);
}
// Stops listening, as the target is a separate component that could still raise its event later.
void MilitaryBaseModeTargetObstacle::OnDestroy() { listens_.Clear(); }
void MilitaryBaseModeTargetObstacle::OnTargetDestroyed() {
  sdk::Haptics::Current().Play(haptic);
  // Carries no target: listeners learn only that one was destroyed.
  The::RaceEvents()->MilitaryBaseModeTargetDestroyed.Invoke();
}

}  // namespace Ortavia::Velodash
