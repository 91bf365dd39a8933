/*
 * Adds selling to the garage: an item received while the screen is enabled is listed and
 * highlighted at once, ad offers are reported, and an ad can pay out coins. A press on the pit
 * stop button works in two steps. The click blocks input, and the end of the button's animation
 * lifts the block and opens the upgrade screen if the garage is still in front.
 */
#include "Sources/game/Screens/GarageScreen/SellingGarageScreenUI.h"

#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/GarageScreen/GarageOffer.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/Values/CurrencySources.h"
#include "Sources/game/Values/EAdPlacementType.h"

using namespace engine;

namespace Ortavia::Velodash {

using Type = EUnlockableItemType;

REFLECT(SellingGarageScreenUI) {
  BASE(GarageScreenUI);
  FIELD(rewardedGroup);
  FIELD(rewardedButton);
  FIELD(rewardCurrencyTxt);
  FIELD(currencyIndicator);
  FIELD(rewardAnimator);
  FIELD(currencyAnimationSound);
}

void SellingGarageScreenUI::InitInternal() {
  GarageScreenUI::InitInternal();
  pitstopButton->ClickAnimationCompleted.Subscribe<&SellingGarageScreenUI::OpenUpgradeScreenAfterClick>(this);
  The::LevelEvents()->LevelCompleted.Subscribe<&SellingGarageScreenUI::OnLevelCompleted>(this);
  if (rewardCurrencyTxt) rewardCurrencyTxt->SetValue(std::to_string(GiftAmount()));
  rewardedGroup->SetActive(false);
  rewardedButton->Init(EAdPlacementType::GarageScreenRewarded,
                       Bind<&SellingGarageScreenUI::OnGiftEarned>(this), false);
}
void SellingGarageScreenUI::OnEnable() {
  GarageScreenUI::OnEnable();
  whileEnabled_.To<&SellingGarageScreenUI::OnItemReceived>(The::ItemEvents()->ItemReceived, this);
}
void SellingGarageScreenUI::OnDisable() {
  // The base class keeps a private list of the same name, so each class clears its own.
  whileEnabled_.Clear();
  // If the screen goes away before the button's animation ends, the block from the click would
  // otherwise outlast it.
  clickBlock_.reset();
  GarageScreenUI::OnDisable();
}

void SellingGarageScreenUI::Show(const Ref<UIWindowParameters>& parameters) {
  // Reset before the base call, which starts the rebuild that leads to SetPage.
  _isAdOfferWasPresented = false;
  GarageScreenUI::Show(parameters);
  if (rewardedButton->sceneObject().ActiveInTree())
    The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::GarageScreenRewarded);
  rewardedButton->SetRewardIconAndAmount(GiftAmount());
}

void SellingGarageScreenUI::SetPage(int index) {
  GarageScreenUI::SetPage(index);
  // The flag is set only when an ad is really on offer. If the first page has none and the second
  // has one, the report goes out on the second, and later pages of the visit add no more.
  if (_isAdOfferWasPresented || !IsAdOffered()) return;
  _isAdOfferWasPresented = true;
  The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::GarageCustomization);
}

// ---- The pit stop, once the button has moved ----

void SellingGarageScreenUI::OnPitstopButtonClicked() { clickBlock_.emplace(this); }
void SellingGarageScreenUI::OpenUpgradeScreenAfterClick() {
  clickBlock_.reset();
  // The player may have gone back meanwhile, or pressed on where he bought the car that is shown to him now.
  if (IsShown() && !GarageOffer::IsGarageCovered()) OpenUpgradeScreen();
}

// ---- New items ----

void SellingGarageScreenUI::OnItemReceived(int, Type type, EUnlockSource, EItemUnlockCurrencySource) {
  RebuildAll();
  // PageOf throws for a type without a page, hence the check. With four pages, types 0 to 3 pass.
  // SelectDefault then highlights what the profile has selected.
  if (size_t(type) < pages.size()) PageOf(type).SelectDefault();
  // Called by hand to bring the preview in line, also for a type without a page. While a car is
  // being loaded it returns at once, and the end of that loading does the work.
  OnCarLoaded();
}

void SellingGarageScreenUI::ShowCarUnlockPopup(int carId) {
  auto parameters = New<CarUnlockScreenUI::Parameters>();
  parameters->CarId = carId;
  parameters->onWindowHidden = {this, [this] { carPreview->SetShown(true); }};
  UIHelper::ShowCarUnlockScreen(EPopupShowingContexts::All, parameters);
}

// ---- Coins for an ad ----

int SellingGarageScreenUI::GiftAmount() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.GarageRewardedCurrency;
}
void SellingGarageScreenUI::OnLevelCompleted(bool) { rewardedGroup->SetActive(false); }
void SellingGarageScreenUI::OnGiftEarned(bool earned) {
  if (!earned) return;
  PlayerProfile& profile = *The::PlayerProfile();
  const int before = profile.CurrencyAmount();
  // Manual mode comes before the coins are added, so that the indicator doesn't jump to the new
  // total ahead of the animation. With 100 coins and a gift of 50, the profile holds 150 at once,
  // while ShowGift is given 100 as the amount before.
  currencyIndicator->SetManualUpdateModeState(true);
  profile.AddCurrency(GiftAmount(), ECurrencyIncomeSource::GarageScreenRewarded, -1);
  currencyIndicator->ShowGift(rewardAnimator, before).Forget();
  currencyAnimationSound.Play();
  rewardedGroup->SetActive(false);
}

}  // namespace Ortavia::Velodash
