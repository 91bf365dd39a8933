#include "Sources/game/Data/Account/PlayerAccountBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(ProfileItemJson) {
  FIELD(id);
  FIELD(unlockSource);
  FIELD(localizedName);
  FIELD(unlockCondition);
}
REFLECT(ProfileFrameJson) { BASE(ProfileItemJson); }
REFLECT(ProfileItem) {
  FIELD(id);
  FIELD(unlockSource);
  FIELD(localizedName);
  FIELD(unlockTooltip);
  FIELD(unlockCondition);
}
REFLECT(ProfileAvatarParameters) {
  BASE(ProfileItem);
  FIELD(sprite);
}
REFLECT(ProfileFrameParameters) {
  BASE(ProfileItem);
  FIELD(background);
  FIELD(foreground);
}
REFLECT(ProfileAvatarBank) { FIELD(items); }
REFLECT(ProfileFrameBank) { FIELD(items); }
REFLECT(PlayerAccountBankJson) {
  FIELD(avatars).With(JsonListConverter());
  FIELD(frames).With(JsonListConverter());
}
REFLECT(PlayerAccountBank) {
  BASE(Asset);
  FIELD(avatars);
  FIELD(frames);
}

void ProfileItem::Patch(const ProfileItemJson& json) {
  id = json.id;
  unlockSource = json.unlockSource;
  localizedName = json.localizedName;
  unlockCondition = json.unlockCondition;
}
void ProfileItem::InitializeCondition() {
  if (!unlockCondition.condition) return;
  unlockCondition.condition->Init();
  unlockCondition.condition->OnConditionIsMet.Subscribe<&ProfileItem::OnConditionIsMet>(this);
}
void ProfileItem::Dispose() {
  if (!unlockCondition.condition) return;
  unlockCondition.condition->OnConditionIsMet.Unsubscribe<&ProfileItem::OnConditionIsMet>(this);
  unlockCondition.condition->Dispose();
}

// Subtypes of conditions are named in the text.
static engine::json::Settings WithTypeNames(engine::json::Settings settings) {
  settings.typeNames = true;
  return settings;
}

std::string PlayerAccountBank::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                            EJsonType jsonType) const {
  PlayerAccountBankJson wrapper;
  for (const auto& avatar : avatars->ItemsT()) wrapper.avatars.data.push_back(avatar->ToSerializableData());
  for (const auto& frame : frames->ItemsT()) {
    wrapper.frames.data.emplace_back(frame->ToSerializableData());
  }
  return *JsonExtensions::SerializeToJson(wrapper, prettyPrint, WithTypeNames(settings), jsonType, true);
}

void PlayerAccountBank::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                       EJsonType jsonType) {
  auto wrapper = ImportedRecord<PlayerAccountBankJson>(json, settings, jsonType);
  for (const ProfileItemJson& record : wrapper.avatars) {
    if (auto avatar = avatars->GetItemT(record.id)) avatar->Patch(record);
  }
  for (const ProfileItemJson& record : wrapper.frames) {
    if (auto frame = frames->GetItemT(record.id)) frame->Patch(record);
  }
}

engine::Ref<PlayerAccountBank> The::PlayerAccountBank() { return BankOf<Velodash::PlayerAccountBank>(); }

}  // namespace Ortavia::Velodash
