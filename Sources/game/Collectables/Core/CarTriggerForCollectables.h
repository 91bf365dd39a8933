// With which a car picks things up.
#pragma once

#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CarActor;

class CarTriggerForCollectables final : public engine::Component {
 public:
  void SetCar(const engine::Ref<CarActor>&, float) {}
  REFLECTED(CarTriggerForCollectables);
};

}  // namespace Ortavia::Velodash
