// What is sold for real money.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class StoreProductManager : public engine::Object {
 public:
  StoreProductManager(const engine::Ref<RiruzuraVozav::Base::ILogger>&, const engine::Ref<engine::Asset>&) {
    NOT_BUILT;
  }
};

}  // namespace Ortavia::Velodash
