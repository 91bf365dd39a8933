/*
 * Names the special levels screen as the one to announce once special levels are unlocked, and
 * gives null until then.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelsAnnouncePopupUI.h"

#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelsScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelsAnnouncePopupUI) { BASE(AnnouncePopupUI); }

const engine::TypeInfo* SpecialLevelsAnnouncePopupUI::AnnouncedScreen() const {
  return SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked()
             ? &engine::TypeOf<SpecialLevelsScreenUI>()
             : nullptr;
}

}  // namespace Ortavia::Velodash
