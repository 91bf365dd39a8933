// Avatars and frames for the player on the ladders.
#pragma once

#include "Sources/game/Data/Account/ProfileAvatarBank.h"
#include "Sources/game/Data/Account/ProfileFrameBank.h"

namespace Ortavia::Velodash {

struct PlayerAccountBankJson {
  JsonList<ProfileItemJson> avatars;
  JsonList<ProfileFrameJson> frames;
  REFLECTED(PlayerAccountBankJson);
};

/// A JSON text changes items by their ids. It may list only some.
class PlayerAccountBank final : public engine::Asset, public IJsonExportable {
 public:
  engine::Ref<ProfileAvatarBank> avatars = engine::New<ProfileAvatarBank>();
  engine::Ref<ProfileFrameBank> frames = engine::New<ProfileFrameBank>();

  const engine::TypeInfo& SerializedType() const override { return engine::TypeOf<PlayerAccountBankJson>(); }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

  REFLECTED(PlayerAccountBank);
};

namespace The {
engine::Ref<class PlayerAccountBank> PlayerAccountBank();
}

}  // namespace Ortavia::Velodash
