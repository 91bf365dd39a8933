// From the first frame to the loading screen.
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/RemoteConfigs/RemoteConfigManifestProvider.h"
#include "Sources/game/Services/ScreenResolutionService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/PreloadingController.h"
#include "Sources/game/Startup/StartupStates.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "engine/assets/Assets.h"
#include "engine/sdk/CrashReports.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Text.h"

using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace RiruzuraVozav::MainFSM {

Task<> StartState::Run() {
  // Kept in the context and not in a local, because it has to outlive this state:
  // MainSceneStartupState disposes of it at the end of the loading.
  Context().GameLoadingScope = PerformanceLogger::Begin(Keys::GameLoading);
  // A plain assignment, which drops any earlier flags; later states add theirs with OR.
  The::SetInitializeState(EAppInitializeState::Started);
  co_return;
}

Task<> InitializeInfrastructureState::Run() {
  auto scope = PerformanceLogger::Begin(Keys::InfrastructureInitialization, Keys::GameLoading,
                                        "Creation of loggers and subsystems");
  The::InitCommon();
  UpdateLayersManager::Create(UpdatesSystem::Instance());
  The::SetLevelSetupUtility(New<LevelSetupUtility>(Context().startupLogger));
  // The provider is in The before its initialization starts, and that isn't awaited.
  // EarlyConfigsServicesCreationState asks this provider for the manifest, so it has to come
  // later.
  The::SetRemoteConfigManifestProvider(New<RemoteConfigManifestOnCdnProvider>(
      Context().enableRemoteConfigs, Context().configsLogger, Context().appVersion));
  The::RemoteConfigManifestProvider()->InitializeAsync().Forget();
  co_return;
}

// The logger is taken by value: the coroutine keeps its own reference in its frame, which stays
// valid across the co_await.
static Task<> InitializeCrashReports(Ref<Base::ILogger> logger) {
  auto scope = PerformanceLogger::Begin(Keys::FirebaseInitialization, Keys::FirstSdkInitialization);
  engine::sdk::CrashReports& reports = engine::sdk::CrashReports::Current();
  const std::string dependencies = co_await reports.CheckDependencies();
  // Any other answer is logged and leaves the three switches below untouched. The function returns
  // normally, so the start goes on without crash reports.
  if (dependencies != "Available") {
    logger->Error("The crash reports lack something on this device: " + dependencies);
    co_return;
  }
  reports.SetCollectsCrashes(true);
  reports.SetReportsErrorsAsFatal(true);
  reports.SetCollectsAnalytics(true);
}

static Task<> InitializeAssets(Ref<Base::ILogger> logger) {
  constexpr std::string_view AddressablesPreloadLabel = "Preload";
  auto scope = PerformanceLogger::Begin(Keys::AddressablesInitialization, Keys::FirstSdkInitialization);
  logger->Print("Asset system: initialization started");
  const std::vector<std::string> preloaded = engine::Assets::WithLabel(AddressablesPreloadLabel);
  logger->Print("Asset system: initialization completed");
  logger->Print("Asset system: preload started");
  // The label decides what is preloaded; with no address under it the loop does nothing.
  for (const std::string& address : preloaded) engine::Assets::Load<engine::SceneObject>(address);
  logger->Print("Asset system: preload completed");
  co_return;
}

Task<> FirstSdkInitializationState::Run() {
  auto scope = PerformanceLogger::Begin(Keys::FirstSdkInitialization, Keys::GameLoading);
  // The two parts don't depend on each other. The crash reports are the part with a co_await
  // inside, so the length of this step hangs on their dependency check.
  co_await engine::WhenAll(
      {InitializeCrashReports(Context().startupLogger), InitializeAssets(Context().startupLogger)});
}

Task<> LoadTMPSettingsState::Run() {
  auto scope = PerformanceLogger::Begin(Keys::LoadTMPSettings, Keys::GameLoading);
  engine::Text::LoadFonts();
  co_return;
}

Task<> StartPreloadingState::Run() {
  // Neither the window nor the controller's initialization is awaited, so the next states already
  // run while these are loading.
  LevelTransitionWindowUI::LoadLevelTransitionWindow().Forget();
  Context().preloadingController->InitAsync({}).Forget();
  // The states report 25 here, then 40 in ServicesCreationState, 60 in
  // LiveOpsServicesCreationState and 100 in GameManagersCreationState. A step put between them
  // needs a value between its neighbours, or the progress would go backwards.
  Context().preloadingController->ReportNextProgress(25, 5);
  // ServicesCreationState and GameServicesCreationState hand this service on to others, so it must
  // be set before they run.
  The::SetScreenResolutionService(New<Startup::ScreenResolutionService>(Context().startupLogger));
  co_return;
}

}  // namespace RiruzuraVozav::MainFSM
