// The templates of cars and wheels.
#pragma once

#include "tools/models/Content.h"

namespace models {

void SaveCars(Content& content);
void SaveTires(Content& content);

}  // namespace models
