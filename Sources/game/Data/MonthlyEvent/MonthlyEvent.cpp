/*
 * Carries a season from one state to the next and works out how much time it has left.
 */
#include "Sources/game/Data/MonthlyEvent/MonthlyEvent.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEvent) {}

engine::TimeSpan MonthlyEvent::TimeLeft() const {
  return std::max(EndDate() - TimeProviderExtensions::DateTimeOrUtcNow(*timeProvider_), engine::TimeSpan());
}

void MonthlyEvent::ApplyConfig(const engine::Ref<MonthlyEventConfigData>& config) {
  untypedConfig_ = config;
  OnApplyConfig(config);
}
void MonthlyEvent::Initialize(MonthlyEventState state, engine::Ref<ITimeProvider> timeProvider) {
  // Set before the hook runs, so that OnInitialize can already ask for the time.
  timeProvider_ = std::move(timeProvider);
  Enter<&MonthlyEvent::OnInitialize>(state);
}

void MonthlyEvent::SetState(MonthlyEventState state) {
  // Stored before the event is raised, so listeners who ask State() get the new one.
  state_ = state;
  StateChanged(this);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
