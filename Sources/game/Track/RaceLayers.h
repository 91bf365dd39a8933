#pragma once

namespace Ortavia::Velodash {

/// Says which layers never touch each other in a race.
void SeparateRaceLayers();

}  // namespace Ortavia::Velodash
