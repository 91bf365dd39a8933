// An ad between the results of a race and what follows them.
#pragma once

#include "engine/core/Callback.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash {

class AfterRaceInterstitialHandler final : public engine::Object {
 public:
  /// Here, and not on the way to the next level.
  static bool ShouldShowInNewPoint();

  /// Shows an ad when one is due, and then goes on; never after Dispose(). A second call during the ad counts
  /// for nothing.
  engine::Task<> ShowAnd(engine::Action<> goOn);
  bool IsShowing() const { return _isShowing; }
  void Dispose() { _cts.Cancel(); }

 private:
  engine::Task<> TryShowAsync();
  engine::CancelSource _cts;
  bool _isShowing = false;
};

}  // namespace Ortavia::Velodash
