/*
 * Checks which control a touch reaches and when a press becomes a click or a drag. The tests feed
 * Input with Press, Move and Release, or use Tap for a whole touch, and run frames between the
 * steps so that each is noticed before the next. Area and MakeButton build the targets, and clicks
 * counts what the buttons report.
 */
#include "engine/ui/Pointer.h"

#include "engine/host/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/Running.h"

namespace engine {

namespace {

/// Wants clicks only, not to be pressed: as buttons with a motion do.
class Tapped : public Component, public IPointerClick {
 public:
  int taps = 0;
  void OnPointerClick(const PointerEvent&) override { ++taps; }
  REFLECTED(Tapped);
};

}  // namespace
REFLECT(Tapped) { BASE(Component); }

class PointerTest : public Running {
 protected:
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  int clicks = 0;
  PointerTest() {
    canvas->Add<Canvas>();
    Frames(1);
  }
  Ref<SceneObject> Area(const Ref<SceneObject>& parent, Vec2 position, Vec2 size) {
    Ref<SceneObject> area = SceneObject::MakeRect("Area", &parent->transform());
    auto& rect = static_cast<RectTransform&>(area->transform());
    // Anchored to the parent's lower left corner, so position is where the middle of the area lies
    // from there, which for children of the canvas is also the point to tap.
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetAnchoredPosition(position);
    rect.SetSizeDelta(size);
    area->Add<Image>();
    return area;
  }
  Ref<Button> MakeButton(const Ref<SceneObject>& parent, Vec2 position) {
    Ref<Button> button = Area(parent, position, {300, 170})->Add<Button>();
    button->Clicked += {button, [this] { ++clicks; }};
    return button;
  }
};

TEST_F(PointerTest, OnlyTheTopmostControlHearsOfATouch) {
  Ref<Button> below = MakeButton(canvas, {500, 500});
  Tap({500, 500});
  EXPECT_EQ(clicks, 1);
  // Made later, the card lies above the button and takes the touch, though it has no use for it;
  // once it is no raycast target the button is reached again.
  Ref<SceneObject> card = Area(canvas, {500, 500}, {800, 800});
  Tap({500, 500});
  EXPECT_EQ(clicks, 1);
  card->Get<Image>()->raycastTarget = false;
  Tap({500, 500});
  EXPECT_EQ(clicks, 2);
}

TEST_F(PointerTest, NothingIsPressedThroughWhatIsSwitchedOff) {
  Ref<SceneObject> window = Area(canvas, {540, 960}, {1080, 1920});
  Ref<Button> button = MakeButton(window, {500, 500});
  Ref<Raycaster> raycaster = window->Add<Raycaster>();
  Ref<CanvasGroup> group = window->Add<CanvasGroup>();
  struct {
    const char* what;
    std::function<void(bool)> set;
  } switches[] = {
      {"raycaster", [&](bool on) { raycaster->SetEnabled(on); }},
      {"group", [&](bool on) { group->interactable = on; }},
      {"touches", [&](bool on) { group->blocksRaycasts = on; }},
      {"button", [&](bool on) { button->interactable = on; }},
      {"object", [&](bool on) { button->sceneObject().SetActive(on); }},
  };
  for (auto& s : switches) {
    clicks = 0;
    s.set(false);
    Tap({500, 500});
    EXPECT_EQ(clicks, 0) << s.what;
    // The second tap, with the switch on again, shows that nothing else kept the first from the
    // button.
    s.set(true);
    Tap({500, 500});
    EXPECT_EQ(clicks, 1) << s.what;
  }
}

TEST_F(PointerTest, AReleaseBesideTheControlIsNoClick) {
  Ref<Button> button = MakeButton(canvas, {500, 500});
  Input::Press({500, 500});
  Frames(2);
  EXPECT_TRUE(button->IsPressed());
  // The button reaches from 415 to 585 in y, so the finger has left it.
  Input::Move({500, 900});
  Frames(2);
  EXPECT_FALSE(button->IsPressed());
  Input::Release();
  Frames(2);
  EXPECT_EQ(clicks, 0);
}

TEST_F(PointerTest, AControlMayEndInItsOwnClick) {
  Ref<Button> button = MakeButton(canvas, {500, 500});
  // The button is destroyed while its own event is still running, so whatever calls the handlers
  // can't rely on it afterwards.
  button->Clicked += {button, [&] { DestroyNow(Ref<SceneObject>(&button->sceneObject())); }};
  Tap({500, 500});
  EXPECT_EQ(clicks, 1);
  EXPECT_FALSE(button);
}

TEST_F(PointerTest, AListIsScrolledNotItsRowPressed) {
  Ref<SceneObject> view = Area(canvas, {540, 500}, {800, 600});
  Ref<SceneObject> content = Area(view, {400, 300}, {800, 3000});
  auto& place = static_cast<RectTransform&>(content->transform());
  place.SetPivot({0.5f, 1});
  place.SetAnchors({0.5f, 1}, {0.5f, 1});
  // Set after pivot and anchors, so that 0 puts the top of the content on the top of the view, and
  // y from here on is the distance scrolled.
  place.SetAnchoredPosition({0, 0});
  // With the content's top at 800 and its foot at -2200, 2700 above the foot is 500, where the
  // taps go; its x is 140 + 400 = 540.
  MakeButton(content, {400, 2700});
  Ref<Tapped> tapped = Area(content, {100, 2700}, {100, 100})->Add<Tapped>();
  Ref<ScrollView> scroll = view->Add<ScrollView>();
  scroll->content = &place;
  Frames(1);
  EXPECT_FLOAT_EQ(scroll->NormalizedPosition().y, 1);
  Tap({540, 500});
  EXPECT_EQ(clicks, 1);

  Input::Press({540, 500});
  Frames(2);
  for (int i = 1; i <= 10; ++i) {
    Input::Move({540, 500 + 20.f * float(i)});
    Frames(1);
  }
  Frames(1);
  // The finger has moved 10 * 20 = 200; the tolerance leaves room for about one step of it.
  EXPECT_NEAR(place.AnchoredPosition().y, 200, 21);
  Input::Release();
  Frames(250);  // it glides on, and stops
  EXPECT_EQ(clicks, 1);
  EXPECT_GT(place.AnchoredPosition().y, 220);
  float rest = place.AnchoredPosition().y;
  Frames(10);
  EXPECT_EQ(place.AnchoredPosition().y, rest);

  scroll->SetNormalizedPosition({0, 1});
  Frames(1);
  Tap({240, 500});
  EXPECT_EQ(tapped->taps, 1);
  Input::Press({240, 500});
  Frames(2);
  Input::Move({240, 540});  // the finger is still on it
  Frames(2);
  EXPECT_GT(place.AnchoredPosition().y, 10);
  Input::Release();
  Frames(250);
  EXPECT_EQ(tapped->taps, 1);

  Input::Press({540, 300});
  Frames(2);
  Input::Move({540, -4000});
  Frames(2);
  EXPECT_LT(place.AnchoredPosition().y, -1);  // beyond the end, on a spring
  Input::Release();
  Frames(100);
  EXPECT_NEAR(place.AnchoredPosition().y, 0, 0.1f);

  scroll->SetVelocity({0, 600});
  Frames(1);
  // The list moves by about 12 units a frame, so the button is still under the finger; this tap
  // just stops the list, and the next one clicks.
  Tap({540, 500});
  EXPECT_EQ(clicks, 1) << "the finger has stopped the list";
  rest = place.AnchoredPosition().y;
  Frames(10);
  EXPECT_EQ(place.AnchoredPosition().y, rest);
  Tap({540, 500});
  EXPECT_EQ(clicks, 2);
}

}  // namespace engine
