// Tells that boosters are free today, and how long they last.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class UILiveOpsPopupLuckyLap final : public UILiveOpsPopup {
 public:
  engine::Ref<engine::Text> _nitroDescription, _shieldDescription;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(UILiveOpsPopupLuckyLap);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
