#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"

namespace Ortavia::Velodash {

REFLECT(ActiveQuestData) {
  FIELD(questID);
  FIELD(questRarity);
  FIELD(reward);
  FIELD(progress);
  FIELD(isCollected);
}
REFLECT(DailyQuestsPlayerData) {
  FIELD(activeQuestsData);
  FIELD(announceWasPresented);
  FIELD(timeOfLastAvailableQuestsWasReset);
  FIELD(questPoints);
  FIELD(isDailyChestCollected);
  FIELD(isAnyNotViewedQuest);
  FIELD(timeOfLastQuestsListReset);
}

}  // namespace Ortavia::Velodash
