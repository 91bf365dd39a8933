// Cars for sale, each in a cell with its price. They only show and report.
#pragma once

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Values/Currency.h"
#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
class Text;
}  // namespace engine

namespace Ortavia::Velodash {

class RewardedButton;
class UnlockButton;

class ShopItem : public engine::Component {
 public:
  /// The cell, and for how many ads it counts: 0 for a price that is still to pay.
  using PurchaseCallback = engine::Action<const engine::Ref<ShopItem>&, int>;

  bool nativeSizeIcon = true;  // else the icon fits its place
  engine::Ref<engine::Image> iconImg;
  engine::Ref<engine::Text> nameTxt;      // may be unset
  engine::Ref<UnlockButton> purchaseBtn;  // one of the two is seen
  engine::Ref<RewardedButton> rewardedBtn;
  std::vector<engine::Ref<engine::Text>> costTxts, costAdditionalTxts;
  std::vector<engine::Ref<engine::SceneObject>> costPanelElements, costAdditionalPanelElements;
  engine::Ref<engine::SceneObject> affordableMark;  // may be unset

  void Init(EUnlockableItemType itemType, int itemId, const PurchaseCallback& onPurchase);
  EUnlockableItemType ItemType() const { return itemType_; }
  int ItemID() const { return itemId_; }

  bool IsInteractable() const { return isInteractable_; }
  void SetInteractable(bool interactable);
  bool CostEnabled() const { return isCostEnabled_; }
  void SetCostEnabled(bool enabled);
  bool CostAdditionalEnabled() const { return isCostAdditionalEnabled_; }
  void SetCostAdditionalEnabled(bool enabled);

  void SetIcon(const engine::AssetRef<engine::Sprite>& icon);
  void SetIconColor(engine::Color color);
  /// In money or ads. It hides the additional cost, which is set after it.
  void SetCost(const Currency& cost);
  void SetAdditionalCost(int amount);
  void SetAffordable(bool affordable);

 private:
  void OnPurchaseClicked();
  void OnAdWatched(int ads);

  PurchaseCallback onPurchase_;
  EUnlockableItemType itemType_{};
  int itemId_ = 0;
  bool isInteractable_ = false, isCostEnabled_ = true, isCostAdditionalEnabled_ = false;
  REFLECTED(ShopItem);
};

class ShopGridList : public engine::Component {
 public:
  engine::Event<const engine::Ref<ShopItem>&, int> OnClicked;  // as the PurchaseCallback
  engine::Ref<ShopItem> itemPrefab, itemPremiumPrefab;
  engine::Ref<engine::Transform> spawnPivot;
  std::vector<engine::Ref<ShopItem>> SpawnedItems;

  engine::Ref<ShopItem> SpawnShopItem(EUnlockableItemType itemType, int itemId, bool isPremium);
  void DeleteAllItems();
  void SetNonInteractableAll();

 private:
  void Forward(const engine::Ref<ShopItem>& item, int ads) { OnClicked(item, ads); }
  REFLECTED(ShopGridList);
};

}  // namespace Ortavia::Velodash
