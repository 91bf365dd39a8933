// What lies on the road for a month: a thick sticker with a white edge, alike from both sides.
#pragma once

#include "tools/models/Content.h"

namespace models {

/// "Tokens/January" and so on.
void SaveTokens(Content& content);

}  // namespace models
