#pragma once

#include "engine/host/Time.h"

namespace Ortavia::Velodash {

/// Of a button that takes something from the player: who double-clicks by habit pays once.
///
///   if (doubleClick_.IsSecond()) return;
class DoubleClick {
 public:
  bool IsSecond() {
    constexpr double longest = 0.4;  // seconds
    const double now = engine::Time::Unscaled();
    if (now < end_) return true;
    end_ = now + longest;
    return false;
  }

 private:
  double end_ = 0;
};

}  // namespace Ortavia::Velodash
