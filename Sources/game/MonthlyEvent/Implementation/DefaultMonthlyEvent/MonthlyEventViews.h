// The windows of a season that come by themselves.
#pragma once

#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/DefaultMonthlyEvent.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash::MonthlyEvent {

struct MonthlyEventViews {
  using Season = engine::Ref<DefaultMonthlyEvent>;

  // Those that may come while it runs.
  static void RegisterRunning(const Season&) { NOT_BUILT; }
  static void UnregisterRunning() { NOT_BUILT; }
  // Its last one, until the player has claimed what it gives.
  static void RegisterSeasonOver(const Season&) { NOT_BUILT; }
  static void UnregisterSeasonOver() { NOT_BUILT; }
  /// At once, unless the player knows the season already.
  static void ShowAnnouncement(const Season&) { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash::MonthlyEvent
