/*
 * Turns remaining seconds into minutes and seconds for display.
 */
#include "Sources/game/Boosters/BoosterTimerInfoProvider.h"

#include <algorithm>

#include "engine/core/Maths.h"

namespace Ortavia::Velodash {

std::string BoosterTimeText(float secondsLeft) {
  // 64.2 counts as 65, anything negative as 0.
  int seconds = std::max(engine::CeilToInt(secondsLeft), 0);
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60 % 60, seconds % 60);
  return text;
}

}  // namespace Ortavia::Velodash
