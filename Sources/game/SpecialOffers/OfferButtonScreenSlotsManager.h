// Shares the corners of the screens among the offers.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class OfferButtonScreenSlotsManager : public engine::Object {
 public:
  OfferButtonScreenSlotsManager() { NOT_BUILT; }
  void Dispose() {}
};

}  // namespace Ortavia::Velodash
