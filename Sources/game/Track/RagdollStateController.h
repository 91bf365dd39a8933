// Lets a jointed figure fall.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class RigidBody;
}

namespace Ortavia::Velodash {

class RagdollStateController final : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Component>> componentToToggle;  // what moved it until then

  void Activate();

 protected:
  void OnCreate() override;

 private:
  std::vector<engine::Ref<engine::RigidBody>> m_Rigidbodies;
  REFLECTED(RagdollStateController);
};

}  // namespace Ortavia::Velodash
