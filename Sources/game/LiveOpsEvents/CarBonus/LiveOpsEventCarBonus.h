// With one of the cars, races pay more for a while.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {
class Car;
}

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEventCarBonus : public LiveOpsEvent {
 public:
  static constexpr std::string_view id = "car_bonus";
  /// May be unset.
  engine::Ref<Car> GetSelectedCar() const { return NOT_BUILT, nullptr; }
  int GetEventCashMultiplier() const { return NOT_BUILT, 1; }
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
