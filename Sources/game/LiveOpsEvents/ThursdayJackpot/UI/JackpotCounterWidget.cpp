/*
 * Shows how many spins the jackpot event holds and gives the widget a short punch in scale at each
 * update. Without an event the text stays as it was.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/JackpotCounterWidget.h"

#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

REFLECT(JackpotCounterWidget) {
  BASE(UICounterWidget);
  FIELD(spinsCountText);
}

void JackpotCounterWidget::UpdateCounter() {
  if (const auto jackpot = LiveOpsEvents::LiveOpsEventThursdayJackpot::Current())
    spinsCountText->SetValue(std::to_string(jackpot->SpinsCount()));
  engine::Tween::PunchScale(transform(), engine::Vec3(0.25f), 0.5f, 2);
}

}  // namespace Ortavia::Velodash
