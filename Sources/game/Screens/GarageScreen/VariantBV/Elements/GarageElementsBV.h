// The items on a page of the garage's shop. Each knows which tile shows it, and has one only while it is
// seen.
#pragma once

#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/PoolManagerBV.h"

namespace Ortavia::Velodash {

class IGarageElementBV : public IWindowElement {
 public:
  engine::Event<int> OnClicked;
  engine::Event<EUnlockableItemType, int, bool> OnPurchased;
  virtual int ItemId() const = 0;
  virtual bool IsAdOfferActive() const = 0;
};

template <class T>
class GarageElementBaseBV : public PoolingElement<T, IGarageElementBV> {
 public:
  /// The page owns its elements.
  GarageElementBaseBV(engine::Ref<IPool<T>> pool, engine::Weak<IGarageItemDataProviderBV> dataProvider)
      : PoolingElement<T, IGarageElementBV>(std::move(pool)), _dataProvider(std::move(dataProvider)) {}

  bool IsAdOfferActive() const override { return this->View() && this->View()->IsAdOfferActive(); }

 protected:
  /// Shows the item on a tile that showed another one before.
  virtual void OnCreate(T& tile) = 0;

  void AfretCreate(T& tile) override {
    OnCreate(tile);
    tile.InitByPool();
    tile.Init(this->ItemId());
    tile.RefreshStatus();
    listens_.To<&GarageElementBaseBV::Click>(tile.Clicked, this);
    listens_.To(tile.Purchased, engine::Action<EUnlockableItemType, int, bool>(
                                    engine::Bind<&GarageElementBaseBV::TellPurchase>(this)));
    tile.SetDataProvider(_dataProvider.Lock());
  }
  void BeforeDestroy(T& tile) override {
    tile.ClearDataProvider();
    listens_.Clear();
    tile.Disable();
    tile.DeinitByPool();
  }

 private:
  void Click() { this->OnClicked(this->ItemId()); }
  void TellPurchase(EUnlockableItemType itemType, int id, bool bought) {
    this->OnPurchased(itemType, id, bought);
  }
  const engine::Weak<IGarageItemDataProviderBV> _dataProvider;
  engine::Subscriptions listens_;
};

/// An item as most tiles show it.
struct GarageItemLookBV {
  EUnlockableItemType itemType{};
  int id = 0;
  engine::AssetRef<engine::Sprite> icon;
  engine::Color iconColor;
  std::optional<IconLayoutBV> iconLayout;  // none: the tile's own
  void ShowOn(GarageItemBaseBV& tile) const;
};

struct GarageLockedLookBV : GarageItemLookBV {
  engine::Color lockedColor, unlockedColor;
  int multiplier = 0;  // of its car's bonus
  void ShowOn(GarageItemLockedBV& tile) const;
};

template <class T, class Look = GarageItemLookBV>
class GarageElementLookBV final : public GarageElementBaseBV<T> {
 public:
  GarageElementLookBV(CellPool<T> pool, engine::Weak<IGarageItemDataProviderBV> dataProvider, Look look)
      : GarageElementBaseBV<T>(std::move(pool), std::move(dataProvider)), _look(std::move(look)) {}
  int ItemId() const override { return _look.id; }

 private:
  void OnCreate(T& tile) override { _look.ShowOn(tile); }
  const Look _look;
};

/// A car in its tier of now.
GarageItemLookBV CarLook(int carId);

/// A car that the player has, or one that no other tile fits: with its stars, which may change.
template <class T>
class GarageElementWholeCarBV final : public GarageElementBaseBV<T> {
 public:
  GarageElementWholeCarBV(CellPool<T> pool, engine::Weak<IGarageItemDataProviderBV> dataProvider, int carId,
                          bool isBonusEventActive, int multiplier,
                          std::optional<IconLayoutBV> iconLayout = {})
      : GarageElementBaseBV<T>(std::move(pool), std::move(dataProvider)),
        _carId(carId),
        _isBonusEventActive(isBonusEventActive),
        _multiplier(multiplier),
        _iconLayout(iconLayout) {}
  int ItemId() const override { return _carId; }

 private:
  void OnCreate(T& tile) override {
    GarageItemLookBV look = CarLook(_carId);
    look.iconLayout = _iconLayout;
    look.ShowOn(tile);
    tile.SetStarsValue(UpgradeCarHelper::GetStars(_carId), UpgradeCarHelper::starsMax);
    tile.SetCarBonusMultiplier(_isBonusEventActive, _multiplier);
  }
  const int _carId;
  const bool _isBonusEventActive;
  const int _multiplier;
  const std::optional<IconLayoutBV> _iconLayout;
};
// What the player has.
using GarageElementCarReceivedBV = GarageElementWholeCarBV<GarageItemCarReceivedBV>;
using GarageElementReceivedBV = GarageElementLookBV<GarageItemReceivedBV>;
// What he lacks, by the way to get it.
template <class T>
using GarageElementUnlockBV = GarageElementLookBV<T, GarageLockedLookBV>;
using GarageElementUnlockBySpecialBV = GarageElementUnlockBV<GarageItemUnlockBySpecialBV>;
using GarageElementUnlockByRewardBV = GarageElementUnlockBV<GarageItemUnlockByRewardBV>;
using GarageElementUnlockByPurchaseBV = GarageElementUnlockBV<GarageItemUnlockByPurchaseBV>;
using GarageElementUnlockByPremiumPurchaseBV = GarageElementUnlockBV<GarageItemUnlockByPremiumPurchaseBV>;
using GarageElementUnlockByTokensBV = GarageElementUnlockBV<GarageItemUnlockByTokensBV>;
// For ways that no tile above knows.
using GarageElementCarBV = GarageElementWholeCarBV<GarageItemCarBV>;
using GarageElementTireBV = GarageElementLookBV<GarageItemTireBV>;
using GarageElementSkinBV = GarageElementLookBV<GarageItemSkinBV>;
using GarageElementNeonBV = GarageElementLookBV<GarageItemNeonBV>;

}  // namespace Ortavia::Velodash
