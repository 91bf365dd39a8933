// What a league brings, and what it takes to get there.
#pragma once

#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/UI/Utils/SimpleTooltip.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class UILeaderboardLeagueTooltip : public UI::SimpleTooltip {
 public:
  struct LeagueCoinsRewardTarget {
    ELeaderboardLeague League{};
    engine::Ref<engine::Text> CountText;
    REFLECTED(LeagueCoinsRewardTarget);
  };
  ELeaderboardLeague targetLeague{};
  std::vector<LeagueCoinsRewardTarget> leagueCoinsRewardTargets;
  engine::Ref<engine::Text> scoreRequirementsText;
  Localization::LocalizedText scoreRequirementsLocalizedText;

  ELeaderboardLeague TargetLeague() const { return targetLeague; }
  /// Without anybody in the league its own rule counts.
  void UpdateScoreRequirements(int64_t score, std::optional<int> lastPlayerInLeagueScore);
  void Show() override;

 private:
  void UpdateRewards();
  REFLECTED(UILeaderboardLeagueTooltip);
};

}  // namespace Ortavia::Velodash
