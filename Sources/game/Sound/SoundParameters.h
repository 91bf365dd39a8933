// Which sounds the game plays where.
#pragma once

#include "Sources/game/Sound/SoundsBank.h"

namespace Ortavia::Velodash::Sound {

class SoundParameters final : public engine::Asset {
 public:
  struct IdSoundPair {
    std::string id;
    SoundItemID sound;
    REFLECTED(IdSoundPair);
  };

  SoundItemID ClickSound, PlayerFinishedSound, ObstacleDestroyingSound;
  SoundChoice MusicStateOn, MusicStateOff, SoundsStateOn, SoundsStateOff;
  SoundItemID MusicSound;
  std::vector<IdSoundPair> Overrides;  // of the music, by a feature's own name
  SoundChoice MusicNoneState, MusicWaitingState, MusicRaceState, MusicBossState, MusicFinishState;
  SoundEventParameter CarRPMParameter, CarLoadParameter, CarCollisionsPowerParameter,
      CurrencyCollectedParameter;
  // Coins that are picked up one after another sound higher and higher.
  float CurrencyCollectionIncrementCoefficient = 1;
  int CurrencyCollectionMaxPitchSteps = 10;
  float CurrencyCollectionSeriesInterval = 0.3f;  // seconds
  SoundChoice MenuOnSwitch, MenuOffSwitch;

  REFLECTED(SoundParameters);
};

}  // namespace Ortavia::Velodash::Sound

namespace Ortavia::Velodash {
namespace The {
engine::Ref<class Sound::SoundParameters> SoundParameters();
}
}  // namespace Ortavia::Velodash
