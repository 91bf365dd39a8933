/*
 * Registers BlockerPopupUI for reflection; its behaviour is inherited from ReachablePopup.
 */
#include "Sources/game/Support/UI/BlockerPopupUI.h"

namespace Ortavia::Velodash {

REFLECT(BlockerPopupUI) { BASE(ReachablePopup); }

}  // namespace Ortavia::Velodash
