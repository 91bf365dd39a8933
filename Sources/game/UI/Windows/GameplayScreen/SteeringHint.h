// Tells how to drive: who taps instead of holding the finger down would stand at the start for ever.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
}

namespace Ortavia::Velodash {

/// Seen while no finger is down, and in the very first race until the player has steered.
class SteeringHint final : public engine::Component {
 public:
  engine::Ref<engine::CanvasGroup> words;
  float delay = 1;  // seconds without a finger

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void OnMoved(float aside);
  float withoutFinger_ = 0;
  bool isFirstRace_ = false;
  REFLECTED(SteeringHint);
};

}  // namespace Ortavia::Velodash
