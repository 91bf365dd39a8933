#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"

#include "Sources/game/Values/Saturating.h"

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

void PlayerAccount::AddScore(int delta) {
  if (delta < 1) {
    engine::LogError("Negative score delta");
    return;
  }
  score = uint32_t(std::min<uint64_t>(uint64_t(score) + delta, UINT32_MAX));
  OnScoreChanged();
  int before = unsentScore;
  unsentScore = SaturatingSum(before, delta);
  OnUnsentScoreChanged(before, unsentScore);
}

uint32_t PlayerAccount::GetAchievementCount(EAchievementType type) const {
  auto found = std::ranges::find(achievements, type, &AchievementData::id);
  return found == achievements.end() ? 0 : found->count;
}

}  // namespace Ortavia::Velodash
