/*
 * Runs the tutorial as one coroutine in two steps, first the entry on the start screen, then the
 * first free prize on the season's screen. Each step holds local helpers that cover the screen,
 * lift one element above the cover, point at it or lock the list, and their destructors put things
 * back however the step ends. The waits before the closing popup take the token of running_,
 * through which Stop cancels them.
 */
#include "Sources/game/BattlePass/UI/BattlePassTutorial.h"

#include "Sources/game/BattlePass/UI/BattlePassPopups.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeItem.h"
#include "Sources/game/BattlePass/UI/BattlePassPrizeList.h"
#include "Sources/game/BattlePass/UI/BattlePassProgressButton.h"
#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/BattlePassParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeasonStages.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/assets/Assets.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BattlePassTutorial) {}

namespace {

// Each of these lasts as long as it is held.

/// Nothing of the screen can be touched.
class BattlePassTutorialBackground {
 public:
  explicit BattlePassTutorialBackground(Component& screen)
      : object_(SceneObject::MakeRect("TutorialBackground", &screen.transform())) {
    auto& rect = static_cast<RectTransform&>(object_->transform());
    constexpr float beyond = 200;  // over notches, and whatever else a screen may have around it
    rect.SetAnchors({0, 0}, {1, 1});
    // Stretched over the parent and 200 further on each side: a parent of 1000 by 500 gets a cover
    // of 1400 by 900.
    rect.SetOffsets({-beyond, -beyond}, {beyond, beyond});
    object_->Add<Image>()->color = ParametersOf<BattlePassParameters>()->tutorialBGColor;
  }
  ~BattlePassTutorialBackground() {
    // The screen may have been destroyed first and taken its child along.
    if (object_) Destroy(object_);
  }

 private:
  const Ref<SceneObject> object_;
};

/// Lies above the background.
class BattlePassTutorialUIElement {
 public:
  // The object gets a canvas with a sorting order of its own, so it needn't move within the
  // hierarchy to rise above the cover.
  explicit BattlePassTutorialUIElement(SceneObject& object) : canvas_(object.Add<Canvas>()) {
    canvas_->overrideSorting = true;
    canvas_->sortingOrder = 5;
  }
  ~BattlePassTutorialUIElement() {
    // Only the added canvas goes. The object belongs to the screen and falls back into its usual
    // order.
    if (canvas_) Destroy(canvas_);
  }

 private:
  const Ref<Canvas> canvas_;
};

/// Points at it from the left.
class TutorialUIArrow {
 public:
  explicit TutorialUIArrow(SceneObject& target) {
    if (const auto source = Assets::Get<SceneObject>("UI/Prefabs/TutorialArrow"))
      arrow_ = Instantiate(source, &target.transform());
  }
  ~TutorialUIArrow() {
    if (arrow_) Destroy(arrow_);
  }

 private:
  Ref<SceneObject> arrow_;
};

/// The screen stays, and its list where it is.
class ScreenLock {
 public:
  explicit ScreenLock(const Ref<BattlePassScreenUI>& screen) : screen_(screen) { Set(true); }
  ~ScreenLock() {
    if (screen_) Set(false);
  }

 private:
  // Without the back button the player can't leave that way, and without scrolling the lifted
  // prize can't slide out of view.
  void Set(bool locked) {
    screen_->IsBackButtonEnabled = !locked;
    screen_->list->scrollRectAdvanced->vertical = !locked;
  }
  const Ref<BattlePassScreenUI> screen_;
};

}  // namespace

static Task<> ShowEntry(CancelToken token) {
  const auto screen = As<StartScreenUI>(The::UIController()->CurrentActiveScreenUI());
  SceneObject& entry = screen->battlePassEventWidget->sceneObject();
  const BattlePassTutorialBackground background(*screen);
  const BattlePassTutorialUIElement lifted(entry);
  const TutorialUIArrow arrow(entry);
  co_await Until([screen] { return !screen || screen->IsHidingOrHidden(); }, token);
}

static bool HasFirstPrize() { return BattlePassSeasonStageClaim::IsFreePrizeClaimedAtStage(0); }

/// False when the player is back where he was.
static Task<bool> ShowFirstPrize(CancelToken token) {
  // A round ends when the prize is taken or the screen is left. Leaving releases that round's
  // helpers, and the next round looks up the screen anew.
  while (!HasFirstPrize()) {
    // ShowEntry returns while the start screen is still hiding, so being on it isn't enough: only
    // a start screen that is fully shown counts as back.
    const auto isBack = [] {
      return The::UIController()->IsOnScreen<StartScreenUI>() &&
             The::UIController()->CurrentActiveScreenUI()->IsShown();
    };
    co_await Until([=] { return isBack() || The::UIController()->IsOnScreen<BattlePassScreenUI>(); }, token);
    const auto screen = As<BattlePassScreenUI>(The::UIController()->CurrentActiveScreenUI());
    if (!screen) co_return false;
    const auto hasLeft = [screen] { return !screen || screen->IsHidingOrHidden(); };
    const BattlePassTutorialBackground background(*screen);
    const ScreenLock lock(screen);
    co_await Until([=] { return hasLeft() || screen->list->IsInited(); }, token);
    // The screen may be gone by now, so its list must not be touched before this test.
    if (hasLeft()) continue;
    ScrollRectAdvanced& stages = *screen->list->scrollRectAdvanced;
    stages.UpdateObject(0);
    // The front container is taken for stage 0, the one whose claim HasFirstPrize asks for.
    const auto first = As<BattlePassCombinedPrizeItem>(
        stages.SpawnedItemContentContainersReadOnly().front()->CurrentItemContent());
    const BattlePassTutorialUIElement lifted(first->freePrizeItem->sceneObject());
    co_await Until([=] { return hasLeft() || HasFirstPrize(); }, token);
  }
  co_return true;
}

Task<bool> BattlePassTutorial::RunTutorial() {
  const CancelToken token = running_.Token();
  {
    // The mute lasts for this block only, as the prize popup below has to come through.
    const PopupsMute mute;
    co_await ShowEntry(token);
    if (!co_await ShowFirstPrize(token)) co_return false;
  }
  // Recorded as soon as the prize is taken: stopping during the delay or the popup doesn't bring
  // the tutorial back.
  The::PlayerProfile()->BattlePassData().SetTutorialWasPresented();
  constexpr float flight = 1.5f;  // seconds, until he has seen his prize arrive
  // Unscaled time runs on even when the game's time is slowed or paused.
  co_await Delay(flight, TimeFlow::Unscaled, token);
  auto parameters = New<UIWindowParameters>();
  The::UIController()->ShowPopup<BattlePassGetPrizePopup>(EPopupShowingContexts::All, parameters);
  co_await parameters->Gone;
  co_return true;
}

}  // namespace Ortavia::Velodash
