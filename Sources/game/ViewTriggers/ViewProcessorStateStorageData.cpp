#include "Sources/game/ViewTriggers/ViewProcessorStateStorageData.h"

namespace Ortavia::Velodash {

REFLECT(ViewProcessorStateStorageData) {
  FIELD(ViewTypeName);
  FIELD(ShowCount);
  FIELD(LastShowLevel);
  FIELD(LastShowTimeString);
}

}  // namespace Ortavia::Velodash
