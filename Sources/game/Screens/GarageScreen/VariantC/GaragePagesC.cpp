/*
 * Fills the garage pages with cells and refreshes their marks. GaragePageC lists a data bank in
 * order of what the player has, while CarGaragePageC follows the configured tree, two places to a
 * line, with the other cars under a pivot of their own. Before the car page is rebuilt, cars that
 * arrows lead to from received ones are unlocked. The cells are cast to the types of this garage,
 * so the grid has to spawn those.
 */
#include "Sources/game/Screens/GarageScreen/VariantC/GaragePagesC.h"

#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Screens/GarageScreen/VariantC/SlotInfo.h"

using namespace engine;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

REFLECT(GaragePageC) { BASE(GridGaragePage); }
REFLECT(CarGaragePageC) {
  BASE(GaragePageC);
  FIELD(otherRewardsPivot);
  FIELD(otherRewardsHeader);
}
REFLECT(TireGaragePageC) { BASE(GaragePageC); }
REFLECT(SkinGaragePageC) { BASE(GaragePageC); }
REFLECT(NeonGaragePageC) { BASE(GaragePageC); }

void GaragePageC::SpawnAllItems() {
  std::vector<int> ids;
  for (const Ref<IDataBankItem>& item : UnlockItemTypeExtensions::GetDataBank(ItemType())->Items()) {
    if (item->UnlockSource() != EUnlockSource::Unavailable) ids.push_back(item->ID());
  }
  // The key is 0 for received, 1 for unlocked and 2 for locked; the stable sort keeps the bank's
  // order within each. With 4, 7, 9 in the bank, 7 received and 9 unlocked, the page shows 7, 9,
  // 4.
  std::ranges::stable_sort(ids, {}, [&](int id) {
    return ItemData().IsReceived(id) ? 0 : ItemData().IsUnlocked(id) ? 1 : 2;
  });
  SpawnWithIcons(ids);
}

void GaragePageC::RefreshStatus(GarageItem& cell) {
  const int id = cell.ItemID();
  if (id < 0) return;
  const bool isUnlocked = ItemData().IsUnlocked(id);
  // The last mark is for items that are unlocked but not yet viewed, and for those that count as
  // new even while locked.
  cell.SetMarks(!isUnlocked, IsApplied(id), (isUnlocked && !ItemData().IsViewed(id)) || ItemData().IsNew(id));
  static_cast<GarageItemC&>(cell).RefreshStatus();
}

bool GaragePageC::IsAdOffered() const {
  return std::ranges::any_of(gridList->SpawnedItems(),
                             [](const auto& cell) { return As<GarageItemC>(cell)->OffersAd(); });
}

// ---- The tree ----

/// Somebody has to let the player buy the next car, and that is the one before it.
static void UnlockWhereArrowsLead(const std::vector<SlotsLine>& lines) {
  auto unlock = [](const CarReference& from, const CarReference& to, bool isConnected) {
    // Arrows to or from a place without a car do nothing, and cars from any source but the shop
    // stay locked.
    if (!isConnected || !from.car || !to.car || to.car->UnlockSource() != EUnlockSource::Shop) return;
    if (UnlockCommonHelper::IsReceived(Type::Car, from.car->ID()) &&
        !UnlockCommonHelper::IsUnlocked(Type::Car, to.car->ID()))
      UnlockCommonHelper::UnlockItem(Type::Car, to.car->ID());
  };
  for (size_t i = 0; i < lines.size(); ++i) {
    const auto& [left, right] = lines[i];
    unlock(left.carReference, right.carReference, left.rightConnected);
    unlock(right.carReference, left.carReference, right.leftConnected);
    // The last line has only its sideways links; lines[i + 1] would lie past the end.
    if (i + 1 == lines.size()) break;
    const auto& [nextLeft, nextRight] = lines[i + 1];
    unlock(left.carReference, nextLeft.carReference, left.downConnected);
    unlock(left.carReference, nextRight.carReference, left.downRightConnected);
    unlock(right.carReference, nextRight.carReference, right.downConnected);
    unlock(right.carReference, nextLeft.carReference, right.downLeftConnected);
  }
}

void CarGaragePageC::RebuildAll() {
  UnlockWhereArrowsLead(The::RewardsGridConfig()->slotsLines);  // each of them rebuilds all pages
  // Runs after the unlocking, so that the new cells already show those cars as unlocked.
  GaragePageC::RebuildAll();
}
void CarGaragePageC::SpawnAllItems() {
  const Ref<RewardsGridConfig> tree = The::RewardsGridConfig();
  auto spawn = [&](const SlotInfo& slot) {
    // A place without a car still takes a cell, with the ID -1, or all places after it would move
    // up by one.
    As<GarageItemCarC>(gridList->SpawnItemWithId(ItemType(), slot.Car ? slot.Car->ID() : -1))->ShowSlot(slot);
  };
  for (const SlotsLine& line : tree->slotsLines) {
    spawn(line.leftSlot);
    spawn(line.rightSlot);
  }
  for (const CarReference& other : tree->otherRewards) {
    if (other.car)
      As<GarageItemCarC>(gridList->SpawnItemWithId(ItemType(), other.car->ID(), *otherRewardsPivot))
          ->ShowCar();
  }
  otherRewardsHeader->SetActive(!tree->otherRewards.empty());
}

}  // namespace Ortavia::Velodash
