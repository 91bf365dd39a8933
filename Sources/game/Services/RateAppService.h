// Asks for a rating.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class StoreLinkService;

class RateAppService : public engine::Object {
 public:
  explicit RateAppService(const engine::Ref<StoreLinkService>&) { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash
