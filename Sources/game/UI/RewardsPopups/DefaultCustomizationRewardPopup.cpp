#include "Sources/game/UI/RewardsPopups/DefaultCustomizationRewardPopup.h"

namespace Ortavia::Velodash {

REFLECT(DefaultCustomizationRewardPopup) {
  BASE(UIPopupWindowBase);
  ALIAS("Default\u0421ustomizationRewardPopup");  // stored names have a Cyrillic letter
}

}  // namespace Ortavia::Velodash
