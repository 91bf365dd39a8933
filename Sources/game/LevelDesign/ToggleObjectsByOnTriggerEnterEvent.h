// Switches things on and off when something comes near, and lets cars pick things up.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class Animator;
}

namespace Ortavia::Velodash {

/// Stands beside a trigger collider. On or below something to pick up, the car that comes decides whether it
/// takes it, and the switching follows when it has.
class ToggleObjectsByOnTriggerEnterEvent final : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> objectsToEnable, objectsToDisable;
  std::vector<engine::Ref<engine::Component>> componentsToEnable, componentsToDisable;
  std::string otherColliderName, otherColliderTagNameFilter;  // who may come; empty: anybody
  bool enableOnlyIfActivatedByPlayer = false;
  bool oneTime = false;
  bool playAnimation = false;
  engine::Ref<engine::Animator> targetAnimator;
  std::string animationClip;  // a state

 protected:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Toggle();
  bool _isProcessing = false;
  REFLECTED(ToggleObjectsByOnTriggerEnterEvent);
};

}  // namespace Ortavia::Velodash
