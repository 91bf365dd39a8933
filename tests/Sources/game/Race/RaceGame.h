// The real game from its start to a track, for tests that drive.
#pragma once

#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelsAnnouncePopupUI.h"
#include "Sources/game/Track/LevelObstacles.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/Obstacle.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/host/Screen.h"
#include "engine/scene/Scene.h"
#include "tests/driver/Driver.h"

namespace Ortavia::Velodash {

class RaceGame : public engine::Driver {
 public:
  struct Options {
    int level = 0;
    bool bots = true;
    bool obstacles = true;
    bool bosses = false;  // else cups lead nowhere, so that all levels are alike
    bool offers = false;  // else the first press begins the race, and garage and store are open
    bool picture = false;
    engine::DeviceProfile device;
    std::string contentFolder;                  // empty: the game's
    std::function<void()> beforeTheFirstFrame;  // to tell the stand-ins what they do
  };
  explicit RaceGame(Options options)
      : Driver({.firstScene = "Startup",
                .picture = options.picture,
                .device = options.device,
                .contentFolder = options.contentFolder}) {
    engine::Assets::UseSourcesOfBundles();  // all tracks, as if they were downloaded
    if (options.beforeTheFirstFrame) options.beforeTheFirstFrame();
    // Held until the game finds them so.
    engine::Ref<RewardsAndProgressionGameParameters> rules;
    engine::Ref<PopupPriorityParameters> popups;
    if (!options.offers) {
      popups = engine::Assets::Get<PopupPriorityParameters>("Parameters/PopupPriorityParameters");
      std::erase_if(popups->_data, [](const auto& view) { return view.PopupTypeName == "BoosterScreenUI"; });
      rules = engine::Assets::Get<RewardsAndProgressionGameParameters>(
          "Parameters/RewardsAndProgressionGameParameters");
      rules->data.LevelsToOpenGarage = rules->data.LevelsToShowProgress = 0;
      rules->data.LevelsToOpenStore = 1;
    }
    WaitForLevel();
    if (!options.bosses) ParametersOf<RewardsAndProgressionGameParameters>()->data.Bosses.clear();
    if (!options.offers)
      The::ViewTriggerService()->UnregisterView(engine::TypeOf<SpecialLevelsAnnouncePopupUI>());
    BotsNumberOnLevelCalculationUtility::SetIsBotsDisabled(!options.bots);
    if (options.level > 0 || !options.bots) {
      The::LevelChanger()->SetCurrentLevelIndex(options.level);
      The::LevelSetupUtility()->PerformLevelTransition(false, false);
      WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
      WaitForLevel();
    }
    if (options.obstacles) return;
    for (const auto& obstacle : std::vector(LevelObstacles::Instance()->RegisteredObstacles()))
      obstacle->sceneObject().SetActive(false);
  }

  void WaitForLevel() { WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30); }
  void WaitForNextLevel() {
    The::LevelSetupUtility()->PerformLevelTransition(true, false);
    WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
    WaitForLevel();
    WaitUntil([] { return LevelTransitionWindowUI::Current()->IsHidingOrHidden(); }, "the window goes");
  }
  template <class Screen>
  void WaitForScreen(double limit = 10) {
    WaitUntil(
        [] {
          return The::UIController()->IsOnScreen<Screen>() &&
                 The::UIController()->CurrentActiveScreenUI()->IsShown();
        },
        engine::TypeOf<Screen>().name, limit);
  }
  /// Races to the results and on to the next start screen.
  void PlayLevel() {
    StartRace();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 110);
    engine::Input::Release();
    GoOn();
    WaitForLevel();
  }

  /// From the results on to the next level, as somebody in a hurry does it.
  void GoOn(const char* chest = "UnlockChestScreenUI/Leave") {
    WaitUntil(
        [this, chest] {
          for (const char* way :
               {"LevelCompletedUIA/Continue", "LevelCompletedBonusMeterUI/Continue",
                "UnlockProgressScreenUI/Progress/Continue", "UnlockProgressScreenUI/Unlocked/Refuse",
                "UnlockChestScreenUI/Continue", chest, "SecretBoxScreenUI/Continue",
                "UILiveOpsScreenThursdayJackpot/Close", "Foot/Race", "CarsOfferScreenUI/Later",
                "BossUnlockScreenUI/Race", "BossLevelCompletedUI/Continue", "BossLevelFailedUI/Retry",
                "BattlePassScreenUI/Back"}) {
            const auto button = engine::Scene::FindObject(way);
            if (!Obstacle(button).empty()) continue;
            Press(button);
            Seconds(0.2);  // who presses again and again never lets a plate end its motion
          }
          return !Level::Current();
        },
        "the way to the next level", 30);
  }

  /// Presses the start and keeps the finger down.
  void StartRace() {
    Hold();
    The::LevelSetupUtility()->StartupLevelAtOnce();
    Frames(1);
  }
  /// A finger in the middle, or so many pixels of a picture 1080 wide beside it.
  void Hold(float aside = 0) {
    engine::Input::Press({float(engine::Screen::Width()) * (0.5f + aside / 1080), 300});
  }
  void MoveFinger(float aside) {
    engine::Input::Move({float(engine::Screen::Width()) * (0.5f + aside / 1080), 300});
  }

  PlayerCarActor& Car() { return *The::PlayerCar(); }
  /// The first of its kind on this track, whatever its plan puts before it.
  engine::SceneObject& FindOnTrack(const std::string& kind) {
    for (const auto& thing : LevelPrefabConfig::Current()->transform().Children()) {
      if (thing->Name() == kind + "1" ||
          (thing->Name().starts_with(kind) && thing->Get<Velodash::Obstacle>()))
        return *thing;
    }
    throw engine::KeyError("there is no " + kind);
  }
};

}  // namespace Ortavia::Velodash
