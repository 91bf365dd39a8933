// The pages of the garage that is a tree of cars.
#pragma once

#include "Sources/game/Screens/GarageScreen/VariantC/GarageItemC.h"

namespace Ortavia::Velodash {

/// What the player has comes first, then what he may get.
class GaragePageC : public GridGaragePage {
 public:
  bool IsAdOffered() const;

 protected:
  void SpawnAllItems() override;
  void RefreshStatus(GarageItem& cell) override;
  REFLECTED(GaragePageC);
};

/// The tree of RewardsGridConfig, and other cars below it. Where the arrows of a car lead that the player
/// has, he may buy.
class CarGaragePageC : public GaragePageC {
 public:
  engine::Ref<engine::Transform> otherRewardsPivot;
  engine::Ref<engine::SceneObject> otherRewardsHeader;
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Car; }
  void RebuildAll() override;

 protected:
  void SpawnAllItems() override;
  REFLECTED(CarGaragePageC);
};
class TireGaragePageC : public GaragePageC {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Tire; }
  REFLECTED(TireGaragePageC);
};
class SkinGaragePageC : public GaragePageC {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Skin; }
  REFLECTED(SkinGaragePageC);
};
class NeonGaragePageC : public GaragePageC {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Neon; }
  REFLECTED(NeonGaragePageC);
};

}  // namespace Ortavia::Velodash
