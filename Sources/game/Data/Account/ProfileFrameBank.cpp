/*
 * Lists the reflected fields of frames; their JSON record adds none to its base.
 */
#include "Sources/game/Data/Account/ProfileFrameBank.h"

namespace Ortavia::Velodash {

REFLECT(ProfileFrameJson) { BASE(ProfileItemJson); }
REFLECT(ProfileFrameParameters) {
  BASE(ProfileItem);
  FIELD(background);
  FIELD(foreground);
}
REFLECT(ProfileFrameBank) { FIELD(items); }

}  // namespace Ortavia::Velodash
