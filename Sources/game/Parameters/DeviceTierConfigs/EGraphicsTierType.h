/*
 * Numbers the graphics tiers from weak to strong, so the larger value is the better tier.
 */
#pragma once

#include <algorithm>

namespace Ortavia::Velodash {

enum class EGraphicsTierType : int { Low = 0, Medium = 1, High = 2, Ultra = 3 };

struct EGraphicsTierTypeExtenstions {
  static EGraphicsTierType GetMax(EGraphicsTierType a, EGraphicsTierType b) { return std::max(a, b); }
};

}  // namespace Ortavia::Velodash
