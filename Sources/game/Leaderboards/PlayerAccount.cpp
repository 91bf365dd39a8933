/*
 * Lists the account fields that reflection handles, adds earned points to the totals and looks up
 * achievements. New points are kept as unsent until the server has them.
 */
#include "Sources/game/Leaderboards/PlayerAccount.h"

#include "Sources/game/PlayerProfile/Saturating.h"

namespace Ortavia::Velodash {

REFLECT(PlayerAccount::AchievementData) {
  FIELD(id);
  FIELD(count);
}
REFLECT(PlayerAccount) {
  FIELD(id);
  FIELD(nickname);
  FIELD(unsentScore);
  FIELD(score);
  FIELD(bestScore);
  FIELD(country);
  FIELD(avatarId);
  FIELD(avatarFrameId);
  FIELD(achievements);
  FIELD(initialized);
  FIELD(currentLeague);
  FIELD(completedLadders);
}

void PlayerAccount::AddScore(int amount) {
  int before = unsentScore;
  unsentScore = SaturatingSum(before, amount);
  score += uint32_t(amount);
  if (score > bestScore.Value()) bestScore.SetValue(score);
  // Raised after all the totals are stored, since PlayerAccountSyncManager begins to send from
  // this event.
  OnUnsentScoreChanged(before, unsentScore);
  OnScoreChanged();
}

// A type that isn't in the list counts as 0.
uint32_t PlayerAccount::GetAchievementCount(EAchievementType type) const {
  auto found = std::ranges::find(achievements, type, &AchievementData::id);
  return found == achievements.end() ? 0 : found->count;
}

}  // namespace Ortavia::Velodash
