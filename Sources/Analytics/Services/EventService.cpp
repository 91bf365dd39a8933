/*
 * Shared ways for the services to report: each picks the event name by engine::NameOf and hands
 * the values to the analytics service.
 */
#include "Sources/Analytics/Services/EventService.h"

#include "Sources/game/Values/Saturating.h"

namespace Ortavia::Analytics::Velodash {

void EventService::Send(EventsIds id, const Parameters& values) const {
  _analyticsService->SendEvent(std::string(engine::NameOf(id)), values);
}
void EventService::SendStep(const std::string& funnelId, const std::string& stepId,
                            const Parameters& values) const {
  // Steps of all funnels go out under the one event name Funnel; funnelId and stepId tell them
  // apart.
  _analyticsService->SendFunnelEvent(std::string(engine::NameOf(EventsIds::Funnel)), funnelId, stepId,
                                     values);
}
void EventService::SendIncome(const std::string& type, const std::string& name, int before, int amount,
                              const std::string& source) const {
  // A balance of 100 before and an amount of 25 give a resource_balance of 125. A plain int sum
  // could overflow, which C++ leaves undefined.
  Send(EventsIds::ResourceMovement, {{"resource_operation", "income"},
                                     {"resource_type", type},
                                     {"resource_name", name},
                                     {"resource_amount", amount},
                                     {"resource_balance", Ortavia::Velodash::SaturatingSum(before, amount)},
                                     {"source", source}});
}

}  // namespace Ortavia::Analytics::Velodash
