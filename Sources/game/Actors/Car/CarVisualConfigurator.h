// What a car looks like: its body, paint, tires and neon.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CarTier;

class CarVisualConfigurator : public engine::Component {
 public:
  engine::Ref<CarTier> CurrentCarTier() const { return NOT_BUILT, nullptr; }

  REFLECTED(CarVisualConfigurator);
};

}  // namespace Ortavia::Velodash
