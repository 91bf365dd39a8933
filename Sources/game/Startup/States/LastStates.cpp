// The last steps before the game shows itself.
#include "Sources/game/Actors/Car/CarsRepulsionResolver.h"
#include "Sources/game/Bundles/ContentPreloadManager.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Cheats/Registrars/AbTestCheatsRegistrar.h"
#include "Sources/game/Cheats/Registrars/LevelSelectorCheatsRegistrar.h"
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Level/GameMusicPlayer.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/GameDifficultyConfig.h"
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"
#include "Sources/game/PlayerProfile/GameParametersByDeviceTierConfigurator.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/NotificationIntentHandler.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/Startup/MainSceneStartup.h"
#include "Sources/game/Startup/PreloadingController.h"
#include "Sources/game/Startup/ProfileManagers.h"
#include "Sources/game/Startup/StartupStates.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/PurchaseFailedEventHandler.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "Sources/game/Time/VariableTimestepController.h"
#include "Sources/game/Track/CarVelocityChange.h"
#include "Sources/game/UI/Windows/Base/StandaloneUIController.h"
#include "engine/assets/Assets.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"

using namespace Ortavia::Velodash;

namespace RiruzuraVozav::MainFSM {

Task<> NotificationIntentInitializationState::Run() {
  The::NotificationIntentHandler()->Initialize();
  co_return;
}

Task<> PlayerSaveValidationState::Run() {
  // Stays open across several states, as the parent of the scopes measured under WaitForLoad;
  // MainSceneStartupState closes it.
  Context().WaitForLoadScope = PerformanceLogger::Begin(Keys::WaitForLoad, Keys::GameLoading);
  // Polls the processes that earlier states have put on the list, such as WwiseInitializer. An
  // empty list passes at once. There is no time limit, so each process must report HasInited() in
  // the end, after a failure too.
  co_await engine::Until([context = &Context()] {
    return std::ranges::all_of(context->initializationProcesses,
                               [](const auto& process) { return process->HasInited(); });
  });
  Context().startupLogger->Print("All Initialization Processes Completed.");
  The::SetContentPreloadManager(New<ContentPreloadManager>());
  The::SetPurchaseFailedEventHandler(New<PurchaseFailedEventHandler>());
  Context().IsReachedPlayerSave = true;
  The::PlayerProfile()->ValidateSaveData();
  // The track is read while the rest of the game starts.
  const Ref<LevelConfig> level = The::LevelChanger()->GetCurrentLevelConfig();
  // Without a current level, or with an address the assets don't know, the early read is skipped
  // and the start goes on.
  if (level && engine::Assets::Exists(level->LevelPrefabAddress()))
    engine::Assets::Load<engine::SceneObject>(level->LevelPrefabAddress());
}

Task<> LevelContentDownloadManagerInitializationState::Run() {
  Ref<LevelContentDownloadManager> downloads = LevelContentDownloadManager::Instance();
  {
    auto scope = PerformanceLogger::Begin(Keys::LevelContentManagerInitialization, Keys::WaitForLoad);
    // Awaited, because Activate() below needs the manager initialized with the regular and the
    // special levels.
    co_await downloads->Initialize(The::LevelContentDownloadParameters(), The::LevelsConfig()->m_LevelConfigs,
                                   The::SpecialLevelsConfig()->LevelConfigs());
  }
  downloads->Activate();
  // Put into The before the event, so that whoever hears GameMusicPlayerReady can fetch the player
  // from there.
  The::SetGameMusicPlayer(New<Sound::GameMusicPlayer>());
  The::ApplicationEvents()->GameMusicPlayerReady.Invoke();
}

// Runs without a pause from top to bottom, and the order matters: later lines build on what
// earlier ones have set up.
static void CreateManagers(const EnterPointStatesContext& context) {
  The::SetStoreProductManager(New<StoreProductManager>(context.iapLogger, ParametersOf<StoreParameters>()));
  The::SetGameDifficulty(New<GameDifficulty>(The::GameDifficultyConfig()));

  PlayerSettingsSync::ApplySettings(false);
  // Uses the configurator made in GameServicesCreationState, which therefore has to run earlier.
  The::GameParametersByDeviceTierConfigurator()->ResolveAndApplyDeviceTier();
  // The default time steps are remembered before the controller that varies them exists, so the
  // cache can't pick up a changed value.
  TimeScaleUtility::CacheDefaultFixedAndMaxAllowedDeltaTime();
  The::SetVariableTimestepController(New<VariableTimestepController>());

  SpecialLevelsAvailabilityController::EnsureInstanceCreated();
  CarsRepulsionResolver::EnsureInstanceCreated();
  CarVelocityChangeSystem::EnsureInstanceCreated();

  Startup::ProfileManagers::Create();
  The::StoreProductManager()->Connect();  // what is paid may be an offer, and these are there now
}

Task<> GameManagersCreationState::Run() {
  constexpr double LevelContentDownloadWaitTime = 1.5;  // seconds, whether it is there by then or not
  CreateManagers(Context());
  Context().startupLogger->Print("MainSceneStartup Starting...");
  // The wait is a fixed 1.5 s and applies when a regular or boss level is being downloaded at this
  // moment. A download that ends after 0.2 s still costs the full time, and one that needs 20 s
  // goes on behind the game.
  if (LevelContentDownloadManager::Instance()->IsRegularOrBossLevelBeingDownloaded()) {
    auto scope = PerformanceLogger::Begin(Keys::WaitForLevelContentLoad, Keys::WaitForLoad,
                                          "Wait for level content load");
    co_await engine::Delay(LevelContentDownloadWaitTime);
  }
  // The progress is sent to 100 before GameLoadingEnd, so its listeners come after the last
  // report.
  Context().preloadingController->ReportNextProgress(100, 5);
  The::ApplicationEvents()->GameLoadingEnd.Invoke();
}

/// The menu looks for the others only once, so they come before it.
static Task<> InitializeDebugUI() {
  // Each address is loaded and instantiated before the next is begun, so the order of the list is
  // the order of appearance: the debug menu has to stay last.
  for (const char* address : {"UI/FPSIndicatorWidget", "UI/Logger", "UI/DebugMenuUI"}) {
    const Ref<engine::SceneObject> source = co_await engine::Assets::Load<engine::SceneObject>(address);
    Instantiate(source);
  }
}

Task<> DebugUIInitializationState::Run() {
  // Without the debug UI no cheats generator is created here either, so code that asks The for it
  // must expect none.
  if (!Context().IsDebugUIShown) co_return;
  The::SetCheatsGenerator(New<Cheats::CheatsGenerator>());
  // The registrars are given to the generator before the debug UI starts loading.
  The::CheatsGenerator()->Initialize(
      {New<Cheats::LevelSelectorCheatsRegistrar>(), New<Cheats::AbTestCheatsRegistrar>()});
  InitializeDebugUI().Forget();
}

Task<> MainSceneStartupState::Run() {
  constexpr const char* SceneToLoad = "MainScene";
  // Holds back the main scene while a popup is open, for example one the player still has to
  // answer. No controller at all counts as no popup. There is no time limit, so the popup must be
  // closed for the game to go on.
  co_await engine::Until([] {
    Ref<StandaloneUIController> popups = StandaloneUIController::Current();
    return !popups || !popups->HasActivePopup();
  });
  // Not awaited: the flag and the two measurements below mark the moment the scene start is
  // launched, not the moment it is done.
  Startup::MainSceneStartup::Start(SceneToLoad).Forget();
  The::SetInitializeState(The::InitializeState() | EAppInitializeState::FullyCompleted);
  // The inner scope is closed before GameLoading, its parent, which has been open since
  // StartState.
  Context().WaitForLoadScope.Dispose();
  Context().GameLoadingScope.Dispose();
}

}  // namespace RiruzuraVozav::MainFSM
