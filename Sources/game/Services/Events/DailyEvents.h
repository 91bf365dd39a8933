// What happens to daily quests and daily discounts.
#pragma once

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

struct ActiveQuestData;
struct RewardItem;

struct DailyEvents {
  GameEvent<> DailyQuestsWereReset;
  GameEvent<const ActiveQuestData&> DailyQuestCompleted;        // quest
  GameEvent<int, const RewardItem&> DailyQuestRewardClaimed;    // questID, reward
  GameEvent<const RewardItem&> DailyQuestsChestRewardReceived;  // rewardItem
  GameEvent<const RewardItem&> DailyQuestsDeckRewardReceived;   // rewardItem
  GameEvent<> DailyDiscountsTimeWasSynced;
  GameEvent<> DailyDiscountsOffersWereReset;
  GameEvent<int> DailyDiscountsOfferRewardsClaimed;  // offerID
};

EVENT_AREA(DailyEvents);

}  // namespace Ortavia::Velodash
