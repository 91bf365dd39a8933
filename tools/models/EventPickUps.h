// What live events put on the road.
#pragma once

#include "tools/models/Content.h"

namespace models {

/// A prize wheel on a box, in two parts: the wheel turns. And a tile for each letter from A to Z.
void SaveEventPickUps(Content& content);

}  // namespace models
