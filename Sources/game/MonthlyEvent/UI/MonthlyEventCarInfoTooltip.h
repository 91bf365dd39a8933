// What a car can do that waits at one of the season's steps.
#pragma once

#include "Sources/game/UI/Utils/CarSpecValuePanel.h"
#include "Sources/game/UI/Utils/SimpleTooltip.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventCarInfoTooltip final : public UI::SimpleTooltip {
 public:
  engine::Ref<engine::Text> carName;
  engine::Ref<engine::Image> carPreview;
  engine::Ref<CarSpecValuePanel> specPanel;
  /// ArgumentError for a car that the catalogue doesn't have.
  void Initialize(int carId);
  REFLECTED(MonthlyEventCarInfoTooltip);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
