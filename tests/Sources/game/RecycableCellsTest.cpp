// A list of any length keeps its places, and has views only where somebody looks.
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/RecycablePool.h"
#include "engine/host/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

class RecycableCellsTest : public Running {
 protected:
  // Counts how often it was given a view and how often it lost one. It has a view while the first
  // number is the larger, however many times it was scrolled in and out.
  struct Element : PoolingElement<Image> {
    using PoolingElement::PoolingElement;
    void AfretCreate(Image&) override { ++made; }
    void BeforeDestroy(Image&) override { ++gone; }
    int made = 0, gone = 0;
    bool IsShown() const { return made > gone; }
    const Ref<Image>& Shown() const { return View(); }
  };

  RecycableCellsTest() {
    UpdateLayersManager::Create(UpdatesSystem::Instance());  // ticks before every list, as in the game
    canvas->Add<Canvas>();
    auto& place = static_cast<RectTransform&>(view->transform());
    // A window 1000 high over cells that lie 100 apart has room for ten.
    place.SetSize(Vec2(300, 1000));
    auto& inside = static_cast<RectTransform&>(content->transform());
    // The content hangs from the top edge at full width and has its pivot there, so it grows
    // downwards as cells are added.
    inside.SetAnchors({0, 1}, {1, 1});
    inside.SetPivot({0.5f, 1});
    inside.SetSizeDelta({0, 0});
    content->Add<ListLayout>();
    content->Add<ContentFitter>();
    cell->SetActive(false);
    // The view is off while its parts are joined, so that the list and the scroll view are enabled
    // only after their fields are set.
    view->SetActive(false);
    scroll = view->Add<ScrollView>();
    scroll->content = &inside;
    list = view->Add<RecycableCells>();
    list->bounds = &place;
    list->cell = cell;
    list->cellsContainer = &inside;
    view->SetActive(true);
    image->sceneObject().SetActive(false);
    // The last argument lets the pool make new views when it has none to give; without it Spawn
    // throws, as the last test shows.
    pool = New<RecycablePool<Image>>(image, &canvas->transform(), true);
  }
  void Fill(int count) {
    elements.clear();
    for (int i = 0; i < count; ++i) elements.push_back(New<Element>(pool));
    list->SetElements({elements.begin(), elements.end()});
  }
  // Gives the first and last index that have a view, or -1 and -1 if none has. It also fails the
  // test when the views between them are not in one piece.
  std::pair<int, int> Shown() const {
    int first = -1, last = -1;
    for (int i = 0; i < int(elements.size()); ++i) {
      if (!elements[size_t(i)]->IsShown()) continue;
      if (first < 0) first = i;
      EXPECT_TRUE(last < 0 || last == i - 1) << "a gap before " << i;
      last = i;
    }
    return {first, last};
  }
  void ExpectNoHole(const char* when) const {
    for (int i = 0; i < int(elements.size()); ++i) {
      // Only cells that touch the visible bounds must have a view; extra views outside are allowed
      // here.
      if (list->GetCell(i)->WorldRect().Overlaps(list->bounds->WorldRect())) {
        EXPECT_TRUE(elements[size_t(i)]->IsShown()) << i << " is in sight " << when;
      }
    }
  }

  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  Ref<SceneObject> view = SceneObject::MakeRect("View", &canvas->transform());
  Ref<SceneObject> content = SceneObject::MakeRect("Content", &view->transform());
  Ref<SceneObject> cell = SceneObject::MakeRect("Cell", &canvas->transform());
  Ref<Image> image = SceneObject::MakeRect("Image", &canvas->transform())->Add<Image>();
  Ref<ScrollView> scroll;
  Ref<RecycableCells> list;
  Ref<RecycablePool<Image>> pool;
  std::vector<Ref<Element>> elements;
};
using Span = std::pair<int, int>;

}  // namespace

TEST_F(RecycableCellsTest, ShowsTwoBeforeThoseInSightAndOneAfter) {
  Fill(1000);
  Frames(1);
  // At the top there is nothing before the first cell, so the span is the ten in sight, 0 to 9,
  // and one after.
  EXPECT_EQ(Shown(), Span(0, 10)) << "ten are in sight";
  // The children of the canvas and the 11 views in use, taken together as a measure for the end of
  // the scrolling.
  const int views = canvas->transform().ChildCount() + 11;
  scroll->SetScrolled({0, 50'000});
  Frames(1);
  // 50,000 / 100 puts cell 500 at the top. In sight are 500 to 509, with two before and one after:
  // 498 to 510.
  EXPECT_EQ(Shown(), Span(498, 510));
  EXPECT_NEAR(list->GetCell(700)->WorldRect().Max().y - list->GetCell(701)->WorldRect().Max().y, 100, 0.1);
  scroll->SetScrolled({0, 49'950});
  Frames(1);
  // Half a cell higher, 499 and 509 are both cut by an edge, so 497 to 510 get a view.
  EXPECT_EQ(Shown(), Span(497, 510)) << "eleven, two of them in part";
  scroll->SetScrolled({0, 99'000});
  Frames(1);
  // In sight are 990 to 999. Two come before them, and there is none after the last.
  EXPECT_EQ(Shown(), Span(988, 999));
  // Twelve views are in use now. The 14 of the step before are the most needed at once, three
  // above the first 11, so a limit of four more holds only if views are reused.
  EXPECT_LE(canvas->transform().ChildCount() + 12, views + 4) << "views are used again";

  // The view is held here because its element is dropped by the next Fill, and the test still has
  // to see that it was switched off.
  const Ref<Image> last = elements[999]->Shown();
  Fill(3);
  Seconds(1);  // it glides back from far below its end
  EXPECT_EQ(Shown(), Span(0, 2));
  EXPECT_FALSE(list->GetCell(3));
  list->Clear();
  EXPECT_EQ(Shown(), Span(-1, -1));
  EXPECT_FALSE(last->sceneObject().ActiveSelf());
  TakeLog();
}

TEST_F(RecycableCellsTest, AListThatGlidesOnHasNoHoles) {
  Fill(1000);
  Frames(1);
  // Both directions are tried, as the cells that come into sight are at the lower edge in one and
  // at the upper edge in the other.
  for (float speed : {30'000.f, -20'000.f}) {
    scroll->SetVelocity({0, speed});
    for (int i = 0; i < 20; ++i) {
      Frames(1);
      ExpectNoHole("while it glides");
    }
  }
  // The cells of a page that was switched off have their places when it comes back.
  view->SetActive(false);
  // The list gets its new elements while it is off, and a single frame after its return must be
  // enough to fill the window.
  Fill(500);
  view->SetActive(true);
  Frames(1);
  ExpectNoHole("at once");
  // A difference of 13 means 14 views, the most that cells of this height need.
  EXPECT_LE(Shown().second - Shown().first, 13);
  TakeLog();
}

TEST_F(RecycableCellsTest, EntriesMayBeOfAnySize) {
  Fill(200);
  // The heights run from 20 to 380 and repeat every seven cells: cell 8 gets 20 + 1 × 60 = 80. The
  // list can't find the cells in sight by dividing by one height.
  for (int i = 0; i < 200; ++i) list->GetCell(i)->SetSize(1, float(20 + i % 7 * 60));
  // All cells together are at least 39,640 high, so the steps stay within the list. The odd width
  // of 777 cuts the cells at ever different places.
  for (int way = 0; way < 30'000; way += 777) {
    scroll->SetScrolled({0, float(way)});
    Frames(2);
    ExpectNoHole("anywhere");
  }
  TakeLog();
}

TEST_F(RecycableCellsTest, APoolGivesWhatCameBackLast) {
  const auto a = pool->Spawn(), b = pool->Spawn();
  pool->Unspawn(a);
  pool->Unspawn(b);
  // Giving back null must do no harm and must not be handed out by the next Spawn.
  pool->Unspawn(nullptr);
  // The pool works as a stack: a came back first and b second, so b is given out first and is
  // switched on again.
  EXPECT_EQ(pool->Spawn(), b);
  EXPECT_TRUE(b->sceneObject().ActiveSelf());
  EXPECT_THROW(New<RecycablePool<Image>>(image, &canvas->transform(), false)->Spawn(), StateError);
  TakeLog();
}
