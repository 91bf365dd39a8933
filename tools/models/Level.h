// What a race needs of a track beside its looks: the road in cross-sections, and what lies on it.
#pragma once

#include "engine/json/Value.h"
#include "tools/models/RoadPlan.h"

namespace models {

class Track;

/// The root of a level, as a template that the track's own content begins as.
engine::json::Value MakeLevel(const RoadPlan& plan, const Track& track);

/// The zombies of a crowd, which the level names as Models/TRACK/Crowd1 and so on: a track that comes with
/// all of them would take too long to make.
engine::json::Value MakeCrowd(const Track& track, const RoadPlan::Crowd& crowd, int number);

}  // namespace models
