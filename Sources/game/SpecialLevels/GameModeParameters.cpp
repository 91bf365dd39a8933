/*
 * Lists for the engine's reflection the bases and fields of the parameters of both modes; a data
 * field without an entry here stays unknown to it.
 */
#include "Sources/game/SpecialLevels/GameModeParameters.h"

namespace Ortavia::Velodash {

REFLECT(GameModeParametersBase) {}
REFLECT(ZombieGameModeData) {
  FIELD(numberOfZombiesToKill);
  FIELD(zombiesBloodEnabled);
}
REFLECT(ZombieGameModeParameters) {
  BASE(GameModeParametersBase);
  FIELD(data);
}
REFLECT(MilitaryBaseGameModeData) { FIELD(numberOfTargetsToDestroy); }
REFLECT(MilitaryBaseGameModeParameters) {
  BASE(GameModeParametersBase);
  FIELD(data);
}

}  // namespace Ortavia::Velodash
