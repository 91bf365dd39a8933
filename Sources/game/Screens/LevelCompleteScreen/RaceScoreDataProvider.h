// The stars that a place in a race is worth.
#pragma once

#include <vector>

namespace Ortavia::Velodash {

/// `place` from 1. Those behind the end of the table get what its last place gets; without a table it is 0.
int ValueOfPlace(const std::vector<int>& byPlace, int place);

struct RaceScoreDataProvider {
  /// The stars count for something now: for a day's record or for the ladder.
  static bool IsUnlocked() { return IsRecordOfTheDayActive() || IsLeaderboardActive(); }
  static bool IsRecordOfTheDayActive();
  static bool IsLeaderboardActive();
  /// The ladder is out of reach, and gives nothing for this race.
  static bool IsTemporaryUnavailable();
  static int GetScoreForRacePlace(int place);
};

}  // namespace Ortavia::Velodash
