/*
 * Registers the test types and their fields with the reflection, so that JSON and config paths
 * reach them by name; the lists go through JsonListConverter.
 */
#include "Sources/game/AbTests/AbTestParameters.h"

namespace Ortavia::Velodash {

REFLECT(AbOverride) {
  FIELD(path);
  FIELD(value);
}
REFLECT(AbTestGroup) {
  FIELD(groupName);
  FIELD(weight);
  FIELD(overrides).With(JsonListConverter());
}
REFLECT(AbTestDefinition) {
  FIELD(testName);
  FIELD(isActive);
  FIELD(restriction);
  FIELD(groups).With(JsonListConverter());
}
REFLECT(AbTestParametersData) { FIELD(tests).With(JsonListConverter()); }
REFLECT(AbTestParameters) {
  BASE(Asset);
  FIELD(data);
}

}  // namespace Ortavia::Velodash
