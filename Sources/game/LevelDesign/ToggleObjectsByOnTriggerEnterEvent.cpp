/*
 * Switches lists of objects and components on and off when a fitting collider enters the trigger.
 * An entry first passes the name, tag and player filters. With a collector above the collider and
 * a collectable above this component, the switching is handed over as a callback; otherwise it
 * happens at once.
 */
#include "Sources/game/LevelDesign/ToggleObjectsByOnTriggerEnterEvent.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ToggleObjectsByOnTriggerEnterEvent) {
  BASE(Component);
  FIELD(objectsToEnable);
  FIELD(objectsToDisable);
  FIELD(componentsToEnable);
  FIELD(componentsToDisable);
  FIELD(otherColliderName);
  FIELD(otherColliderTagNameFilter);
  FIELD(enableOnlyIfActivatedByPlayer);
  FIELD(oneTime);
  FIELD(playAnimation);
  FIELD(targetAnimator);
  FIELD(animationClip);
}

void ToggleObjectsByOnTriggerEnterEvent::OnTriggerEnter(Collider& other) {
  if (!Enabled() || _isProcessing) return;
  const SceneObject& object = other.sceneObject();
  if (!otherColliderName.empty() && object.Name() != otherColliderName) return;
  if (!otherColliderTagNameFilter.empty() && object.Tag() != otherColliderTagNameFilter) return;
  if (enableOnlyIfActivatedByPlayer && !object.GetInParents<PlayerCarActor>()) return;

  auto collector = object.GetInParents<IObjectCollector>();
  auto collectable = GetInParents<ICollectablePhysical>();
  if (!collector || !collectable) return Toggle();
  // A refused try leaves the flag false, so a later entry can try again.
  _isProcessing = collector->TryCollect(collectable, Bind<&ToggleObjectsByOnTriggerEnterEvent::Toggle>(this));
}

void ToggleObjectsByOnTriggerEnterEvent::Toggle() {
  // Asked again because the callback may come when this has been disabled since the entry.
  if (!Enabled()) return;
  if (playAnimation && targetAnimator) targetAnimator->Play(animationClip);
  for (const auto& object : objectsToEnable) object->SetActive(true);
  // Runs after the enabling, so an object in both lists ends up inactive.
  for (const auto& object : objectsToDisable) object->SetActive(false);
  for (const auto& component : componentsToEnable) component->SetEnabled(true);
  for (const auto& component : componentsToDisable) component->SetEnabled(false);
  if (oneTime) SetEnabled(false);
}

}  // namespace Ortavia::Velodash
