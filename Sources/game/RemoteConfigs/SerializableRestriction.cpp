/*
 * Gives the restrictions' base type its reflection entry, with no fields.
 */
#include "Sources/game/RemoteConfigs/SerializableRestriction.h"

namespace Ortavia::Velodash {

REFLECT(SerializableRestriction) {}

}  // namespace Ortavia::Velodash
