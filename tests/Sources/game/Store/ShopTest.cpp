/*
 * Builds a small shop from the game's own parts and plays it the way a finger would. An animation
 * fades the card in and opens it for touches at its end; a click on a row then buys a car, raises
 * the counter and fills the list anew. The test reads the counter to learn whether a press
 * arrived, and the heights and positions to learn whether the layout kept up. The window needs its
 * Raycaster before the Shop is added, as the Shop switches it off when it is created.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Rectangle.h"
#include "engine/core/Format.h"
#include "engine/host/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Screenshot.h"
#include "engine/render/Texture.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "tests/driver/Driver.h"

#include <gtest/gtest.h>

namespace engine {

static Ref<SceneObject> Make(const char* name, const SceneObject& parent, const char* rectangle) {
  auto object = SceneObject::MakeRect(name, &parent.transform());
  ReadRectangle(json::Parse(rectangle), static_cast<RectTransform&>(object->transform()));
  return object;
}

/// A shop whose card fades in. Whoever buys a car gets a list without it.
class Shop : public Component {
 public:
  Ref<ScrollView> list;
  int cars = 200, bought = 0;

  // Called by name from the event at the end of the clip, so the name must match there and in the
  // reflection below.
  void ShowedCallback() { Get<Raycaster>()->SetEnabled(true); }

  void Fill() {
    // The old rows go later, not here: Buy runs inside the click of one of them. Until then they
    // stand beside the new ones, and the layout must leave them out.
    for (const Ref<SceneObject>& row : list->content->Children()) Destroy(row);
    for (int i = 0; i < cars; ++i) {
      auto row = Instantiate(Assets::Get<SceneObject>("UI/Parts/Row"), &*list->content);
      row->SetName("Car " + std::to_string(i + 1));
      row->transform().Find("Words")->sceneObject().Get<Text>()->text = row->Name();
      row->Add<Button>()->Clicked.Subscribe<&Shop::Buy>(this);
    }
  }

 protected:
  void OnCreate() override {
    SceneObject& card = transform().Find("Card")->sceneObject();
    // The clip below changes the alpha of this group, so it has to be there before the clip plays.
    card.Add<CanvasGroup>();
    Get<Raycaster>()->SetEnabled(false);
    auto showing = New<Clip>();
    showing->tracks = {{"Card.CanvasGroup.alpha", {{0, Vec4(0)}, {0.3f, Vec4(1)}}}};
    showing->events = {{0.3f, "ShowedCallback"}};
    auto controller = New<AnimatorController>();
    controller->states["Showing"] = {showing};
    auto animator = sceneObject().Add<Animator>();
    animator->controller = controller;
    animator->Play("Showing");

    auto view =
        Make("List", card, R"({"anchor": "wide bottom", "size": [0, 620], "margin": [32, 40, 32, 0]})");
    view->Add<Image>()->color = {1, 1, 1, 0};
    view->Add<Mask>();
    // The pivot lies on the upper edge, so the content grows downwards when the fitter sets its
    // height.
    auto content = Make("Content", *view, R"({"anchor": "wide top", "size": [0, 0], "pivot": [0.5, 1]})");
    auto rows = content->Add<ListLayout>();
    rows->spacing = 12, rows->expandWidth = true;
    content->Add<ContentFitter>();
    list = view->Add<ScrollView>();
    list->content = static_cast<RectTransform*>(&content->transform());
    // Comes last because it puts its rows into the content of the list.
    Fill();
  }

 private:
  void Buy() {
    // Rows are numbered anew up to the number left, so it is the highest number that disappears,
    // whichever row was clicked.
    ++bought, --cars;
    transform().FindBelow("Coins/Amount")->sceneObject().Get<Text>()->text = std::to_string(bought);
    Fill();
  }

  REFLECTED(Shop);
};
REFLECT(Shop) {
  BASE(Component);
  METHOD(ShowedCallback);
}

class ShopTest : public testing::Test, protected Driver {
 protected:
  ShopTest() : Driver({.picture = true, .mustTakeFrom = LogLevel::Information}) {
    auto canvas = SceneObject::MakeRect("Canvas");
    canvas->Add<Canvas>();
    auto window = Instantiate(Assets::Get<SceneObject>("UI/Samples/Parts"), &canvas->transform());
    window->SetName("Shop");
    window->transform().Find("Card/Rows")->sceneObject().SetActive(false);
    window->transform().FindBelow("Title/Words")->sceneObject().Get<Text>()->text = "Cars";
    window->transform().FindBelow("Title/Roundel/Icon")->sceneObject().Get<Image>()->sprite =
        Assets::Get<Sprite>("UI/Art/icon-car");
    ShowCar(*window->transform().Find("Card"));
    window->Add<Raycaster>();
    shop = window->Add<Shop>();
  }
  ~ShopTest() override { shop = nullptr; }

  // Shows a model within the flat card: a camera of its own draws the car into a texture, and an
  // image on the card displays it.
  static void ShowCar(const Transform& card) {
    auto preview =
        Make("Preview", card.sceneObject(), R"({"anchor": "top", "position": [0, -40], "size": [900, 470]})");
    auto car = Instantiate(Assets::Get<SceneObject>("Models/Cars/Fastback1"));
    // The car has a layer to itself, and the camera below draws only that one, so nothing else
    // gets into the picture.
    car->SetLayerOfAll(LayerByName("GarageRender"));
    car->transform().SetLocalEuler({0, 215, 0});
    auto camera = SceneObject::Make("Garage")->Add<Camera>();
    camera->SetCullingMask(LayerMask({"GarageRender"}));
    // Clear all round the car, so the card shows through.
    camera->SetBackgroundColor({0, 0, 0, 0});
    camera->SetFieldOfView(18);
    camera->SetEnvironment(New<Environment>());
    camera->transform().SetPosition({0, 2.2f, -9});
    camera->transform().LookAt({0, 0.6f, 0});
    // As large as the preview's rectangle, so the car is not stretched.
    auto texture = New<RenderTexture>(900, 470);
    camera->SetTargetTexture(texture);
    preview->Add<RawImage>()->texture = texture;
  }

  Ref<Shop> shop;
};

TEST_F(ShopTest, IsPlayedThroughItsTouches) {
  auto height = [&] { return shop->list->content->Size().y; };
  Frames(1);
  EXPECT_EQ(Obstacle(&Find("Car 2")), "no touch gets there") << "the card still fades in";
  // The row can't be touched yet, so Press has to wait until the fade is over.
  Press("Car 2");
  EXPECT_EQ(Words("Coins"), "1");
  // 199 rows of 120 with gaps of 12 take 132 each, less the gap after the last: 26256.
  EXPECT_EQ(height(), 199 * 132 - 12) << "the old rows don't count in the frame of the click";

  // This row begins 149 * 132 = 19668 below the top of a list 620 high, so Press must scroll to it
  // first.
  Press("Shop/Card/List/Content/Car 150");
  EXPECT_EQ(Words("Coins"), "2");
  auto& far = static_cast<RectTransform&>(Find("Car 100").transform());
  shop->list->Center(far);
  EXPECT_NEAR(far.WorldRect().Center().y, shop->list->rect().WorldRect().Center().y, 0.1f);
  ScrollTo(&Find("Car 1"));
  Picture("window");
  const Ref<Texture> picture = TakePicture();
  // Heights are given for a screen of 1920 and scaled to the picture.
  auto at = [&](int y) { return picture->PixelAt(picture->Width() / 2, picture->Height() * y / 1920); };
  EXPECT_NE(at(700), at(430)) << "a car is seen on the card";

  const Ref<SceneObject> row = &Find("Car 1");
  const Vec2 middle = static_cast<RectTransform&>(row->transform()).WorldRect().Center();
  shop->Get<Raycaster>()->SetEnabled(false);
  // Tap only touches the point and reports nothing, whereas Press gives up with an error once its
  // half second is over.
  Tap(middle);
  EXPECT_THROW(Press(row, 0.5), Error);
  EXPECT_EQ(Words("Coins"), "2");
  shop->Get<Raycaster>()->SetEnabled(true);
  // The same point works again, so only the Raycaster had kept the touch away.
  Tap(middle);
  EXPECT_EQ(Words("Coins"), "3");
}

}  // namespace engine
