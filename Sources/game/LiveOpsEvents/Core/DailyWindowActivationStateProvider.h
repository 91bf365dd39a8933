// Some hours of every day, or of one day a week.
#pragma once

#include <optional>

#include "Sources/game/LiveOpsEvents/Core/WeeklyWindowActivationStateProvider.h"

namespace Ortavia::Velodash::LiveOpsEvents {

/// They lie within a day. The last minute counts whole, but an event that runs ends when it begins.
class DailyWindowActivationStateProvider final : public engine::Object, public ILiveOpsEventsLenghtProvider {
 public:
  struct Window {
    bool enabled = true;
    int requiredLevel = 0;         // of the player
    std::optional<DayOfWeek> day;  // none: every day
    engine::TimeSpan start, end = engine::TimeSpan(23, 59, 59);
  };
  DailyWindowActivationStateProvider(engine::Ref<IPlayerProfileLiveOps> playerProfile, Window window)
      : _playerProfile(std::move(playerProfile)), _window(window) {}

  bool IsReady() const override;
  bool IsEventActive() const override;
  engine::DateTime GetEndTime() const override;  // DateTime::max while it is closed
  int GetLenght() const override {
    return int(_window.end.TotalMinutes()) - int(_window.start.TotalMinutes());
  }

 private:
  const engine::Ref<IPlayerProfileLiveOps> _playerProfile;
  const Window _window;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
