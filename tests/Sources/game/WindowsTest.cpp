/*
 * Runs the game's UIController through the life of its windows: screens with their way back,
 * popups that queue for a context, tutorials, the level transition window and the offers made to
 * someone who can't pay. A fixture adds small test windows to the game's content, sets up the
 * services they reach through `The` and creates the controller. A test then asks for windows, lets
 * frames or seconds pass, presses or taps, and checks what is shown, whether the screen below
 * answers and what was logged. Popups asked for through the controller come one at a time, so many
 * tests queue a second one to prove that trouble with the first doesn't hold up the rest.
 */
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/GoogleInGameAds/GoogleInGameAdsController.h"
#include "Sources/game/Input/BaseWindowBackButtonInputModule.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/OldRecords.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Screens/GarageScreen/VariantA/GarageScreenUI_A.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Store/UI/PurchaseFailedEventHandler.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "Sources/game/UI/Windows/Base/StandaloneUIController.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/Currency.h"
#include "Sources/game/Values/CurrencySources.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/core/Format.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/ProfileTest.h"

using namespace Ortavia;

namespace {

// Makes a window type that adds nothing to its base. Each one also needs a REFLECT outside the
// unnamed namespace that names the same base.
#define WINDOW(Name, Base) \
  struct Name : Base {     \
    REFLECTED(Name);       \
  }
// Has no entry in the content that the fixture adds, so asking for it is the case of a window that
// can't be found.
WINDOW(LostScreenUI, UIScreen);
WINDOW(OfferPopup, UITweenedPopupWindowBase);
WINDOW(GiftPopup, UITweenedPopupWindowBase);
// Built on the plain popup base and not on the tweened one: it opens and closes by the clips of an
// Animator, which a test puts together itself.
WINDOW(AnimatedPopup, UIPopupWindowBase);
WINDOW(SwipeToMoveTutorialUI, TutorialWindowBase);
#undef WINDOW
/// There at once when it has been seen before.
struct NewsScreenUI : UIScreen {
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(NewsScreenUI);
};

/// Lets touches through.
struct HintPopup : UITweenedPopupWindowBase {
  bool DisableBackgroundInputWhenShown() const override { return false; }
  REFLECTED(HintPopup);
};

// Counts the clicks that get through to it, to show whether a popup above it lets touches down.
struct PriceTag : Image, IPointerClick {
  int sold = 0;
  void OnPointerClick(const PointerEvent&) override { ++sold; }
  REFLECTED(PriceTag);
};

/// Begins in front of the game's own windows.
class WindowsTest : private TemporaryFolder, public ProfileTest {
 protected:
  // TemporaryFolder stands before ProfileTest in the list of bases, so its `path` is ready when
  // the content is written there for ProfileTest. It is also destroyed after ProfileTest. Keep
  // that order.
  WindowsTest()
      : ProfileTest(GameContentWith(
            path, {{"UI/Screen/NewsScreenUI.json", R"({"use": "UI/Parts/Screen", "NewsScreenUI": {}})"},
                   {"UI/Screen/OfferPopup.json",
                    R"({"use": "UI/Parts/Popup", "OfferPopup": {}, "HideWindowOnClick": {}})"},
                   {"UI/Screen/GiftPopup.json", R"({"use": "UI/Parts/Popup", "GiftPopup": {}})"},
                   {"UI/Screen/HintPopup.json", R"({"use": "UI/Parts/Popup", "HintPopup": {}})"},
                   {"UI/Screen/AnimatedPopup.json", R"({"use": "UI/Parts/Popup", "AnimatedPopup": {}})"},
                   {"UI/Tutorials/SwipeToMoveTutorialUI.json",
                    R"({"use": "UI/Parts/Screen", "SwipeToMoveTutorialUI": {}})"},
                   {"UI/Screen/LevelTransitionWindowUI.json",
                    R"({"use": "UI/Parts/Screen", "LevelTransitionWindowUI": {}})"}})) {
    // Whichever garage the game has.
    ParametersOf<RewardsAndProgressionGameParameters>()->data.GarageTypeSelector().SetDebugType(
        EGarageType::Standart);
    // The services come before the UIController, so whatever the windows ask of `The` is there
    // when the first one opens.
    UpdateLayersManager::Create(UpdatesSystem::Instance());
    auto ads = RiruzuraVozav::Base::MakeAreaLogger("[Ads]", "");
    ads->SetIsEnabled(false);  // the pit stop's board may look for one at any time
    The::SetAdsLogger(ads);
    The::SetGoogleInGameAdsController(New<GoogleInGameAdsController>(ads));
    Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
    canvas->Add<Canvas>();
    ui = canvas->Add<UIController>();
    // Drops what the setup has logged, so that a test which searches the log finds its own
    // messages.
    TakeLog();
  }
  // Changes the screen and returns only when it has fully opened. A test that needs a moment
  // during the opening has to call ChangeScreenUITo itself.
  template <class T>
  void Go() {
    ui->ChangeScreenUITo<T>();
    WaitFor<T>();
  }
  // Being on the screen isn't enough: a window counts as that while it is still opening, so
  // IsShown is asked as well. IsOnScreen comes first and keeps the second call from running while
  // there may be no current screen.
  template <class T>
  void WaitFor() {
    WaitUntil([&] { return ui->IsOnScreen<T>() && ui->CurrentActiveScreenUI()->IsShown(); },
              TypeOf<T>().name);
  }
  Ref<UIController> ui;
};

}  // namespace
REFLECT(LostScreenUI) { BASE(UIScreen); }
REFLECT(NewsScreenUI) { BASE(UIScreen); }
REFLECT(OfferPopup) { BASE(UITweenedPopupWindowBase); }
REFLECT(GiftPopup) { BASE(UITweenedPopupWindowBase); }
REFLECT(HintPopup) { BASE(UITweenedPopupWindowBase); }
REFLECT(PriceTag) { BASE(Image); }
REFLECT(AnimatedPopup) { BASE(UIPopupWindowBase); }
REFLECT(SwipeToMoveTutorialUI) { BASE(TutorialWindowBase); }

// Goes from the start to the garage and on to the pit stop, then back the same way, once by the
// back key and once by the garage's own button. On the start screen there is nothing further back,
// so the key leaves it open.
TEST_F(WindowsTest, BackLeadsThroughTheScreensThatWereOpen) {
  The::PlayedLevels()->SetCompletedLevelsCount(1);
  ui->ShowStartScreenUI();
  Press("Garage");
  WaitFor<GarageScreenUI_A>();
  EXPECT_EQ(audio::State("Garage"), "Open") << "for the music";
  EXPECT_TRUE(Get<RawImage>("CarPicture")->texture) << "the player's car is seen";
  Press("Pitstop");
  WaitFor<UpgradeScreenUI>();
  PressBack();
  WaitUntil([&] { return ui->IsOnScreen<GarageScreenUI_A>(); }, "the garage is back");
  // The garage is on the screen but hasn't finished opening, so this press must be dropped. If it
  // counted, one hasty double press would lead back two screens.
  PressBack();  // it is still showing
  EXPECT_TRUE(ui->IsOnScreen<GarageScreenUI_A>());
  Seconds(1);
  Press("Back");
  WaitUntil([&] { return ui->IsOnScreen<StartScreenUI>(); }, "the start is back");
  Seconds(1);
  EXPECT_EQ(audio::State("Garage"), "Closed");
  EXPECT_FALSE(Scene::FindObject("Stage")) << "no car is drawn for nobody";
  PressBack();
  Seconds(1);
  EXPECT_TRUE(ui->IsOnScreen<StartScreenUI>());
  TakeLog();
}

// The upgrade screen is opened directly, with no start screen before it in this test. The module,
// made for StartScreenUI, decides where Back leads.
TEST_F(WindowsTest, AModeMayHaveAWayBackOfItsOwn) {
  Go<UpgradeScreenUI>();
  Ref<InputController> input = New<InputController>(frames());
  input->SetInputModule<BaseWindowBackButtonInputModule<StartScreenUI>>();
  input->SetIsActive(true);
  // An update without a press comes first, to show that the module acts on the key and not on
  // being switched on.
  frames()->update(0.02f);
  EXPECT_TRUE(ui->IsOnScreen<UpgradeScreenUI>());
  PressBack();
  frames()->update(0.02f);
  WaitFor<StartScreenUI>();
  TakeLog();
}

TEST_F(WindowsTest, APopupWaitsForItsScreen) {
  Go<StartScreenUI>();
  // Asked for on the start screen but meant for the garage: it has to stay in the queue for as
  // long as the screen doesn't fit, and must not be lost.
  ui->ShowPopup<OfferPopup>(EPopupShowingContexts::Garage);
  Seconds(1);
  EXPECT_FALSE(ui->Popups().ActivePopup());
  Go<GarageScreenUI_A>();
  WaitUntil([&] { return ui->Popups().ActivePopup() && ui->Popups().ActivePopup()->IsShown(); }, "the offer");
  EXPECT_FALSE(ui->CurrentActiveScreenUI()->IsInputEnabled());
  ui->ShowPopupInCurrentContext<GiftPopup>();
  Seconds(1);
  EXPECT_TRUE(As<OfferPopup>(ui->Popups().ActivePopup())) << "one after another";
  // Closing the offer is what lets the gift come. The screen's input is back only after the second
  // popup has gone too.
  PressBack();
  WaitUntil([&] { return bool(As<GiftPopup>(ui->Popups().ActivePopup())); }, "the gift");
  Seconds(1);
  PressBack();
  Seconds(1);
  EXPECT_FALSE(ui->Popups().IsAnyPopupShownOrBeingLoaded());
  EXPECT_TRUE(ui->CurrentActiveScreenUI()->IsInputEnabled());
  TakeLog();
}

TEST_F(WindowsTest, APopupThatIsBeingLoadedCanStillBeRefused) {
  // Keeps the callback instead of answering it, so a popup stays in loading for as long as the
  // test likes.
  struct SlowWindows : IUIWindowsProvider {
    WindowReady ready;
    void GetWindowAsync(const TypeInfo&, const WindowReady& callback) override { ready = callback; }
    EScreenTransitionState ScreenTransitionState() const override { return EScreenTransitionState::None; }
  } slow;
  // In the first round the context stays the same; in the second the popups are asked for in the
  // garage and the context moves on to the start screen before the refusal. Both must end alike.
  for (auto asked : {EPopupShowingContexts::StartScreen, EPopupShowingContexts::Garage}) {
    SCOPED_TRACE(NameOf(asked));
    const auto popups = New<UIPopupWindowsController>(slow);
    popups->OnPopupShowingContextHasChanged(asked);
    const auto gift = New<UIWindowParameters>(), offer = New<UIWindowParameters>();
    popups->ShowPopup(TypeOf<GiftPopup>(), gift, EPopupEnqueueBehaviourType::EnqueueNew);
    popups->ShowPopup(TypeOf<OfferPopup>(), offer, EPopupEnqueueBehaviourType::EnqueueNew);
    popups->OnPopupShowingContextHasChanged(EPopupShowingContexts::StartScreen);
    WaitUntil([&] { return popups->IsAnyPopupShownOrBeingLoaded(); }, "the gift is being loaded");
    // The gift is being loaded and the offer is still in the queue; the refusal has to reach both.
    // Whoever waits on `Gone` gets false for each.
    popups->RefuseWaiting(EPopupShowingContexts::StartScreen);
    EXPECT_FALSE(popups->IsAnyPopupShownOrBeingLoaded());
    for (const auto& parameters : {gift, offer}) {
      ASSERT_TRUE(parameters->Gone.Done());
      EXPECT_FALSE(*parameters->Gone.Started()->value);
    }
    // Now the window arrives after all: the real controller loads it and hands it to the callback
    // that was kept. The popup was refused, so it must not become active.
    ui->GetWindowAsync(TypeOf<GiftPopup>(), slow.ready);
    Seconds(1);
    EXPECT_FALSE(popups->ActivePopup());
    popups->Dispose();
  }
  TakeLog();
}

// The missing screen has to give way to the one that was open before, and a missing popup to the
// next in the queue. The change to the garage at the end shows that no transition was left
// unfinished.
TEST_F(WindowsTest, AWindowThatIsMissingBlocksNothing) {
  Go<StartScreenUI>();
  ui->ChangeScreenUITo<LostScreenUI>();
  WaitUntil([&] { return ui->IsOnScreen<StartScreenUI>() && ui->CurrentActiveScreenUI()->IsShown(); },
            "the old one");
  ui->ShowPopupInCurrentContext<LostScreenUI>();
  ui->ShowPopupInCurrentContext<GiftPopup>();
  WaitUntil([&] { return bool(As<GiftPopup>(ui->Popups().ActivePopup())); }, "the gift");
  EXPECT_NE(TakeLog().find("no window LostScreenUI"), std::string::npos);
  Go<GarageScreenUI_A>();
  TakeLog();
}

TEST_F(WindowsTest, APopupThatCantOpenBlocksNothing) {
  // Throws at the moment when the popup is asked whether it may show, which stands for any error
  // in a feature's own condition.
  struct Faulty : UIWindowParameters {
    bool CanShowWindow() const override { throw Error("the offer is gone"); }
  };
  Go<StartScreenUI>();
  ui->ShowPopupInCurrentContext<OfferPopup>(New<Faulty>());
  ui->ShowPopupInCurrentContext<GiftPopup>();
  WaitUntil([&] { return bool(As<GiftPopup>(ui->Popups().ActivePopup())); }, "the gift");
  Seconds(1);
  EXPECT_FALSE(ui->GetLoadedScreen<OfferPopup>()) << "nothing of it stays on the screen";
  // The gift is closed to see that the failed offer left no lock of its own on the start screen's
  // input.
  ui->Popups().ActivePopup()->Hide();
  WaitUntil([&] { return ui->CurrentActiveScreenUI()->IsInputEnabled(); }, "the start screen answers");
  EXPECT_NE(TakeLog().find("the offer is gone"), std::string::npos);
}

TEST_F(WindowsTest, APressMeansNoPopupThatThePlayerCantHaveSeenYet) {
  Go<StartScreenUI>();
  // The second round shows that the delay starts anew each time the popup opens, not only the
  // first time.
  for (int time = 0; time < 2; ++time) {
    ui->ShowPopupInCurrentContext<OfferPopup>();
    WaitUntil([&] { return ui->Popups().ActivePopup() && ui->Popups().ActivePopup()->IsShown(); },
              "an offer");
    // The offer's prefab carries HideWindowOnClick. A tap right after it is shown was probably
    // meant for what was there before, so it is ignored; 0.4 seconds later the same tap closes it.
    Tap({540, 960});
    EXPECT_TRUE(ui->Popups().ActivePopup()->IsShown());
    Seconds(0.4);
    Tap({540, 960});
    // Either answer will do here: the popup may still be on its way out or may be gone already.
    EXPECT_FALSE(ui->Popups().ActivePopup() && ui->Popups().ActivePopup()->IsShown());
    Seconds(1);
  }
  TakeLog();
}

TEST_F(WindowsTest, WhoPressesAPopupAwayTwiceBuysNothingBelowIt) {
  Go<NewsScreenUI>();
  const auto object = SceneObject::MakeRect("Price", &ui->CurrentActiveScreenUI()->transform());
  // The tag is 400 by 400 around the middle of the screen, so each tap at 540, 960 would hit it if
  // nothing lay above.
  static_cast<RectTransform&>(object->transform()).SetSizeDelta({400, 400});
  const auto price = object->Add<PriceTag>();
  ui->ShowPopupInCurrentContext<OfferPopup>();
  WaitUntil([&] { return ui->Popups().ActivePopup() && ui->Popups().ActivePopup()->IsShown(); }, "an offer");
  Seconds(0.4);
  // The first tap closes the offer and the other three come within about a quarter of a second. By
  // the end the popup is gone, yet nothing may be sold, so touches stay blocked a little longer
  // than the popup lives. After another 0.4 seconds a tap counts again.
  for (int i = 0; i < 4; ++i) {
    Tap({540, 960});
    Seconds(0.08);
  }
  EXPECT_FALSE(ui->Popups().ActivePopup());
  EXPECT_EQ(price->sold, 0);
  Seconds(0.4);
  Tap({540, 960});
  EXPECT_EQ(price->sold, 1);
  TakeLog();
}

TEST_F(WindowsTest, APopupThatOthersSwitchOffOrDestroyBlocksNothing) {
  Go<StartScreenUI>();
  using Popup = Ref<UIPopupWindowBase>;
  // Five ways for a popup to go without a Hide, each tried at two moments, so ten rounds. In each
  // the gift must follow and, once it is closed, the start screen must answer again.
  for (auto [way, end] : std::initializer_list<std::pair<const char*, void (*)(const Popup&)>>{
           {"destroyed", [](const Popup& popup) { Destroy(Ref<SceneObject>(&popup->sceneObject())); }},
           {"destroyed now", [](const Popup& popup) { DestroyNow(Ref<SceneObject>(&popup->sceneObject())); }},
           {"switched off", [](const Popup& popup) { popup->sceneObject().SetActive(false); }},
           {"its component off", [](const Popup& popup) { popup->SetEnabled(false); }},
           {"disabled", [](const Popup& popup) { popup->Disable(); }}}) {
    for (double after : {0.1, 1.}) {  // while it opens, and when it is there
      SCOPED_TRACE(Format("{0} after {1} s", way, after));
      ui->ShowPopupInCurrentContext<OfferPopup>();
      ui->ShowPopupInCurrentContext<GiftPopup>();
      WaitUntil([&] { return bool(As<OfferPopup>(ui->Popups().ActivePopup())); }, "the offer");
      Seconds(after);
      end(Popup(ui->Popups().ActivePopup()));
      WaitUntil([&] { return bool(As<GiftPopup>(ui->Popups().ActivePopup())); }, "the gift");
      Seconds(1);
      PressBack();
      Seconds(1);
      EXPECT_TRUE(ui->CurrentActiveScreenUI()->IsInputEnabled());
    }
  }
  // The log is read once, after all rounds, so this covers every one of them.
  EXPECT_EQ(TakeLog().find("can't find hidden window"), std::string::npos);
}

TEST_F(WindowsTest, AMotionThatForgetsToSayItsEndLocksNoWindow) {
  // Neither clip tells the window that it has ended, so the popup has to find the end by itself.
  // The clip runs for 0.3 seconds, and each wait below is 0.4.
  auto clip = New<Clip>();
  clip->length = 0.3f;
  auto loop = New<Clip>(*clip);
  loop->loop = true;
  int popups = 0;
  // Three kinds of clip, plain, looping and none, each with the states known or unknown to the
  // controller: six popups. Only a known state with a clip takes time to open; in the other cases
  // the popup is there as soon as Show returns.
  for (const Ref<Clip>& mute : {clip, loop, Ref<Clip>()}) {
    for (bool known : {true, false}) {
      auto motions = New<AnimatorController>();
      // Naming the state is enough to create it, without a clip.
      motions->states["Hidden"];
      if (known) motions->states["Showing"].clip = motions->states["Hiding"].clip = mute;
      auto popup = Instantiate(Assets::Get<AnimatedPopup>("UI/Screen/AnimatedPopup"), &ui->transform());
      popup->Get<Animator>()->controller = motions;
      popup->sceneObject().SetName(Format("Popup {0}", ++popups));  // the same warning comes only once
      popup->Show();
      EXPECT_EQ(popup->IsShowing(), known && mute) << "it plays what there is";
      Seconds(0.4);
      // This holds for the looping clip too: it never ends of its own accord, so the window must
      // go by the clip's length.
      EXPECT_TRUE(popup->IsShown());
      popup->Hide();
      Seconds(0.4);
      EXPECT_EQ(popup->State(), EUIWindowState::Hidden);
      EXPECT_NE(TakeLog().find("nothing says when its motion \"Hiding\" has ended"), std::string::npos);
    }
  }
}

TEST_F(WindowsTest, AWindowThatIsClosedWhileItOpensEndsHiddenOnce) {
  Go<StartScreenUI>();
  std::string told;
  Ref<Object> listener = New<Object>();
  // Loads the window without showing it, so that the listener is in place before its first change
  // of state.
  ui->GetWindowAsync(TypeOf<GiftPopup>(), {});
  Seconds(0.5);
  Ref<GiftPopup> gift = ui->GetLoadedScreen<GiftPopup>();
  gift->StateChanged +=
      {listener, [&](const Ref<UIWindowBase>& window) { told += std::to_string(int(window->State())); }};
  gift->Show();
  Seconds(0.1);
  gift->Hide();
  Seconds(1);
  // No state comes between 0 and 2, so the window was never reported as shown, and the 3 at the
  // end comes once although opening was cut short.
  EXPECT_EQ(told, "023");  // showing, hiding, hidden
  gift = nullptr;
  TakeLog();
}

// The overrides are counted: after two of them, one removal isn't enough.
TEST_F(WindowsTest, AWindowBelowTwoOthersAnswersAfterBothHaveGone) {
  Go<StartScreenUI>();
  Ref<UIWindowBase> start = ui->CurrentActiveScreenUI();
  start->AddShownWindowDisableInputOverride();
  start->AddShownWindowDisableInputOverride();
  EXPECT_FALSE(start->IsInputEnabled());
  start->RemoveShownWindowDisableInputOverride();
  EXPECT_FALSE(start->IsInputEnabled());
  start->RemoveShownWindowDisableInputOverride();
  // One removal more than there were overrides. The window must still answer afterwards.
  start->RemoveShownWindowDisableInputOverride();
  EXPECT_TRUE(start->IsInputEnabled());
  start = nullptr;
  TakeLog();
}

TEST_F(WindowsTest, AWindowAnswersInWhateverOrderThoseOverItGo) {
  Go<StartScreenUI>();
  // The offer blocks the screen below it and the hint doesn't. When the lower window goes, the
  // screen answers only if that was the offer; with the hint below, the offer above still blocks
  // it.
  for (bool isOfferFirst : {true, false}) {
    // Opens a window directly and not through the popup queue, which would hold the second back
    // until the first has gone.
    const auto open = [&](const TypeInfo& type) {
      Ref<UIWindowBase> window;
      ui->GetWindowAsync(type, {ui, [&](const Ref<UIWindowBase>& loaded) { window = loaded; }});
      WaitUntil([&] { return bool(window); }, "the popup is loaded");
      window->Show();
      Seconds(1);
      return window;
    };
    const TypeInfo *offer = &TypeOf<OfferPopup>(), *hint = &TypeOf<HintPopup>();
    const auto below = open(isOfferFirst ? *offer : *hint), above = open(isOfferFirst ? *hint : *offer);
    below->Hide();
    Seconds(1);
    EXPECT_EQ(ui->CurrentActiveScreenUI()->IsInputEnabled(), isOfferFirst);
    above->Hide();
    Seconds(1);
    EXPECT_TRUE(ui->CurrentActiveScreenUI()->IsInputEnabled());
  }
  TakeLog();
}

TEST_F(WindowsTest, TheTransitionWindowGoesWhenItsWorkIsDone) {
  LevelTransitionWindowUI::LoadLevelTransitionWindow().Forget();
  // Asked for again while the first request is still under way; the second must do no harm.
  LevelTransitionWindowUI::LoadLevelTransitionWindow().Forget();
  WaitUntil([] { return bool(LevelTransitionWindowUI::Current()); }, "the window is there");
  Ref<LevelTransitionWindowUI::Parameters> parameters = New<LevelTransitionWindowUI::Parameters>();
  // Static, so that the coroutine below needs no capture. Captures live in the lambda and not in
  // the coroutine's frame, so they would be lost if the lambda were destroyed before the body goes
  // on. The value outlives the test, hence the reset.
  static int runs;
  runs = 0;
  parameters->AsyncOperation = []() -> Task<> {
    ++runs;
    co_await Delay(1);
    throw StateError("the track is gone");
  };
  LevelTransitionWindowUI::Current()->Show(parameters);
  // The work takes 1 second, so at 0.9 the window must still be there. It then fails, and the
  // window has to hide all the same and log the error.
  Seconds(0.9);
  EXPECT_TRUE(LevelTransitionWindowUI::Current()->IsShown());
  Seconds(1);
  EXPECT_EQ(LevelTransitionWindowUI::Current()->State(), EUIWindowState::Hidden);
  EXPECT_NE(TakeLog().find("the track is gone"), std::string::npos);
  // Shown without parameters there is no work whose end could close it, so it stays. `runs` is
  // still 1: the earlier work must not be started again.
  LevelTransitionWindowUI::Current()->Show();
  Seconds(2);
  EXPECT_TRUE(LevelTransitionWindowUI::Current()->IsShown());
  EXPECT_EQ(runs, 1);
}

TEST_F(WindowsTest, TheTransitionWindowStaysForWorkThatComesDuringOther) {
  LevelTransitionWindowUI::LoadLevelTransitionWindow().Forget();
  WaitUntil([] { return bool(LevelTransitionWindowUI::Current()); }, "the window is there");
  static std::string told;
  // The loading takes 1 second. With 0 the restart is over before it, with 2 only after it. In
  // both cases the window may hide only when the later of the two has ended.
  for (double first : {0., 2.}) {  // seconds that it goes on after it has asked for the next
    SCOPED_TRACE(first);
    told.clear();
    Ref<LevelTransitionWindowUI::Parameters> restart = New<LevelTransitionWindowUI::Parameters>(),
                                             load = New<LevelTransitionWindowUI::Parameters>();
    load->AsyncOperation = []() -> Task<> {
      told += "load ";
      co_await Delay(1);
      told += "loaded";
    };
    // Not a coroutine itself: it returns the task of Delay, so its captures are no longer needed
    // once it has returned.
    restart->AsyncOperation = [load, first] {
      told += "restart ";
      LevelTransitionWindowUI::Current()->Show(load);
      return Delay(first);
    };
    LevelTransitionWindowUI::Current()->Show(restart);
    WaitUntil([] { return LevelTransitionWindowUI::Current()->State() == EUIWindowState::Hidden; },
              "the end");
    // If the window had gone with the end of the first work, "loaded" would be missing in the
    // round with 0.
    EXPECT_EQ(told, "restart load loaded");
  }
  TakeLog();
}

TEST_F(WindowsTest, APopupCanComeBeforeTheGamesInterface) {
  Ref<StandaloneUIController> host = SceneObject::MakeRect("Host")->Add<StandaloneUIController>();
  host->allowedWindows = {Assets::Get<GiftPopup>("UI/Screen/GiftPopup")};
  host->ShowPopup<GiftPopup>(EPopupShowingContexts::All);
  // True from the moment the popup is asked for, while HasActiveWindow has to wait until the
  // window is really there.
  EXPECT_TRUE(host->HasActivePopup());
  WaitUntil([&] { return host->HasActiveWindow(); }, "the gift");
  Seconds(0.5);
  // Hands over the gift that is already open, so hiding it here closes the popup and empties the
  // queue.
  host->GetWindowAsync(TypeOf<GiftPopup>(), {host, [](const Ref<UIWindowBase>& gift) { gift->Hide(); }});
  Seconds(0.5);
  EXPECT_FALSE(host->HasActiveWindow());
  EXPECT_FALSE(host->HasActivePopup());
  // A window that isn't in `allowedWindows` throws when asked for directly. In the queue, below,
  // it is passed over and the gift behind it comes.
  EXPECT_THROW(host->GetWindowAsync(TypeOf<OfferPopup>(), {}), KeyError);
  host->ShowPopup<OfferPopup>(EPopupShowingContexts::All);
  host->ShowPopup<GiftPopup>(EPopupShowingContexts::All);
  WaitUntil([&] { return host->HasActiveWindow(); }, "one that isn't allowed holds up nothing");
  TakeLog();
}

TEST_F(WindowsTest, PopupsBeforeTheGamesInterfaceFollowOneAnother) {
  Ref<StandaloneUIController> host = SceneObject::MakeRect("Host")->Add<StandaloneUIController>();
  host->allowedWindows = {Assets::Get<GiftPopup>("UI/Screen/GiftPopup"),
                          Assets::Get<OfferPopup>("UI/Screen/OfferPopup")};
  host->ShowPopup<GiftPopup>(EPopupShowingContexts::All);
  host->ShowPopup<OfferPopup>(EPopupShowingContexts::All);
  Seconds(1);
  ASSERT_TRUE(host->GetInChildren<GiftPopup>());
  // The offer has been waiting behind the gift, and only this Hide lets it come.
  host->GetInChildren<GiftPopup>()->Hide();
  Seconds(1);
  ASSERT_TRUE(host->GetInChildren<OfferPopup>());
  host->GetInChildren<OfferPopup>()->Hide();
  Seconds(1);
  EXPECT_FALSE(host->HasActivePopup());
  TakeLog();
}

TEST_F(WindowsTest, ATutorialGoesForGoodAndCanComeAgain) {
  // After hiding, the tutorial can't be found under `ui` any more, so the second round has to make
  // a new one.
  for (int time = 0; time < 2; ++time) {
    ui->ShowTutorial(ETutorialType::SwipeToMoveTutorial);
    Seconds(1);
    EXPECT_TRUE(ui->GetInChildren<SwipeToMoveTutorialUI>()->IsShown());
    ui->HideTutorial(ETutorialType::SwipeToMoveTutorial);
    Seconds(0.5);
    EXPECT_FALSE(ui->GetInChildren<SwipeToMoveTutorialUI>(true));
  }
  // Nothing is left to clear at this point; the call must cope with that.
  ui->ClearTutorialUIIfAny();
  TakeLog();
}

TEST_F(WindowsTest, APopupThatIsClosedWhileItOpensOnlyFadesAway) {
  Ref<GiftPopup> gift = Instantiate(Assets::Get<GiftPopup>("UI/Screen/GiftPopup"), &ui->transform());
  gift->Show();
  // Two frames leave the popup only partly visible. Hiding must start from the alpha it has
  // reached; if it began at 1, the popup would flash up before fading, and the loop would see
  // alpha rise.
  Frames(2);
  float alpha = gift->canvasGroup->alpha;
  gift->Hide();
  while (gift->IsHiding()) {
    EXPECT_LE(gift->canvasGroup->alpha, alpha);
    alpha = gift->canvasGroup->alpha;
    Frames(1);
  }
  EXPECT_EQ(gift->canvasGroup->alpha, 0);
  TakeLog();
}

TEST_F(WindowsTest, APopupOpensAndClosesWhileTheGameIsPaused) {
  Go<StartScreenUI>();
  // Scale 0 stops the game's time, so a popup that moved by it would never finish opening or
  // closing. The scale is shared by everything and is set back at the end.
  Time::SetScale(0);
  ui->ShowPopupInCurrentContext<GiftPopup>();
  Seconds(1);
  ASSERT_TRUE(ui->Popups().ActivePopup());
  EXPECT_TRUE(ui->Popups().ActivePopup()->IsShown());
  PressBack();
  Seconds(1);
  EXPECT_FALSE(ui->Popups().ActivePopup());
  Time::SetScale(1);
  TakeLog();
}

TEST_F(WindowsTest, PopupsGoOnAfterAScreenWasAskedForThatIsThereAlready) {
  Go<StartScreenUI>();
  ui->ShowPopupInCurrentContext<GiftPopup>();
  WaitUntil([&] { return ui->Popups().ActivePopup() && ui->Popups().ActivePopup()->IsShown(); }, "the gift");
  // Makes the gift's hiding take no time, so that it can be over while the screen is still being
  // asked for.
  As<GiftPopup>(ui->Popups().ActivePopup())->hideDuration = 0;
  // Nobody presses Back in this test. The offer can come only if this request has put the gift
  // away and the queue goes on, although the screen itself doesn't change.
  ui->ChangeScreenUITo<StartScreenUI>();
  ui->ShowPopupInCurrentContext<OfferPopup>();
  WaitUntil([&] { return bool(As<OfferPopup>(ui->Popups().ActivePopup())); }, "the offer");
  TakeLog();
}

// The news opens from within the event that says the upgrade screen has hidden. Back must then
// lead to the garage, which was open before the upgrade screen. The news is also the first screen
// of this test, and that older visit must not confuse the way back.
TEST_F(WindowsTest, TheWayBackKnowsAScreenThatOpenedWhenAnotherHid) {
  Go<NewsScreenUI>();
  Go<StartScreenUI>();
  Go<GarageScreenUI_A>();
  Go<UpgradeScreenUI>();
  Ref<Object> listener = New<Object>();
  The::WindowEvents()->UIWindowHidden += {listener, [this](const Ref<UIWindowBase>& window) {
                                            if (As<UpgradeScreenUI>(window))
                                              ui->ChangeScreenUITo<NewsScreenUI>();
                                          }};
  ui->CurrentActiveScreenUI()->Hide();
  WaitFor<NewsScreenUI>();
  PressBack();
  WaitFor<GarageScreenUI_A>();
  TakeLog();
}

TEST_F(WindowsTest, AScreenMayGoWhileItsPlayerAsksForAPopup) {
  Go<StartScreenUI>();
  // Below zero the popup is asked for first and the screen goes that many frames later; above zero
  // the screen goes first. With -3 the order is ask, three frames, hide; with 4 it is hide, four
  // frames, ask; with 0 both fall into the same frame.
  for (int frames : {-50, -3, -1, 0, 1, 4, 8, 12}) {  // since the screen began to go
    SCOPED_TRACE(frames);
    Go<NewsScreenUI>();
    TakeLog();
    if (frames > 0) ui->CurrentActiveScreenUI()->Hide();
    Frames(std::max(0, frames));
    ui->ShowPopupInCurrentContext<OfferPopup>();
    Frames(std::max(0, -frames));
    if (frames <= 0) ui->CurrentActiveScreenUI()->Hide();
    WaitFor<StartScreenUI>();
    Seconds(1);
    EXPECT_EQ(TakeLog().find("skipped to show again"), std::string::npos);
    EXPECT_FALSE(ui->Popups().IsAnyPopupInQueue()) << "it would come on another screen some time";
    // Whether the popup is open by now depends on the timing, and both are allowed. What may not
    // happen is that it still waits in the queue or that the start screen stays locked.
    if (ui->Popups().ActivePopup()) PressBack();
    Seconds(1);
    EXPECT_TRUE(ui->CurrentActiveScreenUI()->IsInputEnabled());
  }
  TakeLog();
}

TEST_F(WindowsTest, AListenerThatFailsHoldsUpNoWindow) {
  Go<StartScreenUI>();
  Ref<Object> listener = New<Object>();
  // Pointers, because the listener has to be added to the events themselves and not to copies.
  for (auto* event : {&The::WindowEvents()->UIWindowShowing, &The::WindowEvents()->UIWindowHidden}) {
    *event += {listener, [](const Ref<UIWindowBase>&) { throw Error("the news was bad"); }};
  }
  bool hasCome = false;
  // Two ask for the same window and the first one's callback throws. The second must still be
  // told.
  ui->GetWindowAsync(TypeOf<GiftPopup>(), {listener, [](const auto&) { throw Error("for nobody"); }});
  ui->GetWindowAsync(TypeOf<GiftPopup>(), {listener, [&](const auto&) { hasCome = true; }});
  WaitUntil([&] { return hasCome; }, "the gift for the second who waits");
  auto parameters = New<UIWindowParameters>();
  // The parameters' own callbacks fail as well, so opening and closing each meet two bad
  // listeners, and the queue must still reach the offer.
  parameters->OnPresented = parameters->OnHidden = {listener, [] { throw Error("nobody is glad"); }};
  ui->ShowPopupInCurrentContext<GiftPopup>(parameters);
  WaitUntil([&] { return ui->Popups().ActivePopup() && ui->Popups().ActivePopup()->IsShown(); }, "the gift");
  PressBack();
  ui->ShowPopupInCurrentContext<OfferPopup>();
  WaitUntil([&] { return bool(As<OfferPopup>(ui->Popups().ActivePopup())); }, "the offer");
  Seconds(1);
  PressBack();
  WaitUntil([&] { return ui->CurrentActiveScreenUI()->IsInputEnabled(); }, "the start screen answers");
  TakeLog();
}

TEST_F(WindowsTest, AScreenThatHidItselfCanComeAgain) {
  Go<StartScreenUI>();
  ui->CurrentActiveScreenUI()->Hide();
  Seconds(1);
  // The start screen is still the current one although it has hidden. Asking for it again must
  // show it and not take it for already open.
  Go<StartScreenUI>();
  ui->CurrentActiveScreenUI()->Hide();
  Seconds(1);
  Ref<UIWindowBase> start = ui->CurrentActiveScreenUI();
  ui->HideCurrentScreenUI();
  EXPECT_FALSE(ui->CurrentActiveScreenUI());
  // Hides once more a window that has hidden before and is no longer current. `start` is emptied
  // first, while the returned reference keeps the window for the length of the call.
  std::exchange(start, nullptr)->Hide();
  Go<StartScreenUI>();
  TakeLog();
}

TEST_F(WindowsTest, WhoHearsOfAWindowMayHideItAtOnce) {
  Go<StartScreenUI>();
  Ref<Object> listener = New<Object>();
  // Hides the gift from inside the event that announces it, before it has opened. The queue must
  // take this for a normal end and go on to the offer.
  The::WindowEvents()->UIWindowShowing += {listener, [](const Ref<UIWindowBase>& window) {
                                             if (As<GiftPopup>(window)) window->Hide();
                                           }};
  ui->ShowPopupInCurrentContext<GiftPopup>();
  ui->ShowPopupInCurrentContext<OfferPopup>();
  WaitUntil([&] { return bool(As<OfferPopup>(ui->Popups().ActivePopup())); }, "the offer comes after it");
  Seconds(0.5);
  PressBack();
  Seconds(0.5);
  EXPECT_TRUE(ui->CurrentActiveScreenUI()->IsInputEnabled());
  EXPECT_EQ(TakeLog().find("can't find hidden window"), std::string::npos);
}

namespace {
/// An offer of a feature that takes what nobody more important wants.
struct Offer : Object, PurchaseFailedEventHandler::Interceptor {
  Offer(int priority, std::string& asked) : priority(priority), asked(asked) {}
  const int priority;
  // Both offers write into the same string of the test, so it shows in which order they were
  // asked. The string must outlive them.
  std::string& asked;
  bool takes = true;
  int Priority() const override { return priority; }
  // Adds "priority:cost " to the record even when it refuses, so being asked can be told from
  // taking.
  bool TryInterceptEvent(ECurrencyOutcomeSource, ECurrencyType, int cost) override {
    asked += std::to_string(priority) + ":" + std::to_string(cost) + " ";
    return takes;
  }
};
}  // namespace

TEST_F(WindowsTest, WhoCantPayIsMadeOneOffer) {
  using Source = ECurrencyOutcomeSource;
  Go<StartScreenUI>();
  Ref<PurchaseFailedEventHandler> handler = New<PurchaseFailedEventHandler>();
  std::string asked;
  Ref<Offer> small = New<Offer>(1, asked), large = New<Offer>(5, asked);
  // The smaller priority is added first on purpose: the order of asking has to come from Priority
  // and not from the order of adding.
  handler->AddEventInterceptor(small);
  handler->AddEventInterceptor(large);
  auto events = The::CurrencyEvents();
  events->PurchaseFailed(Source::CarUnlock, ECurrencyType::Money, 900);
  // The larger one takes it, so the smaller is never asked.
  EXPECT_EQ(asked, "5:900 ");
  large->takes = small->takes = false;
  // Both refuse, so both are asked, the larger first. This event leaves the popup out, so the
  // queue stays empty even though nobody took it.
  events->PurchaseFailedWithoutNotEnoughMoneyPopup(Source::CarUnlock, ECurrencyType::Money, 80);
  EXPECT_EQ(asked, "5:900 5:80 1:80 ");
  EXPECT_TRUE(ui->Popups().GetPresentPopupTypes().empty());

  handler->RemoveEventInterceptor(large);
  Seconds(0.1);
  // Only the smaller one is left, and it still refuses. This time the popup comes.
  events->PurchaseFailed(Source::CarUnlock, ECurrencyType::Premium, 7);
  EXPECT_EQ(asked, "5:900 5:80 1:80 1:7 ");
  WaitUntil([&] { return ui->Popups().ActivePopup() && ui->Popups().ActivePopup()->IsShown(); }, "the popup");
  EXPECT_FALSE(Scene::FindObject("Content/Hint")) << "races pay no gems";
  EXPECT_TRUE(Scene::FindObject("Content/GemHint")) << "rivals do";
  Press("Later");
  EXPECT_FALSE(Scene::FindObject("Plates/Store")) << "nobody who never won knows the store";
  WaitUntil([&] { return !ui->Popups().ActivePopup(); }, "it has closed");

  // What the season offers.
  auto queued = [&] {
    // The names are joined without a gap, so a second popup in the queue would show as extra text.
    std::string names;
    for (const TypeInfo* type : ui->Popups().GetPresentPopupTypes()) names += std::string(type->name);
    return names;
  };
  events->PurchaseFailed(Source::Supply, ECurrencyType::Money, 100);
  EXPECT_EQ(queued(), "MonthlyEventPopupMoneyOffer");
  Seconds(2);
  events->PurchaseFailed(Source::CarUnlock, ECurrencyType::MonthlyEventCurrency, 100);
  EXPECT_EQ(queued(), "MonthlyEventPopupEventCurrencyOfferLootbox");
  // Both of the last two purchases cost 100, but only one "1:100 " was added, the one for the car.
  EXPECT_EQ(asked, "5:900 5:80 1:80 1:7 1:100 ") << "those for supplies are never taken";
  Seconds(1);
  TakeLog();
}
