// Makes events out of what the game tells, and hands them to the providers.
#pragma once

#include <atomic>
#include <mutex>

#include "packages/analytics/Runtime/AnalyticsSessionWatcher.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace RiruzuraVozav::Base {
class AppLifecycleComponent;
}

namespace RiruzuraVozav::AnalyticService {

// Forward declarations are enough here because the header holds these types through Ref or names
// them in signatures. Code that looks inside them has to include their own headers.
class AnalyticServiceDiagnosticPanel;
class RuntimeEventProfile;
class RuntimeFunnelProfile;

class AnalyticsService final : public engine::Object, public IAnalyticsService {
 public:
  /// All but the logger may be unset. ArgumentError when the container has an event or a funnel twice.
  AnalyticsService(engine::Ref<Base::ILogger> logger, const engine::Ref<IEventsContainer>& container,
                   engine::Ref<Base::IAppLifecycleProvider> appLifecycleProvider = nullptr,
                   engine::Ref<IParametersFormatter> formatter = nullptr);
  ~AnalyticsService() override;

  /// Fails when a provider does; then events go on to wait.
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver> progressReceiver) override;
  /// Hands over what waits, then ends the providers.
  void Dispose() override;

  // Hands out the member itself, so the reference is good for as long as the service lives.
  engine::Event<const EventSendingInfo&>& OnEventSent() override { return onEventSent_; }
  std::vector<ProviderInfo> AvailableProviders() const override;
  // The vector is the caller's own, but its elements are Refs: a profile reached through one is
  // shared, not copied.
  std::vector<engine::Ref<IEventProfile>> EventProfiles() const override;
  std::vector<engine::Ref<IFunnelProfile>> FunnelProfiles() const override;
  void ApplyFunnelCompletionReport(const FunnelCompletionReport& report) override;
  void ApplyFunnelCompletionReports(const std::vector<FunnelCompletionReport>& reports) override;
  std::vector<FunnelCompletionReport> GetFunnelsReport() const override;
  void OpenDiagnosticsPanel() override;
  void CloseDiagnosticsPanel() override;
  // Default arguments of a virtual method are taken from the static type of the call. Those here
  // and in SendEvent have to agree with the interface's, or the same call would pass other values
  // through an IAnalyticsService.
  EventSendingInfo SendFunnelEvent(const std::string& eventId, const std::string& funnelId,
                                   const std::string& stepId, const Parameters& additionalValues = {},
                                   const engine::Ref<IParametersFormatter>& formatter = nullptr) override;
  EventSendingInfo SendEvent(const std::string& id, const Parameters& additionalValues = {},
                             const engine::Ref<IParametersFormatter>& parametersFormatter = nullptr) override;
  void ClearFunnel() override;
  void ClearFunnel(const std::string& funnelId) override;
  // The registering methods return the interface, so that calls can be chained.
  IAnalyticsService& RegisterEventProfile(const engine::Ref<IEventProfile>& profile) override;
  IAnalyticsService& RegisterParameterProvider(
      const engine::Ref<IAnalyticsParametersProvider>& parametersProvider) override;
  IAnalyticsService& RegisterAnalyticsProvider(
      const engine::Ref<IAnalyticsProvider>& analyticsProvider) override;
  IAnalyticsService& RegisterFunnelProfile(const engine::Ref<IFunnelProfile>& profile) override;

 private:
  // What Send takes, kept for an event that has to wait: the fields match its four arguments. The
  // timestamp is stored with the rest, so that a late sending can still carry the time at which
  // the event was made.
  struct BufferedEventData {
    engine::Ref<RuntimeEventProfile> Profile;
    // The qualifier is needed because the field bears the name of its own type, which it hides
    // within the struct.
    AnalyticService::Parameters Parameters;
    engine::Ref<IParametersFormatter> Formatter;
    int64_t CreatedAtTimestamp;
  };
  enum class State { Created, Initializing, Initialized, Disposed };

  void RequireNotInitialized(const char* what) const;
  // Answers with a reference, so there is no null by which a caller could learn that the id is
  // unknown.
  RuntimeFunnelProfile& FunnelOf(const std::string& funnelId) const;
  engine::Task<> SendBufferedInEachFrame();
  void SendBuffered();
  void Send(const RuntimeEventProfile& profile, const Parameters& additionalValues,
            const engine::Ref<IParametersFormatter>& formatter, int64_t createdAt);
  engine::Ref<Event> CreateEvent(const RuntimeEventProfile& profile, const Parameters& additionalValues,
                                 int64_t createdAt) const;
  Parameters Resolve(const RuntimeEventProfile& profile, const Parameters& additionalValues) const;
  // Being const protects the maps, not what their Refs point to. RuntimeFunnelProfile::CanSend
  // notes the step as told when asked, so asking it a second time about the same event gives
  // false.
  bool CanSend(const Event& event) const;
  void HandToProviders(const engine::Ref<IEvent>& event) const;

  const engine::Ref<Base::ILogger> _logger;
  engine::Map<std::string, engine::Ref<IAnalyticsParametersProvider>> _parameterProviders;
  engine::Map<std::string, engine::Ref<IAnalyticsProvider>> _analyticsProviders;
  engine::Map<std::string, engine::Ref<RuntimeEventProfile>> _eventProfiles;
  engine::Map<std::string, engine::Ref<RuntimeFunnelProfile>> _funnelProfiles;
  // Atomic, so it can be read without a lock. That covers this one value and doesn't make a check
  // of it and a later change to the buffer one step.
  std::atomic<State> state_ = State::Created;
  engine::Ref<Base::AppLifecycleComponent> ownLifecycle_;
  engine::Ref<Base::IAppLifecycleProvider> _appLifecycleProvider;
  // Members are destroyed in reverse order of declaration, so this Ref is released before the two
  // lifecycle Refs above it. Keep that in mind when moving them.
  engine::Ref<AnalyticsSessionWatcher> _analyticsSessionWatcher;
  const engine::Ref<IParametersFormatter> _parametersFormatter;
  AnalyticServiceSettings _settings;
  engine::Ref<AnalyticServiceDiagnosticPanel> _diagnosticPanel;
  engine::Event<const EventSendingInfo&> onEventSent_;

  // Not recursive: code that holds it mustn't reach, on the same thread, code that locks it again.
  std::mutex bufferLock_;
  std::vector<BufferedEventData> _bufferedEvents;
};

}  // namespace RiruzuraVozav::AnalyticService
