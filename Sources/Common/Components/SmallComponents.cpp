/*
 * Small independent behaviours, driven by engine callbacks, by a call to Action or, for
 * SimpleRotation, by the Gameplay update layer. They share no state; each acts on its own object,
 * on referenced ones or on the one that touched it.
 */
#include "Sources/Common/Components/SmallComponents.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/animation/Animator.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

REFLECT(DisableObjectInReleaseMode) { BASE(Component); }
REFLECT(ParticleSystemAutoDestroyer) { BASE(Component); }
REFLECT(SimpleRotation) {
  BASE(Component);
  FIELD(axis);
  FIELD(speed);
}
REFLECT(RigidbodyRotation) {
  BASE(Component);
  FIELD(m_Rigidbody);
  FIELD(axis);
  FIELD(speed);
}
REFLECT(ScaleByResolution) {
  BASE(Component);
  FIELD(referenceRectTransform);
}
REFLECT(DisableOnTriggerEnter) { BASE(Component); }
REFLECT(TriggerEnterEventResender) { BASE(Component); }
REFLECT(SetAnim_trigger_by_trigger_other_anim) {
  BASE(Component);
  FIELD(TargetAnimator);
  FIELD(TriggerName);
  METHOD(Action);
}

void DisableObjectInReleaseMode::OnCreate() {
  if (!Device::Profile().developmentBuild) sceneObject().SetActive(false);
}
void ParticleSystemAutoDestroyer::OnCreate() { Get<ParticleSystem>()->Stop(); }

Ortavia::BaseUpdateSystem& SimpleRotation::UpdateSystem() {
  return *Ortavia::GetUpdater(Ortavia::EUpdateLayer::Gameplay);
}
// Scaling by deltaTime keeps the speed independent of the frame rate: 90 degrees a second over
// 0.02 seconds is 1.8.
void SimpleRotation::UpdateObject(float deltaTime) { transform().Turn(AngleAxis(speed * deltaTime, axis)); }

void RigidbodyRotation::OnPhysicsStep() {
  // The step is multiplied on the right of the current rotation; on the left it would turn about
  // the world's axes.
  m_Rigidbody->MoveRotation(m_Rigidbody->Rotation() * Euler(axis * speed * Time::Step()));
}

void ScaleByResolution::OnLateUpdate() {
  Vec2 size = referenceRectTransform->Size();
  int width = int(size.x), height = int(size.y);
  // Sizes are compared as whole units, so going from 1920.2 to 1920.7 changes nothing; the cache
  // starts at 0, so an empty rectangle at first leaves the scale alone.
  if (width == cachedWidth && height == cachedHeight) return;
  cachedWidth = width, cachedHeight = height;
  transform().SetLocalScale({width, height, 0});
}

void DisableOnTriggerEnter::OnTriggerEnter(Collider& other) { other.sceneObject().SetActive(false); }

void SetAnim_trigger_by_trigger_other_anim::Action() {
  for (const Ref<Animator>& animator : TargetAnimator) animator->SetTrigger(TriggerName);
}
