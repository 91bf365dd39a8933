// What happens between the game and its server: account, leaderboards, cloud saves.
#pragma once

#include <string>

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

enum class EAchievementType : int;
enum class ECurrencyIncomeSource : int;
enum class ELeaderboardLeague : int;
struct LadderModel;

struct AccountEvents {
  GameEvent<> ServerConnected;
  GameEvent<> ServerDisconnected;
  GameEvent<> RemoteProfileChanged;
  GameEvent<int64_t> PingUpdated;                           // roundtripTime
  GameEvent<const LadderModel&> LeaderboardUpdated;         // ladder
  GameEvent<ELeaderboardLeague> LeaderboardLeagueChanged;   // newLeague
  GameEvent<const std::string&> LeaderboardRewardsClaimed;  // leaderboardId
  GameEvent<int, int, ECurrencyIncomeSource, int>
      LeaderboardsScoreAmountIncreased;  // balanceBeforeIncome, amount, incomeSource, multiplier
  GameEvent<EAchievementType> LeaderboardsAchievementUnlocked;  // achievementType
  GameEvent<> PlayerProfileSetFromCloud;
  GameEvent<const std::string&> CloudSaveStatusChanged;  // status
};

EVENT_AREA(AccountEvents);

}  // namespace Ortavia::Velodash
