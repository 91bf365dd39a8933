/*
 * Turns an event into a single log entry: a running number, the event's id and one indented line
 * per parameter. The event is then reported as delivered straight after printing.
 */
#include "Sources/Analytics/Providers/DecoratedLogAnalyticsProvider.h"

#include "engine/core/Format.h"

using RiruzuraVozav::AnalyticService::ParametersConverter;

namespace Ortavia::Analytics::Velodash {

void DecoratedLogAnalyticsProvider::SendEvent(const engine::Ref<IEvent>& event) {
  std::string entry = engine::Format("Event #{0}   Event: {1}\nParameters:", ++_eventsCount, event->Id);
  for (const auto& [key, value] : event->Parameters()) {
    entry += "\n  " + key + " = " + ParametersConverter::ToString(value);
  }
  _logger->Print(entry);
  OnEventsSuccess(*this, {event});
}

}  // namespace Ortavia::Analytics::Velodash
