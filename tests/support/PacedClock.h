#pragma once

#include "engine/core/DateTime.h"
#include "engine/host/Time.h"

namespace engine {

/// The machine's, but it leaps over the wait for the next picture. So frames come as in a window, with as
/// much time in each, and a benchmark needn't sleep.
class PacedClock final : public ManualClock {
 public:
  PacedClock() : ManualClock(DateTime(638'000'000'000'000'000, TimeKind::Utc)) {}
  int64_t Ticks() override { return ManualClock::Ticks() + machine_.Ticks() - start_; }
  void LeapToNextFrame(double step = 1 / 60.0) {
    const double late = double(Ticks() - frame_) / 1e7 - step;
    if (late < 0) Advance(-late);
    frame_ = Ticks();
  }

 private:
  SystemClock machine_;
  const int64_t start_ = machine_.Ticks();
  int64_t frame_ = 0;
};

}  // namespace engine
