// Plates that can't be pressed at once.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::UI {

/// Locked at first; its colour fills it from the left until it can be pressed.
void OpenLater(const engine::Ref<AnimatedButton>& plate, float seconds);

/// The same each time the plate is switched on. For one that refuses something and lies where the player has
/// just pressed: he could refuse what he hasn't seen.
class OpensLater : public engine::Component {
 public:
  float seconds = 1;

 protected:
  void OnEnable() override { OpenLater(Get<AnimatedButton>(), seconds); }
  REFLECTED(OpensLater);
};

}  // namespace Ortavia::UI
