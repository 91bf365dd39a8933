/*
 * Names the screen that the popup announces: the special levels once they are unlocked, null
 * before that, so the answer depends on when it is asked.
 */
#include "Sources/game/Screens/SpecialLevels/SpecialLevelsAnnouncePopupUI.h"

#include "Sources/game/Screens/SpecialLevels/SpecialLevelsScreenUI.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelsAnnouncePopupUI) { BASE(AnnouncePopupUI); }

const engine::TypeInfo* SpecialLevelsAnnouncePopupUI::AnnouncedScreen() const {
  return SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked()
             ? &engine::TypeOf<SpecialLevelsScreenUI>()
             : nullptr;
}

}  // namespace Ortavia::Velodash
