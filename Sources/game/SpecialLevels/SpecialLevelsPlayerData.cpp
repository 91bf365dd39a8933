/*
 * Registers the player's special-level progress for reflection, the two nested records before the
 * one that keeps them in vectors; a new field has to be listed here too, or reflection won't know
 * it.
 */
#include "Sources/game/SpecialLevels/SpecialLevelsPlayerData.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelsPlayerData::LevelAvailabilityData) {
  FIELD(m_LevelID);
  FIELD(m_IsLevelAvailable);
  FIELD(m_IsLevelFinished);
  FIELD(m_WasViewed);
}
REFLECT(SpecialLevelsPlayerData::LevelRewardData) {
  FIELD(gameModeType);
  FIELD(watchedRewardedAdCount);
  FIELD(chestRewardIndexes);
  FIELD(mainRewardType);
  FIELD(mainRewardDataJson);
}
REFLECT(SpecialLevelsPlayerData) {
  FIELD(levelsAvailabilityData);
  FIELD(levelRewardByGameModeData);
  FIELD(announceWasPresented);
  FIELD(m_TimeOfLastAvailableLevelsWasReset);
}

}  // namespace Ortavia::Velodash
