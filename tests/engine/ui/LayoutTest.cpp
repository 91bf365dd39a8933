/*
 * Checks where lists, grids and fitters put their children, in canvas units. Each test builds a
 * small tree under the canvas, runs a frame so that the layout is worked out, and compares places
 * that PlaceIn measures. A child made by Child states its size twice, as the size of its rect and
 * as the wish of its LayoutElement, and tests change or remove that element to see which one
 * counts.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/engine/Running.h"

namespace engine {

class LayoutTest : public Running {
 protected:
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  LayoutTest() { canvas->Add<Canvas>(); }

  static RectTransform& RectOf(const Ref<SceneObject>& object) {
    return static_cast<RectTransform&>(object->transform());
  }
  Ref<SceneObject> Child(const Ref<SceneObject>& parent, Vec2 size, std::string name = "Row") {
    Ref<SceneObject> child = SceneObject::MakeRect(std::move(name), &parent->transform());
    RectOf(child).SetSizeDelta(size);
    Ref<LayoutElement> element = child->Add<LayoutElement>();
    element->preferredWidth = size.x, element->preferredHeight = size.y;
    return child;
  }
  /// From the upper left of the parent.
  static Rect PlaceIn(const Ref<SceneObject>& parent, const Ref<SceneObject>& child) {
    // World y grows upwards, so the distance from the top is the difference of the upper edges.
    // Dividing by the scale of x alone assumes that the parent is scaled alike in both directions.
    Rect outer = RectOf(parent).WorldRect(), inner = RectOf(child).WorldRect();
    float scale = parent->transform().Scale().x;
    return {(inner.x - outer.x) / scale, (outer.Max().y - inner.Max().y) / scale, inner.width / scale,
            inner.height / scale};
  }
};

TEST_F(LayoutTest, ACanvasIs1080UnitsWideOnEveryScreen) {
  Frames(1);
  EXPECT_FLOAT_EQ(RectOf(canvas).Rect().width, 1080);
  EXPECT_FLOAT_EQ(RectOf(canvas).WorldRect().x, 0);
}

TEST_F(LayoutTest, AListFitsItsRowsAndRowsThatGoNoLongerCount) {
  Ref<SceneObject> list = Child(canvas, {600, 100}, "List");
  Ref<ListLayout> layout = list->Add<ListLayout>();
  layout->spacing = 16;
  layout->padding = {28, 28, 28, 28};
  layout->expandWidth = true;
  list->Add<ContentFitter>();
  // Left in place, the element would state a wish of its own, 600 x 100, instead of what the rows
  // add up to.
  DestroyNow(Ref<Component>(list->Get<LayoutElement>()));
  std::vector<Ref<SceneObject>> rows;
  for (int i = 0; i < 3; ++i) rows.push_back(Child(list, {100, 84}));
  Frames(1);
  EXPECT_FLOAT_EQ(RectOf(list).Rect().height, 3 * 84 + 2 * 16 + 56);
  EXPECT_EQ(PlaceIn(list, rows[1]), (Rect{28, 28 + 84 + 16, 544, 84}));

  for (const Ref<SceneObject>& row : rows) Destroy(row);
  Ref<SceneObject> only = Child(list, {100, 50});
  // No frame has run since Destroy, so the layout itself has to leave out the rows that are about
  // to go: 50 + 56 = 106.
  Layout::RebuildNow(list->transform());
  EXPECT_FLOAT_EQ(RectOf(list).Rect().height, 50 + 56);
  EXPECT_EQ(PlaceIn(list, only), (Rect{28, 28, 544, 50}));
}

TEST_F(LayoutTest, WhatDoesntSayItsSizeKeepsItInAList) {
  Ref<SceneObject> list = Child(canvas, {600, 400});
  list->Add<ListLayout>()->expandWidth = true;
  Ref<SceneObject> first = SceneObject::MakeRect("Plate", &list->transform()),
                   second = SceneObject::MakeRect("Plate", &list->transform());
  RectOf(first).SetSizeDelta({420, 170});
  RectOf(second).SetSizeDelta({300, 124});
  first->Add<Image>();
  Frames(2);
  // Neither plate has a LayoutElement, so the heights come from their rects, while the width is
  // stretched from 420 and 300 to the list's 600.
  EXPECT_EQ(PlaceIn(list, first), (Rect{0, 0, 600, 170}));
  EXPECT_EQ(PlaceIn(list, second), (Rect{0, 170, 600, 124}));
}

TEST_F(LayoutTest, ARowSharesWhatIsLeftAndSqueezesWhatIsTooMuch) {
  Ref<SceneObject> row = Child(canvas, {300, 100});
  Ref<ListLayout> layout = row->Add<ListLayout>();
  layout->vertical = false;
  Ref<SceneObject> fixed = Child(row, {100, 50}), growing = Child(row, {50, 50});
  growing->Get<LayoutElement>()->flexibleWidth = 1;
  Frames(1);
  // 100 + 50 are wished for; the other 150 go to the flexible child, which gets 200.
  EXPECT_EQ(PlaceIn(row, growing), (Rect{100, 0, 200, 50}));
  growing->Get<LayoutElement>()->preferredWidth = 500;
  Frames(1);
  // 600 are wished for in 300, so each gets half of its wish.
  EXPECT_NEAR(PlaceIn(row, fixed).width, 50, 0.01f);
  EXPECT_NEAR(PlaceIn(row, growing).width, 250, 0.01f);
}

TEST_F(LayoutTest, AHeadlineGrowsToItsLimitAndKeepsItsIcon) {
  Ref<SceneObject> headline = Child(canvas, {100, 100});
  DestroyNow(Ref<Component>(headline->Get<LayoutElement>()));
  headline->Add<ListLayout>()->vertical = false;
  Ref<ContentFitter> fitter = headline->Add<ContentFitter>();
  fitter->width = true;
  fitter->largest = {400, 0};
  Ref<SceneObject> icon = Child(headline, {80, 60}), words = Child(headline, {200, 60});
  icon->Get<LayoutElement>()->preferredWidth = -1;
  icon->Get<LayoutElement>()->keepsSize = true;
  Frames(1);
  EXPECT_EQ(PlaceIn(headline, words), (Rect{80, 0, 200, 60}));
  words->Get<LayoutElement>()->preferredWidth = 1000;
  Frames(1);
  // 1080 are wished for and the limit is 400; the icon keeps its 80, so the words get 320.
  EXPECT_EQ(PlaceIn(headline, icon), (Rect{0, 0, 80, 60}));
  EXPECT_EQ(PlaceIn(headline, words), (Rect{80, 0, 320, 60}));
}

TEST_F(LayoutTest, AGridBreaksIntoRows) {
  Ref<SceneObject> area = Child(canvas, {1000, 700});
  Ref<GridLayout> grid = area->Add<GridLayout>();
  grid->cellSize = {322, 268};
  grid->spacing = {16, 16};
  std::vector<Ref<SceneObject>> cells;
  for (int i = 0; i < 4; ++i) cells.push_back(Child(area, {10, 10}));
  Frames(1);
  // 3 * 322 + 2 * 16 = 998 fit into 1000 and a fourth cell doesn't; the next row starts at 268 +
  // 16 = 284.
  EXPECT_EQ(PlaceIn(area, cells[2]), (Rect{676, 0, 322, 268}));
  EXPECT_EQ(PlaceIn(area, cells[3]), (Rect{0, 284, 322, 268}));
  EXPECT_FLOAT_EQ(Layout::WishOf(*area, 1).preferred, 700);  // its own LayoutElement says so

  grid->childAlignment = {0.5f, 1};
  Frames(1);
  EXPECT_EQ(PlaceIn(area, cells[3]), (Rect{1, 284, 322, 268})) << "below the first one";
  grid->alignsLastRow = true;
  Frames(1);
  EXPECT_EQ(PlaceIn(area, cells[0]), (Rect{1, 0, 322, 268}));
  // Three cells leave 2 units, 1 on each side. Now that the last row is aligned by itself, its one
  // cell starts at (1000 - 322) / 2 = 339.
  EXPECT_EQ(PlaceIn(area, cells[3]), (Rect{339, 284, 322, 268}));
}

}  // namespace engine
