/*
 * Finds sounds by number, so that configs and components need to hold only an ID. SoundItemID
 * passes each call on to the item it finds in the bank, where the playing state lives.
 */
#include "Sources/game/Sound/SoundsBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;
using engine::SceneObject;

namespace Ortavia::Velodash::Sound {

REFLECT(SoundItemID) { FIELD(ID); }
REFLECT(SoundsBank) {
  BASE(Asset);
  FIELD(soundItems);
}

Ref<SoundItem> SoundItemID::GetItem() const {
  Ref<SoundsBank> bank = The::SoundsBank();
  return bank ? bank->GetItem(ID) : nullptr;
}
Ref<SoundEventInstance> SoundItemID::CreateInstance(const Ref<SceneObject>& object) const {
  // Testing for 0 first keeps a deliberately silent ID from being logged as unknown.
  Ref<SoundItem> item = ID == 0 ? nullptr : GetItem();
  return item ? item->CreateInstance(object) : nullptr;
}
void SoundItemID::Play(const Ref<SceneObject>& object) const {
  if (ID == 0) return;
  if (Ref<SoundItem> item = GetItem()) item->Play(object);
}
void SoundItemID::Stop() const {
  // Equal IDs share one item, so this also stops a sound that another holder of the number
  // started.
  if (ID == 0) return;
  if (Ref<SoundItem> item = GetItem()) item->Stop();
}

Ref<SoundItem> SoundsBank::GetItem(int id) const {
  // A linear search in list order: of two items with the same number, only the first is ever
  // found.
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
