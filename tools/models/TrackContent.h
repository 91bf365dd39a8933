// Saves what the game loads of a track: its pieces, obstacles and level.
#pragma once

#include "tools/models/TrackModels.h"

namespace models {

class Content;

void SaveTrack(Content& content, const TrackModels& track);

}  // namespace models
