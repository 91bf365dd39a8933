// What the service keeps of each definition.
#pragma once

#include <mutex>

#include "packages/analytics/Runtime/FunnelStepsStorage.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace RiruzuraVozav::AnalyticService {

// All fields but _providers are const copies, which is why the other getters need no lock.
class RuntimeEventProfile final : public engine::Object, public IEventProfile {
 public:
  // Takes values out of the source and keeps no reference to it, so the source may go away or
  // change afterwards.
  explicit RuntimeEventProfile(const IEventProfile& source);

  std::vector<std::string> Providers() const override;  // from any thread
  AnalyticService::EventType EventType() const override { return eventType_; }
  const std::string& EventId() const override { return eventId_; }
  std::vector<std::string> Parameters() const override { return _parameters; }
  Attributes CustomAttributes() const override { return _customAttributes; }
  std::vector<std::string> AttachedEvents() const override { return _attachedEvents; }
  void OverrideProviders(std::vector<std::string> providersIds) override;

 private:
  const std::string eventId_;
  const AnalyticService::EventType eventType_;
  const std::vector<std::string> _parameters, _attachedEvents;
  const Attributes _customAttributes;
  // Mutable because Providers() is const and still has to lock.
  mutable std::mutex providersLock_;
  std::vector<std::string> _providers;
};

class RuntimeFunnelProfile final : public engine::Object, public IFunnelProfile {
 public:
  /// ArgumentError when a step occurs twice.
  RuntimeFunnelProfile(engine::Ref<Base::ILogger> logger, const IFunnelProfile& source);

  // The id lives in the storage alone. The constructor calls this for its error message, so
  // _stepsStorage has to be set by then.
  const std::string& FunnelId() const override { return _stepsStorage->FunnelId; }
  const std::vector<StepIndexPair>& FunnelSteps() const override { return funnelSteps_; }
  /// By its id.
  const engine::Map<std::string, std::string>& StepsIndexPairs() const { return stepsIndexPairs_; }
  FunnelCompletionReport CompletionReport() const;

  /// Whether this event's step is told for the first time. Then it counts as told from now on.
  bool CanSend(const Event& event, const std::string& stepParameter);
  // Forgets the steps told, not the definition: CanSend accepts each step once more.
  void Clear() { _stepsStorage->Clear(); }
  // Adds to the steps already told and doesn't replace them.
  void ApplyCompletedSteps(const std::vector<std::string>& steps);

 private:
  const engine::Ref<Base::ILogger> _logger;
  // The const is for the Ref, not for what it points to: steps can still be added and cleared, but
  // the storage object stays the same for the profile's life.
  const engine::Ref<FunnelStepsStorage> _stepsStorage;
  const std::vector<StepIndexPair> funnelSteps_;
  // From step to index, the reverse of the pairs' order. Filled in the constructor and not changed
  // after it.
  engine::Map<std::string, std::string> stepsIndexPairs_;
};

}  // namespace RiruzuraVozav::AnalyticService
