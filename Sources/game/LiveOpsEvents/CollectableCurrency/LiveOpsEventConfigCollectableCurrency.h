// Money on the road: an event without an end.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"

namespace Ortavia::Velodash::LiveOpsEvents {

// Has no data and no window, just a switch.
class LiveOpsEventConfigCollectableCurrency final : public LiveOpsEventConfig {
 public:
  std::string_view Name() const override { return "Collectable Currency"; }
  std::string_view Id() const override { return "collectable_currency"; }
  // Ignores both the count and the switch; LiveOpsEvent adds the check that the event is active.
  bool IsCollectableAvailable(ECollectableKind kind, int) const override {
    return kind == ECollectableKind::Currency;
  }
  void SetEnabled(bool enabled) override {
    // Must come before the renewal, since CreateStateProvider copies the flag into the provider.
    _enabled = enabled;
    RenewStateProvider();
  }

 protected:
  engine::Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const override;

 private:
  // On from the start, until SetEnabled says otherwise.
  bool _enabled = true;
  REFLECTED(LiveOpsEventConfigCollectableCurrency);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
