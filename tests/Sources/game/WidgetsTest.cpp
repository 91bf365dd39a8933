/*
 * Drives interface widgets, and the service that measures frame rates, through a running scene and
 * checks what a player or a subscriber would notice. Tests build their parts under a shared
 * canvas, either from assets or from plain rectangles, then feed in touches, values or time and
 * compare state, events and sounds. Several widgets are assembled while switched off, because
 * activation is the moment they read their settings. Time moves on when a test calls Frames,
 * Seconds or a helper that waits, so what is checked without such a call must have happened at
 * once. Sounds are counted from a list of audio calls, which has to be emptied before the part
 * that matters.
 */
#include "Sources/Common/Singleton/SceneSingleton.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Debug/DebugFields.h"
#include "Sources/game/UI/Debug/FPSStatisticsService.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/CanvasHelpers.h"
#include "Sources/game/UI/Utils/CurrencyCollectParticlesAnimator.h"
#include "Sources/game/UI/Utils/Entrance.h"
#include "Sources/game/UI/Utils/OpensLater.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/ScrollRectAdvanced.h"
#include "Sources/game/UI/Utils/Tabs.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/host/Screen.h"
#include "packages/base/Runtime/Lifecycle/UpdateComponent.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::UI;

namespace {

// The values leave gaps on purpose for these tests: Green is 4 but stands at position 1, so code
// that mixes up value and position is caught.
enum class Colour { Red = 1, Green = 4, Blue = 9 };
// Edited by the debug fields through its reflected members and its address, so they write straight
// into the test's own object.
struct Paint {
  Colour colour = Colour::Green;
  float gloss = 0.5f;
};

class ColourTab : public TabButton<Colour> {
  REFLECTED(ColourTab);
};
class ColourTabs : public TabWidget<ColourTab, Colour> {
  REFLECTED(ColourTabs);
};

/// Shows which item it has.
class ItemView : public ScrollRectItemContentBase {
 public:
  // Shared by all views and kept from one test to the next, so a test has to set it to 0 before
  // counting.
  inline static int made = 0;
  Ref<Object> item;
  void SetData(const Ref<Object>& data) override { item = data; }
  // A view is used again for other items; letting go of the old one keeps a recycled view from
  // claiming it.
  void UnsetData() override { item = nullptr; }

 protected:
  void OnCreate() override { ++made; }
  REFLECTED(ItemView);
};

class WidgetsTest : public Running {
 protected:
  // Both holders have to be registered before their preloading starts. Loading runs on by itself,
  // and the wait is for the data banks. Log lines and audio calls made on the way are dropped at
  // the end, so that Sounds begins at 0.
  void LoadSounds() {
    Ref<RiruzuraVozav::Base::ILogger> logger = RiruzuraVozav::Base::MakeAreaLogger("[Test]", "", "");
    Velodash::The::SetParametersConfigsHolder(New<Velodash::ParametersConfigsHolder>(logger));
    Velodash::The::SetDataBanksHolder(New<Velodash::DataBanksHolder>(logger));
    Velodash::The::ParametersConfigsHolder()->PreloadAsync().Forget();
    Velodash::The::DataBanksHolder()->PreloadAsync().Forget();
    WaitUntil([] { return Velodash::The::DataBanksHolder()->HasCompletedPreload(); }, "the sounds are there");
    TakeLog();
    audio::ForgetCalls();
  }
  // Counts the calls that post a sound since the list was last emptied; other audio calls are
  // passed over.
  static int Sounds() {
    return int(std::ranges::count(audio::Calls(), std::string("post"), &audio::Call::what));
  }
  WidgetsTest() {
    canvas->Add<Canvas>();
    UpdateLayersManager::Create(UpdatesSystem::Instance());
    Frames(1);
  }
  // Makes a rectangle with an image, placed from the lower left corner of its parent, or of the
  // canvas if none is given. The position is that of its middle: 500 with a width of 400 reaches
  // from 300 to 700.
  Ref<SceneObject> Area(Vec2 position, Vec2 size, Transform* parent = nullptr) {
    Ref<SceneObject> area = SceneObject::MakeRect("Area", parent ? parent : &canvas->transform());
    auto& rect = static_cast<RectTransform&>(area->transform());
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetAnchoredPosition(position);
    rect.SetSizeDelta(size);
    area->Add<Image>();
    return area;
  }
  Ref<SceneObject> canvas = SceneObject::MakeRect("Canvas");
  Ref<Object> listener = New<Object>();
};

}  // namespace
// The names given here are what NameOf returns, and their order is what the dropdown counts by.
ENUM(Colour) {
  VALUE(Red);
  VALUE(Green);
  VALUE(Blue);
}
// Makes the members findable by name, as the field widgets need when they are given Field("gloss")
// or Field("colour").
REFLECT_PUBLIC(Paint) {
  FIELD(colour);
  FIELD(gloss);
}
REFLECT(ColourTab) { BASE(TabButtonBase); }
REFLECT(ColourTabs) { BASE(TabWidgetBase); }
REFLECT(ItemView) { BASE(ScrollRectItemContentBase); }

TEST_F(WidgetsTest, AButtonThatIsOffNeitherTellsNorSounds) {
  LoadSounds();
  Ref<AnimatedButton> button =
      Instantiate(Assets::Get<AnimatedButton>("UI/Parts/AnimatedPlate"), &canvas->transform());
  // The plate stands in the middle of the screen, so this point hits it.
  Vec2 middle = Screen::Size() / 2.f;
  int clicks = 0;
  button->Clicked += {listener, [&] { ++clicks; }};
  button->SetInteractable(false);
  Tap(middle);
  // Neither number can be negative, so a sum of 0 means that both are 0.
  EXPECT_EQ(clicks + Sounds(), 0);
  EXPECT_EQ(button->m_Animator->Current().name, "Idle");
  button->SetInteractable(true);
  Tap(middle);
  EXPECT_EQ(button->m_Animator->Current().name, "Click");
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(Sounds(), 1);
  // Silences the button without stopping it: the next click is still told, while the count of
  // sounds stays at 1.
  button->SetPlaySound(false);
  button->SimulateOnPointerClicked();
  EXPECT_EQ(clicks, 2);
  EXPECT_EQ(Sounds(), 1);
}

// The plate ignores taps for its first second after being shown, and wears another colour
// meanwhile. Hiding it early has to give the colour back and start the wait afresh next time.
TEST_F(WidgetsTest, APlateThatOpensLaterMayLeaveBefore) {
  Ref<AnimatedButton> plate =
      Instantiate(Assets::Get<AnimatedButton>("UI/Parts/AnimatedPlate"), &canvas->transform());
  const Color own = plate->Get<Image>()->color;
  int clicks = 0;
  plate->Clicked += {listener, [&] { ++clicks; }};
  plate->sceneObject().Add<OpensLater>();
  Seconds(0.5);
  plate->sceneObject().SetActive(false);
  EXPECT_EQ(plate->Get<Image>()->color, own);
  plate->sceneObject().SetActive(true);
  // 0.5 and 0.7 seconds would make up more than a second if the time before hiding counted; as it
  // does not, the tap is still ignored. Another 0.4 brings the new wait to 1.1.
  Seconds(0.7);
  Tap(Screen::Size() / 2.f);
  EXPECT_EQ(clicks, 0) << "its second begins anew";
  Seconds(0.4);
  EXPECT_EQ(plate->Get<Image>()->color, own);
  Tap(Screen::Size() / 2.f);
  EXPECT_EQ(clicks, 1);
}

// A click raises two events: Clicked at once, and ClickAnimationCompleted when the plate has
// shrunk and returned to its full size.
TEST_F(WidgetsTest, TheEndOfAClicksMotionIsTold) {
  Ref<AnimatedButtonText> button =
      Instantiate(Assets::Get<AnimatedButtonText>("UI/Parts/AnimatedPlate"), &canvas->transform());
  button->SetText("Race");
  std::string told;
  button->Clicked += {listener, [&] { told += "clicked "; }};
  button->ClickAnimationCompleted += {listener, [&] { told += "moved "; }};
  button->SimulateOnPointerClicked();
  EXPECT_EQ(told, "clicked ");
  Frames(2);
  EXPECT_LT(button->transform().LocalScale().x, 1);
  Seconds(0.2);
  EXPECT_EQ(told, "clicked moved ");
  EXPECT_EQ(button->transform().LocalScale().x, 1);
}

TEST_F(WidgetsTest, APressedButtonIsSmallerUntilItIsLetGo) {
  Ref<SimpleButton> button =
      Instantiate(Assets::Get<SceneObject>("UI/Parts/PlateLook"), &canvas->transform())->Add<SimpleButton>();
  Vec2 middle = Screen::Size() / 2.f;
  Input::Press(middle);
  Seconds(0.3);
  EXPECT_NEAR(button->transform().LocalScale().x, 0.95f, 0.001f);
  // Far enough to leave the plate with the finger still down, which must let it grow back.
  Input::Move(middle + Vec2(0, 500));
  Seconds(0.3);
  EXPECT_NEAR(button->transform().LocalScale().x, 1, 0.001f);
  Input::Release();
  Input::Press(middle);
  Seconds(0.3);
  // No time passes before the check, so the size has to be restored by the switching off itself
  // and not by an animation.
  button->sceneObject().SetActive(false);
  EXPECT_EQ(button->transform().LocalScale().x, 1);
}

TEST_F(WidgetsTest, OneTabIsSelectedAtATime) {
  Ref<ColourTabs> tabs = Area({500, 500}, {900, 200})->Add<ColourTabs>();
  tabs->tabButtonTemplate = Area({0, 0}, {100, 100})->Add<ColourTab>();
  // Pages belong to tabs by position: the third tab shows pages[2].
  for (int i = 0; i < 3; ++i) tabs->pages.push_back(Area({0, 0}, {100, 100}));
  const auto& pages = tabs->pages;
  std::string told;
  tabs->TabSelected += {listener, [&](const Colour& colour) { told += NameOf(colour); }};
  for (Colour colour : {Colour::Red, Colour::Green, Colour::Blue}) tabs->AddTab("", colour);
  // The first tab added is selected by itself and is not announced, so told is still empty.
  EXPECT_EQ(tabs->CurrentlySelectedTabIndex(), 0);
  EXPECT_EQ(told, "");
  tabs->SelectTabOf(Colour::Blue);
  // Selecting the current tab again tells nothing, and 3 and -1 lie outside the tabs and change
  // nothing. One "Blue" is left from four calls.
  tabs->SelectTab(2);
  tabs->SelectTab(3);
  tabs->SelectTab(-1);
  EXPECT_EQ(told, "Blue");
  EXPECT_TRUE(tabs->TabButtonAt(2)->IsSelected());
  EXPECT_FALSE(tabs->TabButtonAt(0)->IsSelected());
  EXPECT_TRUE(pages[2]->ActiveSelf());
  EXPECT_FALSE(pages[0]->ActiveSelf());

  tabs->sceneObject().SetActive(false);  // a window that is shown again
  tabs->sceneObject().SetActive(true);
  EXPECT_EQ(tabs->CurrentlySelectedTabIndex(), 2);
  // The choice outlives hiding; activation must not fall back to the first tab.
  EXPECT_TRUE(tabs->TabButtonAt(2)->IsSelected());
}

// The clock beside the title has to follow the length of the words, with short and with long ones:
// it begins right of the roundel, ends inside the screen and is not squeezed below 200.
TEST_F(WidgetsTest, WhatStandsBesideATitleBeginsWhereItEnds) {
  Ref<SceneObject> title = Instantiate(Assets::Get<SceneObject>("UI/Parts/Title"), &canvas->transform());
  Transform& beside = *title->transform().Find("Beside");
  Ref<SceneObject> clock = Instantiate(Assets::Get<SceneObject>("UI/Parts/Pill"), &beside);
  clock->GetInChildren<Text>()->SetValue("12d 4h 30m");
  auto placeOf = [](Transform& part) { return static_cast<RectTransform&>(part).WorldRect(); };
  for (const char* words : {"Deals", "Deals of the day and of tomorrow, at the best price"}) {
    title->transform().FindBelow("Words")->sceneObject().Get<Text>()->SetValue(words);
    // The places are measured after the layout has had time to settle around the new words.
    Seconds(1);
    const Rect roundel = placeOf(*title->transform().FindBelow("Roundel")),
               side = placeOf(clock->transform());
    EXPECT_LT(roundel.Max().x, side.x) << words;
    EXPECT_LT(side.Max().x, Screen::Size().x) << words;
    EXPECT_GT(side.width, 200) << words;
  }
}

TEST_F(WidgetsTest, PlacedTabsWorkAsTheyAre) {
  LoadSounds();
  Ref<SceneObject> window = Area({540, 960}, {1080, 1920});
  // The tabs are put into the row while the window is off, so that the group finds all three when
  // it wakes.
  window->SetActive(false);
  Ref<SceneObject> row = Instantiate(Assets::Get<SceneObject>("UI/Parts/Tabs"), &window->transform());
  std::vector<Ref<SceneObject>> placed;
  for (int i = 0; i < 3; ++i)
    placed.push_back(Instantiate(Assets::Get<SceneObject>("UI/Parts/Tab"), row->transform().Find("Row")));
  window->SetActive(true);
  auto isPicked = [&](int i) {
    return placed[size_t(i)]->transform().Find("Picked")->sceneObject().ActiveSelf();
  };
  EXPECT_TRUE(isPicked(0));
  std::string told;
  row->Get<SelectionGroup>()->SelectionChange +=
      {listener, [&](int index) { told += std::to_string(index); }};
  // Lets the row lay out its tabs before their places are used for tapping. The audio calls so far
  // are then forgotten, leaving the two taps to be counted.
  Frames(2);
  audio::ForgetCalls();
  for (int i = 0; i < 2; ++i) Tap(static_cast<RectTransform&>(placed[1]->transform()).WorldRect().Center());
  EXPECT_EQ(told, "1");
  EXPECT_FALSE(isPicked(0));
  EXPECT_TRUE(isPicked(1));
  // The second tap on the same tab is heard but not announced, hence two sounds and a single "1".
  EXPECT_EQ(Sounds(), 2);
}

// Every item has its own container from the start, while views exist for those in sight and are
// passed on as the list scrolls. Each view has to carry the item of the container it is in.
TEST_F(WidgetsTest, ALongListMakesViewsOnlyForWhatIsSeen) {
  Ref<SceneObject> view = Area({540, 960}, {600, 1000});
  Ref<ScrollRectAdvanced> list = view->Add<ScrollRectAdvanced>();
  Ref<SceneObject> content = Area({300, 500}, {600, 10'000}, &view->transform());
  list->content = &static_cast<RectTransform&>(content->transform());
  Ref<SceneObject> container = Area({0, 0}, {600, 90});
  list->itemContentContainerPrefab = container->Add<ScrollRectItemContentContainer>();
  // Set before the prefab is made, because the prefab is a view in the scene and is counted too.
  ItemView::made = 0;
  Ref<SceneObject> itemView = SceneObject::MakeRect("View", &canvas->transform());
  list->itemContentPrefab = itemView->Add<ItemView>();
  std::vector<Ref<Object>> items;
  for (int i = 0; i < 100; ++i) items.push_back(New<Object>());
  list->Init(items, canvas->transform());
  for (int i = 0; i < 100; ++i) {
    RectTransform& place = list->GetContentContainerRectTransformByIndex(i);
    place.SetAnchors({0.5f, 0}, {0.5f, 0});
    // Containers are 90 high and stand 100 apart, so the last middle is at 50 + 9900 = 9950,
    // inside the content of 10,000.
    place.SetAnchoredPosition({0, 50 + 100 * i});
  }
  for (int step = 0; step <= 100; ++step) {
    // The content can move by 10,000 - 1000 = 9000, so a step of one percent is 90 units. That is
    // less than the distance between items, and none is jumped over.
    list->SetNormalizedPosition({0, step * 0.01f});
    Frames(2);
    int seen = 0;
    for (int i = 0; i < 100; ++i) {
      const auto& shown = list->SpawnedItemContentContainersReadOnly()[size_t(i)]->CurrentItemContent();
      if (!shown) continue;
      ++seen;
      EXPECT_EQ(As<ItemView>(shown)->item, items[size_t(i)]) << i;
    }
    // A window of 1000 has room for ten places of 100, with up to two more at its edges.
    EXPECT_TRUE(seen >= 10 && seen <= 12) << seen;
  }
  // One for the prefab and at most twelve views. More would mean that views are made anew instead
  // of being used again.
  EXPECT_LE(ItemView::made, 1 + 12);
  list->Clear();
  Frames(2);
  EXPECT_EQ(list->ContentContainersCount(), 0);
}

TEST_F(WidgetsTest, ABarShowsOnlyWhatIsPossible) {
  // The fill has to be assigned before the widget is activated, so the object is switched on last.
  Ref<ProgressBarWidget> bar = [&] {
    Ref<SceneObject> object = Area({500, 500}, {400, 40});
    object->SetActive(false);
    Ref<ProgressBarWidget> widget = object->Add<ProgressBarWidget>();
    widget->progressBarFill = object->Get<Image>();
    object->SetActive(true);
    return widget;
  }();
  int changes = 0;
  bar->ValueChanged += {listener, [&](float) { ++changes; }};
  // Cut to 1, so the next call sets the value the bar already has and raises no second event.
  bar->SetNormalizedValue(1.5f);
  bar->SetNormalizedValue(1);
  EXPECT_EQ(bar->NormalizedValue(), 1);
  EXPECT_EQ(changes, 1);
  bar->SetNormalizedValue(0.25f);
  EXPECT_EQ(bar->progressBarFill->transform().LocalScale().x, 0.25f);
  EXPECT_EQ(bar->ProgressBarFillEdgeXPosition(), 400);  // it begins at 300 and is a quarter of 400 long
}

// The indicator appears when a wait has lasted longer than its delay. End calls it off, and
// another Begin starts the delay again.
TEST_F(WidgetsTest, AShortWaitShowsNothing) {
  Ref<DelayedLoadingIndicator> indicator = canvas->Add<DelayedLoadingIndicator>();
  indicator->indicatorRoot = Area({0, 0}, {10, 10});
  indicator->Begin();
  Seconds(0.3);
  indicator->End();
  Seconds(1);
  EXPECT_FALSE(indicator->indicatorRoot->ActiveSelf());
  indicator->Begin();
  Seconds(0.3);
  // By the check after this, 0.6 seconds have passed since the earlier Begin but 0.3 since this
  // one, so nothing may show yet. After another 0.3 it has to be there.
  indicator->Begin();
  Seconds(0.3);
  EXPECT_FALSE(indicator->indicatorRoot->ActiveSelf());
  Seconds(0.3);
  EXPECT_TRUE(indicator->indicatorRoot->ActiveSelf());
}

TEST_F(WidgetsTest, EveryCoinArrivesOnce) {
  Ref<SceneObject> object = SceneObject::Make("Coins");
  Ref<ParticleSystem> particles = object->Add<ParticleSystem>();
  Ref<CurrencyCollectParticlesAnimator> coins = object->Add<CurrencyCollectParticlesAnimator>();
  coins->m_ParticleSystem = particles;
  coins->positionOverTimeCurve = Curve::Linear();
  coins->spawnTime = 0.5f;
  std::vector<float> progress;
  int completed = 0;
  coins->AnimationProgressChanged += {listener, [&](float share) { progress.push_back(share); }};
  coins->AnimationCompleted += {listener, [&] { ++completed; }};
  coins->PlayEffect({0, 10, 0});
  EXPECT_EQ(particles->ParticleCount(), 1);
  Seconds(3);
  EXPECT_EQ(completed, 1);
  // Stops the test here if nothing was reported, since back() needs at least one element.
  ASSERT_FALSE(progress.empty());
  EXPECT_FLOAT_EQ(progress.back(), 1);
  // Progress may pause but not go back, and it ends at 1 with a single completion.
  EXPECT_TRUE(std::ranges::is_sorted(progress));
}

TEST_F(WidgetsTest, TheCanvasFitsTheShapeOfTheScreen) {
  Ref<AdaptiveCanvasScaler> scaler = canvas->Add<AdaptiveCanvasScaler>();
  // Each pair is an aspect and the match that belongs to it. Between 1.5 and 2 the match is
  // interpolated; outside it is held at 0 or 1.
  scaler->a_WidthHeightMatchValueByAspectData = {1.5f, 0};
  scaler->b_WidthHeightMatchValueByAspectData = {2, 1};
  struct Case {
    Vec2 screen;
    float match;
  };
  for (Case c :
       {Case{{1920, 1080}, 0.5556f}, {{1080, 1920}, 0.5556f}, {{1000, 1000}, 0}, {{1080, 2400}, 1}}) {
    scaler->ScaleFor(c.screen);
    EXPECT_NEAR(scaler->matchWidthOrHeight, c.match, 0.001f) << c.screen.x;
  }
}

TEST_F(WidgetsTest, AFieldIsChangedOnlyByAValue) {
  Paint paint;
  Ref<FloatFieldUI> gloss = canvas->Add<FloatFieldUI>();
  gloss->fieldNameLabel = Area({0, 0}, {10, 10})->Add<Text>();
  gloss->inputField = Area({0, 0}, {10, 10})->Add<InputField>();
  gloss->Init(*TypeOf<Paint>().Field("gloss"), PlaceOf(paint));
  // Text that is not a number leaves the member as it was.
  gloss->inputField->SetValue("shiny");
  EXPECT_EQ(paint.gloss, 0.5f);
  gloss->inputField->SetValue("0.75");
  EXPECT_EQ(paint.gloss, 0.75f);

  Ref<EnumFieldUI> colour = canvas->Add<EnumFieldUI>();
  // Both fields share one label, and Init writes the member's name into it, so it ends up reading
  // "colour".
  colour->fieldNameLabel = gloss->fieldNameLabel;
  colour->enumDropdownUI = Area({0, 0}, {10, 10})->Add<Dropdown>();
  colour->Init(*TypeOf<Paint>().Field("colour"), PlaceOf(paint));
  // The dropdown works with positions: Green is 1 although its value is 4, and choosing 2 stores
  // Blue, whose value is 9.
  EXPECT_EQ(colour->enumDropdownUI->Value(), 1);
  colour->enumDropdownUI->SetValue(2);
  EXPECT_EQ(paint.colour, Colour::Blue);
  EXPECT_EQ(colour->fieldNameLabel->Value(), "colour");
}

// The part starts 300 to the left of its place whenever it is shown, waits for its delay and
// slides in. Hiding it midway must put it back at its place, or the next entrance would take the
// halfway point for its goal.
TEST_F(WidgetsTest, APartThatIsHiddenOnItsWayComesToItsPlaceTheNextTime) {
  Ref<SceneObject> area = Area({100, 50}, {10, 10});
  auto& rect = static_cast<RectTransform&>(area->transform());
  area->SetActive(false);
  Ref<Entrance> entrance = area->Add<Entrance>();
  entrance->from = {-300, 0};
  entrance->delay = 0.1f;
  for (float seconds : {0.15f, 0.5f}) {
    area->SetActive(true);
    // Checked before any time passes: 100 - 300 is -200 in both rounds, which shows that the
    // interrupted first round left the goal untouched.
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(-200, 50));
    Seconds(seconds);
    // Applies to the first round, where 0.1 of the 0.15 seconds is delay and the part is still on
    // its way.
    if (seconds < 0.35f) EXPECT_LT(rect.AnchoredPosition().x, 99);
    area->SetActive(false);
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(100, 50));
  }
}

// Frames are sorted into six groups by their rate while a level runs. A level begins with
// LevelStarting and is closed by LevelCleared; a repeated start in between opens no new entry.
TEST_F(WidgetsTest, ALevelKnowsHowSmoothlyItRan) {
  Velodash::The::SetUpdateSender(
      DontDestroyComponentFactory::CreateInstance<RiruzuraVozav::Base::UpdateComponent>());
  Ref<FPSStatisticsService> service = New<FPSStatisticsService>();
  service->Initialize();
  auto events = Velodash::The::LevelEvents();
  // Frames before a level must not be counted.
  Seconds(2, 1 / 25.0);
  events->LevelStarting({.levelIndex = 0});
  Seconds(1.1, 1 / 25.0);
  events->LevelStarting({.levelIndex = 0});  // it is the same level still
  Seconds(3, 1 / 75.0);
  events->LevelCompleted(false);
  events->LevelCleared();
  ASSERT_EQ(service->LevelDatas().size(), 1u);
  const FPSStatisticsService::LevelData& level = service->LevelDatas()[0];
  EXPECT_EQ(level.LevelName, Velodash::The::LevelsConfig()->GetLevelConfigByIndex(0)->Name());
  // 1.1 seconds at 25 frames a second are some 27 frames, yet 2 are counted: about the first
  // second of a level is left out. The remaining frames, at 75 a second, fall into the last group.
  EXPECT_EQ(level.Samples, (std::array<int, 6>{0, 0, 2, 0, 0, level.FramesCount - 2}));
  EXPECT_EQ(level.GetTimeNormalizedPerSample(2), 2 / float(level.FramesCount));
  // Groups run from 0 to 5; an index on either side of them gives 0 instead of reading past the
  // array.
  EXPECT_EQ(level.GetTimeNormalizedPerSample(6) + level.GetTimeNormalizedPerSample(-1), 0);
  EXPECT_LT(level.GetAverageFps(), 59);

  events->LevelStarting({.levelIndex = 0});
  events->LevelCleared();
  // A level that ended without a single frame has an average of 0 and no division by zero. It is a
  // new entry despite the same index, because the earlier one was cleared.
  EXPECT_EQ(service->LevelDatas()[1].GetAverageFps(), 0);
  // After this the service no longer listens, so the level that follows adds no third entry.
  service->Dispose();
  events->LevelStarting({.levelIndex = 0});
  events->LevelCleared();
  EXPECT_EQ(service->LevelDatas().size(), 2u);
}
