/*
 * Lists the cars to build, gathered from one function for each model. Both lists are made at the
 * first call and then shared by reference.
 */
#include "tools/models/Cars.h"

namespace models {

// A new car needs its declaration here and its call in Cars(); without the call it is never built.
CarModel Wedge(), Fastback(), Hatch(), OffRoader(), Retro(), Roadster(), Muscle(), Pickup(), Estate(),
    Buggy(), OpenWheeler(), LongTail(), Saloon(), HotRod(), Hyper();
CarModel Glacier(), Cupid(), Clover(), Tulip(), Zenith(), Sundae(), Pip(), Maple(), Lantern(), Truffle(),
    Tinsel();

const std::vector<CarModel>& Cars() {
  static const std::vector<CarModel> cars = {
      Wedge(), Fastback(),    Hatch(),    OffRoader(), Retro(),  Roadster(), Muscle(),  Pickup(), Estate(),
      Buggy(), OpenWheeler(), LongTail(), Saloon(),    HotRod(), Hyper(),    Glacier(), Cupid(),  Clover(),
      Tulip(), Zenith(),      Sundae(),   Pip(),       Maple(),  Lantern(),  Truffle(), Tinsel()};
  return cars;
}

// Looked up by CarModel::name, so the spelling must match exactly. A name without a car raises no
// error: SaveLooks just takes no picture from behind.
const std::vector<std::string>& CarsOfMonths() {
  static const std::vector<std::string> cars = {"Glacier", "Cupid",   "Clover",  "OpenWheeler",
                                                "Tulip",   "Zenith",  "Sundae",  "Pip",
                                                "Maple",   "Lantern", "Truffle", "Tinsel"};
  return cars;
}

}  // namespace models
