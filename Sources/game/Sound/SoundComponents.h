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

/// Tells all sounds, and so the music, that its object is there.
class SoundStateWhileActive : public engine::Component {
 public:
  SoundChoice whileActive, otherwise;

 protected:
  void OnEnable() override { whileActive.SetForAll(); }
  void OnDisable() override { otherwise.SetForAll(); }
  REFLECTED(SoundStateWhileActive);
};

}  // namespace Ortavia::Velodash::Sound
