// The parts of an interface, and what holds for them where they stand.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"

namespace engine {

class CanvasPainter;

/// What the canvas and the parents say about an object and all below it.
struct CanvasState {
  float alpha = 1;
  bool interactable = true;   // controls answer
  bool blocksTouches = true;  // of the groups; one may ignore those above it
  bool touchable = true;      // of the raycasters
  Rect clip;                  // on the screen; nothing is seen or touched outside
};

/// The base of all components of the interface.
class UiComponent : public Component {
 public:
  RectTransform& rect() const { return static_cast<RectTransform&>(transform()); }

  /// Changes what holds for the object and all below it.
  virtual void Apply(CanvasState&) const {}
  /// Draws the object itself, below its children.
  virtual void Draw(CanvasPainter&) {}
  /// Whether a touch at this point of the screen meets it.
  virtual bool IsTouchedAt(Vec2) const { return false; }

  REFLECTED(UiComponent);
};

/// Something that is seen.
class Graphic : public UiComponent {
 public:
  Color color{1, 1, 1, 1};
  bool raycastTarget = true;  // takes touches, for itself or for a control above it

  bool IsTouchedAt(Vec2 screenPoint) const override;

  REFLECTED(Graphic);
};

/// Fades, switches off, or lets touches through a whole part of the interface.
class CanvasGroup : public UiComponent {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksRaycasts = true;
  bool ignoreParentGroups = false;

  void Apply(CanvasState& state) const override;

  REFLECTED(CanvasGroup);
};

/// Shows its children only inside its own rectangle.
class Mask : public UiComponent {
 public:
  void Apply(CanvasState& state) const override;

  REFLECTED(Mask);
};

/// Switches the touches of a window: while it is disabled, they pass through all that lies below it.
class Raycaster : public UiComponent {
 public:
  void Apply(CanvasState& state) const override;

  REFLECTED(Raycaster);
};

}  // namespace engine
