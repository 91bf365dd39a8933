#include "Sources/game/Level/LevelTransitionProcess.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/CarRespawnPositionCalculationUtility.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Level/BotCarsLoader.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Windows/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float delayAfterResourcesUnload = 0.15f;  // seconds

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

void LevelTransitionProcess::Start(Action<> completionCallback) {
  Log("Start");
  auto scope = RiruzuraVozav::PerformanceLogging::PerformanceLogger::Begin("level_transition_process");
  _completionCallback = std::move(completionCallback);
  EventManager& events = *The::EventManager();
  events.LevelTransitionStarting.Invoke();
  Ref<LevelConfig> level = The::LevelChanger()->GetCurrentLevelConfig();
  Level::ClearCurrentLevelIfAny();
  if (The::HasUIController()) {
    The::UIController()->ClearOpenedScreensHistory();
    The::UIController()->HideCurrentScreenUI();
  }
  GetUpdater(EUpdateLayer::Gameplay)->Pause();
  GameUtils::DisableAllActiveCars();
  The::LevelSetupUtility()->SetupLevelBeforeLoad();

  if (!*levelLightingSwitcher_) *levelLightingSwitcher_ = New<LevelLightingSwitcher>();
  (*levelLightingSwitcher_)->SetNewLightingSettingsFromLevelConfig(level).Forget();
  Run(level).Forget();
  events.LevelTransitionStarted.Invoke();
}

Task<> LevelTransitionProcess::RunStep(std::string name, Operation operation) {
  try {
    co_await operation();
  } catch (const std::exception&) {
    Log("Can't load " + name);
    throw;
  }
  Log(Format("{0}: {1}/{2}", "OnLevelTransitionStepIsCompleted", ++stepsCompleted_, stepCount_));
}

Task<> LevelTransitionProcess::Run(Ref<LevelConfig> level) {
  stepCount_ = 3 + int(_additionalOperations.size());
  Task<> car = RunStep("the player's car", [] { return PlayerCarActor::SetupPlayerCarAsync(nullptr); });
  Task<> track = RunStep("the track " + level->LevelPrefabAddress(), [level]() -> Task<> {
    Task<Ref<LevelPrefabConfig>> loaded = LevelPrefabConfig::LoadAsync(level->LevelPrefabAddress());
    return WhenAll({loaded});
  });
  co_await WhenAll({car, track});
  co_await RunStep("the bots", [level] {
    return BotCarsLoader::Instance()->PrepareBotCars(
        BotsNumberOnLevelCalculationUtility::GetBotsNumberOnLevel(*level));
  });
  for (const Operation& operation : _additionalOperations) co_await RunStep("an additional part", operation);

  {
    auto scope = RiruzuraVozav::PerformanceLogging::PerformanceLogger::Begin("setup_level_after_load");
    The::LevelSetupUtility()->SetupLevelAfterLoad();
  }
  {
    auto scope = RiruzuraVozav::PerformanceLogging::PerformanceLogger::Begin("gc_collect_after_load");
    Assets::FreeUnused();
  }
  Log("OnAllLevelResourcesAreLoaded.End");
  CallActionDelayed(EUpdateLayer::Common, Bind<&LevelTransitionProcess::OnCompleted>(Keep(this)),
                    delayAfterResourcesUnload);
}

void LevelTransitionProcess::OnCompleted() {
  Log("OnCompleted.Start");
  EventManager& events = *The::EventManager();
  if (PlayerProfile::Current()->CompletedLevelsCount() >= 1 && !_showInterstitial && !_isInitialStartup) {
    events.RateTheGameShow.Invoke();
  }
  GetUpdater(EUpdateLayer::Gameplay)->Resume();
  events.LevelTransitionCompleted.Invoke();
  std::exchange(_completionCallback, {})();
  Log("OnCompleted.End");
}

}  // namespace Ortavia::Velodash
