// What answers to a finger.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

namespace engine {

/// The base of buttons, toggles and sliders: whether it answers, and how it looks while it is pressed or
/// can't be.
class Control : public UiComponent,
                public IPointerDown,
                public IPointerUp,
                public IPointerEnter,
                public IPointerExit {
 public:
  bool interactable = true;
  Ref<Image> targetGraphic;
  Ref<Sprite> pressedSprite;                       // none: the same picture
  Color disabledColor{0.812f, 0.780f, 0.847f, 0};  // alpha 0: the same colour
  Ref<RectTransform> label;                        // sinks with the plate
  float labelSinksBy = 0;                          // in units

  /// Its own switch, and those of the groups above it.
  bool IsInteractable() const;
  bool IsPressed() const { return pressed_ && inside_; }

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;

 protected:
  void OnLateUpdate() override;  // the look follows, whoever changed what
  void Deactivated() override;

 private:
  enum class Look { Normal, Pressed, Disabled };
  void Show(Look look);

  bool pressed_ = false, inside_ = false;
  Look look_ = Look::Normal;
  Ref<Sprite> normalSprite_;
  Color normalColor_;

  REFLECTED(Control);
};

class Button : public Control, public IPointerClick {
 public:
  Event<> Clicked;

  void OnPointerClick(const PointerEvent& event) override;

  REFLECTED(Button);
};

/// Raises what a finger does on a free area: the car that is turned in the garage, a wheel that is spun.
class DragArea : public UiComponent, public IDrag, public IPointerDown, public IPointerUp {
 public:
  Event<const PointerEvent&> Pressed, DragBegan, Dragged, DragEnded, Released;

  void OnPointerDown(const PointerEvent& event) override { Pressed(event); }
  void OnPointerUp(const PointerEvent& event) override { Released(event); }
  void OnDragBegin(const PointerEvent& event) override { DragBegan(event); }
  void OnDrag(const PointerEvent& event) override { Dragged(event); }
  void OnDragEnd(const PointerEvent& event) override { DragEnded(event); }

  REFLECTED(DragArea);
};

}  // namespace engine
