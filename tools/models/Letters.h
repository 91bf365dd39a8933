// The letters that stand on things.
#pragma once

#include "tools/models/MeshBuilder.h"

namespace models {

/// From A to Z. It faces back along z and is nearly as wide as high.
void AddLetter(MeshBuilder& mesh, char letter, Vec3 middle, float height);

}  // namespace models
