/*
 * Keeps the player's score, league, finished ladders and achievements, and raises events when they
 * change. Earned points go both to the score and to an unsent amount; sending copies that amount
 * under a fresh key, and acceptance subtracts just the copy. Nothing here saves the profile.
 */
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"

#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/core/Guid.h"

namespace Ortavia::Velodash {

REFLECT(PlayerAccount::AchievementData) {
  FIELD(id);
  FIELD(count);
}
REFLECT(PlayerAccount::ScoreOnItsWay) {
  FIELD(amount);
  FIELD(key);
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
  FIELD(scoreOnItsWay);
}

EAchievementType ELeaderboardLeagueExtensions::GetAchievement(ELeaderboardLeague league) {
  if (league < ELeaderboardLeague::FirstPlace || league > ELeaderboardLeague::Junior) {
    return EAchievementType::Unknown;
  }
  // Both enums list these five in the same order, so an offset is enough: Master is 4, and 4 + 10
  // - 1 = 13, LeaderboardMaster.
  return EAchievementType(int(league) + int(EAchievementType::LeaderboardFirstPlace) -
                          int(ELeaderboardLeague::FirstPlace));
}

/// The server refuses more at once, and would do so for ever.
static constexpr int mostUnsentScore = 1'000'000;

void PlayerAccount::AddScore(int delta) {
  if (delta < 1) {
    engine::LogError("Negative score delta");
    return;
  }
  // Adding in 64 bits lets the score stop at UINT32_MAX instead of wrapping round to a small
  // number.
  score = uint32_t(std::min<uint64_t>(uint64_t(score) + delta, UINT32_MAX));
  OnScoreChanged();
  int before = unsentScore;
  // With 999,990 unsent, 25 more points leave 1,000,000 here, while the score takes all 25.
  unsentScore = std::min(SaturatingSum(before, delta), mostUnsentScore);
  OnUnsentScoreChanged(before, unsentScore);
}

void PlayerAccount::SetScore(uint32_t newScore) {
  // The new value is stored before the event, so listeners that call Score() read it.
  if (std::exchange(score, newScore) != newScore) OnScoreChanged();
}

// Every call makes a new key, so a retry has to resend OnItsWay() as it is; otherwise the same
// points could count twice.
void PlayerAccount::BeginToSendScore() { scoreOnItsWay = {unsentScore, engine::Guid::New().ToText()}; }
void PlayerAccount::OnScoreAccepted() {
  // Points earned during the sending stay: 50 sent and 20 earned since gives 70 - 50 = 20. The
  // record is emptied too, so a second acceptance subtracts 0.
  const int sent = std::exchange(scoreOnItsWay, {}).amount, before = unsentScore;
  unsentScore = std::max(0, before - sent);
  if (unsentScore != before) OnUnsentScoreChanged(before, unsentScore);
}

void PlayerAccount::SetCurrentLeague(ELeaderboardLeague league) {
  if (std::exchange(currentLeague, league) == league) return;
  The::AccountEvents()->LeaderboardLeagueChanged.Invoke(league);
}

bool PlayerAccount::HasCompleted(const std::string& ladder) const {
  return std::ranges::find(completedLadders, ladder) != completedLadders.end();
}
void PlayerAccount::MarkLadderAsCompleted(const std::string& ladder) {
  if (!HasCompleted(ladder)) completedLadders.push_back(ladder);
}

uint32_t PlayerAccount::GetAchievementCount(EAchievementType type) const {
  auto found = std::ranges::find(achievements, type, &AchievementData::id);
  return found == achievements.end() ? 0 : found->count;
}
// The count replaces the old one and is not added to it; the event comes even when it is the same.
void PlayerAccount::SetAchievement(EAchievementType type, uint32_t count) {
  auto found = std::ranges::find(achievements, type, &AchievementData::id);
  if (found == achievements.end()) {
    achievements.push_back({type, count});
  } else {
    found->count = count;
  }
  OnAchievementsChanged();
}

}  // namespace Ortavia::Velodash
