// For tests that need a certain track: another one more doesn't take it from them.
#pragma once

#include "Sources/game/Level/LevelsConfig.h"

namespace Ortavia::Velodash {

/// How many races somebody has won when the turn of this regular level comes; so many at least.
inline int RacesUntil(std::string_view level, int least = 0) {
  const std::vector<int> levels = The::LevelsConfig()->GetLevelIndices(false);
  const auto found = std::ranges::find(
      levels, level, [](int index) { return The::LevelsConfig()->GetLevelConfigByIndex(index)->Name(); });
  if (found == levels.end()) throw engine::KeyError("there is no level " + std::string(level));
  int races = int(found - levels.begin());
  while (races < least) races += int(levels.size());
  return races;
}

}  // namespace Ortavia::Velodash
