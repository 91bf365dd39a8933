/*
 * Holds the display side of two upgrade panels, one for stages of a spec and one for car details.
 * Both take plain values and states from their owner and turn groups of objects on or off; prices
 * and affordability are not worked out here. Their buttons are subscribed in OnCreate, except
 * those for ads, which wait for EnableUpgradeForAds. The setters are independent of each other, so
 * the owner has to call each one whose value has changed.
 */
#include "Sources/game/Screens/UpgradeScreen/UpgradePanels.h"

#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(SpecUpgradePanel) {
  BASE(Component);
  FIELD(progressBar);
  FIELD(unlockBtns);
  FIELD(costObjs);
  FIELD(premiumCostObjs);
  FIELD(costTxts);
  FIELD(premiumCostTxts);
  FIELD(inactiveState);
  FIELD(activeState);
  FIELD(maxState);
  FIELD(notEnoughMoneyState);
  FIELD(upgradeForAdsBtns);
  FIELD(onUpgrade);
}
REFLECT(DetailsUpgradePanel) {
  BASE(Component);
  FIELD(appliedDetailsText);
  FIELD(availableDetailsText);
  FIELD(appliedDetailsTextFormat);
  FIELD(appliedMaxDetailsTextFormat);
  FIELD(availableDetailsTextFormat);
  FIELD(commonBackground);
  FIELD(rareBackground);
  FIELD(legendaryBackground);
  FIELD(inactiveIcon);
  FIELD(unlockBtns);
  FIELD(costTxts);
  FIELD(activeState);
  FIELD(maxState);
  FIELD(inactiveState);
  FIELD(shortState);
  FIELD(enoughDetailsState);
  FIELD(notEnoughDetailsState);
  FIELD(icons);
  FIELD(onUpgrade);
}

// ---- Stages ----

void SpecUpgradePanel::OnCreate() {
  for (const auto& button : unlockBtns) button->Clicked.Subscribe<&SpecUpgradePanel::OnClick>(this);
}
// Kept apart from OnCreate, so the ad buttons are set up just for panels whose owner asks for it.
void SpecUpgradePanel::EnableUpgradeForAds() {
  for (const Ref<RewardedButton>& button : upgradeForAdsBtns)
    button->Init(EAdPlacementType::CarUpgradeSpec, engine::Bind<&SpecUpgradePanel::OnReward>(this), false);
}
void SpecUpgradePanel::ShowCost(bool shown) { SetSeen(costObjs, shown); }
void SpecUpgradePanel::ShowPremiumCost(bool shown) { SetSeen(premiumCostObjs, shown); }
void SpecUpgradePanel::SetCost(int cost) {
  SetTexts(costTxts, std::to_string(cost));
  // The ad buttons show the same amount as the price, so they have to change together with it.
  for (const Ref<RewardedButton>& button : upgradeForAdsBtns) button->SetRewardIconAndAmount(cost);
}
void SpecUpgradePanel::SetPremiumCost(int cost) { SetTexts(premiumCostTxts, std::to_string(cost)); }
// Each group is set on every call, so the one from the previous state goes out without being
// remembered. Rewarded is the state that shows the notEnoughMoneyState group.
void SpecUpgradePanel::SetState(State state) {
  SetSeen(inactiveState, state == State::Inactive);
  SetSeen(activeState, state == State::Active);
  SetSeen(maxState, state == State::Max);
  SetSeen(notEnoughMoneyState, state == State::Rewarded);
}

// ---- Details ----

void DetailsUpgradePanel::OnCreate() {
  for (const auto& button : unlockBtns) button->Clicked.Subscribe<&DetailsUpgradePanel::OnClick>(this);
}
void DetailsUpgradePanel::SetIcon(const Ref<engine::Sprite>& sprite) {
  for (const Ref<engine::Image>& icon : icons) icon->sprite = sprite;
}
void DetailsUpgradePanel::SetAppliedDetails(int quantity, int max) {
  // A full set has its own wording: 10 of 10 takes appliedMaxDetailsTextFormat, 4 of 10 takes
  // appliedDetailsTextFormat. Both formats receive the quantity and the maximum.
  const std::string& format = quantity == max ? appliedMaxDetailsTextFormat : appliedDetailsTextFormat;
  appliedDetailsText->SetValue(FormatOr(std::to_string(quantity), format, quantity, max));
}
// Besides the text this switches the two indicators: 3 shows the enough group, 0 the other one.
// Any stock above zero counts as enough here, whatever the upgrade costs; the cost is judged
// through isAffordable in SetState.
void DetailsUpgradePanel::SetAvailableDetails(int quantity) {
  availableDetailsText->SetValue(FormatOr(std::to_string(quantity), availableDetailsTextFormat, quantity));
  SetSeen(enoughDetailsState, quantity > 0);
  SetSeen(notEnoughDetailsState, quantity == 0);
}
// Has to come after SetAvailableDetails, which would turn one of the indicators on again.
void DetailsUpgradePanel::HideDetailsQuantityIndicators() {
  SetSeen(enoughDetailsState, false);
  SetSeen(notEnoughDetailsState, false);
}
void DetailsUpgradePanel::SetCost(int cost) { SetTexts(costTxts, std::to_string(cost)); }
// Affordability splits the active state in two, activeState and shortState, and makes no
// difference in the others.
void DetailsUpgradePanel::SetState(State state, bool isAffordable) {
  SetSeen(activeState, state == State::Active && isAffordable);
  SetSeen(shortState, state == State::Active && !isAffordable);
  SetSeen(maxState, state == State::Max);
  SetSeen(inactiveState, state == State::Inactive);
  // Seen at the maximum too, not just when the panel is inactive.
  inactiveIcon->SetActive(state != State::Active);
}
// The three backgrounds exclude one another, and a rarity other than these three would leave them
// all off.
void DetailsUpgradePanel::SetRarity(ERarity rarity) {
  commonBackground->SetActive(rarity == ERarity::Common);
  rareBackground->SetActive(rarity == ERarity::Rare);
  legendaryBackground->SetActive(rarity == ERarity::Legendary);
}

}  // namespace Ortavia::Velodash
