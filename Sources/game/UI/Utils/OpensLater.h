// Plates that can't be pressed at once.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::UI {

/// Locked at first; its colour fills it from the left until it can be pressed.
void OpenLater(const engine::Ref<AnimatedButton>& plate, float seconds);

}  // namespace Ortavia::UI
