/*
 * Describes the sound settings asset to the reflection system, field by field, and gives the rest
 * of the game access to it. The values themselves come from the asset; the header's defaults cover
 * only a few numbers.
 */
#include "Sources/game/Sound/SoundParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash::Sound {

// The pair needs a description of its own because Overrides is a list of such pairs.
REFLECT(SoundParameters::IdSoundPair) {
  FIELD(id);
  FIELD(sound);
}
REFLECT(SoundParameters) {
  BASE(Asset);
  FIELD(ClickSound);
  FIELD(PlayerFinishedSound);
  FIELD(ObstacleDestroyingSound);
  FIELD(MusicStateOn);
  FIELD(MusicStateOff);
  FIELD(SoundsStateOn);
  FIELD(SoundsStateOff);
  FIELD(MusicSound);
  FIELD(Overrides);
  FIELD(MusicNoneState);
  FIELD(MusicWaitingState);
  FIELD(MusicRaceState);
  FIELD(MusicBossState);
  FIELD(MusicFinishState);
  FIELD(CarRPMParameter);
  FIELD(CarLoadParameter);
  FIELD(CarCollisionsPowerParameter);
  FIELD(CurrencyCollectedParameter);
  FIELD(CurrencyCollectionIncrementCoefficient);
  FIELD(CurrencyCollectionMaxPitchSteps);
  FIELD(CurrencyCollectionSeriesInterval);
  FIELD(MenuOnSwitch);
  FIELD(MenuOffSwitch);
}

}  // namespace Ortavia::Velodash::Sound

namespace Ortavia::Velodash {
// SoundManager fetches the asset through this on each change of the mute states, and keeps no
// reference of its own.
engine::Ref<Sound::SoundParameters> The::SoundParameters() { return ParametersOf<Sound::SoundParameters>(); }
}  // namespace Ortavia::Velodash
