// Marks what answers as a switched-off feature does until it is built.
#pragma once

#include "engine/core/Log.h"

namespace engine {

/// Logs each place once a run.
void LogNotBuilt(Caller at = {});

}  // namespace engine

///   bool IsAvailable() const { NOT_BUILT; return false; }
#define NOT_BUILT ::engine::LogNotBuilt()
