// The same hours of every week.
#pragma once

#include <functional>

#include "Sources/Common/Time/ITimeProvider.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"

namespace Ortavia::Velodash::LiveOpsEvents {

enum class DayOfWeek : int { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

/// It may cross midnight and last for days.
class WeeklyWindowActivationStateProvider final : public engine::Object, public ILiveOpsEventsLenghtProvider {
 public:
  struct ActivationWindow {
    engine::DateTime Start, End;
    bool IsInWindow(engine::DateTime time) const { return Start <= time && time < End; }
  };

  /// Throws a RangeError unless it starts within a day and is shorter than a week. `isBlocked` closes it.
  WeeklyWindowActivationStateProvider(engine::Ref<ITimeProvider> timeProvider, DayOfWeek activationDay,
                                      engine::TimeSpan startTime, engine::TimeSpan duration,
                                      std::function<bool()> isBlocked = {});

  bool IsReady() const override { return _timeProvider->IsTimeReceived(); }
  bool IsEventActive() const override;
  engine::DateTime GetEndTime() const override { return RelevantWindow().End; }
  int GetLenght() const override { return int(_duration.TotalMinutes()); }

  /// The one that runs, else the next. On the day on which one has ended it is still that one.
  static ActivationWindow GetRelevantWindow(engine::DateTime now, DayOfWeek activationDay,
                                            engine::TimeSpan startTime, engine::TimeSpan duration);
  /// "9:05" as configs have it, and "30:00" for a length; nothing for any other text.
  static engine::TimeSpan HoursAndMinutes(std::string_view text);

 private:
  ActivationWindow RelevantWindow() const {
    return GetRelevantWindow(_timeProvider->DateTime(), _activationDay, _startTime, _duration);
  }

  const engine::Ref<ITimeProvider> _timeProvider;
  const DayOfWeek _activationDay;
  const engine::TimeSpan _startTime, _duration;
  const std::function<bool()> _isBlocked;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
