// Rectangles that arrange themselves: lists, grids, and what fits its content.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

/// How large something wants to be along an axis, in units.
struct SizeWish {
  float min = 0;
  float preferred = 0;
  float flexible = 0;  // its share of what is left over
};

/// A component that knows how large its object wants to be. Several on one object: the largest wish counts,
/// but a LayoutElement's own numbers come first.
class LayoutSource {
 public:
  virtual SizeWish Wish(int axis) = 0;

 protected:
  ~LayoutSource() = default;
};

/// The whole layout runs in every frame, after the updates and before the picture. Nobody has to say that
/// something changed, and nothing is measured twice in a frame.
class Layout {
 public:
  /// The wishes of an object, its scale left aside.
  static SizeWish WishOf(const SceneObject& object, int axis);
  static float PreferredWidth(const SceneObject& object) { return WishOf(object, 0).preferred; }
  static float PreferredHeight(const SceneObject& object) { return WishOf(object, 1).preferred; }
  /// The wishes of a row. One that says nothing of its size keeps it, unless it shall be stretched.
  static SizeWish WishOfRow(const RectTransform& row, int axis, bool stretched = false);

  /// At once, for code that reads a place in the same frame. Objects that are being destroyed don't count.
  static void RebuildNow(Transform& subtree);
};

/// Says what its object wants, whatever its content is. Below 0: not said.
class LayoutElement : public UiComponent, public LayoutSource {
 public:
  bool ignoreLayout = false;  // the group above leaves it where it is
  bool keepsSize = false;     // wants the size that its rectangle has, and no other
  float minWidth = -1, minHeight = -1;
  float preferredWidth = -1, preferredHeight = -1;
  float flexibleWidth = -1, flexibleHeight = -1;

  SizeWish Wish(int axis) override;

  REFLECTED(LayoutElement);
};

/// Something that sets the size of its own rectangle, or the places of its children.
class LayoutController : public UiComponent {
 public:
  /// Along x first, for everybody; then along y, when the widths of texts are known.
  virtual void Arrange(int axis) = 0;
  /// Comes before those on the same object that place its children.
  virtual bool SizesItself() const { return false; }

 protected:
  void Activated() override;
  void Deactivated() override;

  REFLECTED(LayoutController);
};

class LayoutGroup : public LayoutController, public LayoutSource {
 public:
  Vec4 padding{0};            // left, top, right, bottom
  Vec2 childAlignment{0, 1};  // 0..1 from the lower left

 protected:
  /// Children that take part, in their order.
  std::vector<RectTransform*> Items() const;
  float PaddingAlong(int axis) const { return axis == 0 ? padding.x + padding.z : padding.y + padding.w; }
  /// From the left or from the top, in units.
  static void Place(RectTransform& item, int axis, float from, float size);

  REFLECTED(LayoutGroup);
};

/// A row or a column. A child that doesn't say what it wants keeps its size.
class ListLayout : public LayoutGroup {
 public:
  bool vertical = true;
  float spacing = 0;
  bool controlWidth = true, controlHeight = true;  // else children keep their size
  bool expandWidth = false, expandHeight = false;  // children share what is left, wished or not
  bool reversed = false;

  SizeWish Wish(int axis) override;
  void Arrange(int axis) override;
  /// Of a child, before what is left over is shared.
  SizeWish WishOfItem(const RectTransform& item, int axis) const;

  REFLECTED(ListLayout);
};

/// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
 public:
  Vec2 cellSize{100, 100};
  Vec2 spacing{0};
  int columns = 0;             // 0: as many as fit
  int rows = 0;                // 0: as many as needed; else column by column
  bool alignsLastRow = false;  // by itself, when it isn't full; else it begins below the others

  SizeWish Wish(int axis) override;
  void Arrange(int axis) override;

  REFLECTED(GridLayout);
};

/// Makes its own rectangle as large as its content wants.
class ContentFitter : public LayoutController {
 public:
  bool width = false, height = true;
  Vec2 largest{0};  // 0: without a limit

  void Arrange(int axis) override;
  bool SizesItself() const override { return true; }

  REFLECTED(ContentFitter);
};

}  // namespace engine
