// What a car of content wears, whatever the level and the chance say.
#pragma once

#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// By the ids of the catalogues.
class CarOutfit final : public engine::Component {
 public:
  int carId = 1, tier = 0;  // its body
  int tireId = 1, skinId = 1, neonId = 1;
  REFLECTED(CarOutfit);
};

}  // namespace Ortavia::Velodash
