/*
 * Converts the stored view name as the configs convert theirs, so that a record can still be
 * matched with its config.
 */
#include "Sources/game/UI/PrioritiesManager/ViewProcessorStateStorageData.h"

#include "Sources/game/UI/PrioritiesManager/PopupPriorityParameters.h"

namespace Ortavia::Velodash {

REFLECT(ViewProcessorStateStorageData) {
  FIELD(ViewTypeName);
  FIELD(ShowCount);
  FIELD(LastShowLevel);
  FIELD(LastShowTimeString);
}

void ViewProcessorStateStorageData::AfterRead() { ViewTypeName = PresentClassName(ViewTypeName); }

}  // namespace Ortavia::Velodash
