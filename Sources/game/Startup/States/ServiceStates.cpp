// Most services of the game come to life here. Later ones read what earlier ones have put into The.
#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Bundles/UI/BundlesDownloadIndicator.h"
#include "Sources/game/CloudSaves/CloudSavesService.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/GoogleInGameAds/GoogleInGameAdsController.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardsTutorialPopup.h"
#include "Sources/game/Level/CrashInterstitial.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsBankVelodash.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/MonthlyEvent/MonthlyEventContentService.h"
#include "Sources/game/MonthlyEvent/MonthlyEventService.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/GameParametersByDeviceTierConfigurator.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/ScreenResolutionService.h"
#include "Sources/game/Services/StoreLinkService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"
#include "Sources/game/Sound/SoundManager.h"
#include "Sources/game/Startup/PreloadingController.h"
#include "Sources/game/Startup/SecureTimeProvider.h"
#include "Sources/game/Startup/StartupStates.h"
#include "Sources/game/Startup/WwiseInitializer.h"
#include "Sources/game/Support/GDPRService.h"
#include "Sources/game/Support/HardSoftUpdateService.h"
#include "Sources/game/Support/RateAppService.h"
#include "Sources/game/Support/SupportManager.h"
#include "Sources/game/Track/CollisionIgnoreSystem.h"
#include "Sources/game/Track/RaceLayers.h"
#include "Sources/game/UI/Debug/FPSStatisticsService.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace RiruzuraVozav::MainFSM {

// Builds services in the order of their needs: each constructor takes ready objects out of The, so
// moving a line up can hand it something not yet set. The project configs and screen resolution
// services come from earlier states.
Task<> ServicesCreationState::Run() {
  constexpr const char* ServerProjectId = "com.tarnwick.velodash";
  {
    auto scope = PerformanceLogger::Begin(Keys::ServicesCreation, Keys::GameLoading,
                                          "Creation of different services and managers");
    const EnterPointStatesContext& context = Context();
    The::SetFPSStatisticsService(New<UI::FPSStatisticsService>());
    The::FPSStatisticsService()->Initialize();
    The::SetGDPRService(New<GDPRService>());
    The::SetStoreLinkService(New<StoreLinkService>());

    // The level count is passed as a function and not as a number, so conditions see the player's
    // progress at the moment they are checked. The profile must be in The by the first call.
    auto values = New<ViewPriorityConditionValuesProvider>(UnixTimeProvider::Instance(), [] {
      return The::PlayerProfile()->CompletedRegularAndBossLevelsCount();
    });
    // A chain of three: the parameters go into the factory, then both go into the trigger service.
    // Each link is read back from The, so it must be set before the next is made.
    The::SetViewPriorityParameters(ParametersOf<PopupPriorityParameters>());
    The::SetViewProcessorFactory(New<ViewProcessorFactory>(The::ViewPriorityParameters(), values));
    The::SetViewTriggerService(
        New<ViewTriggerService>(The::ViewPriorityParameters(), The::ViewProcessorFactory()));

    // This service and the update service below both take the store link service, which is set
    // further up.
    The::SetRateAppService(New<RateAppService>(The::StoreLinkService()));
    The::SetHardSoftUpdateService(New<HardSoftUpdateService>(
        context.hardSoftUpdateLogger, The::StoreLinkService(), context.appVersion, true));
    // The login takes the update service made just above, and the leaderboards and cloud saves
    // below take the login. RemoteConfigsInitializationState starts the login through The, so this
    // state has to run before it.
    The::SetUserLoginService(New<UserLoginService>(
        context.serverLogger, The::HardSoftUpdateService(), The::ProjectConfigsService(), The::UpdateSender(),
        The::ScreenResolutionService(), ServerProjectId, context.appVersion));
    The::SetLeaderboardsServiceProvider(
        New<LeaderboardsServiceProvider>(The::LeaderboardsLogger(), The::UserLoginService()));
    New<ViewExecutorLeaderboardsTutorial>()->RegisterView();
    The::SetCloudSavesService(
        New<CloudSavesService>(context.savesLogger, context.playerSaveBarrier, The::UserLoginService()));
  }
  // Reported after the block, so the scope measures the creation alone.
  Context().preloadingController->ReportNextProgress(40, 5);
  co_return;
}

Task<> AnalyticsCreationState::Run() {
  auto scope = PerformanceLogger::Begin(Keys::AnalyticsCreation, Keys::GameLoading);
  The::SetAnalyticsManager(
      New<Analytics::Velodash::AnalyticsManager>(Context().analyticsLogger, Context().appVersion));
  // The manager is in The before its initialization starts, and the state doesn't wait for it:
  // analytics can be reached while they are still starting up.
  The::AnalyticsManager()->Initialize().Forget();
  co_return;
}

Task<> GameServicesCreationState::Run() {
  // Only created here; the device tier is resolved and applied later, in
  // GameManagersCreationState, after the player's settings.
  The::SetGameParametersByDeviceTierConfigurator(New<Startup::GameParametersByDeviceTierConfigurator>(
      Context().gpuTierLogger, The::ScreenResolutionService()));
  The::ApplicationEvents()->LoadingScreenStart.Invoke();
  // The constructor already starts loading the sound bank, and being on this list makes
  // PlayerSaveValidationState wait for it. A process added after that state has finished its wait
  // would hold nobody.
  Context().initializationProcesses.push_back(New<Startup::WwiseInitializer>());
  The::SetVFXManager(New<VFX::VFXManager>());
  The::SetSoundManager(New<Sound::SoundManager>());
  The::SetInputController(New<InputController>(The::UpdateSender()));
  The::SetCollisionIgnoreSystem(New<CollisionIgnoreSystem>());
  SeparateRaceLayers();
  // The indicator is set first and then initialized through The without waiting, like the services
  // below it.
  The::SetBundlesDownloadIndicator(New<BundlesDownloadIndicator>(The::BundlesService()));
  The::BundlesDownloadIndicator()->InitializeAsync().Forget();
  // This service and the cloud saves were created in ServicesCreationState but start working here.
  // Both are forgotten, so a slow network doesn't hold the start.
  The::HardSoftUpdateService()->InitializeAsync().Forget();
  The::CloudSavesService()->InitializeAsync().Forget();
  {
    auto scope = PerformanceLogger::Begin(Keys::CreateAdsController, Keys::GameLoading);
    The::SetAdsController(
        New<AdsController>(The::AdsLogger(), The::ScreenResolutionService(), The::AppLifecycleProvider()));
    const auto& parameters = The::AdsParameters();
    // Without parameters, or with the switch off, no controller is set here, so readers of The
    // must allow for its absence.
    if (parameters && parameters->data.InterstitialOnCrashEnabled)
      The::SetInterstitialOnCrashController(New<InterstitialOnCrashController>(parameters));
  }
  The::SetSupportManager(New<Services::Support::SupportManager>(Context().startupLogger));
  // The support manager and the soft notifications are each set first and initialized after, as
  // their initialization is called through The.
  The::SupportManager()->Initialize().Forget();
  The::SetSoftNotificationsManager(New<SoftNotificationsManager>());
  The::SoftNotificationsManager()->Initialize().Forget();
  co_return;
}

Task<> LiveOpsServicesCreationState::Run() {
  // One clock serves the monthly events and, wrapped in SecureTimeProvider, the live events, so
  // both count from the same server time.
  Ref<UnixTimeProvider> serverClock = UnixTimeProvider::Instance();
  const auto months = BankOf<MonthlyEvent::MonthlyEventsBank>();
  // The content service must be in The before the event service is built, because it is read from
  // there two lines on. Both share the same bank of months.
  The::SetMonthlyEventContentService(
      New<MonthlyEvent::MonthlyEventContentService>(The::BundlesService(), months));
  auto monthlyEvents =
      New<MonthlyEvent::MonthlyEventService>(serverClock, months, The::MonthlyEventContentService());
  The::SetMonthlyEventService(monthlyEvents);
  // Awaited, unlike most initializations in these states: the live events service is created after
  // the monthly events are ready, and the length of this wait adds to the loading.
  co_await monthlyEvents->InitializeAsync();
  {
    auto scope = PerformanceLogger::Begin(Keys::LiveOpsEventServiceCreation, Keys::GameLoading);
    // Takes the player profile as an argument, so the profile has to be loaded before this state
    // runs.
    The::SetLiveOpsEventsService(New<LiveOpsEvents::LiveOpsEventsService>(
        The::EventManager(), The::AppLifecycleProvider(), BankOf<LiveOpsEvents::LiveOpsEventsBankVelodash>(),
        The::PlayerProfile(), Context().liveopsLogger, New<SecureTimeProvider>(serverClock)));
  }
  The::SetGoogleInGameAdsController(New<GoogleInGameAdsController>(The::AdsLogger()));
  Context().preloadingController->ReportNextProgress(60, 3);
}

}  // namespace RiruzuraVozav::MainFSM
