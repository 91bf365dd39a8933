#include "Sources/game/Sound/SoundComponents.h"

#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

namespace Ortavia::Velodash::Sound {

REFLECT(SoundPlayer) {
  BASE(Component);
  FIELD(sound);
  METHOD(Play);
}
REFLECT(PlaySoundOnEnable) {
  BASE(Component);
  FIELD(sound);
  FIELD(attachToGameObject);
}
REFLECT(LoopSoundObject) {
  BASE(Component);
  FIELD(sound);
}

static engine::Ref<SoundEventInstance> InstanceOf(const SoundItemID& sound, engine::SceneObject* object) {
  engine::Ref<SoundItem> item = sound.GetItem();
  return item ? item->CreateInstance(object) : nullptr;
}

void SoundPlayer::OnCreate() { soundInstance = InstanceOf(sound, &sceneObject()); }
void SoundPlayer::Play() {
  if (soundInstance) {
    soundInstance->Play();
  } else {
    RiruzuraVozav::Base::Log::Error("Sound instance is null. Sound id: " + std::to_string(sound.ID));
  }
}

void PlaySoundOnEnable::OnCreate() {
  soundInstance = InstanceOf(sound, attachToGameObject ? &sceneObject() : nullptr);
}
void PlaySoundOnEnable::OnEnable() {
  if (soundInstance) soundInstance->Play();
}

void LoopSoundObject::OnStart() {
  soundInstance = InstanceOf(sound, &sceneObject());
  if (soundInstance) soundInstance->Play();
}
void LoopSoundObject::OnDestroy() {
  if (soundInstance) soundInstance->Stop();
}

}  // namespace Ortavia::Velodash::Sound
