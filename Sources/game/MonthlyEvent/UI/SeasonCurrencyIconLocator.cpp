/*
 * Takes a currency's icon from the skin that ResolveSeasonSkin picks, as a prefab and not as a
 * sprite. The slot type selects the picture; the currency type plays no part in the search.
 */
#include "Sources/game/MonthlyEvent/UI/SeasonCurrencyIconLocator.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/SeasonVisualSlot.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(SeasonCurrencyIconLocator) {
  BASE(SerializableCurrencyIconLocatorBase);
  FIELD(slotType);
  FIELD(currencyType);
}

CurrencyIconReference SeasonCurrencyIconLocator::GetIconReference() const {
  const auto* skin = MonthlyEventServiceExtensions::ResolveSeasonSkin(The::MonthlyEventService());
  if (!skin) return {};
  return {.SpriteReference = {}, .PrefabReference = skin->GetPrefab(slotType)};
}

}  // namespace Ortavia::Velodash::MonthlyEvent
