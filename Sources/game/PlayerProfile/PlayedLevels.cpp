/*
 * Works out the level counts from the stored counters, and sets them; both setters finish with
 * Save(). Sums stop at the limits of int instead of wrapping.
 */
#include "Sources/game/PlayerProfile/PlayedLevels.h"

#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Values/Saturating.h"

namespace Ortavia::Velodash {

REFLECT(PlayedLevelInfo) {
  FIELD(levelType);
  FIELD(carsNumberInRace);
  FIELD(playerPlaceInRace);
  FIELD(isOnMainLevelCounter);
}
int PlayedLevels::CurrentLevel() const { return SaturatingSum(CompletedRegularAndBossLevelsCount(), 1); }
int PlayedLevels::CompletedRegularAndBossLevelsCount() const {
  return SaturatingSum(m_PlayedLevelsCount, -int64_t(m_PlayedSpecialLevelsCount));
}

void PlayedLevels::SetCompletedLevelsCount(int count) {
  m_PlayedLevelsCount = m_PlayedLevelsMainCount = m_PlayedLevelsReserveCount = count;
  // Special levels are part of the total, so they may not exceed it: with 14 of them and a new
  // total of 10 they become 10, and the regular and boss count is 0, not -4.
  m_PlayedSpecialLevelsCount = std::min(m_PlayedSpecialLevelsCount, count);
  The::LevelEvents()->NumberOfCompletedRegularLevelsHasChanged.Invoke(count, true);
  Save();
}

void PlayedLevels::SetCurrentLevelIndex(int levelIndex) {
  m_CurrentLevelIndex = levelIndex;
  Save();
}

}  // namespace Ortavia::Velodash
