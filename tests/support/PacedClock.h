#pragma once

#include "engine/core/DateTime.h"
#include "engine/host/Time.h"

namespace engine {

/// Is moved from frame to frame, and moves by itself within one, too: so large work is spread over frames as in
/// a window, however fast they come.
class PacedClock final : public ManualClock {
 public:
  PacedClock() : ManualClock(DateTime(638'000'000'000'000'000, TimeKind::Utc)) {}
  int64_t Ticks() override { return ManualClock::Ticks() + machine_.Ticks() - start_; }

 private:
  SystemClock machine_;
  const int64_t start_ = machine_.Ticks();
};

}  // namespace engine
