/*
 * Sizes and places the objects of the interface, once a frame for everything or at once for a
 * subtree. Active controllers sit in one shared list; Run sorts them from parents to children and
 * lets them arrange all widths before any height. Sizes wished for come up from the components
 * through WishOf, and the room is handed down as each group places its items. Groups measure from
 * the left and from the top, which Place turns into anchors and pivots.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace engine {

// ---- Who takes part ----

static Static<std::vector<LayoutController*>> controllers;

void LayoutController::Activated() { controllers->push_back(this); }
void LayoutController::Deactivated() { std::erase(*controllers, this); }

static int DepthOf(const Transform& transform) {
  int depth = 0;
  for (const Transform* t = transform.Parent(); t; t = t->Parent()) ++depth;
  return depth;
}

static void Run(Transform* subtree) {
  struct Turn {
    int order;  // parents first, and on one object whoever sizes it
    int number;
    LayoutController* controller;  // what is destroyed meanwhile keeps its memory until the end of the frame
  };
  std::vector<Turn, Reused<Turn>> turns;
  turns.reserve(controllers->size());
  for (LayoutController* controller : *controllers) {
    if (subtree && !controller->transform().IsChildOf(*subtree)) continue;
    // At depth 3 a controller that sizes its own object gets 6 and one that lays out children gets
    // 7, so a group finds its final size before it shares it out.
    const int order = DepthOf(controller->transform()) * 2 + !controller->SizesItself();
    // The number settles ties, since the sort by itself may swap equals; controllers of the same
    // order run as they were activated.
    turns.push_back({order, int(turns.size()), controller});
  }
  std::ranges::sort(turns, {}, [](const Turn& turn) { return std::pair(turn.order, turn.number); });
  // Heights may depend on widths, as in a grid whose columns follow from its width, so the first
  // axis is finished for all before the second begins.
  for (int axis : {0, 1}) {
    for (const Turn& turn : turns) turn.controller->Arrange(axis);
  }
}

void Layout::RebuildNow(Transform& subtree) { Run(&subtree); }

// The canvases are fitted first, since their size is the room that everything below shares.
// RebuildNow leaves that step out.
static const bool hooked = FrameLoop::On(Phase::Layout, [] {
  Canvas::FitAllToScreen();
  Run(nullptr);
});

// ---- Wishes ----

SizeWish Layout::WishOf(const SceneObject& object, int axis) {
  // Minus one means that nothing was said. Ordinary sources are joined by the largest of each
  // number, while a LayoutElement is kept apart and overrules them.
  SizeWish largest, said{-1, -1, -1};
  for (const Ref<Component>& component : object.Components()) {
    auto* part = QuickCast<UiComponent>(component.object());
    if (!part || !part->Enabled()) continue;
    auto* source = QuickCast<LayoutSource>(part);
    if (!source) continue;
    SizeWish wish = source->Wish(axis);
    if (QuickCast<LayoutElement>(part)) {
      said = wish;
    } else {
      largest = {std::max(largest.min, wish.min), std::max(largest.preferred, wish.preferred),
                 std::max(largest.flexible, wish.flexible)};
    }
  }
  // Zero counts as said. If a text prefers 120 and the element says 80, the result is 80; if the
  // element says nothing, 120 stays.
  if (said.min >= 0) largest.min = said.min;
  if (said.preferred >= 0) largest.preferred = said.preferred;
  if (said.flexible >= 0) largest.flexible = said.flexible;
  // Preferred must not lie below min: the clamp and the squeeze in ListLayout::Arrange count on
  // it. A min of 100 lifts a preferred 80 to 100.
  largest.preferred = std::max(largest.preferred, largest.min);
  return largest;
}

SizeWish LayoutElement::Wish(int axis) {
  // The present size is both the least and the preferred, so a group neither squeezes nor
  // stretches it.
  if (keepsSize) return {rect().Size()[axis], rect().Size()[axis], 0};
  return axis == 0 ? SizeWish{minWidth, preferredWidth, flexibleWidth}
                   : SizeWish{minHeight, preferredHeight, flexibleHeight};
}

// ---- Groups ----

std::vector<RectTransform*> LayoutGroup::Items() const {
  std::vector<RectTransform*> items;
  for (const Ref<SceneObject>& child : transform().Children()) {
    auto* place = QuickCast<RectTransform>(&child->transform());
    // Children that are switched off or about to be destroyed leave no gap.
    if (!place || !child->ActiveSelf() || Destruction::IsDue(*child)) continue;
    Ref<LayoutElement> element = child->Get<LayoutElement>();
    // Only an enabled element can take its child out of the layout.
    if (!element || !element->Enabled() || !element->ignoreLayout) items.push_back(place);
  }
  return items;
}

void LayoutGroup::Place(RectTransform& item, int axis, float from, float size) {
  Vec2 min = item.AnchorMin(), max = item.AnchorMax(), position = item.AnchoredPosition(),
       delta = item.SizeDelta();
  // Both anchors go to the edge that is measured from: left for widths, top for heights.
  min[axis] = max[axis] = axis == 0 ? 0.f : 1.f;
  delta[axis] = size;
  float pivot = item.Pivot()[axis];
  // The position is that of the pivot, and y points up: 10 from the edge with size 40 and pivot
  // 0.5 gives 30 across and -30 down.
  position[axis] = axis == 0 ? from + size * pivot : -from - size * (1 - pivot);
  // An item that already stands right isn't touched, so a settled layout calls no setters.
  if (min == item.AnchorMin() && max == item.AnchorMax() && position == item.AnchoredPosition() &&
      delta == item.SizeDelta()) {
    return;
  }
  item.SetAnchors(min, max);
  item.SetSizeDelta(delta);
  item.SetAnchoredPosition(position);
}

static float StartOf(int axis, Vec2 alignment, Vec4 padding, float room, float taken) {
  float before = axis == 0 ? padding.x : padding.y;
  float share = axis == 0 ? alignment.x : 1 - alignment.y;
  // Alignment shares out what is left over: room 100, taken 60, padding 10 and an alignment of 0.5
  // start at 10 + 20 = 30. If more is taken than there is room, the rest is negative and the items
  // stick out by the same shares.
  return before + (room - taken) * share;
}

/// A picture that stretches doesn't care, nor does a LayoutElement that names other things.
static bool SaysSize(const SceneObject& object, int axis) {
  return std::ranges::any_of(object.Components(), [axis](const Ref<Component>& component) {
    auto* source = QuickCast<LayoutSource>(component.object());
    if (!source || QuickCast<Image>(component.object())) return false;
    if (!QuickCast<LayoutElement>(component.object())) return true;
    SizeWish wish = source->Wish(axis);
    return wish.min >= 0 || wish.preferred >= 0 || wish.flexible >= 0;
  });
}

SizeWish Layout::WishOfRow(const RectTransform& row, int axis, bool stretched) {
  SizeWish wish = WishOf(row.sceneObject(), axis);
  // From here on the row has no wish and nobody stretches it, so it would shrink to nothing.
  if (wish.preferred > 0 || wish.flexible > 0 || stretched) return wish;
  // With the anchors together the size is the row's own and can stand in for the wish; with the
  // anchors apart it follows from the parent. A LayoutElement that says 0 is still obeyed.
  bool hasOwnSize = row.AnchorMin()[axis] == row.AnchorMax()[axis];
  float size = row.Size()[axis];
  return hasOwnSize && !SaysSize(row.sceneObject(), axis) ? SizeWish{size, size, 0} : wish;
}

SizeWish ListLayout::WishOfItem(const RectTransform& item, int axis) const {
  float size = item.Size()[axis];
  if (!(axis == 0 ? controlWidth : controlHeight)) return {size, size, 0};
  return Layout::WishOfRow(item, axis, axis == 0 ? expandWidth : expandHeight);
}

SizeWish ListLayout::Wish(int axis) {
  // True for heights in a vertical list and for widths in a horizontal one: wishes add up along
  // the list, and across it the largest counts.
  bool along = axis == int(vertical);
  SizeWish all;
  std::vector<RectTransform*> items = Items();
  for (RectTransform* item : items) {
    SizeWish wish = WishOfItem(*item, axis);
    if (along) {
      all = {all.min + wish.min, all.preferred + wish.preferred, all.flexible + wish.flexible};
    } else {
      all = {std::max(all.min, wish.min), std::max(all.preferred, wish.preferred),
             std::max(all.flexible, wish.flexible)};
    }
  }
  // Three items with a spacing of 10 need 20 more. An empty list must not count minus one gap.
  float extra = PaddingAlong(axis) + (along && !items.empty() ? spacing * float(items.size() - 1) : 0);
  return {all.min + extra, all.preferred + extra, all.flexible};
}

void ListLayout::Arrange(int axis) {
  std::vector<RectTransform*> items = Items();
  if (items.empty()) return;
  if (reversed) std::ranges::reverse(items);
  bool along = axis == int(vertical);
  bool controls = axis == 0 ? controlWidth : controlHeight;
  bool expands = axis == 0 ? expandWidth : expandHeight;
  float room = rect().Size()[axis] - PaddingAlong(axis);

  std::vector<SizeWish> wishes;
  SizeWish sum;
  for (RectTransform* item : items) {
    SizeWish wish = WishOfItem(*item, axis);
    // Expanding gives every item at least one share of the free room, while larger shares stay as
    // they are.
    if (expands) wish.flexible = std::max(wish.flexible, 1.f);
    wishes.push_back(wish);
    sum = {sum.min + wish.min, sum.preferred + wish.preferred, sum.flexible + wish.flexible};
  }

  if (!along) {
    for (size_t i = 0; i < items.size(); ++i) {
      const SizeWish& wish = wishes[i];
      // Across the list each item has the whole room to itself. With min 20 and preferred 60, a
      // room of 100 gives 60 and a room of 10 gives 20, which sticks out; a flexible item would
      // take the 100.
      float size = !controls           ? wish.preferred
                   : wish.flexible > 0 ? std::max(room, wish.min)
                                       : std::clamp(room, wish.min, wish.preferred);
      Place(*items[i], axis, StartOf(axis, childAlignment, padding, room, size), size);
    }
    return;
  }

  float gaps = spacing * float(items.size() - 1);
  float left = room - gaps - sum.preferred;  // shared by flexibility, or missing
  // Says how much of the way from min to preferred is affordable. Two items of min 20 and
  // preferred 80 in a room of 100 get (100 - 40) / (160 - 40) = 0.5, so 50 each. Below the sum of
  // the mins it is 0, and the items overflow.
  float squeeze =
      left < 0 && sum.preferred > sum.min ? Clamp01((room - gaps - sum.min) / (sum.preferred - sum.min)) : 1;
  // If 60 are left for flexibilities of 1 and 2, the items get 20 and 40 more.
  float share = left > 0 && sum.flexible > 0 ? left / sum.flexible : 0;
  std::vector<float> slots;
  float taken = gaps;
  for (const SizeWish& wish : wishes) {
    slots.push_back(wish.min + (wish.preferred - wish.min) * squeeze + wish.flexible * share);
    taken += slots.back();
  }
  float from = StartOf(axis, childAlignment, padding, room, taken);
  for (size_t i = 0; i < items.size(); ++i) {
    // An item whose size isn't controlled keeps it and is aligned inside its slot: 50 in a slot of
    // 80 with alignment 0.5 is set in by 15.
    float size = controls ? slots[i] : wishes[i].preferred;
    float inset = (slots[i] - size) * (axis == 0 ? childAlignment.x : 1 - childAlignment.y);
    Place(*items[i], axis, from + inset, size);
    from += slots[i] + spacing;
  }
}

static int CellsThatFit(float room, float cell, float gap) {
  // The last cell needs no gap, so one is added to the room: 320 with cells of 100 and gaps of 10
  // gives 330 / 110 = 3. At least 1 comes out, since CellsOf divides by it.
  return std::max(1, FloorToInt((room + gap + 0.001f) / std::max(cell + gap, 0.001f)));
}

/// Columns and rows of the grid for so many cells.
static std::pair<int, int> CellsOf(const GridLayout& grid, int count, Vec2 room) {
  // The rows decide only when no columns are set: 7 cells in 3 rows need (7 + 2) / 3 = 3 columns.
  // Otherwise the columns lead, fixed or as many as fit.
  if (grid.rows > 0 && grid.columns == 0)
    return {(count + grid.rows - 1) / grid.rows, std::min(count, grid.rows)};
  int columns = grid.columns > 0 ? grid.columns : CellsThatFit(room.x, grid.cellSize.x, grid.spacing.x);
  return {std::min(count, columns), (count + columns - 1) / columns};
}

SizeWish GridLayout::Wish(int axis) {
  int count = int(Items().size());
  if (count == 0) return {PaddingAlong(axis), PaddingAlong(axis), 0};
  Vec2 room = rect().Size() - Vec2(PaddingAlong(0), PaddingAlong(1));
  auto [across, down] = CellsOf(*this, count, room);
  int cells = axis == 0 ? across : down;
  float size = PaddingAlong(axis) + float(cells) * cellSize[axis] + float(cells - 1) * spacing[axis];
  // A grid free in both directions can wrap down to a single column, so that is its least width.
  return {axis == 0 && columns == 0 && rows == 0 ? PaddingAlong(0) + cellSize.x : size, size, 0};
}

void GridLayout::Arrange(int axis) {
  std::vector<RectTransform*> items = Items();
  if (items.empty()) return;
  Vec2 room = rect().Size() - Vec2(PaddingAlong(0), PaddingAlong(1));
  auto [across, down] = CellsOf(*this, int(items.size()), room);
  bool byColumns = rows > 0 && columns == 0;
  auto startOf = [&](int cells) {
    float taken = float(cells) * cellSize[axis] + float(cells - 1) * spacing[axis];
    return StartOf(axis, childAlignment, padding, room[axis], taken);
  };
  float from = startOf(axis == 0 ? across : down), lastFrom = from;
  // Seven cells in rows of three leave 7 - 3 * 2 = 1 for the last row, which is then aligned by
  // itself.
  if (alignsLastRow && axis == 0 && !byColumns) lastFrom = startOf(int(items.size()) - across * (down - 1));
  for (int i = 0; i < int(items.size()); ++i) {
    // By columns the cells run down first: with 3 rows, cell 5 stands in column 1, row 2.
    int column = byColumns ? i / down : i % across, row = byColumns ? i % down : i / across;
    int place = axis == 0 ? column : row;
    float start = row == down - 1 ? lastFrom : from;
    Place(*items[i], axis, start + float(place) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
  }
}

void ContentFitter::Arrange(int axis) {
  if (!(axis == 0 ? width : height)) return;
  float size = Layout::WishOf(sceneObject(), axis).preferred;
  // A largest size of 0 sets no limit.
  if (largest[axis] > 0) size = std::min(size, largest[axis]);
  if (rect().Size()[axis] != size) rect().SetSize(axis, size);
}

REFLECT(LayoutElement) {
  BASE(UiComponent);
  FIELD(ignoreLayout);
  FIELD(keepsSize);
  FIELD(minWidth);
  FIELD(minHeight);
  FIELD(preferredWidth);
  FIELD(preferredHeight);
  FIELD(flexibleWidth);
  FIELD(flexibleHeight);
}
REFLECT(LayoutController) { BASE(UiComponent); }
REFLECT(LayoutGroup) {
  BASE(LayoutController);
  FIELD(padding);
  FIELD(childAlignment);
}
REFLECT(ListLayout) {
  BASE(LayoutGroup);
  FIELD(vertical);
  FIELD(spacing);
  FIELD(controlWidth);
  FIELD(controlHeight);
  FIELD(expandWidth);
  FIELD(expandHeight);
  FIELD(reversed);
}
REFLECT(GridLayout) {
  BASE(LayoutGroup);
  FIELD(cellSize);
  FIELD(spacing);
  FIELD(columns);
  FIELD(rows);
  FIELD(alignsLastRow);
}
REFLECT(ContentFitter) {
  BASE(LayoutController);
  FIELD(width);
  FIELD(height);
  FIELD(largest);
}

}  // namespace engine
