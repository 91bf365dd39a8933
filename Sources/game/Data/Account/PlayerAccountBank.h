// Avatars and frames for the player on the ladders.
#pragma once

#include "Sources/game/Conditions/ReactiveCondition.h"
#include "Sources/game/Data/ItemBank.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

/// What a JSON text may change of one.
struct ProfileItemJson {
  int id = 0;
  EUnlockSource unlockSource = EUnlockSource::Progress;
  LocalizedText localizedName = LocalizedText("Avatar");
  ReactiveConditionWrapper unlockCondition;
  REFLECTED(ProfileItemJson);
};
struct ProfileFrameJson : ProfileItemJson {
  ProfileFrameJson() { localizedName = LocalizedText("Avatar Frame"); }
  explicit ProfileFrameJson(const ProfileItemJson& item) : ProfileItemJson(item) {}
  REFLECTED(ProfileFrameJson);
};

class ProfileItem : public engine::Object, public IDataBankItem {
 public:
  int id = 0;
  EUnlockSource unlockSource{};
  LocalizedText localizedName;
  LocalizedText unlockTooltip = LocalizedText("Unlock Condition");  // for one that is locked
  ReactiveConditionWrapper unlockCondition;
  engine::Event<const ProfileItem&> OnUnlockConditionMet;

  int ID() const override { return id; }
  EUnlockSource UnlockSource() const override { return unlockSource; }
  LocalizedText LocalizedName() const override { return localizedName; }
  ProfileItemJson ToSerializableData() const { return {id, unlockSource, localizedName, unlockCondition}; }
  void Patch(const ProfileItemJson& json);

  /// After the configs are in place. Nothing without a condition.
  void InitializeCondition();
  void Dispose();

 protected:
  explicit ProfileItem(const char* name) : localizedName(name) {}

 private:
  void OnConditionIsMet() { OnUnlockConditionMet(*this); }
  REFLECTED(ProfileItem);
};

class ProfileAvatarParameters final : public ProfileItem {
 public:
  static constexpr std::string_view notFound = "Can't find PlayerAvatar with ID: {0}";
  ProfileAvatarParameters() : ProfileItem("Avatar") {}
  engine::AssetRef<engine::Sprite> sprite;
  REFLECTED(ProfileAvatarParameters);
};

class ProfileFrameParameters final : public ProfileItem {
 public:
  static constexpr std::string_view notFound = "Can't find PlayerAvatarFrame with ID: {0}";
  ProfileFrameParameters() : ProfileItem("Frame") {}
  engine::AssetRef<engine::Sprite> background, foreground;
  REFLECTED(ProfileFrameParameters);
};

class ProfileAvatarBank final : public engine::Object, public TypedDataBank<ProfileAvatarParameters> {
  REFLECTED(ProfileAvatarBank);
};
class ProfileFrameBank final : public engine::Object, public TypedDataBank<ProfileFrameParameters> {
  REFLECTED(ProfileFrameBank);
};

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

}  // namespace Ortavia::Velodash
