// What the player has agreed to.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class GDPRService : public engine::Object {
 public:
  GDPRService() { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash
