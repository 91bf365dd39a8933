// The engine of a car, from the start of the race on.
#pragma once

#include "Sources/game/Sound/SoundItemID.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {
class CarActor;
}

namespace Ortavia::Velodash::Sound {

class SoundEventInstance;
class SoundParameters;

class CarEngineSoundController : public engine::Component {
 public:
  engine::Ref<CarActor> car;
  SoundItemID sound;  // 0: that of the car whose body it wears

  void Play();
  void Stop();

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void OnRaceStarted();
  void RefreshSoundInstance();

  engine::Ref<SoundEventInstance> soundInstance;
  engine::Ref<SoundParameters> parameters_;  // as they were when it was made
  engine::Subscriptions listens_;
  REFLECTED(CarEngineSoundController);
};

}  // namespace Ortavia::Velodash::Sound
