// How much room a car has beside it.
#pragma once

#include "Sources/Common/Values/FloatRange.h"

namespace Ortavia::Velodash {

class CarActor;

/// How fast it may slide across the road, in metres a second, to the right above 0: so that all of it stays
/// on the road, and that it doesn't ram who drives beside it.
FloatRange AllowedSidewaysSpeed(const CarActor& car);

}  // namespace Ortavia::Velodash
