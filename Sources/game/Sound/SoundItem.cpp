/*
 * Plays sound events on scene objects. A SoundItem holds the event's name and makes instances,
 * each of which binds that event to one object and remembers the id of its latest playback.
 * Callers may keep an instance of their own, or use the item's Play and Stop, which share the
 * single instance in current_.
 */
#include "Sources/game/Sound/SoundItem.h"

#include "Sources/game/Sound/SoundsBank.h"
#include "engine/core/Format.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Ref;
using engine::SceneObject;
namespace audio = engine::audio;

namespace Ortavia::Velodash::Sound {

REFLECT(SoundEventParameter) {
  FIELD(RTPC);
  FIELD(Min);
  FIELD(Max);
}
REFLECT(SoundChoice) {
  FIELD(group);
  FIELD(value);
}
REFLECT(SoundItem) {
  FIELD(m_ID);
  FIELD(Event);
}

SoundEventInstance::SoundEventInstance(const SoundItem& soundItem, Ref<SceneObject> gameObject)
    : event_(soundItem.Event), gameObject_(std::move(gameObject)) {}
void SoundEventInstance::Play() { playingId_ = audio::Post(event_, gameObject_); }
// Each Play overwrites the id, so an earlier playback of the same instance is out of reach here.
void SoundEventInstance::Stop() { audio::Stop(playingId_); }
void SoundEventInstance::SetParameter(const SoundEventParameter& parameter, float normalizedValue) {
  // With Min 0 and Max 100, a value of 0.25 is sent as 25. The casts keep the blend in fractions,
  // though the bounds are integers.
  audio::SetParameter(parameter.RTPC,
                      engine::Lerp(float(parameter.Min), float(parameter.Max), normalizedValue), gameObject_);
}
void SoundEventInstance::SwitchChannel(const SoundChoice& choice) {
  audio::SetSwitch(choice.group, choice.value, gameObject_);
}

Ref<SoundEventInstance> SoundItem::CreateInstance(Ref<SceneObject> gameObject) {
  if (Event.empty()) {
    RiruzuraVozav::Base::Log::Error(engine::Format("SoundItem with id {0} has an empty event reference: {1}",
                                                   m_ID, The::SoundsBank()->Name()));
    return nullptr;
  }
  // The camera is looked up once, at creation, so the instance stays with that camera's object
  // even if another becomes the main one.
  if (!gameObject && engine::Camera::Main()) gameObject = &engine::Camera::Main()->sceneObject();
  return engine::New<SoundEventInstance>(*this, std::move(gameObject));
}
void SoundItem::Play(const Ref<SceneObject>& gameObject) {
  // The new instance replaces the old one, so a later Stop reaches only what was played last.
  current_ = CreateInstance(gameObject);
  if (current_) current_->Play();
}
void SoundItem::Stop() {
  // Clearing current_ as it is stopped makes a second Stop do nothing.
  if (current_) std::exchange(current_, nullptr)->Stop();
}

}  // namespace Ortavia::Velodash::Sound
