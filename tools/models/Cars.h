// The cars. Each stands in a file of its own under cars/.
#pragma once

#include <string>

#include "tools/models/cars/CarMaker.h"

namespace models {

const std::vector<CarModel>& Cars();
/// The prize of each month, from January on.
const std::vector<std::string>& CarsOfMonths();

}  // namespace models
