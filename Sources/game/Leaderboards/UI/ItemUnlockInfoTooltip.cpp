/*
 * Fills a popup from its parameters: title, hint, the stars of a car where one is needed, and a
 * button where there is something to do. The optional parts are hidden when their parameter is
 * unset, and the click goes straight to the action given by the opener.
 */
#include "Sources/game/Leaderboards/UI/ItemUnlockInfoTooltip.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "engine/core/Strings.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(CarRequirementStarsUI) {
  BASE(Component);
  FIELD(carNameText);
  FIELD(stars);
}
REFLECT(ItemUnlockInfoTooltip) {
  BASE(UITweenedPopupWindowBase);
  FIELD(titleText);
  FIELD(hintText);
  FIELD(carRequirement);
  FIELD(actionButton);
  METHOD(OnActionButtonClicked);
}

void CarRequirementStarsUI::SetData(int carId, std::optional<int> requiredTier) {
  const engine::Ref<Car> car = The::CarBank()->GetItemT(carId);
  carNameText->SetValue(car ? car->LocalizedName().GetLocalizedText() : "");
  if (!car) return;
  const UpgradeCarHelper::CarTierInfo info = UpgradeCarHelper::GetCarTierInfo(carId);
  // The bar is as long as the tier asked for, within what the car has: of 5 tiers, a required 3
  // gives 3, a required 7 gives 5, and none gives 5.
  const int total = std::clamp(requiredTier.value_or(car->TierCount()), 0, car->TierCount());
  // A fully upgraded car counts one more than its highest tier, so a maxTier of 4 reaches 5; the
  // clamp below then cuts it to the length of the bar.
  const int reached =
      info.isFullyUpgraded ? info.maxTier + 1 : UpgradeCarHelper::GetCarTierLevelCurrent(carId);
  stars->SetValue(std::clamp(reached, 0, total), total);
}

void ItemUnlockInfoTooltip::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UITweenedPopupWindowBase::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  titleText->SetValue(own->Title);
  hintText->SetValue(own->Hint);
  carRequirement->sceneObject().SetActive(own->CarId.has_value());
  if (own->CarId) carRequirement->SetData(*own->CarId, own->RequiredTier);
  actionButton->sceneObject().SetActive(bool(own->OnActionButtonClicked));
  actionButton->SetText(engine::Upper(own->ActionButtonText));
}

void ItemUnlockInfoTooltip::OnActionButtonClicked() {
  // Needs no check, as the button is only shown when the action is set. The window isn't closed
  // here.
  engine::As<Parameters>(WindowParameters())->OnActionButtonClicked();
}

}  // namespace Ortavia::Velodash
