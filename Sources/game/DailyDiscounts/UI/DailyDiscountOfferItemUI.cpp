/*
 * Draws one daily offer as free, for sale or collected, and reports what the player does with it.
 * SetOffer() finds the offer's entry in the profile, hides the item if there is none, and else
 * switches on the object for its state. The buttons grant nothing themselves: they raise events
 * with the id that the latest SetOffer() left in offerID_.
 */
#include "Sources/game/DailyDiscounts/UI/DailyDiscountOfferItemUI.h"

#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(DailyDiscountOfferItemUI) {
  BASE(Component);
  FIELD(freeButton);
  FIELD(buyButton);
  FIELD(productRealPriceIndicator);
  FIELD(freeStateObject);
  FIELD(buyStateObject);
  FIELD(collectedStateObject);
  FIELD(benefitText);
  FIELD(benefitTextFormat);
  FIELD(rewardsContainer);
}

void DailyDiscountOfferItemUI::OnCreate() {
  freeButton->Init(EAdPlacementType::DailyDiscountsFreeOffer,
                   Bind<&DailyDiscountOfferItemUI::OnAdAnswered>(this), false);
  buyButton->Clicked.Subscribe<&DailyDiscountOfferItemUI::OnBuyClicked>(this);
}
void DailyDiscountOfferItemUI::OnAdAnswered(bool earned) {
  // An ad that earned nothing raises no event, and the item stays as it is.
  if (earned) RewardVideoWasViewed(offerID_);
}

void DailyDiscountOfferItemUI::SetOffer(const DailyDiscountOfferConfig& offer, bool needUpdateRewards) {
  offerID_ = offer.ID();
  const auto* active = The::PlayerProfile()->DailyDiscountsPlayerData().FindActiveOfferData(offerID_);
  sceneObject().SetActive(active != nullptr);
  if (!active) return;

  // Collected is tested first, or a free offer would look free again after it was taken.
  const State state = active->isCollected ? State::Collected
                      : offer.isFree      ? State::Free
                                          : State::AvailableForPurchase;
  // Stores the new state and compares the old one, so that redrawing an offer that stays free
  // reports it to AdEvents just once.
  if (std::exchange(currentState, state) != state && state == State::Free)
    The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::DailyDiscountsFreeOffer);
  freeStateObject->SetActive(state == State::Free);
  buyStateObject->SetActive(state == State::AvailableForPurchase);
  collectedStateObject->SetActive(state == State::Collected);
  if (state == State::AvailableForPurchase) {
    // Without a product the indicator keeps what it showed before.
    if (const auto product = The::StoreProductManager()->GetProduct(offer.productName))
      productRealPriceIndicator->Init(product);
  }
  // Shows the rewards from the profile, where chance is already settled, and not those of the
  // config.
  if (needUpdateRewards)
    RewardItemContentUIBase::Show(*rewardsContainer,
                                  *The::DailyDiscountsParameters()->offerRewardItemsUIContentConfig,
                                  active->rewards);
  // A fraction becomes whole percent, cut and not rounded: 0.25 shows 25, and 0.125 shows 12.
  benefitText->SetValue(FormatOr("", benefitTextFormat, int(offer.benefit * 100)));
}

}  // namespace Ortavia::Velodash
