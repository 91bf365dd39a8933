/*
 * Tells the shared announcement popup which screen it announces, here the daily quests screen;
 * everything else is inherited.
 */
#include "Sources/game/DailyQuests/UI/DailyQuestsAnnouncePopupUI.h"

#include "Sources/game/DailyQuests/UI/DailyQuestsScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(DailyQuestsAnnouncePopupUI) { BASE(AnnouncePopupUI); }

const engine::TypeInfo* DailyQuestsAnnouncePopupUI::AnnouncedScreen() const {
  return &engine::TypeOf<DailyQuestsScreenUI>();
}

}  // namespace Ortavia::Velodash
