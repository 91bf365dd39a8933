/*
 * Makes the definitions of events and funnels known to reflection and hands them out through the
 * interfaces that the service reads. Events are filtered by usedEvents on the way, funnels are
 * not. An event's parameter list is joined from three sources, and a funnel can be built from two
 * parallel lists.
 */
#include "packages/analytics/Runtime/EventsContainer.h"

#include <algorithm>

using namespace engine;

namespace RiruzuraVozav::AnalyticService {

REFLECT(ParametersCategory) {
  BASE(Asset);
  FIELD(parameters);
}
REFLECT(EventProfile) {
  FIELD(eventId);
  FIELD(eventType);
  FIELD(providers);
  FIELD(observableParameters);
  FIELD(categories);
  FIELD(parameters);
  FIELD(customAttributes);
  FIELD(attachedEvents);
}
REFLECT(FunnelProfile) {
  FIELD(funnelId);
  FIELD(funnelSteps);
}
REFLECT(EventsContainer) {
  BASE(Asset);
  FIELD(suppressExceptions);
  FIELD(funnelParameter);
  FIELD(funnelIndexParameter);
  FIELD(funnelStepParameter);
  FIELD(usedEvents);
  FIELD(eventProfiles);
  FIELD(funnelProfiles);
}

std::vector<std::string> EventProfile::Parameters() const {
  // Observable ones come first, then the categories in their order, then the event's own. Repeated
  // keys stay in; AnalyticsService::Resolve skips them.
  std::vector<std::string> all = observableParameters;
  for (const Ref<ParametersCategory>& category : categories) {
    all.insert(all.end(), category->parameters.begin(), category->parameters.end());
  }
  all.insert(all.end(), parameters.begin(), parameters.end());
  return all;
}

FunnelProfile::FunnelProfile(std::string id, const std::vector<std::string>& steps,
                             const std::vector<std::string>& indexes)
    : funnelId(std::move(id)) {
  if (steps.size() != indexes.size()) {
    throw ArgumentError("Funnel steps and indexes arrays must have the same length.");
  }
  // The index comes first in the pair: step "start" with index "1" becomes {"1", "start"}.
  for (size_t i = 0; i < steps.size(); ++i) funnelSteps.push_back({indexes[i], steps[i]});
}

std::vector<Ref<IEventProfile>> EventsContainer::EventProfiles() const {
  std::vector<Ref<IEventProfile>> used;
  for (const Ref<EventProfile>& profile : eventProfiles) {
    // The result keeps the order of eventProfiles, and an id in usedEvents that has no profile is
    // passed over silently.
    if (std::ranges::find(usedEvents, profile->eventId) != usedEvents.end()) used.push_back(profile);
  }
  return used;
}
std::vector<Ref<IFunnelProfile>> EventsContainer::FunnelProfiles() const {
  return {funnelProfiles.begin(), funnelProfiles.end()};
}
AnalyticServiceSettings EventsContainer::Settings() const {
  return {.SuppressExceptions = suppressExceptions,
          .FunnelEvenParameter = funnelParameter,
          .FunnelEventStepParameter = funnelStepParameter,
          .FunnelEventIndexParameter = funnelIndexParameter};
}

}  // namespace RiruzuraVozav::AnalyticService
