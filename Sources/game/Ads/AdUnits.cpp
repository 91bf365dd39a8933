/*
 * Loads the ad units from the settings, or gives an empty set when there are none, so that callers
 * needn't check for null.
 */
#include "Sources/game/Ads/AdUnits.h"

#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(AdUnit) {
  FIELD(platform);
  FIELD(format);
  FIELD(unit);
  FIELD(slot);
}
REFLECT(AdUnits) {
  BASE(Asset);
  FIELD(headerBiddingApplication);
  FIELD(units);
}

engine::Ref<AdUnits> AdUnits::Current() {
  engine::Ref<AdUnits> units = engine::Assets::Get<AdUnits>("Settings/AdUnits");
  return units ? units : engine::New<AdUnits>();
}

}  // namespace Ortavia::Velodash
