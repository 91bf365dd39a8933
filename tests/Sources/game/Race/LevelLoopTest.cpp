// How one level leads to the next.
#include <gtest/gtest.h>
#include <malloc.h>
#include <fstream>
#include <map>
#include <string>
#include <vector>

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelStartupActionsQueue.h"
#include "Sources/game/Parameters/AICarsCustomizationParameters.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "Sources/game/Values/CurrencySources.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/RectTransform.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/WhatIsLeft.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

// The race as it comes when a test asks for nothing special.
struct LoopGame : RaceGame {
  LoopGame() : RaceGame({}) {}
};

}  // namespace

TEST(LevelLoopTest, TellsItsStepsInTheirOrder) {
  LoopGame game;
  Ref<Object> listener = New<Object>();
  std::string told;
  // Takes and ignores whatever arguments an event has, so one helper fits them all. The step is
  // copied, while the text is shared by reference.
  auto tell = [&](const char* step) { return [&told, step](auto&&...) { told += std::string(step) + " "; }; };
  The::LevelEvents()->LevelTransitionStarting += {listener, tell("starting")};
  The::LevelEvents()->LevelTransitionStarted += {listener, tell("started")};
  The::LevelEvents()->LevelTransitionCompleted += {listener, tell("loaded")};
  The::LevelEvents()->LevelStarting += {listener, tell("level")};
  The::RaceEvents()->RaceStarted += {listener, tell("race")};
  The::RaceEvents()->PlayerFinished += {listener, tell("finish")};
  The::LevelEvents()->LevelCompleted += {listener, tell("completed")};
  The::LevelEvents()->LevelCleared += {listener, tell("cleared")};
  game.WaitForNextLevel();
  game.Press("StartScreenUI/Start");
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 110);
  game.GoOn();
  game.WaitForLevel();
  // The first change of levels has nothing to clear, as no race came before it. In the second,
  // "cleared" must come between "starting" and "started".
  EXPECT_EQ(told, "starting started loaded level race finish completed starting cleared started loaded ");
}

TEST(LevelLoopTest, StepsBeforeARaceFollowEachOtherUntilTheyAreStopped) {
  Driver game;
  std::string told;
  // Notes when it is executed and keeps the callback instead of calling it, so the test decides
  // when a step is done. The text must outlive the step, which holds only a reference.
  struct Step final : Object, ILevelStartupAction {
    Step(std::string& told, char name, int priority) : told(told), name(name), priority(priority) {}
    int Priority() const override { return priority; }
    void Execute(const Action<>& completionCallback) override {
      told += name;
      complete = completionCallback;
    }
    void StopExecution() override { told += '!'; }
    std::string& told;
    const char name;
    const int priority;
    Action<> complete;
  };
  auto a = New<Step>(told, 'a', 1), b = New<Step>(told, 'b', 2), c = New<Step>(told, 'c', 1);
  LevelStartupActionsQueue& queue = *LevelStartupActionsQueue::Instance();
  // The queue goes by priority first and then by the order of adding: b has 2 and leads, a and c
  // share 1 and stay as they were added.
  for (const auto& step : {a, b, c}) queue.AddAction(step);
  const Action<> start = {&queue, [&told] { told += " start "; }};
  queue.ExecuteStartupActions(start);
  // Each completion lets the next step begin, so the callbacks must be called in just this order.
  // The last one leads to the start.
  for (const auto& step : {b, a, c}) step->complete();
  EXPECT_EQ(told, "bac start ");

  told.clear();
  // The steps are still in the queue after a full run and can be run again.
  queue.ExecuteStartupActions(start);
  b->complete();
  queue.StopActionsExecution();
  // The step was stopped but still holds its callback. Calling it late must neither execute c nor
  // reach the start.
  a->complete();
  EXPECT_EQ(told, "ba!") << "what it still tells moves nothing";
}

TEST(LevelLoopTest, TheSkyCanBeTakenAwayAndPutBack) {
  LoopGame game;
  // Holding the material keeps it alive while it is out of the environment, so the comparison at
  // the end is about the same object.
  const Ref<Material> sky = Environment::Current().sky;
  ASSERT_TRUE(sky);
  LevelConfig::RemoveSkybox();
  The::LevelChanger()->GetCurrentLevelConfig()->RestoreSkybox();
  EXPECT_EQ(Environment::Current().sky, sky);
}

TEST(LevelLoopTest, ALevelMayHaveFogOfItsOwn) {
  LoopGame game;
  const Ref<LevelConfig> level = The::LevelChanger()->GetCurrentLevelConfig();
  level->fogEnabled = true;
  level->fogEndDistance = 300;
  // The fog is read when a level is set up, so the config is changed first and the same level is
  // then entered again.
  The::LevelSetupUtility()->PerformLevelTransition(false, false);
  // Has to come before the wait for the level, which the old one, still standing, could satisfy at
  // once.
  game.WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
  game.WaitForLevel();
  EXPECT_EQ(Environment::Current().fogEnd, 300);
}

TEST(LevelLoopTest, ATrackGoesWithItsModelsAndItsSky) {
  LoopGame game;
  auto renderer = LevelPrefabConfig::Current()->GetInChildren<MeshRenderer>();
  // A weak reference shows whether the model is still alive without keeping it so.
  Weak<Mesh> model = renderer->GetMesh();
  // Lets go of the renderer, too, or the test itself would keep the old track's model.
  renderer = {};
  Weak<Material> sky = Environment::Current().sky;
  ASSERT_TRUE(model.Lock() && sky.Lock());
  // It has to be another level, since the same one would need its model and sky again.
  The::LevelChanger()->SetCurrentLevelIndex(1);
  The::LevelSetupUtility()->PerformLevelTransition(false, false);
  game.WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
  game.WaitForLevel();
  EXPECT_FALSE(model.Lock());
  EXPECT_FALSE(sky.Lock());
}

TEST(LevelLoopTest, LongRowsOfLevelsLeaveNothingBehind) {
  mallopt(M_ARENA_MAX, 1);  // all threads share one, or what a worker holds would count now and then
  // Without consent no reports wait in memory for a server.
  RaceGame game({.beforeTheFirstFrame = [] { Preferences::SetWhole("GDPRService.ConsentRefused", 1); }});
  // Templates stay once they are loaded, so each bot with other looks would bring some.
  auto looks = ParametersOf<AICarsCustomizationParameters>();
  // With a single entry in each list, all bots have to choose the same looks.
  for (auto* items : {&looks->data.CarsProgress, &looks->data.TiresProgress, &looks->data.SkinsProgress,
                      &looks->data.NeonsProgress}) {
    items->resize(1);
  }
  // Nor does the light of a track go once it was seen, so all tracks come first, and all windows between two
  // races.
  const int round = 28;
  for (int level = 0; level < round; ++level) game.PlayLevel();
  // Counted only after the first round, when everything that stays once loaded is there.
  std::map<std::string, int> objects = ObjectsAlive();
  const size_t memory = mallinfo2().uordblks;
  for (int level = 0; level < 12; ++level) game.PlayLevel();  // the same track again
  EXPECT_EQ(The::PlayedLevels()->CompletedRegularLevelsOnMainCounter(), round + 12);
  // Fewer than 12 more of a kind may be alive after 12 levels, so a single object left by each
  // level already fails. A kind that wasn't there before counts from 0.
  for (const auto& [name, alive] : ObjectsAlive()) EXPECT_LT(alive, objects[name] + 12) << name;
  // Allows 2 MiB for the twelve levels together, about 170 KB for each.
  EXPECT_LE(mallinfo2().uordblks, memory + (2 << 20));
}

TEST(LevelLoopTest, ADamagedTrackIsReplacedByAnother) {
  LoopGame game;
  const Ref<LevelConfig> damaged = The::LevelChanger()->GetCurrentLevelConfig();
  // Kept so that the config can be repaired after the damaged track was met.
  const auto track = damaged->levelPrefabAssetReference;
  damaged->levelPrefabAssetReference = AssetRef<SceneObject>("Cars/Body");  // there, but no track
  game.WaitForNextLevel();
  // The failure must not pass silently: the log has to name the asset that is no track.
  EXPECT_NE(game.TakeLog().find("Cars/Body"), std::string::npos);
  EXPECT_NE(The::LevelChanger()->GetCurrentLevelConfig(), damaged);
  damaged->levelPrefabAssetReference = track;
  // Played on the replacement, yet the counter must move on by one, or the player would meet the
  // damaged level's number again.
  game.PlayLevel();
  EXPECT_EQ(The::PlayedLevels()->CompletedRegularLevelsOnMainCounter(), 1) << "it counts as the damaged one";
}

TEST(LevelLoopTest, AListenerThatFailsKeepsNobodyFromALevel) {
  LoopGame game;
  Ref<Object> listener = New<Object>();
  LevelEvents& events = *The::LevelEvents();
  // The three events have the same type, so one loop can make each of them fail.
  for (auto* event :
       {&events.LevelTransitionStarting, &events.LevelTransitionStarted, &events.LevelTransitionCompleted}) {
    *event += {listener, [] { throw StateError("no idea"); }};
  }
  game.WaitForNextLevel();
  game.TakeLog();
  // Although each step of the change has thrown in a listener, the start screen must be usable and
  // lead to a level.
  game.Press("StartScreenUI/Start");
  EXPECT_TRUE(Level::Current());
}

TEST(LevelLoopTest, AnImpatientFingerStartsOneRace) {
  LoopGame game;
  int started = 0;
  Ref<Object> listener = New<Object>();
  The::LevelEvents()->LevelStarting += {listener, [&](auto&&...) { ++started; }};
  // The centre of the button is known in its own coordinates and is turned into those of the
  // screen when pressed.
  auto& button = static_cast<RectTransform&>(game.Find("StartScreenUI/Start").transform());
  game.Seconds(2);
  // Three different fingers go down on the button two frames apart, and none is lifted, so the
  // later ones arrive while the first start is under way.
  for (int finger = 0; finger < 3; ++finger) {
    Input::Press(Vec2(button.PointToWorld(Vec3(button.Rect().Center(), 0))), finger);
    game.Frames(2);
  }
  EXPECT_EQ(started, 1);
}

TEST(LevelLoopTest, WhoPressedAPriceBeforeTheStartRacesInPeace) {
  LoopGame game;
  game.StartRace();
  // Tells of a failed purchase in the middle of the race, as if a press from before the start were
  // answered only now.
  The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::CarUpgrade, ECurrencyType::Money, 500);
  game.Seconds(2);
  EXPECT_FALSE(The::UIController()->Popups().ActivePopup()) << "its way to the store leads to no results";
}

TEST(LevelLoopTest, ResultsWaitForWhoComesBackFromTheStore) {
  LoopGame game;
  game.StartRace();
  AIIndependentCarBehaviour::TakeOverPlayerCar();
  game.WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 110);
  Input::Release();
  Ref<Object> listener = New<Object>();
  bool areDue = false;
  The::LevelEvents()->LevelCompleted += {listener, [&](bool) { areDue = true; }};
  bool isInStore = false;
  // Goes back and forth between race and store until the results are due, so they may come due on
  // either screen or during a change.
  while (!areDue) {  // one screen after the other
    game.Frames(1);
    // A change of screens takes several frames, and the next one must not be asked for before it
    // is done.
    if (The::UIController()->ScreenTransitionState() != EScreenTransitionState::None) continue;
    // Gives the old value and stores the opposite, so the first pass goes to the store and the
    // second comes back.
    if (std::exchange(isInStore, !isInStore)) {
      The::UIController()->ChangeScreenUITo(*FindType("RaceModeScreenUI"));
    } else {
      The::UIController()->ChangeScreenUIToStore();
    }
  }
  // From wherever the player was, the results must still appear and lead on.
  game.GoOn();
}

TEST(LevelLoopTest, WithoutBotsThereIsARaceAllTheSame) {
  LoopGame game;
  // Empties the list and keeps what was in it, as it is needed again below.
  auto profiles = std::exchange(The::AIParameters()->AICarProfiles, {});
  // The current level already has its bots, so the empty list shows only in the next one.
  game.WaitForNextLevel();
  EXPECT_NE(game.TakeLog().find("the bots"), std::string::npos);
  EXPECT_EQ(GameUtils::GetAllCarsInRace().size(), 1u);
  game.PlayLevel();
  game.TakeLog();
  The::AIParameters()->AICarProfiles = std::move(profiles);
  game.WaitForNextLevel();
  // The player and seven bots, so one race without them has no lasting effect.
  EXPECT_EQ(GameUtils::GetAllCarsInRace().size(), 8u);
}
