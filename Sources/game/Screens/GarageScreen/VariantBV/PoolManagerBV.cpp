/*
 * Builds the cell pools from the view templates and containers that are set as reflected fields.
 * EnsureInitialized sends each template through Make, which creates a RecycablePool and stocks it
 * with cells that wait switched off. The pools are unset until then, so it has to run before
 * anybody spawns from them.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/PoolManagerBV.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(PoolManagerBV) {
  BASE(Component);
  FIELD(car);
  FIELD(carPoolContainer);
  FIELD(neon);
  FIELD(neonPoolContainer);
  FIELD(skin);
  FIELD(skinPoolContainer);
  FIELD(tire);
  FIELD(tirePoolContainer);
  FIELD(received);
  FIELD(receivedPoolContainer);
  FIELD(carReceived);
  FIELD(carReceivedPoolContainer);
  FIELD(unlockByReward);
  FIELD(unlockByRewardPoolContainer);
  FIELD(unlockByPurchase);
  FIELD(unlockByPurchasePoolContainer);
  FIELD(unlockByPremiumPurchase);
  FIELD(unlockByPremiumPurchasePoolContainer);
  FIELD(unlockByTokens);
  FIELD(unlockByTokensPoolContainer);
  FIELD(unlockBySpecial);
  FIELD(unlockBySpecialPoolContainer);
}

template <class Cell>
void PoolManagerBV::Make(CellPool<Cell>& pool, const Ref<Cell>& view, const Ref<engine::Transform>& container,
                         int count) {
  // With true, Spawn makes another cell when none is free, so count is a head start and not a
  // limit.
  pool = engine::New<RecycablePool<Cell>>(view, container ? container : &transform(), true);
  pool->Allocate(count);
}

void PoolManagerBV::EnsureInitialized() {
  // The first pool answers for all of them. Later calls end here, so that cells on loan still find
  // the pool they came from.
  if (PoolCommonCar) return;
  // With 0 nothing is made ahead; the first Spawn instantiates the first cell.
  Make(PoolCommonCar, car, carPoolContainer, 0);
  Make(PoolCommonNeon, neon, neonPoolContainer, 0);
  Make(PoolCommonSkin, skin, skinPoolContainer, 0);
  Make(PoolCommonTire, tire, tirePoolContainer, 0);
  Make(PoolReceived, received, receivedPoolContainer, 3);
  Make(PoolCarReceived, carReceived, carReceivedPoolContainer, 3);
  Make(PoolUnlockByReward, unlockByReward, unlockByRewardPoolContainer, 3);
  Make(PoolUnlockByPurchase, unlockByPurchase, unlockByPurchasePoolContainer, 9);
  Make(PoolUnlockByPremiumPurchase, unlockByPremiumPurchase, unlockByPremiumPurchasePoolContainer, 1);
  Make(PoolUnlockByTokens, unlockByTokens, unlockByTokensPoolContainer, 3);
  Make(PoolUnlockBySpecial, unlockBySpecial, unlockBySpecialPoolContainer, 3);
}

}  // namespace Ortavia::Velodash
