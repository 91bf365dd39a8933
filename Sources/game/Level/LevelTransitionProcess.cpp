/*
 * Takes the game from one level to the next as a chain of tasks. Start clears the old level and
 * pauses the Gameplay layer, Run loads the car and the track together, then the bots and the
 * extras, and SetupLevel builds the level from them. ShowLevel waits for the picture, and
 * OnCompleted resumes the layer and calls back. RunStep and the other handlers log a failure and
 * go on, because the layer would stay paused if the chain broke before its end.
 */
#include "Sources/game/Level/LevelTransitionProcess.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossCutScene.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/render/Screenshot.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Sprite.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float delayAfterResourcesUnload = 0.15f;  // seconds
static constexpr double longestRehearsal = 1;              // on weak devices the rest is made ready in view

LevelTransitionProcess::LevelTransitionProcess(Ref<RiruzuraVozav::Base::ILogger> logger,
                                               bool isInitialStartup, bool showInterstitial,
                                               std::vector<Operation> additionalOperations)
    : _logger(std::move(logger)),
      _isInitialStartup(isInitialStartup),
      _showInterstitial(showInterstitial),
      _additionalOperations(std::move(additionalOperations)) {
  Log("Created");
}

void LevelTransitionProcess::Log(const std::string& text) const {
  _logger->Print("[LEVEL TRANSITION PROCESS] " + text);
}

/// A listener that fails must not keep the player from the level, nor do ads.
static void Safely(const std::function<void()>& action) {
  try {
    action();
  } catch (const std::exception&) {
    LogException(std::current_exception(), "on the way to a level");
  }
}
static void Tell(const Events::GameEvent<>& event) {
  Safely([&] { event.Invoke(); });
}

void LevelTransitionProcess::TryShowInterstitialAd(EIntersitialAdDisplayPoint point) const {
  if (point != GlobalGameParameters::Instance()->InterstitialAdDisplayPoint) return;
  Safely([this] {
    // When ads already come after race results, and the no-ads flow exists and isn't at Step1, a
    // transition shows one only if the last level was a special one.
    const bool comesAfterRaces = The::AdsParameters()->data.InterstitialAfterRaceResultsEnabled &&
                                 The::NoAdsFlowService() &&
                                 The::NoAdsFlowService()->CurrentStep() != NoAdsFlowStep::Step1;
    if (comesAfterRaces && The::LevelChanger()->LastActiveLevelType() != ELevelType::Special) return;
    // The view of the placement is reported even when the condition below then shows no ad, as
    // with one completed level or none.
    The::AdEvents()->AdPlacementView.Invoke(EAdType::Interstitial, interstitialOnLevelsPlacement);
    if (The::PlayedLevels()->CompletedLevelsCount() > 1 && !_isInitialStartup)
      The::AdsController()->ShowInterstitial(EInterstitialType::RegularInterstitial);
  });
}

void LevelTransitionProcess::Start(Action<> completionCallback) {
  Log("Start");
  auto scope = RiruzuraVozav::PerformanceLogging::PerformanceLogger::Begin("level_transition_process");
  _completionCallback = std::move(completionCallback);
  LevelEvents& events = *The::LevelEvents();
  // Listeners are told while the old level is still there; it is cleared right after.
  Tell(events.LevelTransitionStarting);
  Level::ClearCurrentLevelIfAny();
  if (The::HasUIController()) {
    The::UIController()->ClearOpenedScreensHistory();
    The::UIController()->HideCurrentScreenUI();
  }
  GetUpdater(EUpdateLayer::Gameplay)->Pause();
  GameUtils::DisableAllActiveCars();
  The::LevelSetupUtility()->SetupLevelBeforeLoad();

  // Nobody awaits this task. The end is told through the completion callback alone.
  Run().Forget();
  Tell(events.LevelTransitionStarted);
  TryShowInterstitialAd(EIntersitialAdDisplayPoint::AtLevelLoadingStart);
}

Task<bool> LevelTransitionProcess::RunStep(std::string name, Operation operation) {
  // A step is counted only when it succeeds, so if one of five fails twice, the last line in the
  // log says 4/5.
  for (int attempt = 0; attempt < 2; ++attempt) {
    try {
      co_await operation();
      Log(Format("{0}: {1}/{2}", "OnLevelTransitionStepIsCompleted", ++stepsCompleted_, stepCount_));
      co_return true;
    } catch (const std::exception&) {
      LogException(std::current_exception(), "can't load " + name);
    }
  }
  co_return false;
}

Task<> LevelTransitionProcess::LoadTrack() {
  LevelChanger& levels = *The::LevelChanger();
  // Made by the first transition and kept in a static member for the later ones.
  if (!*levelLightingSwitcher_) *levelLightingSwitcher_ = New<LevelLightingSwitcher>();
  // Tries at most as many levels as the config holds, so that the search ends even if no track can
  // be loaded.
  for (int left = The::LevelsConfig()->LevelsCount(); left > 0; --left) {
    Ref<LevelConfig> level = levels.GetCurrentLevelConfig();
    Task<> light = (*levelLightingSwitcher_)->SetNewLightingSettingsFromLevelConfig(level);
    Operation load = [level]() -> Task<> {
      Task<Ref<LevelPrefabConfig>> loaded = LevelPrefabConfig::LoadAsync(level->LevelPrefabAddress());
      // WhenAll turns the typed task into the plain one that an Operation returns; the prefab
      // itself isn't used here.
      return WhenAll({loaded});
    };
    const bool isLoaded = co_await RunStep("the track " + level->LevelPrefabAddress(), load);
    // Awaited whether or not the track could be loaded, so that the switcher is done with this
    // level before it gets the next one.
    co_await light;
    if (isLoaded) co_return;
    // Without a replacement the search ends, and Run goes on with no track loaded by this method.
    if (!levels.ReplaceCurrentLevel()) co_return;
  }
}

Task<> LevelTransitionProcess::LoadBots() {
  Operation load = [] {
    if (BossFightHelper::IsBossLevel())
      return BotCarsLoader::Instance()->PrepareBossCar(BossFightHelper::CurrentBoss());
    return BotCarsLoader::Instance()->PrepareBotCars(
        BotsNumberOnLevelCalculationUtility::GetBotsNumberOnLevel(
            *The::LevelChanger()->GetCurrentLevelConfig()));
  };
  if (!co_await RunStep("the bots", load)) co_await BotCarsLoader::Instance()->PrepareBotCars(0);
}

/// Unset for the player's own.
static Ref<CarOverrideParameters> CarOfMission() {
  const Ref<SpecialLevelConfig>& mission = The::LevelChanger()->SelectedSpecialLevelConfig();
  if (!mission) return nullptr;
  return New<CarOverrideParameters>(The::CarBank()->GetItemT(mission->carIDForSpecialMode), 0, true, true,
                                    true);
}

Task<> LevelTransitionProcess::Run() {
  const bool needsCutScene = BossFightHelper::IsBossLevel() && !BossCutScene::Instance();
  // Car, track and bots make three. A boss level whose cut scene isn't there yet and two
  // additional operations give 3 + 1 + 2 = 6. The need for the cut scene is settled once, so that
  // the count fits the steps run below.
  stepCount_ = 3 + int(needsCutScene) + int(_additionalOperations.size());
  Task<bool> car =
      RunStep("the player's car", [] { return PlayerCarActor::SetupPlayerCarAsync(CarOfMission()); });
  TryShowInterstitialAd(EIntersitialAdDisplayPoint::DuringLevelLoading);
  Task<> track = LoadTrack();
  // Remembered before the wait, because ReplaceCurrentLevel in LoadTrack can turn the mission into
  // a regular race.
  const bool isMission = The::LevelChanger()->IsSpecialLevelSelected();
  co_await WhenAll({car, track});
  // The car step above was given the mission's car, so the player's own has to take its place.
  if (isMission && !The::LevelChanger()->IsSpecialLevelSelected())  // it couldn't be loaded: a race instead
    co_await PlayerCarActor::SetupPlayerCarAsync(nullptr);
  // Only after the track, since LoadTrack may have replaced the level, and the number of bots is
  // read from the current level's config.
  Task<> bots = LoadBots();
  if (needsCutScene) co_await RunStep("the arrival of a boss", &BossCutScene::LoadAsync);
  co_await bots;
  // One after another, each to its end. The result of RunStep is ignored, so a failed part doesn't
  // hold back the others.
  for (const Operation& operation : _additionalOperations) co_await RunStep("an additional part", operation);
  co_await SpareTime();
  // A failure goes to the log and no further, since OnCompleted must still run to resume the
  // Gameplay layer.
  try {
    SetupLevel();
  } catch (const std::exception&) {
    LogException(std::current_exception(), "can't set the level up");
  }
  Log("OnAllLevelResourcesAreLoaded.End");
  // On the Common layer, because the Gameplay layer is paused until OnCompleted.
  CallActionDelayed(EUpdateLayer::Common, {Keep(this), [this] { ShowLevel().Forget(); }},
                    delayAfterResourcesUnload);
}

Task<> LevelTransitionProcess::ShowLevel() {
  // Whichever comes first: a world that is ready after 0.4 s ends the wait then, a slower one is
  // shown after 1 s. The limit runs on unscaled time, so a changed time scale can't stretch it.
  co_await WhenAny({Until(&IsWorldReady), Delay(longestRehearsal, TimeFlow::Unscaled)});
  OnCompleted();
}

void LevelTransitionProcess::SetupLevel() {
  {
    // The inner block ends this measurement before that of the clean-up begins.
    auto scope = RiruzuraVozav::PerformanceLogging::PerformanceLogger::Begin("setup_level_after_load");
    The::LevelSetupUtility()->SetupLevelAfterLoad();
  }
  auto scope = RiruzuraVozav::PerformanceLogging::PerformanceLogger::Begin("gc_collect_after_load");
  Sprite::ForgetUnseen();  // windows that were closed for a whole race
  // Comes after the set-up, when what the new level needs is already in use and so stays loaded.
  Assets::FreeUnused();
}

void LevelTransitionProcess::OnCompleted() {
  Log("OnCompleted.Start");
  // With exactly one completed level the rating event goes out but no ad is shown, as
  // TryShowInterstitialAd asks for more than one.
  if (The::PlayedLevels()->CompletedLevelsCount() >= 1 && !_showInterstitial && !_isInitialStartup) {
    Tell(The::ApplicationEvents()->RateTheGameShow);
    TryShowInterstitialAd(EIntersitialAdDisplayPoint::AtLevelLoadingEnd);
  }
  // Resumed first, so that the listeners and the callback below find the layer running.
  GetUpdater(EUpdateLayer::Gameplay)->Resume();
  Tell(The::LevelEvents()->LevelTransitionCompleted);
  // Emptied before the call, so that the process holds on to nothing that the callback captured.
  std::exchange(_completionCallback, {})();
  Safely([] { The::AdsController()->ShowBanner(); });
  Log("OnCompleted.End");
}

}  // namespace Ortavia::Velodash
