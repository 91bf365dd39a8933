/*
 * Lists the stored fields and brings the view's type name up to date after reading.
 */
#include "Sources/game/ViewTriggers/ViewProcessorStateStorageData.h"

#include "Sources/game/ViewTriggers/PopupPriorityParameters.h"

namespace Ortavia::Velodash {

REFLECT(ViewProcessorStateStorageData) {
  FIELD(ViewTypeName);
  FIELD(ShowCount);
  FIELD(LastShowLevel);
  FIELD(LastShowTimeString);
}

// Replaces the name that was read, so later code sees the result of PresentClassName.
void ViewProcessorStateStorageData::AfterRead() { ViewTypeName = PresentClassName(ViewTypeName); }

}  // namespace Ortavia::Velodash
