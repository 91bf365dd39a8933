// What the game knows when it starts: configs, texts and the player's progress, then what the server and
// tests change about them.
#include <algorithm>
#include <memory>

#include "Sources/Common/Localization/LocalizationDataConfig.h"
#include "Sources/Common/Localization/Localizer.h"
#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/Common/Network/DeviceCredential.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/AbTests/AbTestSelectionService.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/PlayerSettings.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/RemoteConfigs/RemoteConfigManifestProvider.h"
#include "Sources/game/RemoteConfigs/RemoteConfigsService.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/StartupStates.h"
#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"

using namespace Ortavia;
using namespace Ortavia::Localization;
using namespace Ortavia::Velodash;

namespace RiruzuraVozav::MainFSM {

// Both holders go into The first, because the preloads below are called through The; the two then
// run side by side, and the state ends when the slower one has finished.
Task<> ConfigsPreloadingState::Run() {
  const Ref<Base::ILogger>& logger = Context().startupLogger;
  logger->Print("Banks & Parameters preload Started");
  The::SetDataBanksHolder(New<DataBanksHolder>(logger));
  The::SetParametersConfigsHolder(New<ParametersConfigsHolder>(logger));
  {
    auto scope = PerformanceLogger::Begin(Keys::ConfigsPreloading, Keys::GameLoading);
    co_await engine::WhenAll(
        {The::DataBanksHolder()->PreloadAsync(), The::ParametersConfigsHolder()->PreloadAsync()});
  }
  logger->Print("Banks & Parameters preload Completed");
}

// The synchronization takes the manifest as its argument, so the two waits can't be joined into
// one. InitializeInfrastructureState must have put the manifest provider into The by now.
static Task<> SynchronizeConfigs() {
  auto scope = PerformanceLogger::Begin(Keys::RootConfigsSynchronization, Keys::GameLoading);
  auto manifest = co_await The::RemoteConfigManifestProvider()->GetManifestAsync();
  co_await The::RemoteConfigsService()->StartSynchronizeConfigsAsync(manifest);
}

Task<> EarlyConfigsServicesCreationState::Run() {
  {
    auto scope = PerformanceLogger::Begin(Keys::ConfigServicesCreation, Keys::GameLoading,
                                          "Early creation of ProjectConfigsService and RemoteConfigsService");
    const EnterPointStatesContext& context = Context();
    The::SetProjectConfigsService(
        New<ProjectConfigsService>(context.enableRemoteConfigs, context.configsLogger, context.appVersion));
    // The remote service is handed the project service from The, so the project service has to be
    // created first.
    The::SetRemoteConfigsService(New<RemoteConfigsService>(context.enableRemoteConfigs, context.configsLogger,
                                                           The::ProjectConfigsService(), context.appVersion));
  }
  // Forgotten on purpose of order: the state ends at once and the download goes on beside the next
  // steps. The start waits for its outcome in RemoteConfigsInitializationState, and there with a
  // time limit. The call stands outside the block, so the creation scope doesn't measure the
  // network.
  SynchronizeConfigs().Forget();
  co_return;
}

Task<> LoadLocalizationState::Run() {
  auto scope = PerformanceLogger::Begin(Keys::LoadLocalization, Keys::GameLoading);
  The::SetLocalizationProvider(New<DefaultLocalizationProvider>(
      BankOf<LocalizationDataConfig>(), Context().startupLogger,
      LocaleLanguageExtensions::ToLocaleLanguage(engine::Device::Profile().language)));
  // The provider is handed to Localizer before the forced update, so that the texts refreshed by
  // it are looked up in the new language data.
  Localizer::SetProvider(The::LocalizationProvider());
  TextComponentLocalizerBase::ForceUpdateAll();
  co_return;
}

Task<> PlayerProfileLoadState::Run() {
  PlayerProfile::Load(Context().startupLogger, The::UpdateSender());
  PlayerSettings::Load();
  co_return;
}

// Runs forgotten beside the config wait and may outlive the loading; its scope names no
// GameLoading parent, unlike most scopes here.
static Task<> ConnectToServer() {
  auto scope = PerformanceLogger::Begin(Keys::ConnectToServer);
  auto getUserId = PerformanceLogger::Begin(Keys::GetUserId, Keys::ConnectToServer);
  const std::string userId = DeviceCredential::Get();
  // Closed by hand, otherwise the measurement of the user id would last to the end of the function
  // and take in the whole login.
  getUserId.Dispose();
  auto login = PerformanceLogger::Begin(Keys::UserLoginServiceInitialization, Keys::ConnectToServer);
  co_await The::UserLoginService()->InitializeAsync(userId);
}

static Task<> ApproveConfigs() {
  // The utility is tested for null before it is asked, so the wait also holds while The has none.
  // The remote service hears of the level after the first level setup is complete, not when the
  // configs are applied.
  co_await engine::Until(
      [] { return The::LevelSetupUtility() && The::LevelSetupUtility()->IsInitialLevelSetupCompleted(); });
  The::RemoteConfigsService()->OnLevelReached();
}

Task<> RemoteConfigsInitializationState::Run() {
  constexpr float TimeoutRemoteConfigsSeconds = 1.5f, TimeoutNoInetRemoteConfigsSeconds = 0.5f;
  // The deadline is fixed before any waiting, and AbTestResolveState uses the same one, so the two
  // waits share 1.5 s instead of adding up. If the real time is 10.0 here, the deadline is 11.5;
  // configs that take 1.2 s leave 0.3 s for the server time, and configs that use up the limit
  // leave none.
  Context().WaitsForServerUntil = engine::Time::Real() + TimeoutRemoteConfigsSeconds;
  ConnectToServer().Forget();
  Ref<IConfigs> configs = co_await The::RemoteConfigsService()->InitializeWithTimeoutAsync(
      TimeoutRemoteConfigsSeconds, TimeoutNoInetRemoteConfigsSeconds);
  {
    auto scope = PerformanceLogger::Begin(Keys::ApplyConfigs, Keys::GameLoading);
    The::ProjectConfigsService()->ApplyConfigs(configs, The::RemoteConfigsService());
  }
  // A null result still goes through ApplyConfigs above, but there is then nothing to approve. The
  // flags below are joined with OR, so those set by earlier states stay.
  if (configs) ApproveConfigs().Forget();
  // Both, however far the login is.
  The::SetInitializeState(The::InitializeState() | EAppInitializeState::ReadyConfigs |
                          EAppInitializeState::ReadyServer);
}

/// Nobody comes into a test with dates before the time is known.
static Task<> LearnTimeForTests(double until) {
  const auto& tests = ParametersOf<AbTestParameters>()->data.tests;
  // If no test lacks the time, the server isn't asked and the start loses nothing here. An empty
  // list of tests ends here too.
  if (std::ranges::none_of(tests, &AbTestDefinition::LacksTime)) co_return;
  const Ref<UnixTimeProvider> server = UnixTimeProvider::Instance();
  // The answer may come after the deadline, when this coroutine and its locals are gone. The
  // callback therefore shares ownership of the flag instead of pointing at a local.
  const auto isAnswered = std::make_shared<bool>(false);
  server->GetUnixTimeFromServer({server, [isAnswered](bool) { *isAnswered = true; }});
  // Whichever comes first ends the wait: the answer, whatever bool it carries, or the deadline.
  // With a deadline already past the condition is true from the start.
  co_await engine::Until([=] { return *isAnswered || engine::Time::Real() >= until; });
}

Task<> AbTestResolveState::Run() {
  // The time is learned before Update() chooses the tests. The deadline is written by
  // RemoteConfigsInitializationState, which therefore has to run earlier.
  co_await LearnTimeForTests(Context().WaitsForServerUntil);
  auto patcher =
      New<ConfigPatcher>(&ProjectConfigsService::FindConfig,
                         The::ProjectConfigsService()->SerializerSettings(), Context().configsLogger);
  New<AbTestSelectionService>(The::ProjectConfigsService(), ParametersOf<AbTestParameters>(), patcher,
                              Context().appVersion, Context().configsLogger)
      ->Update();
}

}  // namespace RiruzuraVozav::MainFSM
