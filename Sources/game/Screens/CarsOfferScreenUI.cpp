/*
 * Offers a set of cars for sale, in a grid and in a render scene, with an ad button that pays out
 * money towards them. A purchase sets isPurchased_ and opens the popup for the new car, and when
 * that popup starts to hide, this screen hides too. Hiding without a purchase, in the plain hiding
 * context, counts as a refusal. The refused cars and those the player could pay for are kept in a
 * static, which IsDue compares with the next offer.
 */
#include "Sources/game/Screens/CarsOfferScreenUI.h"

#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RenderScene/RenderSceneLoader.h"
#include "Sources/game/RenderScene/ShopRenderScene.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/GarageScreen/GarageOffer.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Screens/ShopGridList.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Static.h"

using namespace engine;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

REFLECT(CarsOfferScreenUI) {
  BASE(UIScreen);
  FIELD(rewardBtn);
  FIELD(currencyIndicator);
  FIELD(rewardAnimator);
  FIELD(shopSceneLoader);
  FIELD(gridList);
}

// ---- What is offered ----

static bool CanPay(int carId) {
  return UnlockCommonHelper::IsEnoughCurrencyToPurchase(Type::Car, carId).isEnough;
}
// The list is taken by value, so it can be filtered in place without touching the caller's.
static std::vector<int> Affordable(std::vector<int> cars) {
  std::erase_if(cars, [](int id) { return !CanPay(id); });
  return cars;
}

struct RefusedOffer {
  std::vector<int> cars, affordable;
};
static Static<RefusedOffer> lastRefused;

// An offer is due if its list differs from the refused one, or if a car has become affordable
// since. Say cars 3 and 5 were refused when only 3 could be paid: the same list stays away until 5
// can be paid too. Having less money than before doesn't bring it back, but the same cars in
// another order do, since the lists are compared in order.
bool CarsOfferScreenUI::IsDue(const std::vector<int>& cars) {
  return cars != lastRefused->cars || std::ranges::any_of(Affordable(cars), [](int id) {
           return !std::ranges::count(lastRefused->affordable, id);
         });
}

// The test for an empty list is needed because none_of is true for one. A single car already
// received is enough to keep the whole offer from showing.
bool CarsOfferScreenUI::Parameters::CanShowWindow() const {
  return !_skipClicked && !OfferedCars.empty() && std::ranges::none_of(OfferedCars, [](int id) {
    return UnlockCommonHelper::IsReceived(Type::Car, id);
  });
}
void CarsOfferScreenUI::Parameters::OnSkiped() {
  // The refusal is stored before the callback runs, so that a call to IsDue from there already
  // takes it into account.
  _skipClicked = true;
  *lastRefused = {OfferedCars, Affordable(OfferedCars)};
  _onSkip();
}
void CarsOfferScreenUI::Parameters::OnPurchased(int carId) {
  _skipClicked = false;
  _onPurchased(carId);
}

// ---- Coming and going ----

ETypeOfActionOnWindowHidden CarsOfferScreenUI::TypeOfActionOnWindowHidden() const {
  const Ref<Parameters> own = Own();
  return own && own->IsOfferFromGarage ? ETypeOfActionOnWindowHidden::GoToPreviousScreen
                                       : ETypeOfActionOnWindowHidden::None;
}

void CarsOfferScreenUI::InitInternal() {
  UIScreen::InitInternal();
  gridList->OnClicked.Subscribe<&CarsOfferScreenUI::Buy>(this);
  rewardBtn->Init(EAdPlacementType::CarsOfferScreen, Bind<&CarsOfferScreenUI::OnMoneyEarned>(this), false);
  shopSceneLoader->Loaded.Subscribe<&CarsOfferScreenUI::ShowCars>(this);
}

static int MoneyForAnAd() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.ShopRewardedCurrency;
}

void CarsOfferScreenUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreen::ApplyWindowParameters(parameters);
  FillGrid();
  // If the scene isn't loaded yet, the Loaded subscription calls ShowCars later.
  if (shopSceneLoader->IsLoaded()) ShowCars();
}

void CarsOfferScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  isPurchased_ = false;
  _currentRewardedUseCount = 0;
  UIScreen::Show(parameters);
  rewardBtn->sceneObject().SetActive(true);
  rewardBtn->SetRewardIconAndAmount(MoneyForAnAd());
  // Cleared first, so that a second Show without OnDisable in between doesn't leave two
  // subscriptions.
  whileShown_.Clear();
  whileShown_.To<&CarsOfferScreenUI::OnMoneyChanged>(The::CurrencyEvents()->PlayerCurrencyAmountChanged,
                                                     this);
  The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::CarsOfferScreen);
  const Ref<Parameters> own = Own();
  // Report makes the same test on Trigger, so an offer without one sends neither the shown nor the
  // hidden event.
  if (own && !own->Trigger.empty())
    The::WindowEvents()->CarOfferScreenShown.Invoke(own->OfferedCars, own->Trigger);
}
void CarsOfferScreenUI::OnWindowShown() {
  UIScreen::OnWindowShown();
  The::CameraAnimator()->SetRenderEnabled(false);  // the road is covered
}

void CarsOfferScreenUI::Hide() {
  const Ref<Parameters> own = Own();
  // Settled before the base Hide, which might change the context read here. Own is kept in a local
  // reference because OnSkiped is called on it after the base Hide, when its callback may already
  // lead elsewhere.
  const bool isRefused = own && !isPurchased_ && WindowHidingContext() == EWindowHidingContext::None;
  The::CameraAnimator()->SetRenderEnabled(true);
  if (isRefused) Report(false);
  UIScreen::Hide();
  if (isRefused) own->OnSkiped();
}
void CarsOfferScreenUI::OnDisable() {
  whileShown_.Clear();
  UIScreen::OnDisable();
}

void CarsOfferScreenUI::Report(bool isPurchased) {
  if (!Own()->Trigger.empty()) The::WindowEvents()->CarOfferScreenHidden.Invoke(isPurchased);
}

// ---- The cars ----

void CarsOfferScreenUI::ShowCars() {
  const Ref<Parameters> own = Own();
  const auto scene = As<ShopRenderScene>(shopSceneLoader->CurrentRenderScene());
  // This is reached from two sides, the loader and new parameters; whichever comes first finds the
  // other missing and does nothing.
  if (own && scene) scene->SetCars(own->OfferedCars);
}

void CarsOfferScreenUI::FillGrid() {
  gridList->DeleteAllItems();
  const Ref<Parameters> own = Own();
  if (!own) return;
  for (int id : own->OfferedCars) {
    const Ref<Car> car = The::CarBank()->GetItemT(id);
    const Ref<ShopItem> cell = gridList->SpawnShopItem(Type::Car, id, car->data.isPremium);
    cell->SetIcon(car->BaseTier()->icon);
    cell->SetIconColor(car->BaseTier()->iconColor);
    cell->SetInteractable(true);
  }
  RefreshGrid();
}
void CarsOfferScreenUI::RefreshGrid() {
  for (const Ref<ShopItem>& cell : gridList->SpawnedItems) {
    const Ref<Car> car = The::CarBank()->GetItemT(cell->ItemID());
    cell->SetCost(car->CostCurrency());
    // For a premium car each price is shown only if it is above 0: one that costs 0 in currency
    // and 50 in premium shows just the 50. Other cars leave both switches as they are.
    if (car->data.isPremium) {
      cell->SetAdditionalCost(car->data.costPremium);
      cell->SetCostEnabled(car->CostCurrency().Value > 0);
      cell->SetCostAdditionalEnabled(car->data.costPremium > 0);
    }
    cell->SetAffordable(CanPay(car->ID()));
  }
}

// ---- Money for an ad ----

void CarsOfferScreenUI::OnMoneyEarned(int ads) {
  if (ads == 0) return;
  PlayerProfile& profile = *The::PlayerProfile();
  // The old amount is read before the payment, as ShowGift needs it to start from.
  const int before = profile.CurrencyAmount();
  // Manual mode has to come before AddCurrency, or the indicator could jump to the new sum ahead
  // of the animation.
  currencyIndicator->SetManualUpdateModeState(true);
  profile.AddCurrency(MoneyForAnAd(), ECurrencyIncomeSource::ShopScreenRewarded, -1);
  _currentRewardedUseCount += ads;
  // The button goes once the limit is reached: with a limit of 3, the third ad makes 3 < 3 false.
  // Show brings it back and starts the count anew.
  rewardBtn->sceneObject().SetActive(_currentRewardedUseCount <
                                     ParametersOf<AdsParameters>()->data.CarOfferScreenMaxAdsCount);
  currencyIndicator->ShowGift(rewardAnimator, before).Forget();
}

// ---- Buying ----

void CarsOfferScreenUI::Buy(const Ref<ShopItem>& cell, int ads) {
  const int carId = cell->ItemID();
  if (UnlockCommonHelper::IsReceived(Type::Car, carId)) return;  // a second tap
  // Ads are counted and saved before the purchase is tried, so they aren't lost if it fails; the
  // refresh then shows the cell's new state.
  if (ads > 0) {
    GarageOffer{Type::Car, carId}.CountAds(ads);
    The::PlayerProfile()->Save();
    RefreshGrid();
  }
  if (!UnlockCommonHelper::TryPurchaseItem(Type::Car, carId, EUnlockSource::CarsOfferScreen))
    return GarageOffer{Type::Car, carId}.TellShortage();
  // Must be set before the popup opens, since the popup's closing calls Hide, which would
  // otherwise record a refusal.
  isPurchased_ = true;
  gridList->SetNonInteractableAll();
  Report(true);
  Own()->OnPurchased(carId);
  ShowNewCar(carId);
}

void CarsOfferScreenUI::ShowNewCar(int carId) {
  auto parameters = New<CarUnlockScreenUI::Parameters>();
  parameters->CarId = carId;
  // Hiding starts together with the popup's, and since isPurchased_ is set it neither reports nor
  // calls OnSkiped.
  parameters->OnWindowStartHiding = {this, [this] { Hide(); }};
  // By then this screen is gone.
  parameters->onWindowHidden = Bind<&Parameters::OnUnlockPurchasedPopupShown>(Keep(Own()));
  UIHelper::ShowCarUnlockScreen(EPopupShowingContexts::All, parameters);
  AddShownWindowDisableInputOverride();
}

}  // namespace Ortavia::Velodash
