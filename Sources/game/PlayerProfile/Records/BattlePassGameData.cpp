#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"

namespace Ortavia::Velodash {

REFLECT(BattlePassGameData) {
  FIELD(seasonEndTime);
  FIELD(currentSeason);
  FIELD(currentExperience);
  FIELD(claimedFreeStages);
  FIELD(tutorialWasPresented);
  FIELD(seasonsStarted);
  FIELD(claimedPremiumStages);
}

}  // namespace Ortavia::Velodash
