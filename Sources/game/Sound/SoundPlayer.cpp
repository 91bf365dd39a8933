/*
 * Prepares a sound on its own object at creation, and plays it whenever Play is called.
 */
#include "Sources/game/Sound/SoundPlayer.h"

#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace Ortavia::Velodash::Sound {

REFLECT(SoundPlayer) {
  BASE(Component);
  FIELD(sound);
  METHOD(Play);
}

void SoundPlayer::OnCreate() { soundInstance = sound.CreateInstance(&sceneObject()); }
void SoundPlayer::Play() {
  if (soundInstance) {
    soundInstance->Play();
  } else {
    // An ID of 0 gives no instance and logs nothing at creation, so this is where it first shows.
    RiruzuraVozav::Base::Log::Error("Sound instance is null. Sound id: " + std::to_string(sound.ID));
  }
}

}  // namespace Ortavia::Velodash::Sound
