/*
 * Describes the daily discounts as a source of items, through one static object that counts as
 * active only while the player has the feature and the server's time is known.
 */
#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/ItemSource.h"

namespace Ortavia::Velodash {

static const struct DailyDiscountsItems final : ItemSource {
  DailyDiscountsItems() : ItemSource(EUnlockSource::DailyDiscountsReward) {}
  bool IsActive(EUnlockableItemType, int) const override {
    // May be unset, hence the test before its use.
    const engine::Ref<DailyDiscountsManager>& discounts = The::DailyDiscountsManager();
    return discounts && discounts->IsDailyDiscountsAvailable() && discounts->IsTimeSyncedWithServer();
  }
  LocalizedText Label() const override { return LocalizedText("purchase", "Offer"); }
  void GoThere(EUnlockableItemType, int, EPopupShowingContexts) const override { NOT_BUILT; }
} items;

}  // namespace Ortavia::Velodash
