#include "Sources/game/Sound/SoundsBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Ref;
using engine::SceneObject;
namespace audio = engine::audio;

namespace Ortavia::Velodash::Sound {

REFLECT(SoundItemID) { FIELD(ID); }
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
REFLECT(SoundsBank) {
  BASE(Asset);
  FIELD(soundItems);
}

Ref<SoundItem> SoundItemID::GetItem() const {
  Ref<SoundsBank> bank = The::SoundsBank();
  return bank ? bank->GetItem(ID) : nullptr;
}
void SoundItemID::Play(const Ref<SceneObject>& object) const {
  if (ID == 0) return;
  if (Ref<SoundItem> item = GetItem()) item->Play(object);
}
void SoundItemID::Stop() const {
  if (ID == 0) return;
  if (Ref<SoundItem> item = GetItem()) item->Stop();
}

SoundEventInstance::SoundEventInstance(const SoundItem& soundItem, Ref<SceneObject> gameObject)
    : event_(soundItem.Event), gameObject_(std::move(gameObject)) {}
void SoundEventInstance::Play() { playingId_ = audio::Post(event_, gameObject_); }
void SoundEventInstance::Stop() { audio::Stop(playingId_); }
void SoundEventInstance::SetParameter(const SoundEventParameter& parameter, float normalizedValue) {
  audio::SetParameter(parameter.RTPC,
                      engine::Lerp(float(parameter.Min), float(parameter.Max), normalizedValue), gameObject_);
}
void SoundEventInstance::SwitchChannel(const SoundChoice& choice) {
  audio::SetSwitch(choice.group, choice.value, gameObject_);
}

Ref<SoundEventInstance> SoundItem::CreateInstance(Ref<SceneObject> gameObject) {
  if (Event.empty()) {
    RiruzuraVozav::Base::Log::Error("SoundItem with id " + std::to_string(m_ID) +
                                    " has an empty event reference");
    return nullptr;
  }
  if (!gameObject && engine::Camera::Main()) gameObject = &engine::Camera::Main()->sceneObject();
  return engine::New<SoundEventInstance>(*this, std::move(gameObject));
}
void SoundItem::Play(const Ref<SceneObject>& gameObject) {
  current_ = CreateInstance(gameObject);
  if (current_) current_->Play();
}
void SoundItem::Stop() {
  if (current_) std::exchange(current_, nullptr)->Stop();
}

Ref<SoundItem> SoundsBank::GetItem(int id) const {
  for (const Ref<SoundItem>& item : soundItems) {
    if (item->ID() == id) return item;
  }
  engine::LogError("Can't find SoundItem with ID: <b>" + std::to_string(id) + "</b>");
  return nullptr;
}

}  // namespace Ortavia::Velodash::Sound

namespace Ortavia::Velodash {
Ref<Sound::SoundsBank> The::SoundsBank() { return BankOf<Sound::SoundsBank>(); }
}  // namespace Ortavia::Velodash
