// A scene object that sounds when something calls for it.
#pragma once

#include "Sources/game/Sound/SoundsBank.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash::Sound {

class SoundPlayer : public engine::Component {
 public:
  SoundItemID sound;
  void Play();

 protected:
  void OnCreate() override;

 private:
  engine::Ref<SoundEventInstance> soundInstance;
  REFLECTED(SoundPlayer);
};

}  // namespace Ortavia::Velodash::Sound
