// The cars. Each stands in a file of its own under cars/.
#pragma once

#include "tools/models/cars/CarMaker.h"

namespace models {

const std::vector<CarModel>& Cars();

}  // namespace models
