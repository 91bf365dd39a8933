// The spins of the jackpot's wheel that were picked up in this race.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UICountersWidgetsList.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class JackpotCounterWidget : public UICounterWidget {
 public:
  engine::Ref<engine::Text> spinsCountText;
  void UpdateCounter() override;
  REFLECTED(JackpotCounterWidget);
};

}  // namespace Ortavia::Velodash
