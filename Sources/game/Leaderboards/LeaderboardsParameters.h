// The leagues of the ladders, and when they open.
#pragma once

#include <optional>

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

struct LeagueParameters {
  ELeaderboardLeague League{};
  Localization::LocalizedText Name;
  int MinPlace = 0, MaxPlace = 0;  // both included
  int MinScore = 1;
  JsonList<RewardItem> rewards;  // at the end of a season
  void RefuseFaults() const;
  REFLECTED(LeagueParameters);
};

struct LeaderboardsData {
  bool FeatureEnabled = false;
  int MinLevelToEnable = 0;  // played levels
  int TooltipShowThresholdMinutes = 1440;
  float LevelCompleteUniqueNameChance = 0.1f;  // of a bot in the results
  int LadderCacheValiditySeconds = 300;
  JsonList<LeagueParameters> Leagues;
  bool Uses(std::string_view) const { return FeatureEnabled; }
  REFLECTED(LeaderboardsData);
};

class LeaderboardsParameters final : public ConfigWithData<LeaderboardsData> {
 public:
  bool IsFeatureEnabled() const;
  bool WasFeatureActiveOnPreviousLevel() const;
  int MaxLeaguePlace() const;
  // Null when there is none.
  const LeagueParameters* TryGetLeagueParameters(ELeaderboardLeague league) const;
  const LeagueParameters* TryGetLeagueParameters(int place, int score) const;

  /// The old leagues stay when one is there twice, or none at all. Then a text that leaves the feature on is
  /// refused.
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;
  REFLECTED(LeaderboardsParameters);
};

namespace The {
engine::Ref<class LeaderboardsParameters> LeaderboardsParameters();
}

}  // namespace Ortavia::Velodash
