// The tiles of the garage's shop.
#pragma once

#include "Sources/game/Screens/GarageScreen/GarageOffer.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "engine/core/Subscriptions.h"
#include "engine/ui/Image.h"

namespace Ortavia::Velodash {

struct IconLayoutBV {
  engine::Vec2 Size{100};
  float PositionY = 0;
  REFLECTED(IconLayoutBV);
};

/// What a tile asks its page about an item.
class IGarageItemDataProviderBV {
 public:
  engine::Event<> OnDataUpdated;
  engine::Event<int> OnFakeSelectionUpdated;  // shows this one as selected, which it isn't
  virtual bool GetIsSelected(int id) const = 0;
  virtual bool GetIsApplied(int id) const = 0;  // the player drives with it
  virtual bool GetIsLocked(int id) const = 0;
  virtual bool GetIsNew(int id) const = 0;

 protected:
  ~IGarageItemDataProviderBV() = default;
};

/// Serves one item after another. A purchase rebuilds the list, and so may take the tile away from its own
/// call: what it needs after that it keeps before.
class GarageItemBaseBV : public UI::SelectableButton {
 public:
  engine::Event<EUnlockableItemType, int, bool> Purchased;  // or not, for whatever reason
  bool nativeSizeIcon = true;
  engine::Ref<engine::SceneObject> newIndicator;
  engine::Ref<engine::Image> iconImg;
  std::vector<engine::Ref<engine::SceneObject>> premiumStateObjects, seasonStateObjects;

  EUnlockableItemType ItemType() const { return _itemType; }
  void SetItemType(EUnlockableItemType itemType) { _itemType = itemType; }
  /// Whether it shows what it costs in ads.
  virtual bool IsAdOfferActive() const { return false; }
  int ItemID() const { return itemId_; }
  bool IsPremium() const;
  bool IsSeason() const;

  // In this order: what it shows, then these.
  virtual void InitByPool() { _originName = Name(); }
  void Init(int id);
  virtual void RefreshStatus();
  void SetDataProvider(const engine::Ref<IGarageItemDataProviderBV>& dataProvider);
  // And back.
  void ClearDataProvider();
  virtual void Disable();
  virtual void DeinitByPool();

  virtual void SetIcon(const engine::Ref<engine::Sprite>& icon);
  virtual void SetIconColor(engine::Color color) { iconImg->color = color; }
  void SetIconLayout(const IconLayoutBV& layout);

 protected:
  virtual void OnHandleDataUpdated(const IGarageItemDataProviderBV&) {}

  GarageOffer Offer() const { return GarageOffer::Of(ItemType(), itemId_); }
  // What the buttons of a tile do.
  void Purchase();
  void PurchaseInSeason();
  void GoWhereItIsGiven();
  void OnRewarded(int ads);

  /// For what is shown only when it changes.
  static bool Changes(bool& state, bool now) { return std::exchange(state, now) != now; }
  engine::Subscriptions taps_;  // while it has an item

 private:
  void SetNew(bool isNew);
  void HandleDataUpdated();
  void HandleFakeSelection(int id) { ToggleSelectedUIState(id == itemId_); }

  EUnlockableItemType _itemType{};
  int itemId_ = 0;
  bool _isNew = false;
  std::string _originName;
  engine::Weak<IGarageItemDataProviderBV> _dataProvider;
  engine::Subscriptions listens_;
  REFLECTED(GarageItemBaseBV);
};

}  // namespace Ortavia::Velodash
