/*
 * Fills the garage pages with cells and sets the marks on them. ListedIds decides which items
 * appear and in what order. The tire, skin and neon pages turn that list into plain icon cells,
 * while the car page spreads it over one grid for each car type and writes rank, stars and details
 * on each cell. Marks are set apart from this in RefreshStatus, which reads the profile anew for
 * the cell it is given.
 */
#include "Sources/game/Screens/GarageScreen/VariantA/GaragePagesA.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(GarageItemCarA) {
  BASE(GarageItem);
  FIELD(availableDetailsIcon);
  FIELD(specsText);
  FIELD(specsTextFormat);
  FIELD(maxSpecsTextFormat);
  FIELD(carTierStars);
}
REFLECT(GarageGridGroupedList) {
  BASE(GarageGrid);
  FIELD(groupHeaders);
  FIELD(spawnPivots);
}
REFLECT(GaragePageA) { BASE(GridGaragePage); }
REFLECT(CarGaragePageA) { BASE(GaragePageA); }
REFLECT(TireGaragePageA) { BASE(GaragePageA); }
REFLECT(SkinGaragePageA) { BASE(GaragePageA); }
REFLECT(NeonGaragePageA) { BASE(GaragePageA); }

void GarageItemCarA::SetSpecsValue(int current, int max) {
  // Both formats get both numbers: by default 40 of 60 reads "40/60", and 60 of 60 reads "60".
  specsText->SetValue(FormatOr("", current == max ? maxSpecsTextFormat : specsTextFormat, current, max));
}
void GarageItemCarA::SetStarsValue(int current, int max) { carTierStars->SetValue(current, max); }

void GarageGridGroupedList::ToggleGroups(size_t groupIndex, bool enabled) {
  groupHeaders.at(groupIndex)->SetActive(enabled);
  spawnPivots.at(groupIndex)->sceneObject().SetActive(enabled);
}

std::vector<int> GaragePageA::ListedIds() const {
  std::vector<int> ids;
  const bool listsAll = ParametersOf<RewardsAndProgressionGameParameters>()->data.CanUnlockInGarage;
  for (const Ref<IDataBankItem>& item : UnlockItemTypeExtensions::GetDataBank(ItemType())->Items()) {
    const bool isOffered = listsAll && item->UnlockSource() != EUnlockSource::Unavailable;
    // Owning an item is enough to list it, even if its source is Unavailable or nothing can be
    // unlocked here.
    if (isOffered || ItemData().IsReceived(item->ID())) ids.push_back(item->ID());
  }
  if (!listsAll && ItemType() == EUnlockableItemType::Car)
    std::ranges::stable_sort(ids, {}, &UpgradeCarHelper::GetRankMax);
  return ids;
}

void GaragePageA::SpawnAllItems() { SpawnWithIcons(ListedIds()); }

void GaragePageA::RefreshStatus(GarageItem& cell) {
  const int id = cell.ItemID();
  const bool isOwned = ItemData().IsReceived(id);
  // The last mark needs ownership too, so an item that the player lacks is not shown as new,
  // though he never viewed it.
  cell.SetMarks(!isOwned, IsApplied(id), isOwned && !ItemData().IsViewed(id));
}

void CarGaragePageA::SpawnAllItems() {
  const auto groups = As<GarageGridGroupedList>(gridList);
  std::vector<bool> isGroupSeen(groups->spawnPivots.size());
  for (int id : ListedIds()) {
    const size_t group = size_t(UpgradeCarHelper::GetCarType(id));
    // Also the range check: at() throws for a car type without a pivot, before spawnPivots is
    // indexed unchecked below.
    isGroupSeen.at(group) = true;
    const auto cell =
        As<GarageItemCarA>(groups->SpawnItemWithId(ItemType(), id, *groups->spawnPivots[group]));
    const Ref<CarTier> tier = UnlockCommonHelper::GetCurrentCarTierOf(id);
    cell->SetIcon(tier->icon, tier->iconColor);
    const int rankMax = UpgradeCarHelper::GetRankMax(id);
    // A fully upgraded car passes the maximum twice, which makes SetSpecsValue choose the format
    // for the maximum.
    cell->SetSpecsValue(
        UpgradeCarHelper::IsCarFullyUpgraded(id) ? rankMax : UpgradeCarHelper::GetRankCurrent(id), rankMax);
    cell->SetStarsValue(UpgradeCarHelper::GetStars(id), UpgradeCarHelper::starsMax);
    cell->SetDetailsAvailability(UpgradeCarHelper::HasAnyAvailableDetail(id));
  }
  // Every group is set, not just the empty ones, so that one hidden earlier comes back with its
  // first car. If only types 0 and 2 of three have cars, group 1 loses its headline and grid.
  for (size_t i = 0; i < isGroupSeen.size(); ++i) groups->ToggleGroups(i, isGroupSeen[i]);
}

}  // namespace Ortavia::Velodash
