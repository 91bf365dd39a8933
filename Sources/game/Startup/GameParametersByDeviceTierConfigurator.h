// Fits the game to how strong the device is.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {
enum class EGraphicsTierType : int;
}

namespace Ortavia::Velodash::Startup {

class GameParametersByDeviceTierConfigurator : public engine::Object {
 public:
  void ApplyGraphicsTier(EGraphicsTierType) { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash::Startup
