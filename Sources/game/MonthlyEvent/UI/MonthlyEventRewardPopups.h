// The season's own popups for rewards.
#pragma once

#include "Sources/game/Screens/RewardsPopups/DefaultConsumablesRewardPopup.h"
#include "Sources/game/Screens/RewardsPopups/DefaultCustomizationRewardPopup.h"

namespace Ortavia::UI {
class CarView;
}

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventPopupConsumablesReward final : public DefaultConsumablesRewardPopup {
  REFLECTED(MonthlyEventPopupConsumablesReward);
};

/// A car stands there in 3D.
class MonthlyEventPopupCustomizationReward final : public DefaultCustomizationRewardPopup {
 public:
  engine::Ref<engine::SceneObject> podium;
  engine::Ref<UI::CarView> carView;

  /// With the item's name and picture.
  static engine::Ref<Parameters> ParametersFor(const RewardItem& item);

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  REFLECTED(MonthlyEventPopupCustomizationReward);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
