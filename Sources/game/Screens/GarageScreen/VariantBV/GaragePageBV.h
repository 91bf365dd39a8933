// The four pages of the garage's shop: cars, tires, paints and neons.
#pragma once

#include "Sources/game/Screens/GarageScreen/GaragePage.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageElementFactoriesBV.h"

namespace Ortavia::Velodash {

/// Lists what the player has and what there is to get. It answers its tiles and says how they look.
class GaragePageBV : public GaragePage, public IGarageItemDataProviderBV, public IItemViewSettingsBV {
 public:
  // Passes on the outcome reported by any tile of the page; the bool is false when the purchase
  // failed.
  engine::Event<EUnlockableItemType, int, bool> Purchased;  // or not
  engine::Ref<RecycableCells> recycableCells;
  engine::Ref<PoolManagerBV> poolManager;  // of all four
  IconLayoutBV receivedIconLayout, lockedIconLayout;
  engine::Color lockedIconColor, unlockedIconColor;
  // GarageScreenUI_BV sets it on all pages when it rebuilds, and RebuildAll clears it.
  bool IsDirty = true;  // it must be rebuilt before it is shown

  // The pages share one pool and each calls this, so it doesn't matter which page comes first. An
  // override must call it before it uses the pool.
  void Init() override { poolManager->EnsureInitialized(); }
  void RebuildAll() override;
  // A dirty page makes its elements anew; a clean one only gives the existing ones to the cells
  // again.
  void RebuildOrResetItems() { IsDirty ? RebuildAll() : ResetItems(); }
  bool HasAnyNewItems() const;
  // One element for each listed item, in the order of the list. A rebuild replaces them, so don't
  // keep the reference's contents beyond it.
  const std::vector<engine::Ref<IGarageElementBV>>& SpawnedItems() const { return _items; }

  // Selected means highlighted on this page, which can be an item the player doesn't have. Applied
  // is asked separately.
  bool GetIsSelected(int id) const override { return id == SelectedId(); }
  bool GetIsApplied(int id) const override { return IsApplied(id); }
  bool GetIsLocked(int id) const override;
  bool GetIsNew(int id) const override;
  IconLayoutBV ReceivedIconLayout() const override { return receivedIconLayout; }
  IconLayoutBV LockedIconLayout() const override { return lockedIconLayout; }
  engine::Color LockedIconColor() const override { return lockedIconColor; }
  engine::Color UnlockedIconColor() const override { return unlockedIconColor; }

 protected:
  // An override that needs state for CreateElement must set it before it calls this one, as the
  // car page does.
  virtual void FillItems();
  // Called once for each id that passed the filter, in sorted order.
  virtual engine::Ref<IGarageElementBV> CreateElement(int id) = 0;

  void FakeSelection(int id) override { OnFakeSelectionUpdated(id); }
  void RefreshStatusAll() override { OnDataUpdated(); }
  engine::Ref<engine::RectTransform> FindCell(int id) override;
  void SelectInProfile(int id) override;
  // Ends the subscriptions to the tiles while the page still exists.
  void OnDestroy() override { ClearItems(); }

 private:
  bool FilterItem(int id) const;
  void AddItem(const engine::Ref<IGarageElementBV>& element, int id);
  void ClearItems();
  void ResetItems();
  // Lets the screen listen to four pages instead of to every tile, which come and go with each
  // rebuild.
  void TellPurchase(EUnlockableItemType itemType, int id, bool bought) { Purchased(itemType, id, bought); }

  std::vector<engine::Ref<IGarageElementBV>> _items;
  // Holds the place of each id in _items, so the two must change together.
  engine::Map<int, int> _idToIndex;
  engine::Subscriptions _listens;
  REFLECTED(GaragePageBV);
};

class CarGaragePageBV : public GaragePageBV {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Car; }
  void Init() override;

 protected:
  void FillItems() override;
  engine::Ref<IGarageElementBV> CreateElement(int id) override;

 private:
  int bonusCarId_ = 0;  // 0: none
  // At 1 the cash is unchanged; that is the value when no event runs.
  int bonusMultiplier_ = 1;
  REFLECTED(CarGaragePageBV);
};
class TireGaragePageBV : public GaragePageBV {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Tire; }

 protected:
  engine::Ref<IGarageElementBV> CreateElement(int id) override;
  REFLECTED(TireGaragePageBV);
};
class SkinGaragePageBV : public GaragePageBV {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Skin; }

 protected:
  engine::Ref<IGarageElementBV> CreateElement(int id) override;
  REFLECTED(SkinGaragePageBV);
};
class NeonGaragePageBV : public GaragePageBV {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Neon; }

 protected:
  engine::Ref<IGarageElementBV> CreateElement(int id) override;
  REFLECTED(NeonGaragePageBV);
};

}  // namespace Ortavia::Velodash
