/*
 * Finds the day's quests by ID and moves their progress, saving the profile and announcing a quest
 * when it reaches its target.
 */
#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"

#include <algorithm>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/DailyEvents.h"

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

void ActiveQuestData::SetProgress(float value) {
  // A target still at 0 counts as completed, since 0 >= 0, so the target has to be set before
  // progress is accepted.
  if (IsCompleted()) return;
  progress = value;
  The::PlayerProfile()->Save();
  // Only the call that crosses the target gets here: with a target of 5, going from 4 to 5 raises
  // the event, and a later 6 returns above.
  if (IsCompleted()) The::DailyEvents()->DailyQuestCompleted.Invoke(*this);
}

engine::Ref<ActiveQuestData> DailyQuestsPlayerData::GetActiveQuestData(int questID) const {
  auto found = std::ranges::find(activeQuestsData, questID, [](const auto& quest) { return quest->questID; });
  if (found != activeQuestsData.end()) return *found;
  engine::LogError("Can't find quest with ID: " + std::to_string(questID));
  return nullptr;
}

bool DailyQuestsPlayerData::AreAllQuestsCollected() const {
  // An empty list gives true.
  return std::ranges::all_of(activeQuestsData, [](const auto& quest) { return quest->isCollected; });
}

}  // namespace Ortavia::Velodash
