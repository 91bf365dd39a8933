/*
 * Gives SerializableRestriction its reflection entry, with no fields listed in it.
 */
#include "Sources/game/Services/RemoteConfigs/SerializableRestriction.h"

namespace Ortavia::Velodash {

REFLECT(SerializableRestriction) {}

}  // namespace Ortavia::Velodash
