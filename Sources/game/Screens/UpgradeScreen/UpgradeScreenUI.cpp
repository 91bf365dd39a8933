/*
 * Runs the screen where a car's specs are raised stage by stage or by applying details, for money,
 * premium currency or a watched ad. Show refreshes everything from UpgradeCarHelper, and a tap on
 * a panel comes back with its spec, asks the helper to make the change, then redraws what has
 * changed and plays the effects. When a stage completes a tier, the screen hides while the 3D pit
 * stop plays the change, and comes back through Show. _isPlayingCarTierUpgradeAnimation marks that
 * hiding, so that it isn't taken for a real departure.
 */
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/RenderScene/PitStopRenderScene.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/Screens/CarsOfferScreenUI.h"
#include "Sources/game/Screens/GarageScreen/GarageScreenUI_B.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradePanels.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradePrizePanel.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/assets/Assets.h"
#include "engine/tasks/Wait.h"

using engine::Bind;
using engine::Ref;

namespace Ortavia::Velodash {

using Helper = UpgradeCarHelper;
using SpecState = SpecUpgradePanel::State;
using DetailState = DetailsUpgradePanel::State;

REFLECT(UpgradeScreenUI::SpecViewsPair) {
  FIELD(Spec);
  FIELD(Panel);
  FIELD(DetailsPanel);
  FIELD(ValueBar);
  FIELD(ValueText);
  FIELD(ValueDeltaHolder);
  FIELD(ValueDeltaText);
  FIELD(ValueFormat);
  FIELD(ValueDeltaFormat);
}
REFLECT(UpgradeScreenUI) {
  BASE(UIScreen);
  FIELD(specPanelPairs);
  FIELD(pitstopModeObjects);
  FIELD(garageCarUpgradeModeObjects);
  FIELD(pitStopSceneLoader);
  FIELD(closeWindowButtons);
  FIELD(carTxt);
  FIELD(prizePanel);
  FIELD(carProgress);
  FIELD(currencyIndicator);
  FIELD(rewardBtn);
  FIELD(rewardAnimator);
  FIELD(maxRewardedUseCount);
  FIELD(currentCarTierStars);
  FIELD(nextCarTierStars);
  FIELD(availableNewDetailsIcon);
  FIELD(tabGroup);
  FIELD(pages);
  FIELD(screenShowSound);
  FIELD(buyUpgradeSound);
  FIELD(carTierUpgradeSound);
  FIELD(currencyAnimationSound);
  FIELD(carTypeIndicators);
  FIELD(playSpecialMissionsTipLayout);
}

static RewardsAndProgressionData& Progression() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data;
}

// Worked out anew on each call, so code that must stay with one car through several steps should
// keep the result, as UpgradeSpec does.
int UpgradeScreenUI::CarID() const {
  auto parameters = engine::As<Parameters>(WindowParameters());
  return parameters ? parameters->CarID : The::PlayerProfile()->SelectedCarID();
}
bool UpgradeScreenUI::IsPitstopMode() const {
  auto parameters = engine::As<Parameters>(WindowParameters());
  return parameters && parameters->IsPitstopMode;
}
int UpgradeScreenUI::CurrencyAmount() const { return The::PlayerProfile()->CurrencyAmount(); }
int UpgradeScreenUI::PremiumCurrencyAmount() const { return The::PlayerProfile()->PremiumCurrencyAmount(); }
Ref<PitStopRenderScene> UpgradeScreenUI::RendScene() const {
  return engine::As<PitStopRenderScene>(pitStopSceneLoader->CurrentRenderScene());
}
// Needs both the switch in the game parameters and enough completed levels; with a minimum of 10,
// the tenth completed level turns it on.
bool UpgradeScreenUI::IsAutomaticRewardedAdEnabled() const {
  return Progression().EnableUpgradeByAdWhenNoMoney &&
         The::PlayerProfile()->CompletedLevelsCount() >= Progression().UpgradeByAdWhenNoMoneyMinLevelIndex;
}

ETypeOfActionOnBackButton UpgradeScreenUI::TypeOfActionOnBackButton() const {
  return IsPitstopMode() ? ETypeOfActionOnBackButton::None : UIScreen::TypeOfActionOnBackButton();
}
ETypeOfActionOnWindowHidden UpgradeScreenUI::TypeOfActionOnWindowHidden() const {
  // Hiding for a tier animation must set off nothing else, because the screen itself means to
  // return.
  return IsPitstopMode() || _isPlayingCarTierUpgradeAnimation ? ETypeOfActionOnWindowHidden::None
                                                              : UIScreen::TypeOfActionOnWindowHidden();
}

// ---- Coming and going ----

void UpgradeScreenUI::InitInternal() {
  UIScreen::InitInternal();
  // Loading starts here, ahead of the first Show, and the picture stays off until the screen is
  // opened.
  pitStopSceneLoader->Load();
  pitStopSceneLoader->SetRenderSceneRendererState(false);
  tabGroup->SelectionChange.Subscribe<&UpgradeScreenUI::SetPage>(this);
  for (const Ref<UI::AnimatedButton>& button : closeWindowButtons) {
    button->Clicked.Subscribe<&UpgradeScreenUI::OnCloseClicked>(this);
    button->ClickAnimationCompleted.Subscribe<&UpgradeScreenUI::OnClickAnimationCompleted>(this);
  }
  rewardBtn->Init(EAdPlacementType::CarUpgradeScreen, Bind<&UpgradeScreenUI::OnRewardedAdWasViewed>(this),
                  false);
  for (const SpecViewsPair& row : specPanelPairs) {
    // Copied out of the row, so that each callback carries its own spec and needs no reference to
    // the row.
    const ESpec spec = row.Spec;
    row.Panel->SetOnUnlockClick({this, [this, spec] { OnUpgradeClicked(spec); }});
    row.Panel->SetOnRewardedAdWatched({this, [this, spec](bool earned) {
                                         if (earned) OnUpgradeAdWatched(spec);
                                       }});
    row.DetailsPanel->SetOnUnlockClick({this, [this, spec] { OnDetailClicked(spec); }});
  }
}

void UpgradeScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreen::ApplyWindowParameters(parameters);
  SetSeen(pitstopModeObjects, IsPitstopMode());
  SetSeen(garageCarUpgradeModeObjects, !IsPitstopMode());
}

void UpgradeScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  UIScreen::Show(parameters);
  _isAdOfferWasPresented = false;
  // Tab 1 holds the details, which are of use only once special levels are unlocked.
  const bool hasDetails = SpecialLevelsAvailabilityController::IsSpecialLevelsUnlocked();
  tabGroup->ToggleTabEnabledState(1, hasDetails);
  tabGroup->sceneObject().SetActive(hasDetails);  // one tab alone leads nowhere
  rewardBtn->sceneObject().SetActive(IsPitstopMode());
  rewardBtn->SetRewardIconAndAmount(Progression().UpgradeRewardedCurrency);
  ShowPitStop();
  // Money can change from outside while the screen is open, and prices that were out of reach may
  // then be payable. The subscription is held until LeavePitStop drops it, so it lives on through
  // a tier animation.
  currencyChanges_ = The::CurrencyEvents()->PlayerCurrencyAmountChanged.Subscribe(
      {this, [this](int) { RefreshCurrencyIndicators(); }});
  _currentRewardedUseCount = 0;
  // Reads the flag and clears it in one step: coming back from a tier animation is not a new
  // opening, so the opening sound stays silent. From here on, hiding the window counts as leaving
  // again.
  if (!std::exchange(_isPlayingCarTierUpgradeAnimation, false)) screenShowSound.Play();
  const int type = int(Helper::GetCarType(CarID()));
  // The indicators stand in the order of the car type's numbers, so exactly the one whose index
  // equals the type is lit.
  for (int i = 0; i < std::ssize(carTypeIndicators); ++i) carTypeIndicators[size_t(i)]->SetActive(i == type);
  RefreshAll();
  // Must follow RefreshAll: _currentTab may still be 1 from the last visit, and SetPage sets it to
  // 0 and works out the spec values again for that tab.
  SetPage(0);
  CheckAvailableDetails();
}

// While the scene is still loading, RendScene is unset and the car can't be placed, so
// RefreshCarObject is passed along to do it once loading is done. A scene already loaded only has
// its picture turned on.
void UpgradeScreenUI::ShowPitStop() {
  if (pitStopSceneLoader->IsLoaded()) {
    pitStopSceneLoader->SetRenderSceneRendererState(true);
  } else {
    pitStopSceneLoader->Load(Bind<&UpgradeScreenUI::RefreshCarObject>(this));
  }
}

void UpgradeScreenUI::OnWindowShown() {
  UIScreen::OnWindowShown();
  if (IsPitstopMode()) {
    GameUtils::DisableAllActiveCars();
    // The exchange lets the offer be told once for each Show, however often the window reports
    // itself shown.
    if (!std::exchange(_isAdOfferWasPresented, true))
      The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::CarUpgradeScreen);
  }
  // The pit stop has its own picture behind the window, so the game's camera is switched off until
  // LeavePitStop turns it on again.
  if (auto camera = The::CameraAnimator()) camera->SetRenderEnabled(false);
}

void UpgradeScreenUI::OnWindowHidden() {
  UIScreen::OnWindowHidden();
  rewardBtn->sceneObject().SetActive(false);  // it would tell of its offer before anybody sees it
  // During a tier animation the pit stop is the very thing to be seen, so it stays on;
  // OnCarTierFinish sees to the rest.
  if (!_isPlayingCarTierUpgradeAnimation) LeavePitStop();
}
void UpgradeScreenUI::LeavePitStop() {
  currencyChanges_ = {};
  pitStopSceneLoader->SetRenderSceneRendererState(false);
  if (auto camera = The::CameraAnimator()) camera->SetRenderEnabled(true);
}

// Closing takes two steps: the tap blocks input at once, and the window hides only when the
// button's animation has ended. In between no other button can start something.
void UpgradeScreenUI::OnCloseClicked() { AddShownWindowDisableInputOverride(); }
void UpgradeScreenUI::OnClickAnimationCompleted() {
  // There are several close buttons, and a window already on its way out must not be hidden twice.
  if (!IsHidingOrHidden()) Hide(Bind<&UpgradeScreenUI::OnHiddenCallback>(this));
}
void UpgradeScreenUI::OnHiddenCallback() {
  if (Progression().GarageTypeSelector().UsedType() == EGarageType::VariantB) TryShowCarOfferGarageB();
}

/// A new car, when none of the player's can get any better.
void UpgradeScreenUI::TryShowCarOfferGarageB() {
  if (IsPitstopMode() || Helper::SelectCarForSpecUpgrade()) return;
  const std::vector<int> cars = UnlockCommonHelper::GetLockedCarIdsForShop();
  if (cars.empty() || !CarsOfferScreenUI::IsDue(cars)) return;
  auto offer = engine::New<CarsOfferScreenUI::Parameters>();
  offer->OfferedCars = cars;
  offer->Trigger = "garage";
  offer->_onSkip = {this, [this] {
                      auto garage = engine::New<GarageScreenUI_B::Parameters>();
                      garage->PreviousScreenName = GetScreenName();
                      The::UIController()->ChangeScreenUIToGarage(garage);
                    }};
  // The car is read when the popup is shown, not when the offer is made, so the upgrade screen
  // opens for the car selected by then.
  offer->_onUnlockPurchasedPopupShown = {this, [] {
                                           auto upgrades = engine::New<Parameters>();
                                           upgrades->CarID = The::PlayerProfile()->SelectedCarID();
                                           The::UIController()->ChangeScreenUITo<UpgradeScreenUI>(upgrades);
                                         }};
  The::UIController()->ChangeScreenUITo<CarsOfferScreenUI>(offer);
}

// ---- What is seen ----

void UpgradeScreenUI::RefreshAll() {
  // Must come first, since the stars, the progress and the prizes below are all read for the
  // current tier.
  Helper::TryUpgradeTier(CarID());  // it may have become complete elsewhere
  RefreshCarObject();
  carTxt->SetValue(The::CarBank()->GetItemT(CarID())->data.carName);
  RefreshCarTier();
  RefreshCarTierProgress();
  RefreshCarUpgradePrizes();
  RefreshSpecValues();
  RefreshSpecPanels();
  RefreshDetailsPanels();
}

void UpgradeScreenUI::RefreshCarObject() {
  // Does nothing until the scene is loaded; ShowPitStop arranges for another call then.
  if (auto pitStop = RendScene()) pitStop->SetCar(CarID(), Helper::GetCarTierLevelCurrent(CarID()));
}

// Both rows are out of 3 stars. A car at tier 2 shows 2 of 3 as its current row, but 3 of 3 once
// all its specs are at their maximum; the next row is full when there is no higher tier.
void UpgradeScreenUI::RefreshCarTier() {
  constexpr int stars = 3;
  const int tier = Helper::GetCarTierLevelCurrent(CarID());
  for (const Ref<UI::ProgressStickBar>& bar : currentCarTierStars)
    bar->SetValue(Helper::IsAllSpecMax(CarID()) ? stars : tier, stars);
  for (const Ref<UI::ProgressStickBar>& bar : nextCarTierStars)
    bar->SetValue(Helper::IsCarTierMax(CarID()) ? stars : Helper::GetCarTierLevelNext(CarID()), stars);
}

void UpgradeScreenUI::RefreshCarTierProgress() {
  const int sum = Helper::GetAllSpecLevelSumCurrent(CarID()), max = Helper::GetAllSpecLevelSumMax(CarID());
  carProgress->SetValue(sum, max);
  if (sum == max) {
    carProgress->LockAll();
  } else {
    // The stick after the last filled one is the next to win: at 7 of 12 it is stick 8. At 12 of
    // 12 there is no such stick, hence the other branch.
    carProgress->HighlightValue(sum + 1);
  }
}

void UpgradeScreenUI::RefreshCarUpgradePrizes() {
  // Needs RefreshCarTierProgress to have run before, because the bubbles are placed by counting
  // the sticks that the bar shows.
  prizePanel->SpawnPrizes(*carProgress, Helper::GetUpgradePrizesCurrent(CarID(), true));
}

/// What the spec would be after the next stage, or with the next detail.
int UpgradeScreenUI::SpecValueTarget(ESpec spec, int current) const {
  // The tab decides what is promised: tab 0 shows the gain of the next stage, tab 1 that of the
  // detail which a tap would apply.
  if (_currentTab == 0) return Helper::GetSpecValueNextWithDetails(CarID(), spec);
  const Ref<CarDetail> detail = Helper::GetLastAvailableCarDetail(CarID(), spec);
  if (!detail || Helper::IsDetailsMax(CarID(), spec)) return current;
  // The gain stops at the limit for details. With a limit of 40, 35 applied and a detail worth 10,
  // the room is 5, so a current value of 120 gives 125. The room is kept from going below 0, since
  // std::clamp needs its upper bound not to be under the lower.
  const int room = Helper::GetDetailsMaxValue(CarID(), spec) - Helper::GetDetailsCurrentValue(CarID(), spec);
  return current + std::clamp(detail->data.value, 0, std::max(room, 0));
}

void UpgradeScreenUI::RefreshSpecValues() {
  for (const SpecViewsPair& row : specPanelPairs) {
    const int current = Helper::GetSpecValueCurrentWithDetails(CarID(), row.Spec);
    const int target = SpecValueTarget(row.Spec, current);
    // At least 1, so that the divisions below never meet a zero. With a best of 200, a current
    // value of 120 and a target of 150 put the bar at 0.6 and 0.75.
    const float best = float(std::max(Helper::GetSpecValueMaxForAll(row.Spec), 1));
    row.ValueBar->SetAnimated(float(current) / best, float(target) / best, 1);
    row.ValueText->SetValue(FormatOr(std::to_string(current), row.ValueFormat, current));
    row.ValueDeltaHolder->SetActive(target > current);
    row.ValueDeltaText->SetValue(
        FormatOr(std::to_string(target - current), row.ValueDeltaFormat, target - current));
  }
}

void UpgradeScreenUI::RefreshSpecPanels() {
  // The order of the two tests matters: the flag is set only once ads are enabled, so a screen
  // first opened too early in the game still prepares its ad buttons at a later refresh, and does
  // so once.
  if (IsAutomaticRewardedAdEnabled() && !std::exchange(areAdButtonsReady_, true)) {
    for (const SpecViewsPair& row : specPanelPairs) row.Panel->EnableUpgradeForAds();
  }
  for (const SpecViewsPair& row : specPanelPairs) RefreshSpecPanel(row);
}

void UpgradeScreenUI::RefreshSpecPanel(const SpecViewsPair& row) {
  SpecUpgradePanel& panel = *row.Panel;
  const int level = Helper::GetSpecLevelCurrent(CarID(), row.Spec);
  if (Helper::IsSpecMax(CarID(), row.Spec)) {
    panel.SetState(SpecState::Max);
    panel.SetProgress(level, level);
    panel.Bar()->LockAll();
    return;
  }
  const int cost = Helper::GetSpecUpgradeCost(CarID(), row.Spec);
  const int premiumCost = Helper::GetSpecUpgradePremiumCost(CarID(), row.Spec);
  // A stage can cost both currencies, and both must suffice. A cost of 0 is always covered and its
  // display is hidden.
  const bool isAffordable = CurrencyAmount() >= cost && PremiumCurrencyAmount() >= premiumCost;
  panel.ShowCost(cost > 0);
  panel.SetCost(cost);
  panel.ShowPremiumCost(premiumCost > 0);
  panel.SetPremiumCost(premiumCost);
  panel.SetProgress(level, Helper::GetSpecLevelMax(CarID(), row.Spec));
  // Paying comes first: an ad is offered only to a player who can't afford the stage, and only
  // when one is ready. With a cost of 500 and 300 in hand, the panel is Rewarded if an ad is there
  // and Inactive if not.
  if (isAffordable) {
    panel.SetState(SpecState::Active);
    panel.Bar()->HighlightValue(level + 1);
  } else if (!IsAutomaticRewardedAdEnabled()) {
    panel.SetState(SpecState::Inactive);
  } else if (The::AdsController()->IsRewardedAvailable(EAdPlacementType::CarUpgradeSpec)) {
    panel.SetState(SpecState::Rewarded);
  } else {
    panel.SetState(SpecState::Inactive);
    // One waiting routine serves all the rows, so a second row without an ad doesn't start
    // another.
    if (!_checkAvailableRewardedAd.Running()) _checkAvailableRewardedAd = CheckAvailableRewardedAd();
  }
}

engine::Routine UpgradeScreenUI::CheckAvailableRewardedAd() {
  // Looks ten times a second in unscaled time, so the wait goes on even if the game's time is
  // stopped.
  while (!The::AdsController()->IsRewardedAvailable(EAdPlacementType::CarUpgradeSpec))
    co_await engine::Delay(0.1, engine::TimeFlow::Unscaled);
  // Any number of rows may have been waiting for the same ad, so each is worked out again, not
  // just the one that started the wait.
  for (const SpecViewsPair& row : specPanelPairs) RefreshSpecPanel(row);
}

void UpgradeScreenUI::RefreshDetailsPanels() {
  // The tip sends the player for details only when there are none to apply and there is still room
  // for some.
  playSpecialMissionsTipLayout->SetActive(!Helper::HasAnyAvailableDetail(CarID()) &&
                                          !Helper::IsAllDetailsMax(CarID()));
  for (const SpecViewsPair& row : specPanelPairs) RefreshDetailsPanel(row);
}

void UpgradeScreenUI::RefreshDetailsPanel(const SpecViewsPair& row) {
  DetailsUpgradePanel& panel = *row.DetailsPanel;
  const Ref<CarDetail> detail = Helper::GetLastAvailableCarDetail(CarID(), row.Spec);
  // A spec without a detail to apply still needs a picture, so the first detail in the bank that
  // has this spec and fits the car's type lends its icon. If the bank has none, the icon is
  // cleared with a null sprite.
  Ref<CarDetail> pictured = detail;
  if (!pictured) {
    const auto& all = The::CarDetailsBank()->ItemsT();
    auto fitting = std::ranges::find_if(all, [&](const Ref<CarDetail>& other) {
      return other->data.spec == row.Spec && other->data.carType == Helper::GetCarType(CarID());
    });
    if (fitting != all.end()) pictured = *fitting;
  }
  panel.SetIcon(pictured ? engine::Assets::Get<engine::Sprite>(pictured->icon.Address()) : nullptr);
  const int max = Helper::GetDetailsMaxValue(CarID(), row.Spec);
  if (Helper::IsDetailsMax(CarID(), row.Spec)) {
    panel.HideDetailsQuantityIndicators();
    panel.SetRarity(ERarity::Common);
    panel.SetState(DetailState::Max);
    panel.SetAppliedDetails(max, max);
    return;
  }
  panel.SetRarity(detail ? detail->data.rarity : ERarity::Common);
  panel.SetAppliedDetails(Helper::GetDetailsCurrentValue(CarID(), row.Spec), max);
  panel.SetAvailableDetails(Helper::GetAvailableDetailsAmount(CarID(), row.Spec));
  // Without a detail the price is 0, so the missing detail, and not a lack of money, is what the
  // panel shows.
  const int cost = detail ? detail->CostCurrency().Value : 0;
  panel.SetState(detail ? DetailState::Active : DetailState::Inactive, CurrencyAmount() >= cost);
  panel.SetCost(cost);
}

void UpgradeScreenUI::RefreshCurrencyIndicators() {
  // A change of money alters what can be paid, not the car, so the values, stars and prizes are
  // left alone.
  RefreshSpecPanels();
  RefreshDetailsPanels();
}

void UpgradeScreenUI::CheckAvailableDetails() {
  availableNewDetailsIcon->SetActive(Helper::HasAnyAvailableDetail(CarID()));
}

void UpgradeScreenUI::SetPage(int index) {
  tabGroup->SetSelectionForced(index);
  for (int i = 0; i < std::ssize(pages); ++i) pages[size_t(i)]->SetActive(i == index);
  // Set before RefreshSpecValues runs below, because SpecValueTarget reads it to choose between
  // stage and detail.
  _currentTab = index;
  if (index == 1) {
    The::WindowEvents()->CarDetailsTabOnUpgradeScreenIsDisplayed.Invoke();
    // Once the player has looked at the details, the sign for them has done its work; the next
    // Show checks again.
    availableNewDetailsIcon->SetActive(false);
  }
  RefreshSpecValues();
}

const UpgradeScreenUI::SpecViewsPair& UpgradeScreenUI::RowOf(ESpec spec) const {
  // The spec must have a row. Callers pass one that came from a row's own callback, so it is
  // found.
  return *std::ranges::find(specPanelPairs, spec, &SpecViewsPair::Spec);
}

// ---- Stages ----

static void Tell(decltype(CurrencyEvents::PurchaseFailed)& event, int cost) {
  // After a failed payment one currency must be short. If the money covers the cost, it can only
  // be the premium one: with a cost of 500, having 300 reports Money and having 600 reports
  // Premium.
  const bool areGemsMissing = The::PlayerProfile()->CurrencyAmount() >= cost;
  event.Invoke(ECurrencyOutcomeSource::CarUpgrade,
               areGemsMissing ? ECurrencyType::Premium : ECurrencyType::Money, cost);
}

void UpgradeScreenUI::OnUpgradeClicked(ESpec spec) {
  if (Helper::IsSpecMax(CarID(), spec)) return;  // a second quick tap
  if (UpgradeSpec(spec, false)) return OnSpecUpgraded();
  Tell(The::CurrencyEvents()->PurchaseFailed, Helper::GetSpecUpgradeCost(CarID(), spec));
}

void UpgradeScreenUI::OnUpgradeAdWatched(ESpec spec) {
  if (!UpgradeSpec(spec, true)) return;
  OnSpecUpgraded();
  const auto& offers = The::SpecialOffersManager();
  const Ref<SpecialOfferImplementationBase> money =
      offers ? offers->GetOffer(ESpecialOfferType::Money) : nullptr;
  // By now the spec has gone up, so the cost told below is that of the next stage; a spec that has
  // just reached its maximum has none, and an offer already started needs no further prompt.
  if (!money || !money->IsSpecialOfferAvailable() || money->IsStarted() || Helper::IsSpecMax(CarID(), spec))
    return;
  Tell(The::CurrencyEvents()->PurchaseFailedWithoutNotEnoughMoneyPopup,
       Helper::GetSpecUpgradeCost(CarID(), spec));
}

bool UpgradeScreenUI::UpgradeSpec(ESpec spec, bool forceUpgrade) {
  const int car = CarID();
  if (!(forceUpgrade ? Helper::ForceUpgradeSpec(car, spec) : Helper::TryUpgradeSpec(car, spec))) return false;
  // The new stage is drawn while the car is still in its old tier, so that the player sees the bar
  // fill before a new tier changes it.
  RefreshCarTierProgress();
  RefreshSpecValues();
  RefreshSpecPanels();
  RowOf(spec).Panel->PlayUpgrade();
  // Claimed before the tier goes up, because the bubbles on show are those of the tier in which
  // the stage was won.
  const Ref<CarUpgradePrize> prize = Helper::TryClaimUpgradePrize(car);
  const bool isTierRaised = Helper::TryUpgradeTier(car);
  // Must come before RefreshAll, which deletes the remaining bubbles and spawns them anew.
  if (prize) prizePanel->PlayPrizeRecieveFor(prize);
  if (isTierRaised) {
    // No refresh is needed here: it comes with Show when the animation is over, or at once if
    // there is no scene to play it.
    PlayTierUpgrade();
  } else {
    if (auto pitStop = RendScene()) pitStop->PlayUpgradeSpec();
    RefreshAll();
  }
  return true;
}

void UpgradeScreenUI::OnSpecUpgraded() {
  buyUpgradeSound.Play();
  auto parameters = engine::As<Parameters>(WindowParameters());
  // UpgradeSpec has tried to raise the tier before this runs, so the last stage of the last tier
  // is already counted. Without parameters there is nobody to tell.
  if (parameters && Helper::IsCarTierAndSpecsFullyUpgraded(CarID())) parameters->OnCarFullyUpgraded();
}

void UpgradeScreenUI::PlayTierUpgrade() {
  carTierUpgradeSound.Play();
  auto pitStop = RendScene();
  if (!pitStop) return RefreshAll();  // nobody would say when the screen may come back
  // Must be set before Hide, since OnWindowHidden and TypeOfActionOnWindowHidden read it to keep
  // the pit stop running and the screen's place.
  _isPlayingCarTierUpgradeAnimation = true;
  SetWindowHidingContext(EWindowHidingContext::Temporary);
  Hide();
  // The first callback puts the car of the new tier into the scene, and the second decides whether
  // the screen returns.
  pitStop->PlayUpgradeTier(Bind<&UpgradeScreenUI::RefreshCarObject>(this),
                           Bind<&UpgradeScreenUI::OnCarTierFinish>(this));
}

void UpgradeScreenUI::OnCarTierFinish() {
  // Returns only if no other screen has taken over. Show then clears the flag and refreshes
  // everything for the new tier.
  if (The::UIController()->CurrentActiveScreenUI() == this) return Show();
  _isPlayingCarTierUpgradeAnimation = false;  // the player was led elsewhere meanwhile
  // Makes up for what OnWindowHidden skipped, or the pit stop would go on drawing with the game's
  // camera off.
  LeavePitStop();
}

// ---- Details ----

void UpgradeScreenUI::OnDetailClicked(ESpec spec) {
  // The panel may have been filled up by an earlier quick tap, so a further one is dropped without
  // a message.
  if (Helper::IsDetailsMax(CarID(), spec)) return;
  const Ref<CarDetail> detail = Helper::GetLastAvailableCarDetail(CarID(), spec);
  // No detail is a different lack from no money: this one leads to a popup, while a price that
  // can't be paid is reported as a failed purchase.
  if (!detail) return The::UIController()->ShowNoDetailsPopupIfSpecialLevelsAvailable();
  if (!Helper::TryApplyDetail(CarID(), detail->ID())) {
    The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::CarDetailApply, ECurrencyType::Money,
                                                 detail->CostCurrency().Value);
    return;
  }
  RefreshSpecValues();
  RefreshDetailsPanels();
  RowOf(spec).DetailsPanel->PlayUpgrade();
  if (auto pitStop = RendScene()) pitStop->PlayUpgradeSpec();
}

// ---- Money for an ad ----

void UpgradeScreenUI::OnRewardedAdWasViewed(bool earned) {
  if (!earned) return;
  const Ref<PlayerProfile> profile = The::PlayerProfile();
  // Stops the indicator from jumping to the new sum when the money is added below; the amount from
  // before is kept as the start of the animation.
  currencyIndicator->SetManualUpdateModeState(true);
  const int from = CurrencyAmount();
  profile->AddCurrency(Progression().UpgradeRewardedCurrency, ECurrencyIncomeSource::UpgradeScreenRewarded,
                       -1);
  // Counts first, then compares: with a maximum of 2, the button stays after the first ad, as 1 is
  // below 2, and goes after the second.
  rewardBtn->sceneObject().SetActive(++_currentRewardedUseCount < maxRewardedUseCount);
  currencyAnimationSound.Play();
  // The money is already in the profile, so the animation is only for show and nothing waits for
  // its end.
  currencyIndicator->ShowGift(rewardAnimator, from).Forget();
}

}  // namespace Ortavia::Velodash
