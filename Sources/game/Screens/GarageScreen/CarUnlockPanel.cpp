/*
 * Shows at most one of three offers for a car: a label, a button for money or a button for an ad.
 * The owner's callbacks supply the state at each RefreshAll, and both buttons lead to the same
 * UnlockRequest.
 */
#include "Sources/game/Screens/GarageScreen/CarUnlockPanel.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarUnlockPanel) {
  BASE(Component);
  FIELD(keepPlayLabel);
  FIELD(unlockBySoftButton);
  FIELD(unlockByAdsButton);
  FIELD(currencyUnlockCost);
}

void CarUnlockPanel::OnCreate() {
  for (const auto& button : {unlockBySoftButton, unlockByAdsButton})
    button->Clicked.Subscribe<&CarUnlockPanel::OnButtonClicked>(this);
}

void CarUnlockPanel::RefreshAll() {
  const bool isAvailable = UnlockAvailable();
  // When nothing is available the mode isn't even asked for, and all three stay hidden.
  const auto offers = [&](EShopUnlockMode mode) { return isAvailable && GetCurrentMode() == mode; };
  const bool isForAds = offers(EShopUnlockMode::Ads);
  keepPlayLabel->SetActive(offers(EShopUnlockMode::OnlyOnFinish));
  unlockBySoftButton->sceneObject().SetActive(offers(EShopUnlockMode::Currency));
  unlockByAdsButton->sceneObject().SetActive(isForAds);
  // The flag is tested last, so a panel that is hidden doesn't use up its one report. OnDisable
  // clears it for the next showing.
  if (isForAds && sceneObject().ActiveInTree() && !std::exchange(isAdsButtonPresented, true))
    The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::Shop);

  // Asked for in every mode, so GetCurrentCost must be set even when the offer is an ad.
  const int cost = GetCurrentCost();
  SetTexts(currencyUnlockCost, std::to_string(cost));
  unlockBySoftButton->SetInteractable(isAvailable && The::Wallet()->CurrencyAmount() >= cost);
  unlockByAdsButton->SetInteractable(isAvailable);
}

}  // namespace Ortavia::Velodash
