/*
 * Keeps the marks on tiles of owned items in step with the page and the profile. The applied mark
 * follows the page's answer for the tile's own id whenever data is updated, and is taken off when
 * the tile is disabled. Car tiles add tier stars, a cash bonus and an alert for a car not yet
 * viewed.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemReceivedBV.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(GarageItemReceivedBV) {
  BASE(GarageItemBaseBV);
  FIELD(appliedIndicator);
}
REFLECT(GarageItemCarReceivedBV) {
  BASE(GarageItemReceivedBV);
  FIELD(carTierStars);
  FIELD(carBonusMultiplierText);
  FIELD(carBonusMultiplierIcon);
  FIELD(carBonusBackground);
  FIELD(alertedIndicator);
}

void GarageItemReceivedBV::OnHandleDataUpdated(const IGarageItemDataProviderBV& page) {
  SetApplied(page.GetIsApplied(ItemID()));
}
void GarageItemReceivedBV::SetApplied(bool applied) {
  if (Changes(_isApplied, applied)) appliedIndicator->SetActive(applied);
}
void GarageItemReceivedBV::Disable() {
  SetApplied(false);
  GarageItemBaseBV::Disable();
}

// The icon and the text must be set. The text is written even when the bonus is inactive.
void CarBonusBV::SetCarBonusMultiplier(bool active, int multiplier) const {
  carBonusMultiplierIcon->SetActive(active);
  if (carBonusBackground) carBonusBackground->SetActive(active);
  carBonusMultiplierText->SetValue("x" + std::to_string(multiplier));
}

void GarageItemCarReceivedBV::RefreshStatus() {
  GarageItemReceivedBV::RefreshStatus();
  carTierStars->sceneObject().SetActive(true);
}
void GarageItemCarReceivedBV::ToggleSelectedUIState(bool selected) {
  GarageItemReceivedBV::ToggleSelectedUIState(selected);
  // The alert needs both: a car not yet viewed shows it while selected and loses it when the
  // selection moves on.
  const bool alerted = selected && !The::PlayerProfile()->CarDatas().IsViewed(ItemID());
  if (Changes(_isAlerted, alerted) && alertedIndicator) alertedIndicator->SetActive(alerted);
}

}  // namespace Ortavia::Velodash
