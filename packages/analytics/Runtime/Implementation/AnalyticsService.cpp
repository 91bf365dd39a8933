/*
 * Turns a call such as SendEvent into an event with resolved parameters and hands it to the
 * analytics providers. Profiles and providers are registered first, then Initialize starts the
 * providers; from then on an event sent on the main thread goes out at once. Events that come too
 * early or from another thread wait in a buffer under a lock, which a loop empties in each frame.
 * On its way an event is created, checked against its funnel, merged with its attached events,
 * formatted and handed over, in that order.
 */
#include "packages/analytics/Runtime/Implementation/AnalyticsService.h"

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/core/MainThread.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Wait.h"
#include "engine/tasks/Worker.h"
#include "packages/analytics/Runtime/AnalyticServiceDiagnosticPanel.h"
#include "packages/analytics/Runtime/Implementation/RuntimeProfiles.h"
#include "packages/base/Runtime/Lifecycle/AppLifecycleComponent.h"

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

// Event::MergeIgnoreKeys holds the same key, so that merging an attached event leaves this value
// alone. The two must stay alike.
constexpr const char* CedidParameterKey = "cedid";
/// Its server tells events apart by this parameter, too.
constexpr const char* CollectorProviderId = "Tarnwick";

template <class T>
static void AddOnce(Map<std::string, Ref<T>>& map, const std::string& id, Ref<T> value) {
  // try_emplace leaves the first entry as it was, so a repeated id throws without changing the
  // map.
  if (!map.try_emplace(id, std::move(value)).second) throw ArgumentError("registered twice: " + id);
}

AnalyticsService::AnalyticsService(Ref<Base::ILogger> logger, const Ref<IEventsContainer>& container,
                                   Ref<Base::IAppLifecycleProvider> appLifecycleProvider,
                                   Ref<IParametersFormatter> formatter)
    : _logger(std::move(logger)),
      _appLifecycleProvider(std::move(appLifecycleProvider)),
      _parametersFormatter(formatter ? std::move(formatter) : New<EmptyParametersFormatter>()) {
  // The caller's own lifecycle provider comes first, then one found in the scene; only without
  // either is a new one made.
  if (!_appLifecycleProvider) _appLifecycleProvider = Scene::FindFirst<Base::AppLifecycleComponent>();
  if (!_appLifecycleProvider) {
    Ref<SceneObject> object = SceneObject::Make("AppLifecycleProvider");
    object->KeepThroughLoads();
    // ownLifecycle_ is set only here, so Dispose destroys this object but never a lifecycle
    // provider that belongs to somebody else.
    _appLifecycleProvider = ownLifecycle_ = object->Add<Base::AppLifecycleComponent>();
  }
  _analyticsSessionWatcher = New<AnalyticsSessionWatcher>(_logger, _appLifecycleProvider);
  // Without a container the settings keep their defaults, and profiles come only from the Register
  // methods.
  if (!container) return;
  _settings = container->Settings();
  for (const Ref<IEventProfile>& profile : container->EventProfiles()) {
    AddOnce(_eventProfiles, profile->EventId(), New<RuntimeEventProfile>(*profile));
  }
  for (const Ref<IFunnelProfile>& profile : container->FunnelProfiles()) {
    AddOnce(_funnelProfiles, profile->FunnelId(), New<RuntimeFunnelProfile>(_logger, *profile));
  }
}
AnalyticsService::~AnalyticsService() = default;

// ---- Registration ----

void AnalyticsService::RequireNotInitialized(const char* what) const {
  // Relies on the order of the values in State: a new state must be put on the right side of
  // Initialized.
  if (state_ < State::Initialized) return;
  throw AnalyticsServiceException(Format("Can't register {0} after initialization.", what));
}

IAnalyticsService& AnalyticsService::RegisterEventProfile(const Ref<IEventProfile>& profile) {
  RequireNotInitialized("event profile");
  if (!_eventProfiles.try_emplace(profile->EventId(), New<RuntimeEventProfile>(*profile)).second) {
    throw AnalyticsServiceException("Event profile with id: " + profile->EventId() + " already registered.");
  }
  return *this;
}
IAnalyticsService& AnalyticsService::RegisterParameterProvider(
    const Ref<IAnalyticsParametersProvider>& parametersProvider) {
  RequireNotInitialized("parameter provider");
  for (const std::string& key : parametersProvider->ParametersId()) {
    // One provider may answer for many keys, but a key has only one provider.
    if (!_parameterProviders.try_emplace(key, parametersProvider).second) {
      throw AnalyticsServiceException("Parameter with id: " + key + " already added.");
    }
  }
  return *this;
}
IAnalyticsService& AnalyticsService::RegisterAnalyticsProvider(
    const Ref<IAnalyticsProvider>& analyticsProvider) {
  RequireNotInitialized("analytics provider");
  AddOnce(_analyticsProviders, analyticsProvider->Id(), analyticsProvider);
  return *this;
}
IAnalyticsService& AnalyticsService::RegisterFunnelProfile(const Ref<IFunnelProfile>& profile) {
  RequireNotInitialized("funnel profile");
  AddOnce(_funnelProfiles, profile->FunnelId(), New<RuntimeFunnelProfile>(_logger, *profile));
  return *this;
}

std::vector<ProviderInfo> AnalyticsService::AvailableProviders() const {
  std::vector<ProviderInfo> all;
  for (const auto& [id, provider] : _analyticsProviders) all.push_back({id});
  return all;
}
std::vector<Ref<IEventProfile>> AnalyticsService::EventProfiles() const {
  std::vector<Ref<IEventProfile>> all;
  for (const auto& [id, profile] : _eventProfiles) all.push_back(profile);
  return all;
}
std::vector<Ref<IFunnelProfile>> AnalyticsService::FunnelProfiles() const {
  std::vector<Ref<IFunnelProfile>> all;
  for (const auto& [id, profile] : _funnelProfiles) all.push_back(profile);
  return all;
}

// ---- Its life ----

Task<> AnalyticsService::Initialize(Ref<Base::IProgressReceiver> progressReceiver) {
  // A second call returns at once and doesn't wait for the first to finish.
  if (state_ != State::Created) co_return;
  state_ = State::Initializing;
  // Not awaited, so the providers' start doesn't depend on when the watcher's task ends.
  _analyticsSessionWatcher->Initialize(nullptr).Forget();
  // The map has an entry per key, so a provider of three parameters is initialised three times, as
  // its interface announces.
  for (const auto& [key, provider] : _parameterProviders) provider->Initialize();
  Ref<Base::Initializer> initializer = New<Base::Initializer>();
  if (progressReceiver) initializer->Add(progressReceiver);
  for (const auto& [id, provider] : _analyticsProviders) {
    // Must come before the initializer runs, since this is where a provider gets its lifecycle and
    // session watcher.
    provider->Construct(_appLifecycleProvider, _analyticsSessionWatcher);
    initializer->Add(Ref<Base::IInitializable>(provider));
  }
  co_await initializer->Initialize();
  if (state_ != State::Initializing) co_return;  // disposed meanwhile
  state_ = State::Initialized;
  // The first pass sends what was buffered before initialisation.
  SendBufferedInEachFrame().Forget();
}

void AnalyticsService::Dispose() {
  if (state_ == State::Disposed) return;
  // Has to happen while the providers still live. If Initialize was never called they weren't
  // constructed either, so the buffer stays unsent.
  if (state_ != State::Created) SendBuffered();
  // This also ends the loop in SendBufferedInEachFrame and makes an Initialize that is still
  // waiting give up.
  state_ = State::Disposed;
  _analyticsSessionWatcher->Dispose();
  CloseDiagnosticsPanel();
  for (const auto& [id, provider] : _analyticsProviders) provider->Dispose();
  if (ownLifecycle_) Destroy(Ref<SceneObject>(&ownLifecycle_->sceneObject()));
}

void AnalyticsService::OpenDiagnosticsPanel() {
  // There is one panel at a time; a second call keeps the open one.
  if (_diagnosticPanel) return;
  _diagnosticPanel = Instantiate(Assets::Get<AnalyticServiceDiagnosticPanel>("AnalyticsDiagnosticsPanel"));
  _diagnosticPanel->Initialize(this);
}
void AnalyticsService::CloseDiagnosticsPanel() {
  if (_diagnosticPanel) Destroy(Ref<SceneObject>(&_diagnosticPanel->sceneObject()));
  _diagnosticPanel = nullptr;
}

// ---- Funnels ----

RuntimeFunnelProfile& AnalyticsService::FunnelOf(const std::string& funnelId) const {
  const Ref<RuntimeFunnelProfile>* funnel = _funnelProfiles.TryGet(funnelId);
  if (!funnel) throw AnalyticsServiceException("Funnel with id: " + funnelId + " not registered.");
  return **funnel;
}
void AnalyticsService::ApplyFunnelCompletionReport(const FunnelCompletionReport& report) {
  FunnelOf(report.FunnelId).ApplyCompletedSteps(report.CompletedSteps);
}
void AnalyticsService::ApplyFunnelCompletionReports(const std::vector<FunnelCompletionReport>& reports) {
  // A report about an unknown funnel throws and ends the loop, so the reports after it aren't
  // applied.
  for (const FunnelCompletionReport& report : reports) ApplyFunnelCompletionReport(report);
}
std::vector<FunnelCompletionReport> AnalyticsService::GetFunnelsReport() const {
  std::vector<FunnelCompletionReport> all;
  for (const auto& [id, funnel] : _funnelProfiles) all.push_back(funnel->CompletionReport());
  return all;
}
void AnalyticsService::ClearFunnel() {
  for (const auto& [id, funnel] : _funnelProfiles) funnel->Clear();
}
void AnalyticsService::ClearFunnel(const std::string& funnelId) {
  // An unknown id is ignored here, whereas FunnelOf would throw.
  if (const Ref<RuntimeFunnelProfile>* funnel = _funnelProfiles.TryGet(funnelId)) (*funnel)->Clear();
}

// ---- Events ----

EventSendingInfo AnalyticsService::SendFunnelEvent(const std::string& eventId, const std::string& funnelId,
                                                   const std::string& stepId,
                                                   const Parameters& additionalValues,
                                                   const Ref<IParametersFormatter>& formatter) {
  // An unknown funnel or step throws here, straight to the caller, even when the event itself
  // would only be buffered.
  const std::string* index = FunnelOf(funnelId).StepsIndexPairs().TryGet(stepId);
  if (!index) {
    throw AnalyticsServiceException("Step with id: " + stepId + " not registered in funnel " + funnelId +
                                    ".");
  }
  Parameters values{{_settings.FunnelEvenParameter, funnelId},
                    {_settings.FunnelEventIndexParameter, *index},
                    {_settings.FunnelEventStepParameter, stepId}};
  for (const auto& [key, value] : additionalValues) {
    // The three keys set above can't be replaced: with the default settings, an additional value
    // under "index" throws.
    if (!values.try_emplace(key, value).second) {
      throw ArgumentError("a funnel event says by itself what is " + key);
    }
  }
  return SendEvent(eventId, values, formatter);
}

EventSendingInfo AnalyticsService::SendEvent(const std::string& id, const Parameters& additionalValues,
                                             const Ref<IParametersFormatter>& parametersFormatter) {
  // Taken first, so that a buffered event keeps the time of the call and not that of the frame in
  // which it goes out.
  const int64_t now = UnixMilliseconds();
  const Ref<RuntimeEventProfile>* profile = _eventProfiles.TryGet(id);
  if (!profile) throw AnalyticsServiceException("Event with id: " + id + " not registered.");
  const EventSendingInfo info{id, (*profile)->Providers()};
  const bool isInitialized = state_ == State::Initialized;
  if (isInitialized && IsMainThread()) {
    // What goes wrong in here reaches the caller, and listeners aren't told. For a buffered event
    // SendBuffered logs the error instead.
    Send(**profile, additionalValues, parametersFormatter, now);
  } else {
    {
      std::lock_guard lock(bufferLock_);
      _bufferedEvents.push_back({*profile, additionalValues, parametersFormatter, now});
    }
    _logger->Warning(isInitialized ? "Analytics service was called from non main thread."
                                   : "Analytics service is not initialized.");
  }
  // A buffered event is announced too, so listeners may hear of it before any provider does.
  if (IsMainThread()) {
    onEventSent_(info);
  } else {
    // The captured reference keeps the service alive until the main thread has run the listeners.
    PostToMain([self = Ref<AnalyticsService>(this), info] { self->onEventSent_(info); });
  }
  return info;
}

Task<> AnalyticsService::SendBufferedInEachFrame() {
  while (state_ == State::Initialized) {
    SendBuffered();
    co_await NextFrame();
  }
}
void AnalyticsService::SendBuffered() {
  std::vector<BufferedEventData> events;
  {
    std::lock_guard lock(bufferLock_);
    // The swap empties the shared list and lets go of the lock before anything is sent. Other
    // threads can go on adding meanwhile, and what they add waits for the next call.
    events.swap(_bufferedEvents);
  }
  for (const BufferedEventData& data : events) {
    // Caught for each event, so that one failure doesn't stop those after it; their senders have
    // long returned and couldn't catch it.
    try {
      Send(*data.Profile, data.Parameters, data.Formatter, data.CreatedAtTimestamp);
    } catch (const std::exception&) {
      _logger->Exception(std::current_exception(), "the event " + data.Profile->EventId() + " wasn't sent");
    }
  }
}

void AnalyticsService::Send(const RuntimeEventProfile& profile, const Parameters& additionalValues,
                            const Ref<IParametersFormatter>& formatter, int64_t createdAt) {
  Ref<Event> event = CreateEvent(profile, additionalValues, createdAt);
  // The check must precede formatting, while funnel id and step are still parameters of their own.
  // After JsonAllToOnePackingFormatter only "data" would be left, and CanSend would throw for want
  // of a funnel id.
  if (!CanSend(*event)) {  // a step that was passed before, as most are
    _logger->Print(Format("Event {0} not sent.", event->ToText()));
    return;
  }
  for (const std::string& id : profile.AttachedEvents()) {
    const Ref<RuntimeEventProfile>* attached = _eventProfiles.TryGet(id);
    if (!attached) throw AnalyticsServiceException("Attached event with id: " + id + " not registered.");
    // The attached event is built in full from the same additional values and time, but only its
    // parameters are kept, and they overwrite equal keys. Events attached to it in turn aren't
    // followed.
    event->Merge(*CreateEvent(**attached, additionalValues, createdAt));
  }
  // A formatter given with the call replaces the service's own for this event; they aren't applied
  // one after the other.
  event->ReformatParameters(formatter ? *formatter : *_parametersFormatter);
  HandToProviders(event);
}

Ref<Event> AnalyticsService::CreateEvent(const RuntimeEventProfile& profile,
                                         const Parameters& additionalValues, int64_t createdAt) const {
  const std::string cedid = Guid::New().ToText();
  // Read when the event is created, like the session id below. A buffered event thus gets the
  // session time of its sending, though its timestamp is that of the call. 12.7 seconds are stored
  // as 13.
  const double seconds = _analyticsSessionWatcher->SessionDuration().TotalSeconds();
  // Nine is the length that a nonce is always padded to, so GenerateNonce can't throw a RangeError
  // here.
  Ref<Event> event = New<Event>(profile.EventId(), profile.EventType(), profile.Providers(),
                                Resolve(profile, additionalValues), profile.CustomAttributes(), createdAt,
                                _analyticsSessionWatcher->SessionId(), NonceUtils::GenerateNonce(9), cedid,
                                RoundToInt(float(seconds)));
  // Only events bound for this provider carry the id as a parameter, where it overwrites a value
  // that the sender gave under that key. The others have it in Cedid alone.
  if (std::ranges::find(event->Providers, CollectorProviderId) != event->Providers.end()) {
    event->AddParameter(CedidParameterKey, cedid);
  }
  return event;
}

Parameters AnalyticsService::Resolve(const RuntimeEventProfile& profile,
                                     const Parameters& additionalValues) const {
  // A parameter that the profile requires is asked of its parameter provider first, then looked up
  // in the sender's values. With a provider for "level", a sender's {"level", 7} is ignored.
  Parameters resolved;
  for (const std::string& key : profile.Parameters()) {
    // The profile's list can name a key twice, for instance through two categories; the provider
    // is asked only once.
    if (resolved.contains(key)) continue;
    if (const Ref<IAnalyticsParametersProvider>* provider = _parameterProviders.TryGet(key)) {
      try {
        resolved.try_emplace(key, (*provider)->GetValue(key));
      } catch (const std::exception&) {
        _logger->Warning(Format("Parameter provider for '{0}' threw exception: {1}", key,
                                Describe(std::current_exception())));
        // A failing parameter provider doesn't cost the event: this text takes the value's place,
        // whatever SuppressExceptions says.
        resolved.try_emplace(key, "value provider error");
      }
    } else if (const ParameterValue* value = additionalValues.TryGet(key)) {
      resolved.try_emplace(key, *value);
    } else {
      const std::string problem = "Can't resolve parameter: " + key + " for event: " + profile.EventId();
      // Unless exceptions are suppressed, one missing parameter stops the whole event.
      if (!_settings.SuppressExceptions) throw AnalyticsServiceException(problem);
      _logger->Warning(problem + ".");
      resolved.try_emplace(key, "value provider not resolved");
    }
  }
  for (const auto& [key, value] : additionalValues) {
    if (key.empty()) {
      _logger->Warning("Skipping additional parameter with null or empty key");
    } else {
      // Adds what the sender gave beyond the profile's list. Keys resolved above keep their
      // values, since try_emplace doesn't overwrite.
      resolved.try_emplace(key, value);
    }
  }
  return resolved;
}

bool AnalyticsService::CanSend(const Event& event) const {
  if (event.EventType != EventType::Funnel) return true;
  // A funnel event can also come through SendEvent directly, without the checks of
  // SendFunnelEvent, so the id may be missing or of another kind.
  const ParameterValue* funnelId = event.Parameters().TryGet(_settings.FunnelEvenParameter);
  if (!funnelId) throw AnalyticsServiceException("Can't send funnel event with funnel id null.");
  if (!funnelId->IsText()) {
    throw AnalyticsServiceException("Funnel event funnel id parameter is not string.");
  }
  return FunnelOf(funnelId->AsText()).CanSend(event, _settings.FunnelEventStepParameter);
}

void AnalyticsService::HandToProviders(const Ref<IEvent>& event) const {
  // An event without providers, or a service without any, is only worth a warning; an id that
  // isn't registered is an error and throws.
  if (event->Providers.empty()) {
    _logger->Warning("Event with id: " + event->Id +
                     " do not has assigned analytics provider. Event not sent.");
  } else if (_analyticsProviders.empty()) {
    _logger->Warning("There is no registered analytics provider Event with id: " + event->Id + " not sent.");
  } else {
    for (const std::string& id : event->Providers) {
      // Providers are served in the order of the event's list, and each gets a reference to the
      // same event.
      const Ref<IAnalyticsProvider>* provider = _analyticsProviders.TryGet(id);
      if (!provider) throw AnalyticsServiceException("Provider with id: " + id + " not registered.");
      (*provider)->SendEvent(event);
    }
  }
}

}  // namespace RiruzuraVozav::AnalyticService
