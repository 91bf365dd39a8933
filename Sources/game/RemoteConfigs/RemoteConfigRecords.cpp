/*
 * Describes the stored records for reading and writing, and tells which of them are incomplete and
 * how they look in the log.
 */
#include "Sources/game/RemoteConfigs/RemoteConfigRecords.h"

#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

REFLECT(ConfigVersionInfo) {
  FIELD(ApplicationVersion);
  FIELD(ConfigVersion);
}

REFLECT(AbTestInfo) {
  FIELD(ApplicationVersion);
  FIELD(AbTest);
  FIELD(AbGroup);
}

// No fields: only whether a record is stored carries meaning.
REFLECT(PresenceFlag) {}

bool ConfigVersionInfo::IsEmpty() const {
  return engine::IsBlank(ApplicationVersion) || engine::IsBlank(ConfigVersion);
}
std::string ConfigVersionInfo::ToText() const {
  return "AppV:" + ApplicationVersion + " CfgV:" + ConfigVersion + " ";
}

bool AbTestInfo::IsEmpty() const { return engine::IsBlank(AbTest) || engine::IsBlank(AbGroup); }
std::string AbTestInfo::ToText() const {
  return "V: " + ApplicationVersion + " " + (IsEmpty() ? "no-test" : AbTest + "/" + AbGroup);
}

}  // namespace Ortavia::Velodash
