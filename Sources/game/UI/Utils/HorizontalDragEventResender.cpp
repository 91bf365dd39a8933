/*
 * Passes touches on as events, keeping only the horizontal part of a drag: 10 pixels on a screen
 * 540 wide become 20 at sensitivity 1.
 */
#include "Sources/game/UI/Utils/HorizontalDragEventResender.h"

#include "engine/host/Screen.h"

namespace Ortavia::UI {

REFLECT(HorizontalDragEventResender) {
  BASE(UiComponent);
  FIELD(sensitivity);
}

void HorizontalDragEventResender::OnDrag(const engine::PointerEvent& event) {
  const float screenWidthFactor = 1080 / engine::Screen::Size().x;  // smaller on weak devices
  DragEventOccured(event.delta.x * screenWidthFactor * sensitivity);
}

}  // namespace Ortavia::UI
