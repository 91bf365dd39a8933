// A day on which cases lie on the road.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/DailyWindowActivationStateProvider.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"

namespace Ortavia::Velodash::LiveOpsEvents {

// The two times are hours of the same day, in UTC. The defaults make a window of 1425 - 15 = 1410
// minutes.
struct CaseChaseData {
  bool enabled = true;
  int requiredLevel = 1;  // of the player
  engine::TimeSpan eventStartTime{0, 15, 0}, eventEndTime{23, 45, 0};
  // Always set, so unlike in the daily window there is no way to say "every day".
  DayOfWeek eventStartDay = DayOfWeek::Friday;
  bool Uses(std::string_view) const { return enabled; }
  REFLECTED(CaseChaseData);
};

class LiveOpsEventConfigCaseChase final : public LiveOpsEventConfigWithData<CaseChaseData> {
 public:
  std::string_view Name() const override { return "Case Chase"; }
  std::string_view Id() const override { return "case_chase"; }
  engine::Ref<LiveOpsEvent> CreateEvent() const override;
  // Answers by kind alone and ignores the count on the level. Whether the event runs is checked by
  // LiveOpsEvent::IsCollectableAvailable, which asks here first.
  bool IsCollectableAvailable(ECollectableKind kind, int) const override {
    return kind == ECollectableKind::SecretBox;
  }
  void SetEnabled(bool enabled) override { ForceEnabled(enabled); }

 protected:
  engine::Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const override;
  REFLECTED(LiveOpsEventConfigCaseChase);
};

// Keeps no state of its own, so the base class's CompleteEvent and DeInitialize are enough.
class LiveOpsEventCaseChase final : public LiveOpsEventWithPopup {
 public:
  const engine::TypeInfo& GetViewType() const override;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
