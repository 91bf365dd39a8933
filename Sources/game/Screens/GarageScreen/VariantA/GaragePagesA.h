// The pages of the garage that only lists what the player has.
#pragma once

#include "Sources/game/Screens/GarageScreen/GarageGrid.h"

namespace Ortavia::UI {
class ProgressStickBar;
}

namespace Ortavia::Velodash {

class GarageItemCarA : public GarageItem {
 public:
  engine::Ref<engine::SceneObject> availableDetailsIcon;
  engine::Ref<engine::Text> specsText;
  std::string specsTextFormat = "{0}/{1}", maxSpecsTextFormat = "{1}";  // now, at most
  engine::Ref<UI::ProgressStickBar> carTierStars;

  void SetDetailsAvailability(bool areThere) { availableDetailsIcon->SetActive(areThere); }
  void SetSpecsValue(int current, int max);
  void SetStarsValue(int current, int max);
  REFLECTED(GarageItemCarA);
};

/// Has a headline and a grid for each type of cars.
class GarageGridGroupedList : public GarageGrid {
 public:
  std::vector<engine::Ref<engine::SceneObject>> groupHeaders;  // by ECarType, as the next
  std::vector<engine::Ref<engine::Transform>> spawnPivots;

  void ToggleGroups(size_t groupIndex, bool enabled);
  REFLECTED(GarageGridGroupedList);
};

/// With `CanUnlockInGarage`, everything is listed, and what the player lacks is locked.
class GaragePageA : public GridGaragePage {
 protected:
  std::vector<int> ListedIds() const;
  void SpawnAllItems() override;
  void RefreshStatus(GarageItem& cell) override;
  REFLECTED(GaragePageA);
};

class CarGaragePageA : public GaragePageA {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Car; }

 protected:
  void SpawnAllItems() override;
  REFLECTED(CarGaragePageA);
};
class TireGaragePageA : public GaragePageA {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Tire; }
  REFLECTED(TireGaragePageA);
};
class SkinGaragePageA : public GaragePageA {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Skin; }
  REFLECTED(SkinGaragePageA);
};
class NeonGaragePageA : public GaragePageA {
 public:
  EUnlockableItemType ItemType() const override { return EUnlockableItemType::Neon; }
  REFLECTED(NeonGaragePageA);
};

}  // namespace Ortavia::Velodash
