#include "Sources/Analytics/Services/EventService.h"

namespace Ortavia::Analytics::Velodash {

void EventService::Send(EventsIds id, const Parameters& values) const {
  _analyticsService->SendEvent(std::string(engine::NameOf(id)), values);
}
void EventService::SendStep(const std::string& funnelId, const std::string& stepId,
                            const Parameters& values) const {
  _analyticsService->SendFunnelEvent(std::string(engine::NameOf(EventsIds::Funnel)), funnelId, stepId,
                                     values);
}

}  // namespace Ortavia::Analytics::Velodash
