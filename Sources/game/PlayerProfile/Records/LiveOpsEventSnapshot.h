// A live event that has begun for the player.
#pragma once

#include <string>

#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// The profile and the event share it.
struct LiveOpsEventSnapshot : engine::Object {
  std::string Id, EventId;           // both the config's
  std::string _startTime, _endTime;  // as "03/06/2026 13:05:09", the month first
  REFLECTED(LiveOpsEventSnapshot);
};

}  // namespace Ortavia::Velodash
