// Keeps notifications apart, out of the night, and away from each other.
#pragma once

#include "packages/notifications/Runtime/IScheduler.h"

namespace RiruzuraVozav::Notifications {

struct DefaultNotificationSchedulerResult final : engine::Object, ISchedulerResult {
  int Loops = 0;
  bool IsMinimumIntervalOk = true, IsRelevanceOk = true, IsDoNotDisturbTimeOk = true,
       IsNeighbourToleranceOk = true;
  Schedulables scheduled, NotScheduled;
  double CalculationTimeMilliseconds = 0;

  const Schedulables& Scheduled() const override { return scheduled; }
  std::string ResultMessage() const override;
};

/// The important ones first; the others keep away from them.
class DefaultScheduler final : public engine::Object, public IScheduler {
 public:
  engine::Ref<ISchedulerResult> CalculateSchedule(const ISchedulerSettings& settings,
                                                  const Schedulables& schedulables) const override;
};

}  // namespace RiruzuraVozav::Notifications
