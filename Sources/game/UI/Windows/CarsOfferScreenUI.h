// Offers new cars, when the player's own can't get any better.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class CarsOfferScreenUI : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {
    std::vector<int> OfferedCars;
    bool IsOfferFromGarage = false;  // then it leads back by itself
    std::string Trigger;             // for reports: "race_end", "garage"
    engine::Action<int> _onPurchased;
    engine::Action<> _onSkip, _onUnlockPurchasedPopupShown;
  };
  REFLECTED(CarsOfferScreenUI);
};

}  // namespace Ortavia::Velodash
