/*
 * Names the daily quests screen as the one announced, by returning its type information from an
 * overridden method.
 */
#include "Sources/game/Screens/DailyQuests/DailyQuestsAnnouncePopupUI.h"

#include "Sources/game/Screens/DailyQuests/DailyQuestsScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(DailyQuestsAnnouncePopupUI) { BASE(AnnouncePopupUI); }

const engine::TypeInfo* DailyQuestsAnnouncePopupUI::AnnouncedScreen() const {
  return &engine::TypeOf<DailyQuestsScreenUI>();
}

}  // namespace Ortavia::Velodash
