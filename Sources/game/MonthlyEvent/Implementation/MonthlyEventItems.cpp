/*
 * Makes the monthly event a source from which items unlock. The one static object passes its kind
 * to the ItemSource base and keeps no state of its own: whether an item is active is asked anew of
 * UnlockCommonHelper on each call.
 */
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

static const struct MonthlyEventItems final : ItemSource {
  MonthlyEventItems() : ItemSource(EUnlockSource::MonthlyEvent) {}
  bool IsActive(EUnlockableItemType itemType, int itemId) const override {
    return UnlockCommonHelper::IsInCurrentMonthlyEvent(itemType, itemId);
  }
  bool IsPremium() const override { return false; }
  LocalizedText Label() const override { return LocalizedText("view", "View"); }
  /// The season's main window, at the step that gives the item.
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override { NOT_BUILT; }
} items;

}  // namespace Ortavia::Velodash
