/*
 * Makes the currency event run without a timetable: its state provider gives a fixed answer, taken
 * from `_enabled` when it is created.
 */
#include "Sources/game/LiveOpsEvents/CollectableCurrency/LiveOpsEventConfigCollectableCurrency.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(LiveOpsEventConfigCollectableCurrency) { BASE(LiveOpsEventConfig); }

namespace {
struct AlwaysOrNever final : engine::Object, ILiveOpsEventsLenghtProvider {
  explicit AlwaysOrNever(bool always) : always(always) {}
  bool IsReady() const override { return true; }
  bool IsEventActive() const override { return always; }
  // Later than any moment, so a snapshot triggered with this end doesn't run out.
  engine::DateTime GetEndTime() const override { return engine::DateTime::max; }
  int GetLenght() const override { return 0; }
  // Const: switching the event takes a new provider.
  const bool always;
};
}  // namespace

engine::Ref<ILiveOpsEventsLenghtProvider> LiveOpsEventConfigCollectableCurrency::CreateStateProvider() const {
  return engine::New<AlwaysOrNever>(_enabled);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
