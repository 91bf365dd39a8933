// The game as a config leaves it that switches everything off, and empties what was in it.
#pragma once

#include <vector>

#include "engine/core/Object.h"

namespace Ortavia::Velodash {

/// Before the first frame. The game finds these configs as long as they are held.
std::vector<engine::Ref<engine::Object>> SwitchOffAllFeatures();

}  // namespace Ortavia::Velodash
