// What it takes to get an avatar or a frame, and the way there.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::UI {
class ProgressStickBar;
}

namespace Ortavia::Velodash {

/// How far the player's car has come on the way to a tier.
class CarRequirementStarsUI : public engine::Component {
 public:
  engine::Ref<engine::Text> carNameText;
  engine::Ref<UI::ProgressStickBar> stars;
  /// Without a tier: the last one, with all specs full.
  void SetData(int carId, std::optional<int> requiredTier);
  REFLECTED(CarRequirementStarsUI);
};

class ItemUnlockInfoTooltip : public UITweenedPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    std::string Title, Hint;
    std::optional<int> CarId;  // none: it takes no car
    std::optional<int> RequiredTier;
    std::string ActionButtonText;
    engine::Action<> OnActionButtonClicked;  // unset: there is no way
  };
  engine::Ref<engine::Text> titleText, hintText;
  engine::Ref<CarRequirementStarsUI> carRequirement;
  engine::Ref<UI::AnimatedButtonText> actionButton;

  void OnActionButtonClicked();

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  REFLECTED(ItemUnlockInfoTooltip);
};

}  // namespace Ortavia::Velodash
