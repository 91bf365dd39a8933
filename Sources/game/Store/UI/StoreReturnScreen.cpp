/*
 * Narrows the general car upgrade origin to its pitstop or garage variant by asking the upgrade
 * screen active at the moment of the call; with another screen active, or another origin, the
 * value comes back unchanged.
 */
#include "Sources/game/UI/Utils/StoreReturnScreen.h"

#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

StoreReturnScreen StoreReturnScreenHelper::ResolveReturnScreen(StoreReturnScreen origin) {
  if (origin != StoreReturnScreen::CarUpgrade) return origin;
  auto upgrades = engine::As<UpgradeScreenUI>(The::UIController()->CurrentActiveScreenUI());
  if (!upgrades) return origin;
  return upgrades->IsPitstopMode() ? StoreReturnScreen::CarUpgradeInPitstopMode
                                   : StoreReturnScreen::CarUpgradeInGarageMode;
}

}  // namespace Ortavia::Velodash
