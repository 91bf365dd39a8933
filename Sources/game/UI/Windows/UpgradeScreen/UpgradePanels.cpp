/*
 * Puts what two upgrade panels are told onto labels, icons and buttons. A state is a list of scene
 * objects, and SetState switches one list on and the others off. OnCreate ties the unlock buttons
 * to OnClick, while the buttons for ads get their handler separately, in EnableUpgradeForAds. The
 * panels work out no prices or quantities; the caller has to pass these again whenever they
 * change.
 */
#include "Sources/game/UI/Windows/UpgradeScreen/UpgradePanels.h"

#include "Sources/game/Services/Ads/EAdPlacementType.h"
#include "Sources/game/UI/Utils/Labels.h"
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
  FIELD(enoughDetailsState);
  FIELD(notEnoughDetailsState);
  FIELD(icons);
  FIELD(onUpgrade);
}

// An empty list is fine and changes nothing, but each entry in it must be set.
static void SetActive(const SpecUpgradePanel::Objects& objects, bool active) {
  for (const Ref<engine::SceneObject>& object : objects) object->SetActive(active);
}
// Writes bare digits without grouping: 12500 becomes "12500".
static void Write(const std::vector<Ref<engine::Text>>& labels, int number) {
  for (const Ref<engine::Text>& label : labels) label->SetValue(std::to_string(number));
}

// ---- Stages ----

void SpecUpgradePanel::OnCreate() {
  for (const auto& button : unlockBtns) button->Clicked.Subscribe<&SpecUpgradePanel::OnClick>(this);
}
// All these buttons share one placement, CarUpgradeSpec, so reports can't tell them apart by it.
void SpecUpgradePanel::EnableUpgradeForAds() {
  for (const Ref<RewardedButton>& button : upgradeForAdsBtns)
    button->Init(EAdPlacementType::CarUpgradeSpec, engine::Bind<&SpecUpgradePanel::OnReward>(this), false);
}
void SpecUpgradePanel::ShowCost(bool shown) { SetActive(costObjs, shown); }
void SpecUpgradePanel::ShowPremiumCost(bool shown) { SetActive(premiumCostObjs, shown); }
// The buttons for ads show the price as their reward: at a cost of 500 the labels say 500 and an
// ad offers 500.
void SpecUpgradePanel::SetCost(int cost) {
  Write(costTxts, cost);
  for (const Ref<RewardedButton>& button : upgradeForAdsBtns) button->SetRewardIconAndAmount(cost);
}
void SpecUpgradePanel::SetPremiumCost(int cost) { Write(premiumCostTxts, cost); }
// Rewarded is shown by the objects in notEnoughMoneyState. The order matters for an object that
// stands in two lists, as the last call wins: one in both activeState and maxState ends up off in
// Active.
void SpecUpgradePanel::SetState(State state) {
  SetActive(inactiveState, state == State::Inactive);
  SetActive(activeState, state == State::Active);
  SetActive(maxState, state == State::Max);
  SetActive(notEnoughMoneyState, state == State::Rewarded);
}

// ---- Details ----

void DetailsUpgradePanel::OnCreate() {
  for (const auto& button : unlockBtns) button->Clicked.Subscribe<&DetailsUpgradePanel::OnClick>(this);
}
void DetailsUpgradePanel::SetIcon(const Ref<engine::Sprite>& sprite) {
  for (const Ref<engine::Image>& icon : icons) icon->sprite = sprite;
}
// Only an exact match takes the format for the maximum: 5 of 5 does, 4 of 5 takes the ordinary
// one.
void DetailsUpgradePanel::SetAppliedDetails(int quantity, int max) {
  const std::string& format = quantity == max ? appliedMaxDetailsTextFormat : appliedDetailsTextFormat;
  appliedDetailsText->SetValue(FormatOr(std::to_string(quantity), format, quantity, max));
}
// Enough means at least one: 1 shows enoughDetailsState, 0 shows notEnoughDetailsState.
void DetailsUpgradePanel::SetAvailableDetails(int quantity) {
  availableDetailsText->SetValue(FormatOr(std::to_string(quantity), availableDetailsTextFormat, quantity));
  SetActive(enoughDetailsState, quantity > 0);
  SetActive(notEnoughDetailsState, quantity == 0);
}
// Call it after SetAvailableDetails, which switches one of the two on again for a quantity of 0 or
// more.
void DetailsUpgradePanel::HideDetailsQuantityIndicators() {
  SetActive(enoughDetailsState, false);
  SetActive(notEnoughDetailsState, false);
}
void DetailsUpgradePanel::SetCost(int cost) { Write(costTxts, cost); }
void DetailsUpgradePanel::SetState(State state) {
  SetActive(activeState, state == State::Active);
  SetActive(maxState, state == State::Max);
  SetActive(inactiveState, state == State::Inactive);
  // Stays on in Max as well as in Inactive.
  inactiveIcon->SetActive(state != State::Active);
}
// A rarity other than these three would leave all the backgrounds off.
void DetailsUpgradePanel::SetRarity(ERarity rarity) {
  commonBackground->SetActive(rarity == ERarity::Common);
  rareBackground->SetActive(rarity == ERarity::Rare);
  legendaryBackground->SetActive(rarity == ERarity::Legendary);
}

}  // namespace Ortavia::Velodash
