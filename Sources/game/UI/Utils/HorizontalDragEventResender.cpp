#include "Sources/game/UI/Utils/HorizontalDragEventResender.h"

#include "engine/host/Device.h"

namespace Ortavia::UI {

REFLECT(HorizontalDragEventResender) {
  BASE(UiComponent);
  FIELD(sensitivity);
}

void HorizontalDragEventResender::OnDrag(const engine::PointerEvent& event) {
  const float screenWidthFactor = 1080 / float(engine::Device::Profile().screenWidth);
  DragEventOccured(event.delta.x * screenWidthFactor * sensitivity);
}

}  // namespace Ortavia::UI
