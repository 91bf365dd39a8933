// Content that comes after the game: what must be there before it, and what may follow in the background.
#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Bundles/BundlesStorageURLProvider.h"
#include "Sources/game/Bundles/CatalogUpdateTriggerService.h"
#include "Sources/game/Parameters/BundlesParameters.h"
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/StartupStates.h"
#include "engine/host/Application.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/NativeDialogs/NativeAlertDialog.h"
#include "packages/bundles/Runtime/BundlesServiceFactory.h"

using namespace Ortavia::Velodash;
using namespace RiruzuraVozav::Bundles;
using engine::TimeSpan;
using Ortavia::UnixTimeProvider;

namespace RiruzuraVozav::MainFSM {

// Unset entries of the configured list are dropped, so the result holds only restrictions that can
// be asked.
static BundleLoadingRestrictions RestrictionsOf(const std::vector<Ref<SerializableRestriction>>& configs) {
  BundleLoadingRestrictions restrictions;
  for (const Ref<SerializableRestriction>& config : configs) {
    if (config) restrictions.push_back(config);
  }
  return restrictions;
}

static std::vector<BundleDefinition> BuildBundleDefinitions(const BundlesData& data) {
  std::vector<BundleDefinition> definitions;
  for (const BundleConfig& config : data.Bundles) {
    // A bundle without a label is left out, and the rest of the list still counts.
    if (config.Label.empty()) continue;
    definitions.emplace_back(config.Label, RestrictionsOf(config.HardLoadRestrictions),
                             RestrictionsOf(config.SoftLoadRestrictions),
                             RestrictionsOf(config.CacheRemovalRestrictions), config.Uncompressed, "",
                             config.Priority);
  }
  return definitions;
}

/// A test or a tool may have no server, and then no catalog can be newer.
static bool HasServer() { return !Ortavia::BackendHosts::Current()->Time().empty(); }

Task<> BundlesServiceInitializationState::Run() {
  // The game's own back end has another port at each start.
  const std::string server = Ortavia::BackendHosts::Current()->Time();
  // Set before the service is made, and also when the feature is off.
  BundlesStorageURLProvider::SetBundlesStorageURLOverride(server.empty() ? "" : server + "/levels/");
  const Ref<Base::ILogger>& logger = Context().bundlesLogger;
  const BundlesData& data = The::BundlesParameters()->data;
  if (!data.FeatureEnabled) {
    logger->Print("BundlesService is disabled by configuration");
    // A service is set even now, because BundlesHardLoadingState uses it without looking at
    // FeatureEnabled.
    The::SetBundlesService(BundlesServiceFactory::Create(logger));
    co_return;
  }
  auto scope = PerformanceLogger::Begin(Keys::BundlesServiceInitialization, Keys::GameLoading);
  LoaderConfiguration configuration;
  // They may be remote ones, and none may stop the start.
  constexpr float longestDelay = 600;  // seconds
  // The clamped value is also the lower bound of the longest delay below, so it has to be worked
  // out first.
  const float delay = std::clamp(data.InitialRetryDelaySeconds, 0.0f, longestDelay);
  // At least one, as with 0 no download could ever begin.
  configuration.MaxConcurrentDownloads = std::max(data.MaxConcurrentDownloads, 1);
  configuration.MaxRetryAttempts = std::clamp(data.MaxRetryAttempts, 0, 100);
  configuration.InitialRetryDelay = TimeSpan::FromSeconds(delay);
  // The longest delay can't be shorter than the first: with 5 and 2 configured both become 5, with
  // 900 and 300 both become 600. As the first is at most 600, the bounds of the clamp are never
  // the wrong way round.
  configuration.MaxRetryDelay =
      TimeSpan::FromSeconds(std::clamp(data.MaxRetryDelaySeconds, delay, longestDelay));
  // Both are needed: the setting alone would have the service look for a newer catalog where no
  // server can offer one.
  configuration.UpdateCatalogBeforeLoading = data.UpdateCatalogBeforeLoading && HasServer();
  configuration.SoftBundlesWifiOnly = data.SoftBundlesWifiOnly;
  configuration.AutoResumeSoftBundles = data.AutoResumeSoftBundles;
  configuration.DownloadStallTimeout =
      TimeSpan::FromSeconds(The::LevelContentDownloadParameters()->data.downloadStallTimeoutSeconds);
  The::SetBundlesService(BundlesServiceFactory::Create(BuildBundleDefinitions(data), configuration, logger));
  // The state ends only after this, so the hard loading that follows finds an initialised service.
  co_await The::BundlesService()->InitializeAsync();
}

Task<> BundlesHardLoadingState::Run() {
  const Ref<Base::ILogger>& logger = Context().bundlesLogger;
  auto catalogs = New<CatalogUpdateTriggerService>(logger);
  const BundlesData& data = The::BundlesParameters()->data;
  if (HasServer()) {
    // Only started here and not awaited, so that the wait below can give up on it. The task is
    // kept to ask whether it is done.
    const Task<> update = catalogs->TryUpdateCatalogsAsync(
        The::BundlesService(), catalogs->CheckShouldForceCatalogUpdate(The::UserLoginService()->ClearAll()),
        data.CatalogUpdateTotalTimeoutSeconds, data.CatalogUpdatePerAttemptTimeoutSeconds,
        data.CatalogUpdateRetryAttempts);
    // A slow server is waited for no longer: what it sends then serves later downloads.
    co_await engine::Until([update, until = Context().WaitsForServerUntil] {
      // The deadline is a point in time from the context, not a length, so time spent in earlier
      // states counts too. If it has passed already, there is no wait at all.
      return update.Done() || engine::Time::Real() >= until;
    });
    // Lets the update run on by itself when the deadline came first. Its result isn't looked at,
    // and the required bundles are loaded either way.
    update.Forget();
  }

  auto scope = PerformanceLogger::Begin(Keys::BundlesHardLoading, Keys::GameLoading);
  Ref<IBundlesProcess> process = co_await The::BundlesService()->LoadRequiredAsync();
  // Only Failed stops the start-up; no process at all, or one with another status, lets it go on.
  if (!process || process->Status() != ProcessStatus::Failed) co_return;
  const BundleLoadError& error = process->Error();
  logger->Error("LoadRequiredAsync failed: " + error.ToText());
  using namespace Base::NativeDialog;
  // Awaited, so that the player can read the message before the game quits.
  co_await New<NativeAlertDialog>()->ShowAsync({"Download Error",
                                                "Failed to download required game data: " + error.Message,
                                                Eandroid_IconStatus::Alert});
  // Has to come before the throw: ReportStartupStop only logs while the application is quitting,
  // and otherwise a second dialog would follow this one.
  engine::Application::Quit(1);  // the player knows why
  // The error leaves Run, so RunToEnd doesn't call EndState and no later state begins without its
  // content. A plain co_return would go on to the next state.
  throw engine::Error("Required bundles failed to load: " + error.ToText());
}

static void OnTimeReceivedForSoftBundles() {
  // Takes itself off the event first, so that the resume is asked for once. It is a free function,
  // as the state that subscribed it has ended long before the time may come.
  UnixTimeProvider::Instance()->OnTimeReceived().Unsubscribe<&OnTimeReceivedForSoftBundles>();
  The::BundlesService()->RequestSoftLoadResume();
}

static Task<> RemoveExpiredBundlesFromCacheInBackground() {
  // Lives in the coroutine and so measures the whole removal, not just its start.
  auto scope = PerformanceLogger::Begin(Keys::BundlesCacheCleanup, Keys::WaitForLoad);
  co_await The::BundlesService()->RemoveFromCacheAsync();
}

Task<> BundlesSoftLoadingState::Run() {
  // With the feature off there is nothing to load or remove, and the next state follows at once.
  if (!The::BundlesParameters()->data.FeatureEnabled) co_return;
  {
    auto scope = PerformanceLogger::Begin(Keys::BundlesSoftLoading, Keys::WaitForLoad);
    // Returns without being awaited, so the scope around it measures the start of the loading and
    // not the downloads.
    The::BundlesService()->LoadInBackground();
  }
  // If the time is known already, the loading has just begun with it and needs no resume.
  if (!UnixTimeProvider::Instance()->IsTimeReceived())
    UnixTimeProvider::Instance()->OnTimeReceived().Subscribe<&OnTimeReceivedForSoftBundles>();
  // Not awaited: the next state needn't wait for old content to be removed.
  RemoveExpiredBundlesFromCacheInBackground().Forget();
  co_return;
}

}  // namespace RiruzuraVozav::MainFSM
