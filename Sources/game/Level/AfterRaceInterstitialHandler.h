// An ad between the results of a race and what follows them.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash {

/// Passes at once when none is due.
class AfterRaceInterstitialHandler final : public CompletedLevelUIScreenFlow {
 public:
  /// Here, and not on the way to the next level.
  static bool ShouldShowInNewPoint();

 protected:
  void Show() override { TryShowAsync().Forget(); }
  void Hide() override { _cts.Cancel(); }

 private:
  engine::Task<> TryShowAsync();
  engine::CancelSource _cts;
};

}  // namespace Ortavia::Velodash
