// Boxes on the road, each of which is a spin of the jackpot's wheel.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {
struct StartingLevelInfo;
}

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventConfigThursdayJackpot;

/// Its spins are for the end of the same race.
class LiveOpsEventThursdayJackpot final : public LiveOpsEventWithPopup {
 public:
  /// By this id counters hear of it.
  static constexpr const char* spinsCounter = "jackpot-spins";

  /// Also when it doesn't run: what was caught counts, even if the day has ended meanwhile.
  static engine::Ref<LiveOpsEventThursdayJackpot> Current();
  engine::Ref<LiveOpsEventConfigThursdayJackpot> ThursdayJackpotConfig() const;
  int SpinsCount() const { return spinsCount_; }
  bool TrySpendSpin();
  /// One more spin.
  void OnCollected();

  const engine::TypeInfo& GetViewType() const override;
  void DeInitialize() override;

 protected:
  void InnerInitialize() override;

 private:
  void OnLevelStarting(const StartingLevelInfo&) { spinsCount_ = 0; }

  int spinsCount_ = 0;
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
