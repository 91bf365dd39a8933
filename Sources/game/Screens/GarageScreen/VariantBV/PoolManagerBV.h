// The cells that the four pages of the garage share.
#pragma once

#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemBV.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemLockedBV.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemReceivedBV.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/RecycablePool.h"

namespace Ortavia::Velodash {

// Names only the interface, so that users of a pool do not depend on RecycablePool and its
// template or container.
template <class Cell>
using CellPool = engine::Ref<IPool<Cell>>;

/// One pool for each kind of cell.
struct IPoolManagerBV {
  // Unset until PoolManagerBV::EnsureInitialized has run. A view goes back to the pool that it was
  // spawned from; PoolingElement keeps its pool for that.
  CellPool<GarageItemCarBV> PoolCommonCar;
  CellPool<GarageItemNeonBV> PoolCommonNeon;
  CellPool<GarageItemSkinBV> PoolCommonSkin;
  CellPool<GarageItemTireBV> PoolCommonTire;
  CellPool<GarageItemReceivedBV> PoolReceived;
  CellPool<GarageItemCarReceivedBV> PoolCarReceived;
  CellPool<GarageItemUnlockByRewardBV> PoolUnlockByReward;
  CellPool<GarageItemUnlockByPurchaseBV> PoolUnlockByPurchase;
  CellPool<GarageItemUnlockByPremiumPurchaseBV> PoolUnlockByPremiumPurchase;
  CellPool<GarageItemUnlockByTokensBV> PoolUnlockByTokens;
  CellPool<GarageItemUnlockBySpecialBV> PoolUnlockBySpecial;

 protected:
  // Protected and not virtual: nobody can delete a manager through this interface, the destructor
  // runs only as part of a derived class.
  ~IPoolManagerBV() = default;
};

// The pools come from the plain base as public members, so code that is handed an IPoolManagerBV
// can spawn without knowing the component or its templates.
class PoolManagerBV : public engine::Component, public IPoolManagerBV {
 public:
  /// Makes them once, with as many cells as the garage usually shows.
  void EnsureInitialized();

 private:
  // Puts a new pool in place of what `pool` held, so it must not run again while cells are on
  // loan. Its body can stay in the .cpp because it is private and called only there.
  template <class Cell>
  void Make(CellPool<Cell>& pool, const engine::Ref<Cell>& view,
            const engine::Ref<engine::Transform>& container, int count);

  // Templates: the pools instantiate them, and Spawn hands out the copies. How a template is set
  // up is how each new cell starts.
  engine::Ref<GarageItemCarBV> car;
  engine::Ref<GarageItemNeonBV> neon;
  engine::Ref<GarageItemSkinBV> skin;
  engine::Ref<GarageItemTireBV> tire;
  engine::Ref<GarageItemReceivedBV> received;
  engine::Ref<GarageItemCarReceivedBV> carReceived;
  engine::Ref<GarageItemUnlockByRewardBV> unlockByReward;
  engine::Ref<GarageItemUnlockByPurchaseBV> unlockByPurchase;
  engine::Ref<GarageItemUnlockByPremiumPurchaseBV> unlockByPremiumPurchase;
  engine::Ref<GarageItemUnlockByTokensBV> unlockByTokens;
  engine::Ref<GarageItemUnlockBySpecialBV> unlockBySpecial;
  // Where cells wait that nobody needs. None: its own object.
  engine::Ref<engine::Transform> carPoolContainer, neonPoolContainer, skinPoolContainer, tirePoolContainer,
      receivedPoolContainer, carReceivedPoolContainer, unlockByRewardPoolContainer,
      unlockByPurchasePoolContainer, unlockByPremiumPurchasePoolContainer, unlockByTokensPoolContainer,
      unlockBySpecialPoolContainer;
  REFLECTED(PoolManagerBV);
};

}  // namespace Ortavia::Velodash
