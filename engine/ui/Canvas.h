// The root of an interface.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

class Painter;

/// Says how many units wide or high the canvas on the same object is. Without it: 1080 wide.
class CanvasScaler : public UiComponent {
 public:
  Vec2 referenceResolution{1080, 1920};
  float matchWidthOrHeight = 0;  // 0: as many units wide as the reference, 1: as many high, or between

  /// Pixels for a unit on a screen of this size.
  virtual float ScaleFor(Vec2 screen);

  REFLECTED(CanvasScaler);
};

/// As large as the screen, and 1080 reference units wide whatever its pixels are. One canvas inside another
/// draws with it, unless it has an order of its own.
class Canvas : public UiComponent {
 public:
  bool overrideSorting = false;  // of a canvas inside another; the outermost always counts
  int sortingOrder = 0;          // higher ones lie on top

  /// Pixels of the game's screen for one unit.
  float ScaleFactor() const;
  /// The outermost canvas above an object; null when there is none.
  static Canvas* Above(const Transform& transform);
  /// Canvases that are drawn on their own, from back to front.
  static std::vector<Ref<Canvas>> InOrder();
  /// The screen may have changed, or the scale.
  static void FitAllToScreen();

  /// Draws this canvas and what belongs to it.
  void Paint(Painter& painter) const;

  struct Hit {
    Ref<SceneObject> object;
    bool interactable = false;
  };
  /// The topmost graphic that takes a touch at this point of the screen, of all canvases.
  static Hit Topmost(Vec2 screenPoint);
  /// Whether the groups above an object let its controls answer.
  static bool IsInteractable(const SceneObject& object);

 protected:
  void Activated() override;
  void Deactivated() override;

 private:
  friend class Layout;
  bool IsOutermost() const;
  void FitToScreen();

  REFLECTED(Canvas);
};

}  // namespace engine
