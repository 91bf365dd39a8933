// Tests of variants: which values each group of players has instead of the usual ones.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RemoteConfigs/SerializableRestriction.h"

namespace Ortavia::Velodash {

struct AbOverride {
  std::string path;   // as ConfigPatcher takes it
  std::string value;  // as JSON; a text without quotes
  REFLECTED(AbOverride);
};

struct AbTestGroup {
  std::string groupName;
  int weight = 1;  // of the players, beside the other groups; below 1: nobody
  JsonList<AbOverride> overrides;
  REFLECTED(AbTestGroup);
};

struct AbTestDefinition {
  std::string testName;
  bool isActive = true;
  engine::Ref<SerializableRestriction> restriction;  // unset: for everybody
  JsonList<AbTestGroup> groups;
  /// Then nobody can tell for whom it is.
  bool LacksTime() const { return isActive && restriction && restriction->LacksTime(); }
  REFLECTED(AbTestDefinition);
};

struct AbTestParametersData {
  JsonList<AbTestDefinition> tests;
  REFLECTED(AbTestParametersData);
};

class AbTestParameters final : public ConfigWithData<AbTestParametersData> {
  REFLECTED(AbTestParameters);
};

}  // namespace Ortavia::Velodash
