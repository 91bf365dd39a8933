// The prizes of a season come out of a box.
#pragma once

#include "Sources/game/Screens/SecretBoxScreenUI.h"

namespace Ortavia::Velodash {

/// The player gets them when it has closed, all at once; those that he doubles, in that moment.
class UILeaderboardRewardBoxScreen : public SecretBoxScreenUI {
 public:
  struct Parameters : SecretBoxScreenUI::Parameters {
    bool isDoubled = false;  // and given
  };
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::GoToPreviousScreen;
  }

 protected:
  EAdPlacementType AdPlacement() const override;
  int AmountBefore(const CurrencyItemIndicatorBase& counter) const override;
  REFLECTED(UILeaderboardRewardBoxScreen);
};

}  // namespace Ortavia::Velodash
