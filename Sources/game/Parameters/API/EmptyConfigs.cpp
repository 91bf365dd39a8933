// Configs of features that come later. They are loaded like all others, so that remote configs and tests of
// the whole find their places. Who builds a feature takes its config away from here.
#include "engine/assets/Asset.h"

#define EMPTY_CONFIG(Name)            \
  class Name : public engine::Asset { \
    REFLECTED(Name);                  \
  };                                  \
  REFLECT(Name) { BASE(Asset); }

namespace Ortavia::Velodash {

namespace LiveOpsEvents {
EMPTY_CONFIG(LiveOpsEventConfigLuckyLap)
EMPTY_CONFIG(LiveOpsEventConfigCarBonus)
EMPTY_CONFIG(LiveOpsEventConfigCaseChase)
}  // namespace LiveOpsEvents

}  // namespace Ortavia::Velodash
