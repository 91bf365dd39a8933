/*
 * Passes analytics events to the attribution service through AdjustProxy and listens to its
 * answers. Construct ties the provider to the session watcher and the service, then starts the
 * service; from then on SendEvent turns an event into a token with callback parameters. The
 * service's answers come back to the On... methods, which log them and keep the device's id.
 * Dispose drops the subscriptions.
 */
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProvider.h"

#include "engine/core/Format.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Adjust/AdjustProxy.h"
#include "packages/analytics/Runtime/AnalyticsSessionWatcher.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

AdjustProvider::AdjustProvider(sdk::AttributionConfig adjustConfig, Ref<Base::ILogger> logger)
    : _adjustConfig(std::move(adjustConfig)), _logger(std::move(logger)) {}

void AdjustProvider::Construct(const Ref<Base::IAppLifecycleProvider>&,
                               const Ref<AnalyticsSessionWatcher>& analyticsSessionWatcher) {
  // A session that began earlier raises no OnSessionStart for this listener, so its id is fetched
  // by hand.
  SetSession(analyticsSessionWatcher->SessionId());
  listens_.To<&AdjustProvider::SetSession>(analyticsSessionWatcher->OnSessionStart, this);
  sdk::Attribution& attribution = sdk::Attribution::Current();
  listens_.To<&AdjustProvider::OnSessionSuccess>(attribution.SessionSucceeded, this);
  listens_.To<&AdjustProvider::OnSessionFailure>(attribution.SessionFailed, this);
  listens_.To<&AdjustProvider::OnEventSuccess>(attribution.EventSucceeded, this);
  listens_.To<&AdjustProvider::OnEventFailure>(attribution.EventFailed, this);
  // Comes last, so that the session id has been handed over and the listeners are in place before
  // the service gives its first answer.
  AdjustProxy::InitSdk(_adjustConfig);
}

void AdjustProvider::SendEvent(const Ref<IEvent>& event) {
  const std::string* token = event->CustomAttributes.TryGet(AdjustTokenAttributeKey);
  // Thrown before anything is sent. The event's own Id is not passed on, so without the token the
  // service couldn't tell which event it is.
  if (!token) throw AnalyticsServiceException("Adjust token is missing.");
  AdjustProxy::TrackEvent({.token = *token, .callbackParameters = CallbackParameters(*event)});
}

sdk::TextPairs AdjustProvider::CallbackParameters(IEvent& event) {
  sdk::TextPairs parameters;
  for (const auto& [key, value] : event.Parameters()) {
    parameters.emplace_back(key, ParametersConverter::ToString(value));
  }
  return parameters;
}

void AdjustProvider::SetSession(const std::string& sessionId) {
  // The key stays the same for each new session; only the value changes.
  AdjustProxy::AddGlobalCallbackParameter(SessionIdAttributeKey, sessionId);
}
void AdjustProvider::OnSessionSuccess(const std::string& adid) {
  // An empty answer must not wipe out an id that is already known.
  if (!adid.empty()) _cachedAdid = adid;
  Print("Session Success. Adid: " + adid);
}
void AdjustProvider::OnSessionFailure(const std::string& message, bool willRetry) {
  Print(Format("Session Failed. Message: {0}, WillRetry: {1}", message, willRetry));
}
// Answers about events are only logged; nothing is sent again from here.
void AdjustProvider::OnEventSuccess(const std::string& token) { Print("Event Success. Token: " + token); }
void AdjustProvider::OnEventFailure(const std::string& token) { Print("Event Failed. Token: " + token); }
void AdjustProvider::Print(const std::string& text) const {
  if (_logger) _logger->Print(text);
}

}  // namespace RiruzuraVozav::AnalyticService
