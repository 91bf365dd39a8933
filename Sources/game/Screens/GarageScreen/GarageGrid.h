// Lists of cells that are used again and again.
#pragma once

#include "Sources/Common/Pools/ObjectPool.h"
#include "Sources/game/Screens/GarageScreen/GaragePage.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "engine/assets/Assets.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

/// One item in a list.
class GarageItem : public UI::SelectableButton, public IPoolObject {
 public:
  engine::Ref<engine::SceneObject> newIndicator, lockIndicator, appliedIndicator;  // applied: it is driven
  engine::Ref<engine::Image> iconImg;
  bool nativeSizeIcon = true;  // else the icon fits into its place

  int ItemID() const { return itemId_; }
  EUnlockableItemType ItemType() const { return itemType_; }
  bool CanBeUsed() const override { return canBeUsed_; }
  void InitByPool() override;
  virtual void Init(EUnlockableItemType type, int id);
  /// Back into the pool.
  virtual void Disable();

  void SetMarks(bool isLocked, bool isApplied, bool isNew);
  void SetIcon(const engine::AssetRef<engine::Sprite>& icon, engine::Color color);

 private:
  std::string _originName;
  bool canBeUsed_ = true;
  int itemId_ = 0;
  EUnlockableItemType itemType_{};
  REFLECTED(GarageItem);
};

class GarageGrid : public engine::Component {
 public:
  engine::Ref<GarageItem> itemPrefab;
  engine::Ref<engine::Transform> spawnPivot;
  engine::Event<int> Clicked;  // the id of a cell's item

  void Init();  // once
  /// At the end of the container. -1: a place without an item, which can't be clicked.
  engine::Ref<GarageItem> SpawnItemWithId(EUnlockableItemType type, int id, engine::Transform& container);
  engine::Ref<GarageItem> SpawnItemWithId(EUnlockableItemType type, int id) {
    return SpawnItemWithId(type, id, *spawnPivot);
  }
  void DisableAllItems();
  /// Only looks so, and tells nobody.
  void SelectItem(int id);
  /// The first one; unset when it isn't listed.
  engine::Ref<GarageItem> Find(int id) const;
  const std::vector<engine::Ref<GarageItem>>& SpawnedItems() const { return spawnedItems_; }

 private:
  engine::Ref<ObjectPoolMono<GarageItem>> garageUIItemsPool;
  std::vector<engine::Ref<GarageItem>> spawnedItems_;
  engine::Subscriptions clicks_;
  REFLECTED(GarageGrid);
};

/// A page whose list is a grid.
class GridGaragePage : public GaragePage {
 public:
  engine::Ref<GarageGrid> gridList;

  void Init() override;
  void RebuildAll() override;

 protected:
  virtual void SpawnAllItems() = 0;
  void SpawnWithIcons(const std::vector<int>& ids);
  /// What the cell says of its item.
  virtual void RefreshStatus(GarageItem& cell) = 0;

  void FakeSelection(int id) override { gridList->SelectItem(id); }
  void RefreshStatusAll() override;
  engine::Ref<engine::RectTransform> FindCell(int id) override;
  REFLECTED(GridGaragePage);
};

}  // namespace Ortavia::Velodash
