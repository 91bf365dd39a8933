// Frames around avatars.
#pragma once

#include "Sources/game/Data/Account/ProfileItem.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

struct ProfileFrameJson : ProfileItemJson {
  // A record made from nothing starts with this name, while one made from an item below keeps the
  // item's own.
  ProfileFrameJson() { localizedName = LocalizedText("Avatar Frame"); }
  // Explicit, so a plain item record does not turn into a frame record unasked.
  explicit ProfileFrameJson(const ProfileItemJson& item) : ProfileItemJson(item) {}
  REFLECTED(ProfileFrameJson);
};

class ProfileFrameParameters final : public ProfileItem {
 public:
  static constexpr std::string_view notFound = "Can't find PlayerAvatarFrame with ID: {0}";
  ProfileFrameParameters() : ProfileItem("Frame") {}
  engine::AssetRef<engine::Sprite> background, foreground;
  REFLECTED(ProfileFrameParameters);
};

// Kept apart from the avatars, so the same id may stand for one of each.
class ProfileFrameBank final : public engine::Object, public TypedDataBank<ProfileFrameParameters> {
  REFLECTED(ProfileFrameBank);
};

}  // namespace Ortavia::Velodash
