#include "Sources/game/LiveOpsEvents/ThursdayJackpot/ThursdayJackpotLotsConfig.h"

#include <numeric>

#include "Sources/Common/HelpersAndExtensions/Extensions.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(ThursdayJackpotLotItem) {
  FIELD(lotId);
  FIELD(currencyAmount);
  FIELD(rotationType);
  FIELD(chance);
}
REFLECT(ThursdayJackpotLotsConfig) { FIELD(lotItems).With(RiruzuraVozav::Base::JsonListConverter()); }

const ThursdayJackpotLotItem& ThursdayJackpotLotsConfig::GetRandomLotItem() const {
  if (lotItems.data.empty()) throw engine::StateError("lotItems.data is empty");
  std::vector<const ThursdayJackpotLotItem*> lots;
  std::vector<float> chances;
  for (const ThursdayJackpotLotItem& lot : lotItems) {
    lots.push_back(&lot);
    chances.push_back(lot.chance);
  }
  if (!(std::accumulate(chances.begin(), chances.end(), 0.f) > 0))
    throw engine::StateError("All lot item chances are zero or negative");
  const ThursdayJackpotLotItem* drawn = RandomUtils::SelectRandom(lots, chances);
  return drawn ? *drawn : lotItems.data.back();  // rounding may leave a bit beyond the last
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
