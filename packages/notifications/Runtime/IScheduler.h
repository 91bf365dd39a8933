// Decides which notifications go out, and when.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Notifications {

enum class Priority : int { High = 0, Medium = 1, Low = 2 };  // lower values are scheduled first

/// All times are local.
class ISchedulable {
 public:
  virtual int Id() const = 0;
  virtual Notifications::Priority Priority() const = 0;
  virtual engine::DateTime ScheduledFireTime() const = 0;
  virtual void SetScheduledFireTime(engine::DateTime time) = 0;
  virtual bool IsRelevantAtScheduledTime() const = 0;
  /// How close another one is too close; none: it doesn't mind.
  virtual std::optional<engine::TimeSpan> NeighborIntoleranceRadius() const = 0;

 protected:
  ~ISchedulable() = default;
};
using Schedulables = std::vector<engine::Ref<ISchedulable>>;

class ISchedulerSettings {
 public:
  virtual int PlaningHorizonDays() const = 0;
  virtual bool DoNotDisturbEnabled() const = 0;
  // Times of day; an end before the start is on the next day.
  virtual engine::TimeSpan DoNotDisturbStart() const = 0;
  virtual engine::TimeSpan DoNotDisturbEnd() const = 0;
  virtual bool MinimalNotificationIntervalEnabled() const = 0;
  virtual engine::TimeSpan MinimalNotificationInterval() const = 0;

 protected:
  ~ISchedulerSettings() = default;
};

class ISchedulerResult {
 public:
  virtual const Schedulables& Scheduled() const = 0;
  virtual std::string ResultMessage() const = 0;

 protected:
  ~ISchedulerResult() = default;
};

class IScheduler {
 public:
  /// Moves the times of what it is given.
  virtual engine::Ref<ISchedulerResult> CalculateSchedule(const ISchedulerSettings& settings,
                                                          const Schedulables& schedulables) const = 0;

 protected:
  ~IScheduler() = default;
};

}  // namespace RiruzuraVozav::Notifications
