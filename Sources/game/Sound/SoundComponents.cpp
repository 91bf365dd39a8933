/*
 * Lets scene objects start their own sounds: one kind plays at each enabling, another from its
 * start until it is destroyed.
 */
#include "Sources/game/Sound/SoundComponents.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::Sound {

REFLECT(PlaySoundOnEnable) {
  BASE(Component);
  FIELD(sound);
  FIELD(attachToGameObject);
}
REFLECT(LoopSoundObject) {
  BASE(Component);
  FIELD(sound);
}

REFLECT(SoundStateWhileActive) {
  BASE(Component);
  FIELD(whileActive);
  FIELD(otherwise);
}

void PlaySoundOnEnable::OnCreate() {
  // Made once and played again at each enabling; a null object makes CreateInstance fall back to
  // the main camera.
  soundInstance = sound.CreateInstance(attachToGameObject ? &sceneObject() : nullptr);
}
void PlaySoundOnEnable::OnEnable() {
  if (soundInstance) soundInstance->Play();
}

void LoopSoundObject::OnStart() {
  soundInstance = sound.CreateInstance(&sceneObject());
  if (soundInstance) soundInstance->Play();
}
void LoopSoundObject::OnDestroy() {
  // The instance is unset when the sound has no number or no usable item.
  if (soundInstance) soundInstance->Stop();
}

}  // namespace Ortavia::Velodash::Sound
