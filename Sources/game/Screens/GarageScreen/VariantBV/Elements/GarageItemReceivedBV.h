// Tiles of what the player owns.
#pragma once

#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemBaseBV.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

class GarageItemReceivedBV : public GarageItemBaseBV {
 public:
  engine::Ref<engine::SceneObject> appliedIndicator;

  void Disable() override;

 protected:
  void OnHandleDataUpdated(const IGarageItemDataProviderBV& page) override;

 private:
  void SetApplied(bool applied);
  bool _isApplied = false;
  REFLECTED(GarageItemReceivedBV);
};

/// How much the money of a car counts on its days.
struct CarBonusBV {
  engine::Ref<engine::Text> carBonusMultiplierText;
  engine::Ref<engine::SceneObject> carBonusMultiplierIcon, carBonusBackground;  // the second may be unset
  void SetCarBonusMultiplier(bool active, int multiplier) const;
};

class GarageItemCarReceivedBV : public GarageItemReceivedBV, public CarBonusBV {
 public:
  engine::Ref<UI::ProgressStickBar> carTierStars;
  engine::Ref<engine::SceneObject> alertedIndicator;  // may be unset

  void RefreshStatus() override;
  void SetStarsValue(int current, int max) { carTierStars->SetValue(current, max); }
  void ToggleSelectedUIState(bool selected) override;

 private:
  bool _isAlerted = false;
  REFLECTED(GarageItemCarReceivedBV);
};

}  // namespace Ortavia::Velodash
