// What stands over the road where a race begins or ends, and what lies on it there.
#pragma once

#include "tools/models/Obstacle.h"

namespace models {

enum class Portal { Start, Finish };

/// Its origin lies on the middle of the road. Seen from 150 m.
engine::Ref<engine::Mesh> MakePortal(Portal kind, const WarningColors& colors);

/// A frame of light over a field of 3.4 by 10 m, whose middle is the origin. The field is the first part; its
/// texture coordinates are metres.
engine::Ref<engine::Mesh> MakeBoost();

}  // namespace models
