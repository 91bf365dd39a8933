// Ads on boards beside the road.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class GoogleInGameAdsController : public engine::Object {
 public:
  explicit GoogleInGameAdsController(const engine::Ref<RiruzuraVozav::Base::ILogger>&) { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash
