// A badge on things for sale: whatever the player buys takes the ads away.
#pragma once

#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// Switches its object off where that isn't so, or no longer.
class NoAdsIndicator final : public engine::Component {
 protected:
  void OnEnable() override;
  void OnDisable() override { listens_.Clear(); }

 private:
  void SwitchOff();
  engine::Subscriptions listens_;
  REFLECTED(NoAdsIndicator);
};

}  // namespace Ortavia::Velodash
