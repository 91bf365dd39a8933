// A day on which mystery boxes lie on the road.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/DailyWindowActivationStateProvider.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"

namespace Ortavia::Velodash::LiveOpsEvents {

struct LuckyLapData {
  bool enabled = true;
  int requiredLevel = 2;  // of the player
  DayOfWeek eventStartDay = DayOfWeek::Monday;
  int startHours = 0, startMinutes = 0, endHours = 0, endMinutes = 0;  // all 0: the whole day
  // The name asked for makes no difference; the switch alone decides.
  bool Uses(std::string_view) const { return enabled; }
  REFLECTED(LuckyLapData);
};

class LiveOpsEventConfigLuckyLap final : public LiveOpsEventConfigWithData<LuckyLapData> {
 public:
  std::string_view Name() const override { return "Lucky Lap"; }
  std::string_view Id() const override { return "lucky_lap"; }
  engine::Ref<LiveOpsEvent> CreateEvent() const override;
  // Doesn't look at the window itself, so the answer holds only while the event runs. The count on
  // the level sets no limit.
  bool IsCollectableAvailable(ECollectableKind kind, int) const override {
    return kind == ECollectableKind::SuperMysterizer;
  }
  // `data` stays untouched, and importing it anew doesn't undo the switch, since MakeStateProvider
  // looks at the forced value first.
  void SetEnabled(bool enabled) override { ForceEnabled(enabled); }

 protected:
  engine::Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const override;
  REFLECTED(LiveOpsEventConfigLuckyLap);
};

// Adds nothing to the base but the popup to show.
class LiveOpsEventLuckyLap final : public LiveOpsEventWithPopup {
 public:
  const engine::TypeInfo& GetViewType() const override;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
