// Icons fly to counters, and whatever waits for them goes on.
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Canvas.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia::UI;

namespace {

// The icons start in a popup and fly to a counter in the lobby, a window with another scale, so
// positions of the two can only be compared in world space.
class FlyingIconsTest : public Running {
 protected:
  /// As fine as that, so that a unit isn't the same on both windows.
  static Ref<SceneObject> Window(const char* name, float unitsWide) {
    Ref<SceneObject> window = SceneObject::MakeRect(name);
    window->Add<Canvas>();
    window->Add<CanvasScaler>()->referenceResolution = {unitsWide, 1920};
    return window;
  }
  static Ref<RectTransform> Part(const char* address, const Ref<SceneObject>& window, Vec2 place) {
    Ref<SceneObject> part = Instantiate(Assets::Get<SceneObject>(address), &window->transform());
    auto& rect = static_cast<RectTransform&>(part->transform());
    rect.SetAnchoredPosition(place);
    return &rect;
  }
  FlyingIconsTest() {
    Frames(1);
    animator = Instantiate(Assets::Get<CurrencyAnimator>("UI/Parts/Flight"), &popup->transform());
    animator->CurrencyStart = Part("UI/Parts/Won", popup, {0, -300});
    // The target is the icon inside the counter, so the tests measure that and not the counter
    // itself.
    animator->CurrencyFinish = static_cast<RectTransform*>(counter->Find("Icon"));
    Seconds(1);  // all have come to their places
  }
  // Counts hidden icons too, as those that have landed are switched off and kept. The prefix
  // leaves out the pictures that belong to the window's own parts.
  std::vector<Ref<Image>> IconsBelow(const Ref<SceneObject>& object) {
    std::vector<Ref<Image>> icons = object->GetAllInChildren<Image>(true);
    std::erase_if(icons, [](const Ref<Image>& image) { return !image->Name().starts_with("Image_"); });
    return icons;
  }
  Action<> Count() {
    return {listener, [this] { ++delivered; }};
  }

  // The order matters: members are initialised from top to bottom, and the counter needs the lobby
  // to exist.
  Ref<SceneObject> lobby = Window("Lobby", 1080), popup = Window("Popup", 2160);
  Ref<RectTransform> counter = Part("UI/Parts/Counter", lobby, {250, 700});
  Ref<CurrencyAnimator> animator;
  Ref<Object> listener = New<Object>();
  int delivered = 0;
};

}  // namespace

TEST_F(FlyingIconsTest, TheyLandOnACounterOfTheWindowBelow) {
  animator->PlayCurrency(5, Count());
  Seconds(1.2);
  EXPECT_EQ(delivered, 5);
  auto icons = IconsBelow(popup);
  ASSERT_EQ(icons.size(), 5);
  const Vec2 place = icons[0]->rect().WorldRect().Center();
  const Vec2 target = animator->CurrencyFinish->WorldRect().Center();
  EXPECT_LT(glm::distance(place, target), 1) << place.x << " " << place.y;
  EXPECT_FALSE(icons[0]->sceneObject().ActiveInTree());

  // Counted right after the call: five new icons beside the five that have landed would make ten.
  animator->PlayCurrency(5);
  EXPECT_EQ(IconsBelow(popup).size(), 5) << "they are used again";
}

TEST_F(FlyingIconsTest, EachHitMovesTheCounter) {
  float largest = 1;
  animator->PlayCurrency(1);
  // Looks at every frame, since the counter swells only for a moment and has to be back at exactly
  // 1 by the end.
  for (int i = 0; i < 70; ++i, Frames(1)) {
    largest = std::max(largest, animator->CurrencyFinish->LocalScale().x);
  }
  EXPECT_GT(largest, 1.1f);
  EXPECT_EQ(animator->CurrencyFinish->LocalScale().x, 1);
}

TEST_F(FlyingIconsTest, ThoseUnderWayLandThoughTheirPopupHasClosed) {
  // The icons now hang below the lobby and outlive the popup, while the animator itself goes with
  // it. They still have to report their arrival, and then to vanish, as no animator is left to use
  // them again.
  animator->targetObject = static_cast<RectTransform*>(&lobby->transform());
  animator->PlayCurrency(3, Count());
  Seconds(0.2);
  animator = nullptr;
  Destroy(popup);
  Seconds(1);
  EXPECT_EQ(delivered, 3);
  EXPECT_TRUE(IconsBelow(lobby).empty()) << "they would stay for ever";
}

TEST_F(FlyingIconsTest, WhatWaitsForThemGoesOn) {
  struct Case {
    const char* what;
    int count;
    float atLeast;
    std::function<void()> change;
    double from, to;  // seconds
  };
  // The cases share one fixture, and their changes last: the counter is hidden in the fourth and
  // destroyed in the fifth, so the last one flies without it. With all icons gone no arrival can
  // end the wait, and it ends by itself after about 1.5 seconds.
  for (const Case& c : {
           Case{"all arrive", 5, 0, [] {}, 0.4, 1.1},
           {"they are there early", 5, 1.5f, [] {}, 1.45, 1.55},
           {"there is none", 0, 0.6f, [] {}, 0.55, 0.65},
           {"the counter is hidden", 5, 0, [&] { counter->sceneObject().SetActive(false); }, 0.4, 1.1},
           {"the counter goes", 5, 0, [&] { Destroy(&counter->sceneObject()); }, 0, 1.1},
           {"the icons go", 5, 0,
            [&] {
              for (const auto& icon : IconsBelow(popup)) Destroy(&icon->sceneObject());
            },
            1.45, 1.55},
       }) {
    Task<> wait = animator->PlayCurrencyAndWait(c.count, c.atLeast, {});
    const double start = Time::Game();
    // Comes before the next frame, while all icons are still under way.
    c.change();
    WaitUntil([&] { return wait.Done(); }, c.what, 5);
    EXPECT_GE(Time::Game() - start, c.from) << c.what;
    EXPECT_LE(Time::Game() - start, c.to) << c.what;
    // Lets stragglers land, so that the next case starts with none in the air.
    Seconds(1);
  }
}

TEST_F(FlyingIconsTest, EffectsKeepTheirDistance) {
  // The model for the effects hangs below the popup and not below the animator, so it isn't
  // counted itself.
  animator->vfxOnFinish = SceneObject::MakeRect("Flash", &popup->transform());
  animator->vfxCooldown = 5;
  animator->vfxDestroyTime = 2;
  auto effects = [&] {
    return std::ranges::count_if(animator->transform().Children(),
                                 [](const auto& child) { return child->Name().starts_with("VFX_"); });
  };
  // Ten arrivals fall within one cooldown of 5 seconds, so there is one effect. It is gone 2
  // seconds after it appeared, and no other follows by then.
  animator->PlayCurrency(10);
  Seconds(1.5);
  EXPECT_EQ(effects(), 1);
  Seconds(2);
  EXPECT_EQ(effects(), 0);
}

TEST_F(FlyingIconsTest, InStagesOnlyTheLastArrivalIsTold) {
  auto staged = popup->Add<CurrencyAnimatorLevelCompletedReward>();
  staged->CurrencyStart = animator->CurrencyStart;
  staged->CurrencyFinish = animator->CurrencyFinish;
  // A flight of nothing reports nothing; otherwise the count at the end would be 2.
  staged->PlayCurrency(0, Count());
  staged->PlayCurrency(10, Count());
  Seconds(2.3);
  EXPECT_EQ(delivered, 0);
  Seconds(0.2);
  EXPECT_EQ(delivered, 1);
}

TEST_F(FlyingIconsTest, ACounterSwellsAndIsItselfAgain) {
  const Vec2 size = animator->CurrencyFinish->SizeDelta();
  animator->CurrencyFinishAnimation();
  Seconds(0.08);
  EXPECT_GT(animator->CurrencyFinish->SizeDelta().x, size.x * 1.5f);
  // Called again while the counter is still swollen: taking the size of that moment for the normal
  // one would leave it too large for good.
  animator->CurrencyFinishAnimation();
  Seconds(0.3);
  EXPECT_EQ(animator->CurrencyFinish->SizeDelta(), size);
}
