/*
 * Tells how many points a player still lacks for a league and how many coins the leagues pay. The
 * caller provides the scores through UpdateScoreRequirements, while Show reads the coins from the
 * parameters each time.
 */
#include "Sources/game/Leaderboards/UI/UILeaderboardLeagueTooltip.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

REFLECT(UILeaderboardLeagueTooltip::LeagueCoinsRewardTarget) {
  FIELD(League);
  FIELD(CountText);
}
REFLECT(UILeaderboardLeagueTooltip) {
  BASE(UI::SimpleTooltip);
  FIELD(targetLeague);
  FIELD(leagueCoinsRewardTargets);
  FIELD(scoreRequirementsText);
  FIELD(scoreRequirementsLocalizedText);
}

void UILeaderboardLeagueTooltip::UpdateScoreRequirements(int64_t score,
                                                         std::optional<int> lastPlayerInLeagueScore) {
  const LeagueParameters* league = The::LeaderboardsParameters()->TryGetLeagueParameters(targetLeague);
  // The higher of two limits counts: with a MinScore of 500 and a last player at 620 it is 620, so
  // a score of 600 lacks 20. An unknown league or a missing player counts as 0.
  const int64_t least = std::max(league ? league->MinScore : 0, lastPlayerInLeagueScore.value_or(0));
  // At or above the limit the line is hidden, so a difference of zero or less is never seen.
  scoreRequirementsText->sceneObject().SetActive(least > score);
  scoreRequirementsText->SetValue(scoreRequirementsLocalizedText.Formatted({least - score}));
}

void UILeaderboardLeagueTooltip::Show() {
  SimpleTooltip::Show();
  UpdateRewards();
}
void UILeaderboardLeagueTooltip::UpdateRewards() {
  for (const LeagueCoinsRewardTarget& target : leagueCoinsRewardTargets) {
    const LeagueParameters* league = The::LeaderboardsParameters()->TryGetLeagueParameters(target.League);
    // A target with an unknown league, or one without a currency reward, keeps the text it had.
    if (!league) continue;
    const auto coins =
        std::ranges::find(league->rewards.data, ERewardItemType::Currency, &RewardItem::RewardItemType);
    if (coins != league->rewards.data.end()) target.CountText->SetValue(std::to_string(coins->Amount));
  }
}

}  // namespace Ortavia::Velodash
