// The definitions of all events and funnels, as content has them.
#pragma once

#include "engine/assets/Asset.h"
#include "packages/analytics/Runtime/IAnalyticsService.h"

namespace RiruzuraVozav::AnalyticService {

/// Parameters that many events share.
class ParametersCategory final : public engine::Asset {
 public:
  std::vector<std::string> parameters;
  REFLECTED(ParametersCategory);
};

// One event as content describes it. Reflection knows the public fields; the service reads them
// through the IEventProfile methods.
class EventProfile final : public engine::Object, public IEventProfile {
 public:
  std::string eventId;
  AnalyticService::EventType eventType = EventType::Generic;
  std::vector<std::string> providers;             // their ids
  std::vector<std::string> observableParameters;  // those that a provider of parameters knows
  // References to shared assets: a change to a category reaches each event that lists it.
  std::vector<engine::Ref<ParametersCategory>> categories;
  // Those of this event itself, which Parameters() puts after the observable ones and the
  // categories.
  std::vector<std::string> parameters;
  Attributes customAttributes;
  // Ids of other events. AnalyticsService::Send merges them in this order, so for a key that two
  // of them share the later one's value stays.
  std::vector<std::string> attachedEvents;

  std::vector<std::string> Providers() const override { return providers; }
  AnalyticService::EventType EventType() const override { return eventType; }
  const std::string& EventId() const override { return eventId; }
  std::vector<std::string> Parameters() const override;
  Attributes CustomAttributes() const override { return customAttributes; }
  std::vector<std::string> AttachedEvents() const override { return attachedEvents; }
  // Replaces the whole list and adds nothing to the old one.
  void OverrideProviders(std::vector<std::string> providersIds) override {
    providers = std::move(providersIds);
  }
  REFLECTED(EventProfile);
};

class FunnelProfile final : public engine::Object, public IFunnelProfile {
 public:
  std::string funnelId;
  std::vector<StepIndexPair> funnelSteps;

  // An empty funnel, whose id and steps are to be filled in afterwards.
  FunnelProfile() = default;
  /// ArgumentError unless there is an index for each step.
  FunnelProfile(std::string id, const std::vector<std::string>& steps,
                const std::vector<std::string>& indexes);
  const std::string& FunnelId() const override { return funnelId; }
  const std::vector<StepIndexPair>& FunnelSteps() const override { return funnelSteps; }
  REFLECTED(FunnelProfile);
};

class EventsContainer final : public engine::Asset, public IEventsContainer {
 public:
  // When true, a parameter without a value is still sent, with a text in its place that says it
  // wasn't resolved.
  bool suppressExceptions = false;
  // SendFunnelEvent fills these three keys itself and throws when the sender's additional values
  // contain one of them.
  std::string funnelParameter = "funnel_id", funnelIndexParameter = "index", funnelStepParameter = "step_id";
  std::vector<std::string> usedEvents;  // nobody knows the others
  // All definitions, also those that usedEvents leaves out; EventProfiles() does the filtering.
  std::vector<engine::Ref<EventProfile>> eventProfiles;
  std::vector<engine::Ref<FunnelProfile>> funnelProfiles;

  std::vector<engine::Ref<IEventProfile>> EventProfiles() const override;
  std::vector<engine::Ref<IFunnelProfile>> FunnelProfiles() const override;
  AnalyticServiceSettings Settings() const override;
  REFLECTED(EventsContainer);
};

}  // namespace RiruzuraVozav::AnalyticService
