// Cards of what a season sells. They only show and report.
#pragma once

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "engine/core/Subscriptions.h"
#include "engine/ui/Graphic.h"

namespace Ortavia::Velodash {

namespace MonthlyEvent {
class MonthlyEventRewardItem;
}

/// An item, for its price or to look at.
class SesonOfferStoreItem final : public engine::UiComponent {
 public:
  using Card = MonthlyEvent::OfferCardState;
  using Clicked = engine::Action<const Card&>;

  engine::Ref<UI::AnimatedButton> purchaseButton;
  engine::Ref<MonthlyEvent::MonthlyEventRewardItem> reward;
  engine::Ref<engine::Text> starsText, softPriceText, seasonPriceText;
  std::vector<engine::Ref<engine::SceneObject>> starsModeObjs, offerTypePremiumModeObjs, softPriceModeObjs,
      seasonPriceModeObjs, buyedModeObjs, notBuyedModeObjs;
  /// For what is got elsewhere: at a step, or for real money.
  std::vector<engine::Ref<engine::SceneObject>> viewPriceModeObjs;

  void Init(const Card& card, const Clicked& onClicked);

 protected:
  void OnCreate() override;

 private:
  void ShowPrice();
  void ShowPurchased();
  void OnItemReceived(int itemId, EUnlockableItemType itemType, EUnlockSource, EItemUnlockCurrencySource);
  void OnClicked() { onClicked_(card_); }

  Card card_;
  Clicked onClicked_;
  engine::Subscriptions listens_;
  REFLECTED(SesonOfferStoreItem);
};

/// A deal of the day.
class SesonOfferLimitedDealsItem final : public engine::UiComponent {
 public:
  using Deal = MonthlyEvent::LimitedDealState;
  /// For an ad: once when it is pressed, and once more with true when it was watched.
  using Clicked = engine::Action<const Deal&, bool, const engine::Ref<engine::RectTransform>&>;

  engine::Ref<UI::AnimatedButton> purchaseButton;
  engine::Ref<engine::Text> countText, softPriceText;
  engine::Ref<MonthlyEvent::MonthlyEventRewardItem> reward;
  engine::Ref<engine::SceneObject> tokensIcon, x2Icon;
  engine::Ref<RewardedButton> rewardedButton;  // takes no touches by itself
  engine::Ref<engine::SceneObject> softPriceButton;
  std::vector<engine::Ref<engine::SceneObject>> buyedModeObjs, notBuyedModeObjs, newModeObjs;
  Localization::LocalizedText timeFormat{"timer_m_only", "{0}m"};

  /// `canBuy`: what it gives can begin now.
  void Init(const Deal& deal, bool canBuy, const Clicked& onClicked);
  void SetOnViewed(int slotIndex);
  void SetOnPurchased(int slotIndex);

 protected:
  void OnCreate() override;

 private:
  void ShowReward();
  void ShowState();
  void OnClicked();
  void OnAdWatched(bool earned) { onClicked_(deal_, earned, &rect()); }

  Deal deal_;
  bool canBuy_ = false;
  Clicked onClicked_;
  REFLECTED(SesonOfferLimitedDealsItem);
};

}  // namespace Ortavia::Velodash
