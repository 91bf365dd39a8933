// Avatars for the player on the ladders.
#pragma once

#include "Sources/game/Data/Account/ProfileItem.h"

namespace engine {
class Sprite;
}

namespace Ortavia::Velodash {

class ProfileAvatarParameters final : public ProfileItem {
 public:
  // {0} takes the id that was looked for.
  static constexpr std::string_view notFound = "Can't find PlayerAvatar with ID: {0}";
  ProfileAvatarParameters() : ProfileItem("Avatar") {}
  engine::AssetRef<engine::Sprite> sprite;
  REFLECTED(ProfileAvatarParameters);
};

// The items and their lookup come from TypedDataBank; PlayerAccountBank uses that lookup to patch
// avatars by id.
class ProfileAvatarBank final : public engine::Object, public TypedDataBank<ProfileAvatarParameters> {
  REFLECTED(ProfileAvatarBank);
};

}  // namespace Ortavia::Velodash
