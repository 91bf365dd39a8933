// How long a booster still works, for whoever shows it.
#pragma once

#include <string>

#include "Sources/Common/Timers/BaseTimer.h"

namespace Ortavia::Velodash {

/// Seconds. Shared by the booster, its effect and the race screen.
class BoosterTimerInfoProvider final : public engine::Object {
 public:
  explicit BoosterTimerInfoProvider(engine::Ref<BaseTimer> timer) : timer(std::move(timer)) {}

  bool IsActive() const { return timer->IsActive(); }
  float Duration() const { return timer->Duration(); }
  float TimeLeft() const { return timer->TimeLeft(); }
  float NormalizedProgress() const { return timer->NormalizedProgress(); }  // 0 at the start, 1 at the end

 private:
  const engine::Ref<BaseTimer> timer;
};

/// "01:05", the last second begun counts.
std::string BoosterTimeText(float secondsLeft);

}  // namespace Ortavia::Velodash
