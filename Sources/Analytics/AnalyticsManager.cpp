/*
 * Assembles the analytics: it loads the player's analytics profile, registers the providers that
 * consent and configuration allow, and creates the services that report on the game. The
 * constructor does all of this; Initialize must follow, and tells two of the services once the
 * analytics service is ready. Withdrawn consent narrows the event routes in place, while given
 * consent replaces the whole manager with a new one. The id and attribution getters pass through
 * to the attribution provider, if there is one.
 */
#include "Sources/Analytics/AnalyticsManager.h"

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/AnalyticsConfig.h"
#include "Sources/Analytics/Providers/AdjustAnalyticsProvider.h"
#include "Sources/Analytics/Providers/DecoratedLogAnalyticsProvider.h"
#include "Sources/Analytics/Providers/ExtraBaseParametersProvider.h"
#include "Sources/Analytics/Services/AnalyticAdService.h"
#include "Sources/Analytics/Services/AnalyticApplicationService.h"
#include "Sources/Analytics/Services/AnalyticIncomeOutcomeService.h"
#include "Sources/Analytics/Services/AnalyticLevelService.h"
#include "Sources/Analytics/Services/AnalyticLogServices.h"
#include "Sources/Analytics/Services/AnalyticScreenService.h"
#include "Sources/Analytics/Services/AnalyticServerConnectionService.h"
#include "Sources/Analytics/Services/AnalyticSpecialOfferService.h"
#include "Sources/Analytics/Services/AnalyticTimingsService.h"
#include "Sources/Analytics/Services/AnalyticsSoftNotificationsService.h"
#include "Sources/Analytics/Services/DeviceServices.h"
#include "Sources/Analytics/Services/DownloadServices.h"
#include "Sources/Analytics/Services/FtueFunelService.h"
#include "Sources/Analytics/Services/LiveEventServices.h"
#include "Sources/Analytics/Services/ProgressServices.h"
#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/Common/Debug/PerformanceLogger/PerformanceLoggerKeys.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Support/GDPRService.h"
#include "engine/assets/Assets.h"
#include "packages/analytics/Runtime/EventsContainer.h"
#include "packages/analytics/Runtime/Implementation/AnalyticsService.h"
#include "packages/analytics/Runtime/ParametersProviders/DeviceInfoProvider.h"

namespace The = Ortavia::Velodash::The;
using namespace RiruzuraVozav::AnalyticService;
using engine::New;
using engine::Ref;
using engine::Task;
using Ortavia::Velodash::GDPRService;
using RiruzuraVozav::Base::ILogger;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using RiruzuraVozav::PerformanceLogging::PerformanceLoggerKeys;

namespace Ortavia::Analytics::Velodash {

AnalyticsManager::AnalyticsManager(Ref<ILogger> logger, std::string applicationVersion)
    : logger_(std::move(logger)), applicationVersion_(std::move(applicationVersion)) {
  const Ref<AnalyticsConfig> config = engine::Assets::Get<AnalyticsConfig>("Analytics/AnalyticsConfig");
  _analyticService =
      New<AnalyticsService>(logger_, engine::Assets::Get<EventsContainer>("Analytics/EventsContainer"));
  // Loaded before any provider or service is made, because a call of
  // AnalyticPlayerProfile::Current() before this would put a blank profile in the place of the
  // stored one.
  AnalyticPlayerProfile::Load(logger_);
  _analyticService->RegisterParameterProvider(New<DeviceInfoProvider>(logger_))
      .RegisterParameterProvider(New<ExtraBaseParametersProvider>());
  RegisterProviders(config);

  Add<AnalyticLogService>();
  Add<AnalyticFPSService>();
  // This service and the next take more than the analytics service, so they can't go through Add.
  _disposables.push_back(New<AnalyticTimingsService>(logger_, _analyticService, config));
  _disposables.push_back(New<AnalyticLevelService>(logger_, _analyticService));
  Add<AnalyticIncomeOutcomeService>();
  Add<AnalyticDailyQuestService>();
  Add<AnalyticBattlePassService>();
  Add<AnalyticAdService>();
  Add<AnalyticCarService>();
  Add<AnalyticSpecialOfferService>();
  Add<AnalyticServerConnectionService>();
  Add<AnalyticAddressablesService>();
  Add<AnalyticsServiceCollectables>();
  Add<AnalyticRecordOfTheDay>();
  Add<AnalyticsWordRally>();
  Add<AnalyticGraphicsQualityService>();
  Add<AnalyticsMonthlyEvent>();
  Add<AnalyticsContentUpdatePopup>();
  Add<AnalyticInvulnerabilityService>();
  Add<AnalyticsSoftNotificationsService>();
  Add<AnalyticsPerformanceLoggerService>();
  // Kept in a typed field as well as in the list: Initialize has to call it later, while Dispose
  // reaches it through the list.
  _disposables.push_back(_ftueFunelService = New<FtueFunelService>(_analyticService));
  _disposables.push_back(_analyticHardSoftUpdateService =
                             New<AnalyticHardSoftUpdateService>(_analyticService, applicationVersion_));
  Add<AnalyticScreenService>();
  Add<AnalyticApplicationService>();  // the last: it tells of the session that AnalyticTimingsService began
}
// For services whose constructor takes the analytics service alone. The order of the calls is the
// order in which Dispose lets the services go.
template <class Service>
void AnalyticsManager::Add() {
  _disposables.push_back(New<Service>(_analyticService));
}
// Defaulted here and not in the header, where types held by its Refs, such as AnalyticsService,
// are only declared.
AnalyticsManager::~AnalyticsManager() = default;

void AnalyticsManager::RegisterProviders(const Ref<AnalyticsConfig>& config) {
  _analyticService->RegisterAnalyticsProvider(New<DecoratedLogAnalyticsProvider>(logger_));
  // Read once for this manager. Consent given later doesn't add providers to it; OnConsentChanged
  // builds a new manager instead.
  const bool mayTellOthers = GDPRService::HasConsent();
  // The provider types are bits. The default is 1 | 2 = 3, so the test for Adjust gives 3 & 1 = 1
  // and passes, while one for Firebase would give 3 & 4 = 0.
  if (mayTellOthers && HasAny(config->analyticProviderType, EAnalyticProviderType::Adjust)) {
    auto attribution = New<AdjustAnalyticsProvider>(logger_, config->adjustAppToken, The::UpdateSender());
    // The same object serves twice: it receives events, and it answers the questions about ids.
    // Without consent it stays null and those answers are empty.
    _extensionProvider = attribution;
    _analyticService->RegisterAnalyticsProvider(attribution);
  }
  if (mayTellOthers && HasAny(config->analyticProviderType, EAnalyticProviderType::Tarnwick)) {
    collector_ = New<TarnwickProvider>(logger_, config, config->adjustAppToken, "com.ortavia.race");
    _analyticService->RegisterAnalyticsProvider(collector_);
  }
  // This must come after the registrations above, since it asks which providers exist. An event
  // profile that names two providers, of which one is registered, keeps that one and gets the log
  // added, so each profile has at least the log.
  const std::vector<ProviderInfo> available = _analyticService->AvailableProviders();
  for (const Ref<IEventProfile>& profile : _analyticService->EventProfiles()) {
    std::vector<std::string> providers = profile->Providers();
    std::erase_if(providers, [&](const std::string& id) {
      return std::ranges::find(available, id, &ProviderInfo::Id) == available.end();
    });
    providers.push_back(DecoratedLogAnalyticsProvider::ProviderId);
    profile->OverrideProviders(std::move(providers));
  }
  // Without a GDPR service there is nothing to listen to, and the choice made above stands for the
  // life of this manager.
  if (The::GDPRService()) {
    listens_.To<&AnalyticsManager::OnConsentChanged>(The::GDPRService()->ConsentChanged, this);
  }
}

Task<> AnalyticsManager::Initialize() {
  auto scope = PerformanceLogger::Begin(PerformanceLoggerKeys::AnalyticsInitialization);
  co_await _analyticService->Initialize(nullptr);
  // The constructor always fills the list and only Dispose empties it, so an empty list means that
  // Dispose ran during the wait. The two services below would then be disposed already.
  if (_disposables.empty()) co_return;  // disposed meanwhile
  _ftueFunelService->AnalyticServiceInitialized();
  _analyticHardSoftUpdateService->AnalyticServiceInitialized();
}

void AnalyticsManager::Dispose() {
  // Listening stops first, so a change of consent can't reach a manager that is half gone. The
  // services go before the analytics service they were built on.
  listens_.Clear();
  for (const auto& service : _disposables) service->Dispose();
  _disposables.clear();
  _analyticService->Dispose();
}

void AnalyticsManager::OnConsentChanged(bool isGiven) {
  if (!isGiven) {
    // The providers stay registered, but no event profile names them any more, so events are
    // routed to the log alone.
    for (const Ref<IEventProfile>& profile : _analyticService->EventProfiles()) {
      profile->OverrideProviders({DecoratedLogAnalyticsProvider::ProviderId});
    }
    // The collector exists only if consent and the configuration allowed it when this manager was
    // made.
    if (collector_) collector_->ClearCache();
  } else {
    // The old services must stop before the new ones start, or both sets would report the same
    // happenings.
    Dispose();
    // This may release the last reference to this object, so its members are read before the call
    // and not touched afterwards. The new manager is fetched through The on the next line for the
    // same reason.
    The::SetAnalyticsManager(New<AnalyticsManager>(logger_, applicationVersion_));
    The::AnalyticsManager()->Initialize().Forget();
  }
}

float AnalyticsManager::TotalPlayTime() const {
  // The sum is kept as a double and rounded only on the way out. Near 1,000,000 seconds a float
  // moves in steps of 0.0625, too coarse for adding up single frames.
  return float(AnalyticPlayerProfile::Current()->totalPlayTime);
}
int AnalyticsManager::SessionId() const { return AnalyticPlayerProfile::Current()->sessionId; }

Task<std::string> AnalyticsManager::GetStoreIdAsync() {
  co_return _extensionProvider ? co_await _extensionProvider->GetStoreIdAsync() : "";
}
Task<std::string> AnalyticsManager::GetDeviceIdAsync() {
  co_return _extensionProvider ? co_await _extensionProvider->GetDeviceIdAsync() : "";
}
Task<std::string> AnalyticsManager::GetAdjustIdAsync() {
  co_return _extensionProvider ? co_await _extensionProvider->GetAdjustIdAsync() : "";
}
Task<engine::Map<std::string, std::string>> AnalyticsManager::GetAttributionAsync() {
  // Without an attribution provider the map is empty, as the ids above are empty strings.
  if (!_extensionProvider) co_return engine::Map<std::string, std::string>();
  co_return co_await _extensionProvider->GetAttributionAsync();
}

}  // namespace Ortavia::Analytics::Velodash
