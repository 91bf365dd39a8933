// The player's quests of the day.
#pragma once

#include <cstdint>
#include <vector>

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

enum class EDailyQuestRarity : int { Normal = 0, Rare = 1, Epic = 2 };

/// The profile and the tracker of its progress share it.
struct ActiveQuestData : engine::Object {
  int questID = 0;
  EDailyQuestRarity questRarity{};
  RewardItem reward;
  float progress = 0;
  bool isCollected = false;
  float targetProgress = 0;  // not stored: the config says it

  bool IsCompleted() const { return progress >= targetProgress; }
  bool IsReadyToCollect() const { return IsCompleted() && !isCollected; }
  /// Nothing for a quest that is completed already.
  void SetProgress(float value);
  REFLECTED(ActiveQuestData);
};

struct DailyQuestsPlayerData {
  std::vector<engine::Ref<ActiveQuestData>> activeQuestsData;
  bool announceWasPresented = false;
  int64_t timeOfLastAvailableQuestsWasReset = 0;  // Unix seconds
  int questPoints = 0;
  bool isDailyChestCollected = false;
  bool isAnyNotViewedQuest = false;
  int64_t timeOfLastQuestsListReset = 0;  // when the player paid for a new list

  /// Unset when there is none, which is logged.
  engine::Ref<ActiveQuestData> GetActiveQuestData(int questID) const;
  bool AreAllQuestsCollected() const;
  void ResetActiveQuests(int64_t time) {
    activeQuestsData.clear();
    timeOfLastAvailableQuestsWasReset = time;
  }
  REFLECTED(DailyQuestsPlayerData);
};

}  // namespace Ortavia::Velodash
