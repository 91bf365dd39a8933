// What windows show: small rooms in the colours of the interface, and what stands in them.
#pragma once

#include "tools/models/Content.h"

namespace models {

void SaveStages(Content& content);

}  // namespace models
