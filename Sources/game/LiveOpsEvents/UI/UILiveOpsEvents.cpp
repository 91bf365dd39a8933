/*
 * Has each live event that is triggered or updated set up its visuals once per run, as soon as it
 * is ready; _prepared remembers which are done.
 */
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsEvents.h"

#include <algorithm>

#include "Sources/game/LiveOpsEvents/Core/ILiveOpsEvent.h"
#include "Sources/game/Services/EventManager.h"

using engine::Ref;

namespace Ortavia::Velodash::LiveOpsEvents {

UILiveOpsEvents::UILiveOpsEvents() {
  const Ref<EventManager> events = The::EventManager();
  listens_.To<&UILiveOpsEvents::OnLiveOpsEventTriggered>(events->EventLiveOpsEventTriggered(), this);
  listens_.To<&UILiveOpsEvents::OnLiveOpsEventUpdated>(events->EventLiveOpsEventUpdated(), this);
}

void UILiveOpsEvents::OnLiveOpsEventTriggered(const Ref<ILiveOpsEvent>& liveOpsEvent) {
  // Forgetting the event first lets it pass the duplicate check in the update handler, so another
  // run is prepared anew.
  std::erase(_prepared, liveOpsEvent);  // it runs again
  OnLiveOpsEventUpdated(liveOpsEvent);
}

void UILiveOpsEvents::OnLiveOpsEventUpdated(const Ref<ILiveOpsEvent>& liveOpsEvent) {
  // An event that isn't ready stays out of _prepared, so a later update gets another try.
  if (!liveOpsEvent->IsReady()) return;  // it may be over: without the time nobody knows
  if (std::ranges::count(_prepared, liveOpsEvent)) return;
  _prepared.push_back(liveOpsEvent);
  liveOpsEvent->InitVisuials();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
