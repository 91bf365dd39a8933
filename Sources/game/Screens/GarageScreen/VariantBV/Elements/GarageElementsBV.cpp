/*
 * Writes an item's stored look onto a tile from a pool, and makes such a look for a car from its
 * tier at the moment of the call.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageElementsBV.h"

#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

void GarageItemLookBV::ShowOn(GarageItemBaseBV& tile) const {
  tile.SetItemType(itemType);
  tile.SetIcon(engine::Assets::Get<engine::Sprite>(icon.Address()));
  tile.SetIconColor(iconColor);
  if (iconLayout) tile.SetIconLayout(*iconLayout);
}
void GarageLockedLookBV::ShowOn(GarageItemLockedBV& tile) const {
  // Must come before the base call, whose SetIconColor tints at once with these colors.
  tile.SetLockedColors(lockedColor, unlockedColor);
  GarageItemLookBV::ShowOn(tile);
  tile.SetMultiplier(multiplier);
}

GarageItemLookBV CarLook(int carId) {
  const engine::Ref<CarTier> tier = UnlockCommonHelper::GetCurrentCarTierOf(carId);
  return {EUnlockableItemType::Car, carId, tier->icon, tier->iconColor, {}};
}

}  // namespace Ortavia::Velodash
