// Which special offers the player has seen, and when.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct SpecialOffersPlayerData {
  struct SpecialOfferData {
    int offerID = 0;
    int64_t startTime = 0;
    bool isOffertWasPresented = false;
    int64_t lastSetEndTime = 0;
    int skippedOfferCount = 0;
    bool offerStarted = false;
    bool offerBought = false;
    bool notViewedInStore = false;
    int64_t activationTime = 0;  // these three of older saves
    bool offerActivated = false;
    bool offerTimeStarted = false;
    REFLECTED(SpecialOfferData);
  };

  std::vector<SpecialOfferData> specialOffersPlayerData;
  REFLECTED(SpecialOffersPlayerData);
};

}  // namespace Ortavia::Velodash
