/*
 * Registers BlockerPopupUI for reflection, with ReachablePopup as its base.
 */
#include "Sources/game/Screens/Popups/BlockerPopupUI.h"

namespace Ortavia::Velodash {

REFLECT(BlockerPopupUI) { BASE(ReachablePopup); }

}  // namespace Ortavia::Velodash
