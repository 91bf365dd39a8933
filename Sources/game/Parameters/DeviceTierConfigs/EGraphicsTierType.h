#pragma once

namespace Ortavia::Velodash {

enum class EGraphicsTierType : int { Low = 0, Medium = 1, High = 2, Ultra = 3 };

}  // namespace Ortavia::Velodash
