/*
 * Picks the pool, and with it the tile, that shows an item of the garage. Create asks the page
 * whether the item is locked: an unlocked one gets a received tile, a locked one goes to
 * CreateLocked, which sorts it by the way to get it. When CreateLocked returns nothing, the caller
 * takes the general tile of the item's kind, so the page gets an element either way. The choice is
 * made once, when the element is created; a later unlock needs a new element.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageElementFactoriesBV.h"

#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash {

using Kind = EUnlockableItemType;
using Element = GarageElementFactoryBV::Element;

Element GarageElementFactoryBV::CreateLocked(const GarageItemLookBV& look, int multiplier) const {
  GarageLockedLookBV locked{look, _viewSettings.LockedIconColor(), _viewSettings.UnlockedIconColor(),
                            multiplier};
  // Replaces any layout that came with the look, so the locked tiles of a page share one icon size
  // and height.
  locked.iconLayout = _viewSettings.LockedIconLayout();
  // Takes the tile type from the pool's type, so the branches can build different element classes
  // under one return type.
  auto on = [&]<class T>(const CellPool<T>& pool) -> Element {
    return New<GarageElementUnlockBV<T>>(pool, _dataProvider, locked);
  };
  const IPoolManagerBV& pools = _poolManager;
  // Comes before the cost: an item given in a special way gets that tile even if it also has a
  // price in money.
  if (UnlockCommonHelper::IsSpecialBuyMethodForItem(look.itemType, look.id))
    return on(pools.PoolUnlockBySpecial);
  switch (UnlockItemTypeExtensions::GetItemCost(look.itemType, look.id).Type) {
    case ECurrencyType::AdsWatches:
      return on(pools.PoolUnlockByReward);
    case ECurrencyType::Money:
      return UnlockCommonHelper::IsPremium(look.itemType, look.id) ? on(pools.PoolUnlockByPremiumPurchase)
                                                                   : on(pools.PoolUnlockByPurchase);
    case ECurrencyType::MonthlyEventCurrency:
      return on(pools.PoolUnlockByTokens);
    default:
      break;
  }
  const std::string kind = engine::NameOf(look.itemType);
  engine::LogError(
      engine::Format("[GarageElement{0}FactoryBV] Unhandled unlock type for {1} ID={2}, falling back to "
                     "deprecated GarageElement{0}BV.",
                     kind, engine::Lower(kind), look.id));
  return nullptr;
}

Element GarageElementFactoryBV::CreateCosmetic(const GarageItemLookBV& look,
                                               const CellPool<GarageItemBV>& fallback) const {
  if (IsLocked(look.id)) {
    // Zero keeps the bonus badge off, as locked tiles show it for a multiplier above 1.
    const Element locked = CreateLocked(look, 0);
    return locked ? locked : New<GarageElementLookBV<GarageItemBV>>(fallback, _dataProvider, look);
  }
  GarageItemLookBV received = look;
  received.iconLayout = _viewSettings.ReceivedIconLayout();
  return New<GarageElementReceivedBV>(_poolManager.PoolReceived, _dataProvider, received);
}

Element GarageElementTireFactoryBV::Create(const Ref<CarTire>& tire) const {
  return CreateCosmetic(Kind::Tire, _poolManager.PoolCommonTire, tire);
}
Element GarageElementSkinFactoryBV::Create(const Ref<CarSkin>& skin) const {
  return CreateCosmetic(Kind::Skin, _poolManager.PoolCommonSkin, skin);
}
Element GarageElementNeonFactoryBV::Create(const Ref<CarNeon>& neon) const {
  return CreateCosmetic(Kind::Neon, _poolManager.PoolCommonNeon, neon);
}

Element GarageElementCarFactoryBV::Create(const Ref<Car>& car, bool isBonusEventActive,
                                          int multiplier) const {
  const int id = car->ID();
  if (!IsLocked(id)) {
    return New<GarageElementCarReceivedBV>(_poolManager.PoolCarReceived, _dataProvider, id,
                                           isBonusEventActive, multiplier,
                                           _viewSettings.ReceivedIconLayout());
  }
  // With a multiplier of 3, a locked car gets 3 while the event runs and 0 otherwise, which hides
  // the badge. The received and the general tile take the flag and the number separately.
  const Element locked = CreateLocked(CarLook(id), isBonusEventActive ? multiplier : 0);
  return locked ? locked
                : New<GarageElementCarBV>(_poolManager.PoolCommonCar, _dataProvider, id, isBonusEventActive,
                                          multiplier);
}

}  // namespace Ortavia::Velodash
