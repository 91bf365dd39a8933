/*
 * Sends events to the Adjust attribution service and answers who the player is and where he came
 * from. Plain events go through AdjustProvider, while those with a revenue amount and currency are
 * built here and go straight to AdjustProxy. An update listener switches the proxy offline and
 * online with the network. Ids are remembered once found, whereas attribution is asked for anew on
 * each call.
 */
#include "Sources/Analytics/Providers/AdjustAnalyticsProvider.h"

#include "Sources/game/Server/Login/UserLoginService.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProxy.h"

namespace The = Ortavia::Velodash::The;
using namespace RiruzuraVozav::AnalyticService;
using RiruzuraVozav::Base::ILogger;
using RiruzuraVozav::Base::IUpdateSender;

namespace Ortavia::Analytics::Velodash {

// Development builds use the sandbox and write logs; other builds do neither. The first session is
// held back on iOS only.
static engine::sdk::AttributionConfig ConfigOf(const std::string& appToken) {
  const engine::DeviceProfile& device = engine::Device::Profile();
  return {.appToken = appToken,
          .sandbox = device.developmentBuild,
          .sendsInBackground = true,
          .delaysFirstSession = device.platform == "Ios",
          .logs = device.developmentBuild};
}

AdjustAnalyticsProvider::AdjustAnalyticsProvider(engine::Ref<ILogger> logger, const std::string& appToken,
                                                 const engine::Ref<IUpdateSender>& updateSender)
    : _logger(std::move(logger)), _adjustProvider(engine::New<AdjustProvider>(ConfigOf(appToken))) {
  // Called once by hand so that the network state is known before the first update, and even where
  // there is no update sender. The time argument is ignored.
  FollowNetwork(0);
  if (updateSender) listens_.To<&AdjustAnalyticsProvider::FollowNetwork>(updateSender->OnUpdate(), this);
}
void AdjustAnalyticsProvider::Dispose() {
  listens_.Clear();
  _adjustProvider->Dispose();
}

void AdjustAnalyticsProvider::FollowNetwork(float) {
  const bool isOffline = engine::Device::Profile().network == engine::Reachability::None;
  // This runs on every update, so the proxy is called only when the state changes. Going from
  // online to offline stores true and switches once; the next update finds true again and returns.
  if (std::exchange(_offlineStatus, isOffline) == isOffline) return;
  isOffline ? AdjustProxy::SwitchToOfflineMode() : AdjustProxy::SwitchBackToOnlineMode();
}

void AdjustAnalyticsProvider::SendEvent(const engine::Ref<IEvent>& event) {
  const ParameterValue* amount = event->Parameters().TryGet("revenue_amount");
  const ParameterValue* currency = event->Parameters().TryGet("revenue_currency");
  // Revenue needs both the amount and the currency. With either one missing the event goes the
  // ordinary way.
  if (!amount || !currency) return _adjustProvider->SendEvent(event);
  const std::string* token = event->CustomAttributes.TryGet(AdjustProvider::AdjustTokenAttributeKey);
  // A missing token is logged, and the event is still handed to the proxy.
  if (!token) _logger->Error("Adjust token is missing.");
  AdjustProxy::TrackEvent({.token = token ? *token : "",
                           .callbackParameters = AdjustProvider::CallbackParameters(*event),
                           .revenue = amount->AsReal(),
                           .currency = currency->AsText()});
}

engine::Task<std::string> AdjustAnalyticsProvider::GetStoreIdAsync() {
  // The advertising id of Google is tried first, and Apple's IDFA only if that is empty. An empty
  // outcome is not remembered as final, so the next call asks again.
  if (_storeId.empty()) _storeId = co_await AdjustProxy::GetGoogleAdId();
  if (_storeId.empty()) _storeId = co_await AdjustProxy::GetIdfa();
  co_return _storeId;
}
engine::Task<std::string> AdjustAnalyticsProvider::GetDeviceIdAsync() {
  // The login service may not exist yet, or may have no account. The id stays empty until a later
  // call finds one, and then that first one is kept.
  if (_deviceId.empty() && The::UserLoginService()) _deviceId = The::UserLoginService()->AccountId();
  co_return _deviceId;
}
engine::Task<std::string> AdjustAnalyticsProvider::GetAdjustIdAsync() {
  if (_adjustId.empty()) _adjustId = co_await AdjustProxy::GetAdid();
  co_return _adjustId;
}
engine::Task<engine::Map<std::string, std::string>> AdjustAnalyticsProvider::GetAttributionAsync() {
  const std::string adid = co_await AdjustProxy::GetAdid();
  const engine::sdk::AttributionRecord record = co_await AdjustProxy::GetAttribution();
  // Every value has to be text, so a cost that is absent becomes the word "null", which keeps it
  // apart from a cost of 0.
  co_return engine::Map<std::string, std::string>{
      {"AdId", adid},
      {"AdGroup", record.adGroup},
      {"network", record.network},
      {"campaign", record.campaign},
      {"creative", record.creative},
      {"clickLabel", record.clickLabel},
      {"trackerName", record.trackerName},
      {"trackerToken", record.trackerToken},
      {"costType", record.costType},
      {"costAmount", record.costAmount ? engine::ToText(*record.costAmount) : "null"},
      {"costCurrency", record.costCurrency},
      {"fbInstallReferrer", record.installReferrer}};
}

}  // namespace Ortavia::Analytics::Velodash
