#include "tools/models/Cars.h"

namespace models {

CarModel Wedge(), Fastback(), Hatch(), OffRoader(), Retro(), Roadster(), Muscle(), Pickup(), Estate(),
    Buggy(), OpenWheeler(), LongTail(), Saloon(), HotRod(), Hyper();

const std::vector<CarModel>& Cars() {
  static const std::vector<CarModel> cars = {Wedge(),       Fastback(), Hatch(),  OffRoader(), Retro(),
                                             Roadster(),    Muscle(),   Pickup(), Estate(),    Buggy(),
                                             OpenWheeler(), LongTail(), Saloon(), HotRod(),    Hyper()};
  return cars;
}

}  // namespace models
