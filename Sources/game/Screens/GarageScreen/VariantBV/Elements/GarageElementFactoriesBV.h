// Chooses the tile of each item by the way to get it.
#pragma once

#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageElementsBV.h"

namespace Ortavia::Velodash {

/// How a page wants its tiles to look.
class IItemViewSettingsBV {
 public:
  virtual IconLayoutBV ReceivedIconLayout() const = 0;
  virtual IconLayoutBV LockedIconLayout() const = 0;
  virtual engine::Color LockedIconColor() const = 0;
  virtual engine::Color UnlockedIconColor() const = 0;

 protected:
  ~IItemViewSettingsBV() = default;
};

/// The page, which owns it, is both its provider and its settings.
class GarageElementFactoryBV {
 public:
  using Element = engine::Ref<IGarageElementBV>;
  GarageElementFactoryBV(const IPoolManagerBV& poolManager,
                         engine::Weak<IGarageItemDataProviderBV> dataProvider,
                         const IItemViewSettingsBV& viewSettings)
      : _poolManager(poolManager), _dataProvider(std::move(dataProvider)), _viewSettings(viewSettings) {}

 protected:
  bool IsLocked(int id) const { return _dataProvider.Lock()->GetIsLocked(id); }
  /// Unset, which is logged, when no tile knows the way to get it.
  Element CreateLocked(const GarageItemLookBV& look, int multiplier) const;
  Element CreateCosmetic(const GarageItemLookBV& look, const CellPool<GarageItemBV>& fallback) const;
  template <class Item>
  Element CreateCosmetic(EUnlockableItemType itemType, const CellPool<GarageItemBV>& fallback,
                         const engine::Ref<Item>& item) const {
    return CreateCosmetic({itemType, item->ID(), item->icon, item->iconColor, {}}, fallback);
  }

  const IPoolManagerBV& _poolManager;
  const engine::Weak<IGarageItemDataProviderBV> _dataProvider;
  const IItemViewSettingsBV& _viewSettings;
};

class GarageElementCarFactoryBV : public GarageElementFactoryBV {
 public:
  using GarageElementFactoryBV::GarageElementFactoryBV;
  Element Create(const engine::Ref<Car>& car, bool isBonusEventActive, int multiplier) const;
};
class GarageElementTireFactoryBV : public GarageElementFactoryBV {
 public:
  using GarageElementFactoryBV::GarageElementFactoryBV;
  Element Create(const engine::Ref<CarTire>& tire) const;
};
class GarageElementSkinFactoryBV : public GarageElementFactoryBV {
 public:
  using GarageElementFactoryBV::GarageElementFactoryBV;
  Element Create(const engine::Ref<CarSkin>& skin) const;
};
class GarageElementNeonFactoryBV : public GarageElementFactoryBV {
 public:
  using GarageElementFactoryBV::GarageElementFactoryBV;
  Element Create(const engine::Ref<CarNeon>& neon) const;
};

}  // namespace Ortavia::Velodash
