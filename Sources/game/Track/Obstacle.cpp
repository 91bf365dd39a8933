/*
 * Takes an obstacle through two steps, activation and interaction. Activation happens once and
 * starts the obstacle's behaviour and sound; interaction activates first if that is still due,
 * then plays the effect, swaps or hides what is seen and tells the listeners. The flags for both
 * are never cleared here, so an obstacle that is disabled and enabled again remembers what
 * happened to it.
 */
#include "Sources/game/Track/Obstacle.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelObstacles.h"
#include "Sources/game/Track/ObstacleBehaviours.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(Obstacle) {
  BASE(Component);
  FIELD(initialState);
  FIELD(oneTimeInteraction);
  FIELD(obstacleObject);
  FIELD(warningObject);
  FIELD(activationBehaviour);
  FIELD(activationSound);
  FIELD(disableOnInteraction);
  FIELD(disableDelay);
  FIELD(interactionBehaviour);
  FIELD(VFXOnInteraction);
  FIELD(replaceObstacleObjectOnInteraction);
  FIELD(useTaptickOnInteraction);
  FIELD(interactionHaptic);
  FIELD(useTaptickOnActivation);
  FIELD(activationHaptic);
  FIELD(m_IsDestructible);
}

void Obstacle::OnCreate() {
  // Made first, as OnDisable and Interact use it without a check.
  obstacleDisableTimer = New<BaseTimer>();
  if (initialState == EInitialState::Activated) Activate(false);
  if (initialState == EInitialState::Disabled && obstacleObject) obstacleObject->SetActive(false);
  if (replaceObstacleObjectOnInteraction) replaceObstacleObjectOnInteraction->SetActive(false);
  // Called for its side effect: the colliders are gathered now, so later callers get the stored
  // list.
  ObstacleColliders();
  // A destructible obstacle that brings no destroyer of its own gets the one with particles.
  if (m_IsDestructible && !Get<ObstacleDestroyerBase>()) sceneObject().Add<ObstacleDestroyerWithParticles>();
}

void Obstacle::OnStart() {
  constexpr int mostAtOnce = 4;
  if (The::VFXManager() && !VFXOnInteraction.empty())
    The::VFXManager()->Prepare(VFXOnInteraction, mostAtOnce).Forget();
}

void Obstacle::OnEnable() { LevelObstacles::Instance()->RegisterObstacle(this); }
void Obstacle::OnDisable() {
  LevelObstacles::Instance()->UnregisterObstacle(this);
  // Otherwise a delay begun by Interact could still run out after the object was disabled.
  obstacleDisableTimer->Stop();
}

void Obstacle::ShowWarning() {
  if (!isActivated && warningObject) warningObject->Activate();
}

void Obstacle::Activate(bool useTaptic) {
  if (isActivated) return;
  isActivated = true;
  if (obstacleObject) obstacleObject->SetActive(true);
  if (activationBehaviour) activationBehaviour->Activate();
  if (warningObject && warningObject->IsActive()) warningObject->Disable();
  if (activationSound.IsValid()) activationSound.Play(&sceneObject());
  if (useTaptic && useTaptickOnActivation) sdk::Haptics::Current().Play(activationHaptic);
}

// Without oneTimeInteraction each call plays the effect and sends the events again, though the
// activation inside it still happens only once.
void Obstacle::Interact(const Ref<SceneObject>& source, bool useTaptic) {
  if (isInteracted && oneTimeInteraction) return;
  isInteracted = true;
  Activate(false);
  if (interactionBehaviour) interactionBehaviour->OnInteraction(source);
  if (!VFXOnInteraction.empty() && obstacleObject) {
    // Placed at obstacleObject, not at this component, since the visible part can have moved away
    // from it.
    const Transform& place = obstacleObject->transform();
    The::VFXManager()->PlayEffect(VFXOnInteraction, place.Position(), place.Rotation()).Forget();
  }
  // The replacement comes before both ways of disabling, and takes over the pose the object has
  // now. Once swapped, obstacleObject is inactive, so a further interaction falls through to the
  // branches below. These differ in reach: with a delay of 2 the whole object goes after two
  // seconds, with 0 only obstacleObject goes, at once.
  if (obstacleObject && obstacleObject->ActiveInTree() && replaceObstacleObjectOnInteraction) {
    const Transform& place = obstacleObject->transform();
    replaceObstacleObjectOnInteraction->transform().SetPose(place.Position(), place.Rotation());
    obstacleObject->SetActive(false);
    replaceObstacleObjectOnInteraction->SetActive(true);
  } else if (disableOnInteraction && disableDelay > 0) {
    obstacleDisableTimer->Start(disableDelay, Bind<&Obstacle::Disappear>(this));
    AddToUpdate(EUpdateLayer::Common, obstacleDisableTimer);
  } else if (disableOnInteraction && obstacleObject) {
    obstacleObject->SetActive(false);
  }
  if (useTaptic && useTaptickOnInteraction) sdk::Haptics::Current().Play(interactionHaptic);
  The::RaceEvents()->ObstacleInteractionTriggered.Invoke(this);
  Interacted();
}

void Obstacle::Disappear() { sceneObject().SetActive(false); }

const std::vector<Ref<Collider>>& Obstacle::ObstacleColliders() {
  // A flag rather than a test for an empty list, so an obstacle without solid colliders isn't
  // searched again. Colliders added after the search are not in the list.
  if (!hasColliders_) {
    hasColliders_ = true;
    if (m_IsDestructible) FindColliders(transform());
  }
  return m_ObstacleColliders;
}

void Obstacle::FindColliders(Transform& part) {
  for (const auto& collider : part.sceneObject().GetAll<Collider>()) {
    if (!collider->IsTrigger()) m_ObstacleColliders.push_back(collider);
  }
  for (const Ref<SceneObject>& child : part.Children()) {
    // Stops at a nested obstacle, so everything below that child is left out too.
    if (!child->Get<Obstacle>()) FindColliders(child->transform());
  }
}

}  // namespace Ortavia::Velodash
