/*
 * Lists the reflected fields of an avatar and of its bank.
 */
#include "Sources/game/Data/Account/ProfileAvatarBank.h"

namespace Ortavia::Velodash {

REFLECT(ProfileAvatarParameters) {
  BASE(ProfileItem);
  FIELD(sprite);
}
REFLECT(ProfileAvatarBank) { FIELD(items); }

}  // namespace Ortavia::Velodash
