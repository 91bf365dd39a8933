// Sums that end at the largest number instead of turning negative.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace Ortavia::Velodash {

inline int SaturatingSum(int a, int b) {
  return int(
      std::clamp<int64_t>(int64_t(a) + b, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace Ortavia::Velodash
