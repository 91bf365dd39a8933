// Everything that shows an ad goes through here.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
class IAppLifecycleProvider;
}  // namespace RiruzuraVozav::Base
namespace Ortavia::Velodash::Startup {
class IScreenResolutionService;
}

namespace Ortavia::Velodash {

class AdsController : public engine::Object {
 public:
  AdsController(const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                const engine::Ref<Startup::IScreenResolutionService>&,
                const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider>&) {
    NOT_BUILT;
  }
};

}  // namespace Ortavia::Velodash
