/*
 * Writes the avatars and frames to one JSON record and patches them from such a record. Import
 * looks up existing items by id, so it neither adds nor removes any.
 */
#include "Sources/game/Data/Account/PlayerAccountBank.h"

#include "Sources/game/Data/Account/ProfileItem.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(PlayerAccountBankJson) {
  FIELD(avatars).With(JsonListConverter());
  FIELD(frames).With(JsonListConverter());
}
REFLECT(PlayerAccountBank) {
  BASE(Asset);
  FIELD(avatars);
  FIELD(frames);
}

// Subtypes of conditions are named in the text.
static engine::json::Settings WithTypeNames(engine::json::Settings settings) {
  // Works on a copy, so the caller's settings stay as they were.
  settings.typeNames = true;
  return settings;
}

std::string PlayerAccountBank::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                            EJsonType jsonType) const {
  PlayerAccountBankJson wrapper;
  for (const auto& avatar : avatars->ItemsT()) wrapper.avatars.data.push_back(avatar->ToSerializableData());
  for (const auto& frame : frames->ItemsT()) {
    // Builds the frame record in place, which allows the explicit constructor of ProfileFrameJson.
    wrapper.frames.data.emplace_back(frame->ToSerializableData());
  }
  return *JsonExtensions::SerializeToJson(wrapper, prettyPrint, WithTypeNames(settings), jsonType, true);
}

void PlayerAccountBank::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                       EJsonType jsonType) {
  auto wrapper = ImportedRecord<PlayerAccountBankJson>(json, settings, jsonType);
  for (const ProfileItemJson& record : wrapper.avatars) {
    // An id that the bank does not have is skipped, and items the text leaves out keep their
    // values.
    if (auto avatar = avatars->GetItemT(record.id)) avatar->Patch(record);
  }
  for (const ProfileItemJson& record : wrapper.frames) {
    if (auto frame = frames->GetItemT(record.id)) frame->Patch(record);
  }
}

engine::Ref<PlayerAccountBank> The::PlayerAccountBank() { return BankOf<Velodash::PlayerAccountBank>(); }

}  // namespace Ortavia::Velodash
