// A finger that turns something by going left and right.
#pragma once

#include "engine/ui/Control.h"

namespace Ortavia::UI {

/// Drags count alike on every screen: as if it were 1080 pixels wide.
class HorizontalDragEventResender : public engine::UiComponent,
                                    public engine::IPointerDown,
                                    public engine::IPointerUp,
                                    public engine::IDrag {
 public:
  engine::Event<> PointerDownEventOccured, PointerUpEventOccured;
  engine::Event<float> DragEventOccured;
  float sensitivity = 1;

  void OnPointerDown(const engine::PointerEvent&) override { PointerDownEventOccured(); }
  void OnPointerUp(const engine::PointerEvent&) override { PointerUpEventOccured(); }
  void OnDrag(const engine::PointerEvent& event) override;
  REFLECTED(HorizontalDragEventResender);
};

}  // namespace Ortavia::UI
