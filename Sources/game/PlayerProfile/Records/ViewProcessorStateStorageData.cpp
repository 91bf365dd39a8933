/*
 * Turns the stored class name into the present one after reading, so that a popup's counts survive
 * a renaming.
 */
#include "Sources/game/PlayerProfile/Records/ViewProcessorStateStorageData.h"

#include <algorithm>

namespace Ortavia::Velodash {

REFLECT(ViewProcessorStateStorageData) {
  FIELD(ViewTypeName);
  FIELD(ShowCount);
  FIELD(LastShowLevel);
  FIELD(LastShowTimeString);
}

std::string PresentClassName(const std::string& stored) {
  for (const engine::TypeInfo* type : engine::AllTypes()) {
    if (std::ranges::count(type->aliases, stored)) return std::string(type->name);
  }
  // Also the way out for a present name that is nobody's alias.
  return stored;
}
void ViewProcessorStateStorageData::AfterRead() { ViewTypeName = PresentClassName(ViewTypeName); }

}  // namespace Ortavia::Velodash
