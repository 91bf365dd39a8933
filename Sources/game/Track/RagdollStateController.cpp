/*
 * Holds a figure's rigid bodies kinematic from creation on, and hands them to physics when
 * activated. The bodies are gathered once, so those added later are not affected.
 */
#include "Sources/game/Track/RagdollStateController.h"

#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RagdollStateController) {
  BASE(Component);
  FIELD(componentToToggle);
}

void RagdollStateController::OnCreate() {
  m_Rigidbodies = sceneObject().GetAllInChildren<RigidBody>(true);
  for (const Ref<RigidBody>& body : m_Rigidbodies) body->SetKinematic(true);
}

void RagdollStateController::Activate() {
  // Comes first, so that these components no longer move the figure once its bodies are free.
  for (const Ref<Component>& one : componentToToggle) one->SetEnabled(false);
  for (const Ref<RigidBody>& body : m_Rigidbodies) body->SetKinematic(false);
}

}  // namespace Ortavia::Velodash
