// One of the daily offers.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class DailyDiscountOfferConfig;
class ProductRealPriceIndicator;
class RewardedButton;

// Its owner calls SetOffer() again whenever the offer's state may have changed, since the item
// listens to nothing but its own buttons.
class DailyDiscountOfferItemUI : public engine::Component {
 public:
  enum class State : int { Free = 0, AvailableForPurchase = 1, Collected = 2 };
  engine::Ref<RewardedButton> freeButton;
  engine::Ref<UI::AnimatedButton> buyButton;
  engine::Ref<ProductRealPriceIndicator> productRealPriceIndicator;
  engine::Ref<engine::SceneObject> freeStateObject, buyStateObject, collectedStateObject;
  engine::Ref<engine::Text> benefitText;
  // The whole percent goes in for {0}: 25 gives +25%.
  std::string benefitTextFormat = "+{0}%";
  engine::Ref<engine::Transform> rewardsContainer;

  engine::Event<int> RewardVideoWasViewed, PurchaseButtonClicked;  // offerID

  /// Nothing is seen of an offer that isn't made in this period.
  void SetOffer(const DailyDiscountOfferConfig& offer, bool needUpdateRewards);

 protected:
  void OnCreate() override;

 private:
  void OnAdAnswered(bool earned);
  void OnBuyClicked() { PurchaseButtonClicked(offerID_); }

  // Goes out with both events, so SetOffer() has to come before the first click.
  int offerID_ = 0;
  // Anything but Free will do at the start: the first free offer drawn then counts as a change and
  // is reported.
  State currentState = State::AvailableForPurchase;
  REFLECTED(DailyDiscountOfferItemUI);
};

}  // namespace Ortavia::Velodash
