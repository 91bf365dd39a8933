// A place on the interface: a rectangle that follows its parent's.
#pragma once

#include "engine/scene/Transform.h"

namespace engine {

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
  Vec2 OffsetMin() const;
  Vec2 OffsetMax() const;
  void SetOffsets(Vec2 min, Vec2 max);
  /// Along one axis, whatever the anchors say.
  void SetSize(int axis, float size);

  engine::Rect Rect() const;       // in its own space: the pivot is (0, 0)
  engine::Rect WorldRect() const;  // its bounds in the world, on a canvas in reference units
  std::array<Vec3, 4> WorldCorners() const;  // from the lower left, clockwise

 protected:
  void PlaceChanged() override;

 private:
  Vec2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f}, anchoredPosition_{0}, sizeDelta_{100};
  REFLECTED(RectTransform);
};

}  // namespace engine
