// What windows are put together from: safe area, lists, bars, short messages.
#include "Sources/game/UI/Utils/LayoutHelpers.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/SafeArea.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "engine/assets/Assets.h"
#include "engine/host/Screen.h"
#include "engine/ui/Canvas.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::UI;

namespace {

// Gives each test a canvas that has already been through one frame, and a `listener` object to tie
// callbacks to. Members are built before the constructor's body runs, so `canvas` exists when the
// Canvas component is added to it.
class WindowPartsTest : public Running {
 protected:
  WindowPartsTest() {
    canvas->Add<Canvas>();
    Frames(1);
  }
  // The cast is unchecked. It holds for objects that come from MakeRect, such as the canvas and
  // whatever Area returns.
  static RectTransform& RectOf(const Ref<SceneObject>& object) {
    return static_cast<RectTransform&>(object->transform());
  }
  static Ref<SceneObject> Area(const Ref<SceneObject>& parent, Vec2 size) {
    Ref<SceneObject> area = SceneObject::MakeRect("Area", &parent->transform());
    RectOf(area).SetSizeDelta(size);
    return area;
  }
  // Changes two values in a copy of the current profile and sets the copy, so the rest of the
  // profile stays as it was. The bottom comes first in the arguments.
  static void SetNotch(int bottom, int top) {
    DeviceProfile device = Device::Profile();
    device.notchBottom = bottom;
    device.notchTop = top;
    Device::SetProfile(device);
  }
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  Ref<Object> listener = New<Object>();
};

/// Twenty rows of 100 in a view of 500.
class ScrollTest : public WindowPartsTest {
 protected:
  // Anchors and pivot hang the content from the view's top edge, so its y is the distance
  // scrolled: 0 at the top, 2000 - 500 = 1500 at the end. No frame runs after the rows are added,
  // so a test that needs them arranged beforehand calls Frames itself.
  ScrollTest() {
    scroll->content = &RectOf(Area(view, {400, 2000}));
    scroll->content->SetAnchors({0.5f, 1}, {0.5f, 1});
    scroll->content->SetPivot({0.5f, 1});
    scroll->content->SetAnchoredPosition({0, 0});
    scroll->content->sceneObject().Add<ListLayout>();
    for (int i = 0; i < 20; ++i) rows.push_back(&RectOf(Area(&scroll->content->sceneObject(), {400, 100})));
  }
  float Place() const { return scroll->content->AnchoredPosition().y; }

  // The order of these members counts: `scroll` is added to `view`, so `view` has to be built
  // before it.
  Ref<SceneObject> view = Area(canvas, {400, 500});
  Ref<ScrollView> scroll = view->Add<ScrollView>();
  std::vector<Ref<RectTransform>> rows;
  int finished = 0;
  Action<> finish{listener, [this] { ++finished; }};
};

}  // namespace

// On a screen 1920 high the anchors shrink to 100 / 1920 = 0.0521 at the bottom and 1 - 120 / 1920
// = 0.9375 at the top. Three frames pass but `fitted` is 1, so the fitter works on a change and
// not in every frame.
TEST_F(WindowPartsTest, WindowsKeepClearOfTheNotch) {
  Ref<SceneObject> window = Area(canvas, {0, 0});
  RectOf(window).SetAnchors({0, 0}, {1, 1});
  Ref<SafeAreaFitter> fitter = window->Add<SafeAreaFitter>();
  int fitted = 0;
  fitter->Refreshed += {listener, [&] { ++fitted; }};
  SetNotch(100, 120);
  Frames(3);
  EXPECT_EQ(fitted, 1);
  EXPECT_NEAR(RectOf(window).AnchorMin().y, 0.0521f, 0.0001f);
  EXPECT_NEAR(RectOf(window).AnchorMax().y, 0.9375f, 0.0001f);

  // The notch stays as it is; the new size alone has to bring the second fit.
  Screen::SetResolution(540, 960, Screen::Mode());
  Frames(3);
  EXPECT_EQ(fitted, 2) << "for the new size";
  // After a Refresh by hand the bottom anchor is back at the edge, although the profile still has
  // a notch of 100 there.
  fitter->ignoreBottom = true;
  fitter->Refresh();
  EXPECT_EQ(RectOf(window).AnchorMin().y, 0);
}

TEST_F(WindowPartsTest, ABackgroundReachesTheEdgesBesideTheNotch) {
  SetNotch(96, 0);
  Ref<SceneObject> window = Area(canvas, {0, 0});
  RectOf(window).SetAnchors({0, 0}, {1, 1});
  Ref<SafeAreaFitter> fitter = window->Add<SafeAreaFitter>();
  Ref<SceneObject> bar = Area(window, {1080, 200});
  RectOf(bar).SetAnchors({0.5f, 0}, {0.5f, 0});
  RectOf(bar).SetPivot({0.5f, 0});
  RectOf(bar).SetAnchoredPosition({0, 0});
  // The bar is off while the compensator gets its fitter and mode, so both are set by the time it
  // is switched on. The result is checked with no frame in between.
  bar->SetActive(false);
  Ref<SafeAreaCompensator> compensator = bar->Add<SafeAreaCompensator>();
  compensator->safeAreaFitter = fitter;
  compensator->compensationMode = SafeAreaCompensationMode::Bottom;
  bar->SetActive(true);
  // The window's bottom lies 96 above the screen's edge. The bar grows down by that much, from 200
  // to 296, and so reaches 0.
  EXPECT_NEAR(RectOf(bar).WorldRect().Min().y, 0, 0.01f);
  EXPECT_NEAR(RectOf(bar).WorldRect().height, 296, 0.01f);
  SetNotch(0, 0);
  Frames(2);
  EXPECT_NEAR(RectOf(bar).WorldRect().height, 200, 0.01f);
}

TEST_F(ScrollTest, BringsAnItemToTheMiddle) {
  // Row 10 covers 1000 to 1100, so its middle is at 1050; less half the view, 250, that is 800.
  // The call has to arrange the rows itself first, or they would have no such places yet.
  ScrollUtilities::ScrollToElementByYInstant(*scroll, *rows[10]);
  EXPECT_FLOAT_EQ(Place(), 800) << "and the list was never arranged before";
  // Row 0 has its middle at 50, which would give 50 - 250 = -200; the target is held at 0. After
  // 0.2 of the 0.5 seconds the list must be somewhere between both ends.
  ScrollUtilities::ScrollToElementByYCoroutine(scroll, scroll, rows[0], 0.5f, finish);
  Seconds(0.2);
  EXPECT_GT(Place(), 1);
  EXPECT_LT(Place(), 799);
  Seconds(0.5);
  EXPECT_NEAR(Place(), 0, 0.1f) << "not above its top";
  EXPECT_EQ(finished, 1);
}

TEST_F(ScrollTest, AFingerThatRestsMeanwhileThrowsNothing) {
  Frames(1);
  // The drag begins and the finger never moves, so the glide is all that moves the list. If that
  // movement counted as the finger's, the velocity would not be 0 and the list would be thrown on.
  scroll->OnDragBegin({});
  ScrollUtilities::ScrollToElementByYCoroutine(scroll, scroll, rows[10], 0.5f, finish);
  Seconds(0.3);
  EXPECT_GT(Place(), 1);
  EXPECT_EQ(scroll->Velocity(), Vec2(0));
}

TEST_F(ScrollTest, JumpsWhereNobodyCanSeeItGlide) {
  Frames(1);
  view->SetActive(false);
  ScrollUtilities::ScrollToElementByYCoroutine(scroll, scroll, rows[19], 0.5f, finish);
  // Row 19 would ask for 1950 - 250 = 1700, which is held at the end, 1500. No time passes before
  // the checks, so both the jump and `finish` happen within the call.
  EXPECT_FLOAT_EQ(Place(), 1500);
  EXPECT_EQ(finished, 1);
}

TEST_F(ScrollTest, EndsThoughTheItemHasGone) {
  ScrollUtilities::ScrollToElementByYCoroutine(scroll, scroll, rows[19], 0.5f, finish);
  Seconds(0.1);
  // The row goes in the middle of the glide. `finish` must still come, and once, or whoever waits
  // for it would wait for good.
  Destroy(&rows[19]->sceneObject());
  Seconds(1);
  EXPECT_EQ(finished, 1);
}

TEST_F(WindowPartsTest, ABarGrows) {
  Ref<RectProgressBar> bar =
      Instantiate(Assets::Get<RectProgressBar>("UI/Parts/GrowingBar"), &canvas->transform());
  EXPECT_FLOAT_EQ(bar->Value(), 1);
  const float from = bar->fill->WorldRect().x;
  bar->SetValue(0.25f);
  EXPECT_EQ(bar->fill->WorldRect().x, from);
  // The size changes after the value was set, and the fill must follow without another SetValue.
  // At 300 wide a full fill is 280, so a quarter is 70.
  static_cast<RectTransform&>(bar->transform()).SetSizeDelta({300, 46});
  EXPECT_FLOAT_EQ(bar->fill->Size().x, 280 / 4.f) << "a list may arrange it later";
  // The second animation begins while the first is under way and has to replace it; both values
  // must end at its targets, not at 1.
  bar->SetAnimated(1, 1, 0.5f);
  bar->SetAnimated(0.5f, 0.75f, 0.5f);
  Seconds(0.6);
  EXPECT_FLOAT_EQ(bar->Value(), 0.5f);
  EXPECT_FLOAT_EQ(bar->ValueHighlight(), 0.75f);
}

TEST_F(WindowPartsTest, AMessageComesAndGoes) {
  auto prefab = Assets::Get<ShortTimeNotificationUI>("UI/Parts/Toast");
  Ref<ShortTimeNotificationUI> toast = ShortTimeNotificationUI::Show(prefab, "Saved", &canvas->transform());
  EXPECT_EQ(toast->messageText->Value(), "Saved");
  EXPECT_EQ(toast->canvasGroup->alpha, 0);
  Seconds(0.5);
  EXPECT_EQ(toast->canvasGroup->alpha, 1);
  // Taken when the message has come to rest. The second show must start at this place plus
  // `slideOffset`, not at an offset from wherever it was.
  const Vec2 place = toast->rect().AnchoredPosition();
  Seconds(1);
  toast->TriggerShow("Saved again");
  EXPECT_EQ(toast->canvasGroup->alpha, 0);
  EXPECT_EQ(toast->rect().AnchoredPosition(), place + toast->slideOffset);
  // By now 3 seconds have passed since the first show. A message is gone within 2.2 seconds of its
  // start, as the next check shows, so it lives only if TriggerShow began the time anew.
  Seconds(1.5);
  EXPECT_TRUE(toast) << "it began again";
  Seconds(0.7);
  EXPECT_FALSE(toast);

  EXPECT_FALSE(ShortTimeNotificationUI::Show(nullptr, "Saved", &canvas->transform()));
  EXPECT_NE(TakeLog().find("null prefab"), std::string::npos);
}

TEST_F(WindowPartsTest, AMessageOfAHiddenWindowWaits) {
  Ref<SceneObject> window = Area(canvas, {500, 500});
  window->SetActive(false);
  Ref<ShortTimeNotificationUI> toast = Area(window, {100, 100})->Add<ShortTimeNotificationUI>();
  toast->TriggerShow("Unseen");
  Seconds(2.5);
  // ActiveSelf asks for the object's own switch. The window above it is off in any case, so its
  // state would prove nothing about the message.
  EXPECT_FALSE(toast->sceneObject().ActiveSelf());
}

TEST_F(WindowPartsTest, AGridIsAsHighAsItsRows) {
  Ref<SceneObject> grid = Area(canvas, {500, 500});
  auto layout = grid->Add<GridLayout>();
  layout->cellSize = {100, 100};
  layout->spacing = {10, 10};
  auto element = grid->Add<LayoutElement>();
  auto sizer = grid->Add<GridAutosizer>();
  for (int i = 0; i < 5; ++i) Area(grid, {10, 10});
  Frames(1);
  // Three cells of 100 with two gaps of 10 between them make 320.
  EXPECT_EQ(element->preferredHeight, 320);
  // More children are ignored than the five there are; the height must stop at 0 and not go below
  // it.
  sizer->ignoreChildCount = 9;
  Frames(1);
  EXPECT_EQ(element->preferredHeight, 0);
}

TEST_F(WindowPartsTest, ThePaddingFollowsTheNumberOfChildren) {
  Ref<SceneObject> row = Area(canvas, {500, 100});
  auto layout = row->Add<ListLayout>();
  row->Add<LayoutPaddingPreset>()->presets = {{.left = 40, .childCount = 1}, {.left = 8, .childCount = 2}};
  Ref<SceneObject> first = Area(row, {10, 10}), second = Area(row, {10, 10});
  Frames(1);
  EXPECT_EQ(layout->padding, Vec4(8, 0, 0, 0));
  // Switched-off children don't count: one active child is left, so the preset for 1 takes over
  // from the one for 2.
  second->SetActive(false);
  Frames(1);
  EXPECT_EQ(layout->padding, Vec4(40, 0, 0, 0));
  first->SetActive(false);
  Frames(1);
  EXPECT_NE(TakeLog().find("No preset found for 0 active children in Area"), std::string::npos);
}
