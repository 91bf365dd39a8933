// A place on the interface: a rectangle that follows its parent's.
#pragma once

#include "engine/scene/Transform.h"

namespace engine {

/// Everything here holds at once, without waiting for a layout: a child's rectangle can be read as soon as
/// its parent's has changed.
class RectTransform : public Transform {
 public:
  // Where the corners hang, as shares of the parent's rectangle; (0, 0) is its lower left.
  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  void SetAnchors(Vec2 min, Vec2 max);
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot);
  Vec2 AnchoredPosition() const { return anchoredPosition_; }  // of the pivot, from the anchors' own point
  void SetAnchoredPosition(Vec2 position);
  Vec2 SizeDelta() const { return sizeDelta_; }  // what the rectangle is larger than its anchors
  void SetSizeDelta(Vec2 size);
  // From the lower left anchor to the lower left corner, and from the upper right one to the upper right
  // corner.
  Vec2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
  Vec2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vec2(1) - pivot_); }
  void SetOffsets(Vec2 min, Vec2 max);
  /// Along one axis (0: x, 1: y), whatever the anchors say.
  void SetSize(int axis, float size);
  void SetSize(Vec2 size);

  Vec2 Size() const { return size_; }
  engine::Rect Rect() const;                 // in its own space: the pivot is (0, 0)
  engine::Rect WorldRect() const;            // its bounds in the world, on a canvas in reference units
  std::array<Vec3, 4> WorldCorners() const;  // from the lower left, clockwise

 protected:
  void LocalPositionSet() override;
  void FollowParent() override;
  void TakePlace(const Transform& other) override;

 private:
  Vec2 ParentSize() const;
  Vec2 AnchorPoint() const;  // what the anchored position counts from

  Vec2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f}, anchoredPosition_{0}, sizeDelta_{100};
  Vec2 size_{100}, placedPivot_{0.5f};
  REFLECTED(RectTransform);
};

}  // namespace engine
