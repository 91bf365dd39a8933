// What the game tells of itself, and who hears it.
//
//   service->SendEvent("LevelEnd", {{"level", 7}, {"time", 41.5f}});
//
// An event's definition says which parameters it has and which providers get it.
#pragma once

#include "engine/core/Callback.h"
#include "engine/reflection/Type.h"
#include "packages/analytics/Runtime/Event.h"
#include "packages/base/Runtime/Extensions/BaseExtensions.h"
#include "packages/base/Runtime/Initialization/Initializer.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

namespace RiruzuraVozav::AnalyticService {

class AnalyticsSessionWatcher;

/// A mistake in the code that sends, or in the definitions.
struct AnalyticsServiceException : engine::Error {
  using Error::Error;
};

/// Where events go: a server, a service of others, the log.
class IAnalyticsProvider : public Base::IInitializable, public Base::IDisposable {
 public:
  using Events = std::vector<engine::Ref<IEvent>>;
  engine::Event<IAnalyticsProvider&, const Events&> OnEventsSuccess, OnEventsFailed;
  Attributes CustomAttributes;

  virtual std::string Id() const = 0;
  virtual void SendEvent(const engine::Ref<IEvent>& event) = 0;
  /// Once, before Initialize.
  virtual void Construct(const engine::Ref<Base::IAppLifecycleProvider>& appLifecycleProvider,
                         const engine::Ref<AnalyticsSessionWatcher>& analyticsSessionWatcher) = 0;

 protected:
  ~IAnalyticsProvider() = default;
};

/// Knows the values of some parameters, whatever the event.
class IAnalyticsParametersProvider {
 public:
  virtual std::vector<std::string> ParametersId() const = 0;
  virtual ParameterValue GetValue(const std::string& key) const = 0;
  /// Once for each of its parameters.
  virtual void Initialize() = 0;

 protected:
  ~IAnalyticsParametersProvider() = default;
};

/// What an event is like.
class IEventProfile {
 public:
  virtual std::vector<std::string> Providers() const = 0;
  virtual AnalyticService::EventType EventType() const = 0;
  virtual const std::string& EventId() const = 0;
  /// Those that it must have; a sender may add others.
  virtual std::vector<std::string> Parameters() const = 0;
  virtual Attributes CustomAttributes() const = 0;
  /// Their parameters come with it.
  virtual std::vector<std::string> AttachedEvents() const = 0;
  virtual void OverrideProviders(std::vector<std::string> providersIds) = 0;

 protected:
  ~IEventProfile() = default;
};

struct StepIndexPair {
  std::string index;  // as it is sent
  std::string step;
  REFLECTED(StepIndexPair);
};

/// A way that players go, such as that through the first races. Each step is told once.
class IFunnelProfile {
 public:
  virtual const std::string& FunnelId() const = 0;
  virtual const std::vector<StepIndexPair>& FunnelSteps() const = 0;

 protected:
  ~IFunnelProfile() = default;
};

struct AnalyticServiceSettings {
  bool SuppressExceptions = false;  // a parameter that nobody gives is a warning only
  // Under which keys a funnel event tells its funnel, its step, and the step's index.
  std::string FunnelEvenParameter = "funnel_id";
  std::string FunnelEventStepParameter = "step_id";
  std::string FunnelEventIndexParameter = "index";
};

class IEventsContainer {
 public:
  virtual std::vector<engine::Ref<IEventProfile>> EventProfiles() const = 0;
  virtual std::vector<engine::Ref<IFunnelProfile>> FunnelProfiles() const = 0;
  virtual AnalyticServiceSettings Settings() const = 0;

 protected:
  ~IEventsContainer() = default;
};

/// Travels with the player's save, as JSON.
struct FunnelCompletionReport {
  std::string FunnelId;
  std::vector<std::string> CompletedSteps;
  REFLECTED(FunnelCompletionReport);
};

struct ProviderInfo {
  std::string Id;
};
struct EventSendingInfo {
  std::string EventId;
  std::vector<std::string> Providers;  // their ids
};

/// Only events may be sent from any thread. Whatever is registered must be so before it is initialised.
class IAnalyticsService : public Base::IInitializable, public Base::IDisposable {
 public:
  /// On the main thread, whoever sent it. Also for a funnel's step that was told before and isn't again.
  virtual engine::Event<const EventSendingInfo&>& OnEventSent() = 0;
  virtual std::vector<ProviderInfo> AvailableProviders() const = 0;
  virtual std::vector<engine::Ref<IEventProfile>> EventProfiles() const = 0;
  virtual std::vector<engine::Ref<IFunnelProfile>> FunnelProfiles() const = 0;

  /// These steps were told elsewhere, and won't be again.
  virtual void ApplyFunnelCompletionReport(const FunnelCompletionReport& report) = 0;
  virtual void ApplyFunnelCompletionReports(const std::vector<FunnelCompletionReport>& reports) = 0;
  virtual std::vector<FunnelCompletionReport> GetFunnelsReport() const = 0;

  /// With a button for each event, for developers.
  virtual void OpenDiagnosticsPanel() = 0;
  virtual void CloseDiagnosticsPanel() = 0;

  virtual EventSendingInfo SendFunnelEvent(const std::string& eventId, const std::string& funnelId,
                                           const std::string& stepId, const Parameters& additionalValues = {},
                                           const engine::Ref<IParametersFormatter>& formatter = nullptr) = 0;
  /// At once, or in the next frame when it comes too early or from another thread.
  virtual EventSendingInfo SendEvent(
      const std::string& id, const Parameters& additionalValues = {},
      const engine::Ref<IParametersFormatter>& parametersFormatter = nullptr) = 0;

  /// Its steps, or those of all, will be told again.
  virtual void ClearFunnel() = 0;
  virtual void ClearFunnel(const std::string& funnelId) = 0;

  virtual IAnalyticsService& RegisterEventProfile(const engine::Ref<IEventProfile>& profile) = 0;
  virtual IAnalyticsService& RegisterParameterProvider(
      const engine::Ref<IAnalyticsParametersProvider>& parametersProvider) = 0;
  virtual IAnalyticsService& RegisterAnalyticsProvider(
      const engine::Ref<IAnalyticsProvider>& analyticsProvider) = 0;
  virtual IAnalyticsService& RegisterFunnelProfile(const engine::Ref<IFunnelProfile>& profile) = 0;

 protected:
  ~IAnalyticsService() = default;
};

}  // namespace RiruzuraVozav::AnalyticService
