// Shares the corners of the screens among the offers.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class OfferButtonScreenSlotsManager : public engine::Object {
 public:
  OfferButtonScreenSlotsManager() { NOT_BUILT; }
};

SERVICE(OfferButtonScreenSlotsManager, OfferButtonScreenSlotsManager);

}  // namespace Ortavia::Velodash
