// The game's page in the store.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class StoreLinkService : public engine::Object {
 public:
  StoreLinkService() { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash
