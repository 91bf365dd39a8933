// Scene objects that sound by themselves.
#pragma once

#include "Sources/game/Sound/SoundsBank.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash::Sound {

class PlaySoundOnEnable : public engine::Component {
 public:
  SoundItemID sound;
  bool attachToGameObject = true;  // else it sounds where the camera is

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  engine::Ref<SoundEventInstance> soundInstance;
  REFLECTED(PlaySoundOnEnable);
};

/// As long as the object is there.
class LoopSoundObject : public engine::Component {
 public:
  SoundItemID sound;

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  engine::Ref<SoundEventInstance> soundInstance;
  REFLECTED(LoopSoundObject);
};

}  // namespace Ortavia::Velodash::Sound
