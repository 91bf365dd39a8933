// A window onto something larger.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

class ScrollView : public UiComponent, public IDrag, public IPointerDown, public IWheel {
 public:
  static constexpr float unitsPerNotch = 120;  // of the mouse's wheel

  Event<Vec2> ValueChanged;  // the normalized position
  Ref<RectTransform> content;
  Ref<RectTransform> viewport;  // none: its own rectangle
  bool horizontal = false, vertical = true;
  bool inertia = true;
  float decelerationRate = 0.135f;  // what is left of the speed after a second
  float elasticity = 0.1f;          // seconds to come back from beyond an end; 0: no way beyond

  /// (0, 0): the lower left end of the content is seen; (1, 1): the upper right.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  Vec2 Velocity() const { return velocity_; }
  void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
  /// After a swipe, too fast to press something in it.
  bool IsGliding() const { return !dragging_ && glm::length(velocity_) > 100; }
  /// Brings an item of the content to the middle, as far as the ends allow.
  void Center(const RectTransform& item) { Jump(WayToCenter(item)); }
  /// How far the content has to move for that.
  Vec2 WayToCenter(const RectTransform& item) const;
  /// Moves the content at once, which isn't a speed.
  void Jump(Vec2 by);
  /// In units: what of the content lies left of the view, and what above it.
  Vec2 Scrolled() const;
  void SetScrolled(Vec2 scrolled);
  /// What the content is seen through.
  RectTransform& View() const { return viewport ? *viewport : rect(); }

  void OnPointerDown(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnWheel(const PointerEvent& event) override;

 protected:
  void OnLateUpdate() override;
  void Deactivated() override;

 private:
  /// The content's rectangle, as the view sees it.
  Rect ContentRect() const;
  /// How far the content has to move to cover the view again, once it has moved so far.
  Vec2 Overshoot(Vec2 moved = Vec2(0)) const;
  void Move(Vec2 by);

  bool dragging_ = false;
  Vec2 velocity_{0}, lastPosition_{0}, lastRaised_{-1};
  REFLECTED(ScrollView);
};

}  // namespace engine
