/*
 * Reflects the wheel's lots and draws one of them by chance. RefuseFaults checks amounts and
 * chances, and each draw runs RefuseWithoutChances again, so none starts from an empty list or
 * from one without a chance above 0.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/ThursdayJackpotLotsConfig.h"

#include <algorithm>

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "Sources/game/RewardItems/ConfigFaults.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(ThursdayJackpotLotItem) {
  FIELD(lotId);
  FIELD(currencyAmount);
  FIELD(rotationType);
  FIELD(chance);
}
REFLECT(ThursdayJackpotLotsConfig) { FIELD(lotItems).With(RiruzuraVozav::Base::JsonListConverter()); }

void ThursdayJackpotLotsConfig::RefuseFaults() const {
  for (const ThursdayJackpotLotItem& lot : lotItems)
    Refuse(lot.currencyAmount < 0 || lot.chance < 0, "a lot below 0");
  RefuseWithoutChances();
}
void ThursdayJackpotLotsConfig::RefuseWithoutChances() const {
  if (lotItems.data.empty()) throw engine::StateError("lotItems.data is empty");
  if (std::ranges::none_of(lotItems, [](const ThursdayJackpotLotItem& lot) { return lot.chance > 0; }))
    throw engine::StateError("All lot item chances are zero or negative");
}

// The result refers into lotItems, so it lasts only as long as they do; whoever needs it longer
// copies it.
const ThursdayJackpotLotItem& ThursdayJackpotLotsConfig::GetRandomLotItem() const {
  RefuseWithoutChances();
  std::vector<const ThursdayJackpotLotItem*> lots;
  std::vector<float> chances;
  // Both vectors are filled in one pass, so that an index means the same lot in each.
  for (const ThursdayJackpotLotItem& lot : lotItems) {
    lots.push_back(&lot);
    chances.push_back(lot.chance);
  }
  const ThursdayJackpotLotItem* drawn = RandomUtils::SelectRandom(lots, chances);
  return drawn ? *drawn : lotItems.data.back();  // rounding may leave a bit beyond the last
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
