// What a race needs of a track beside its looks: the road in cross-sections, and what lies on it.
#pragma once

#include "engine/json/Value.h"
#include "tools/models/RoadPlan.h"

namespace models {

class Track;

/// The root of a level, as a template that the track's own content begins as.
engine::json::Value MakeLevel(const RoadPlan& plan, const Track& track);

}  // namespace models
