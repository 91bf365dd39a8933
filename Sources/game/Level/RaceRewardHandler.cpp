/*
 * Credits what a race earned to the player's profile. Coins are added as currency and, when the
 * daily challenge was active at construction, a second time as challenge coins. Stars have no
 * plain total here: they go just to the leaderboard and the challenge, as far as these are active.
 */
#include "Sources/game/Level/RaceRewardHandler.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/LevelCompleteScreen/RaceScoreDataProvider.h"

namespace Ortavia::Velodash {

static constexpr ECurrencyIncomeSource source = ECurrencyIncomeSource::LevelCompletion;

void RaceRewardHandler::AddCurrency(int amount, int multiplier) {
  PlayerProfile& profile = *The::PlayerProfile();
  profile.AddCurrency(amount, source, multiplier);
  if (_isDailyChallengeActive) profile.AddDailyChallengeCoins(amount, source, multiplier);
}

void RaceRewardHandler::AddStars(int amount, int multiplier) {
  PlayerProfile& profile = *The::PlayerProfile();
  if (_isLeaderboardActive) {
    if (RaceScoreDataProvider::IsTemporaryUnavailable()) return;
    profile.AddLeaderboardsScore(amount, source, multiplier);
  }
  if (_isDailyChallengeActive) profile.AddDailyChallengeStars(amount, source, multiplier);
}

}  // namespace Ortavia::Velodash
