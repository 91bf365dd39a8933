// Sums that end at the largest number instead of turning negative.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace Ortavia::Velodash {

/// Of ints, and of their opposites.
constexpr int SaturatingSum(int64_t a, int64_t b) {
  return int(std::clamp<int64_t>(a + b, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace Ortavia::Velodash
