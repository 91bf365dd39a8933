// What drives on the road and doesn't race.
#pragma once

#include "tools/models/Content.h"

namespace models {

/// Plain, pale and angular, so that nobody takes one for a rival. What wears stripes is deadly.
void SaveTraffic(Content& content);

}  // namespace models
