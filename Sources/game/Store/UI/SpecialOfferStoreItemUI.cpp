/*
 * Drives the store cards of special offers, from filling in the contents to the purchase. Init
 * binds a card to its offer and view, starts the countdown and, for a started offer, shows rewards
 * and price. The derived cards differ only in InitializeRewardsUI, where they write amounts or a
 * picture of their own and may leave the common reward list out. A click passes through
 * OnBuyClicked to the shared purchase code, which reports back to OnPurchased.
 */
#include "Sources/game/Store/UI/SpecialOfferStoreItemUI.h"

#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/SpecialOffers/SpecialOfferHelper.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/tasks/Wait.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(SpecialOfferStoreItemUIBase) { BASE(Component); }
REFLECT(AdsTicketsSpecialOfferStoreItemUI) {
  BASE(SpecialOfferStoreItemUIBase);
  FIELD(rewardsCountText);
}
REFLECT(BoostersSpecialOfferStoreItemUI) {
  BASE(SpecialOfferStoreItemUIBase);
  FIELD(shieldBoosterRewardAmountLabel);
  FIELD(nitroBoosterRewardAmountLabel);
  FIELD(amountTextFormat);
}
REFLECT(GenericCarSpecialOfferStoreItem) {
  BASE(SpecialOfferStoreItemUIBase);
  FIELD(carIcon);
}
REFLECT(MoneySpecialOfferStoreItemUI) {
  BASE(SpecialOfferStoreItemUIBase);
  FIELD(moneyAmountRewardTextField);
}
REFLECT(NoAdsSpecialOfferStoreItemUI) {
  BASE(SpecialOfferStoreItemUIBase);
  FIELD(adSkipTicketsAmountText);
  FIELD(nitroBoosterChargesAmountText);
  FIELD(amountTextFormat);
}

using Card = SpecialOfferStoreItemUIBase;
using Rewards = std::vector<SpecialOfferRewardItem>;

void Card::Init(Ref<SpecialOfferImplementationBase> offer) {
  offer_ = std::move(offer);
  view_ = Get<SpecialOfferView>();
  view_->buyOfferButton->Clicked.Subscribe<&Card::OnBuyClicked>(this);
  // Runs before the check below, so an offer that hasn't started still gets its time text, but no
  // rewards or price.
  StartTimer();
  if (!offer_->IsStarted()) return;
  InitializeRewardsUI(offer_->Config()->data.rewards.data);
  view_->ShowPrice(*offer_->Config());
}
void Card::Dispose() {
  timer_.Stop();
  view_->RemoveRewards();
}

void Card::StartTimer() {
  timer_.Stop();
  // OnEnable can come before Init, when there is no offer yet, and Init can come while the card is
  // inactive. Whichever call finds both conditions met starts the timer.
  if (offer_ && sceneObject().ActiveInTree()) timer_ = RunTimer();
}
engine::Routine Card::RunTimer() {
  constexpr double TimerTextUpdateIntervalInSeconds = 0.5;
  while (true) {
    view_->ShowTimeLeft(offer_->GetTimeLeftText());
    // The text is refreshed twice a second on unscaled time, so a changed game speed doesn't slow
    // it.
    co_await engine::Delay(TimerTextUpdateIntervalInSeconds, engine::TimeFlow::Unscaled);
  }
}

void Card::OnBuyClicked() {
  OnOfferPurchaseButtonClicked();
  // OnPurchased is virtual, so the bound call reaches an override in a derived card.
  SpecialOfferView::Buy(*offer_, engine::Bind<&Card::OnPurchased>(this));
}
void Card::OnPurchased(bool purchased) {
  OnOfferPurchased(purchased);
  // Listeners have heard of the failure by now; the player stays on the screen.
  if (!purchased) return;
  The::UIController()->GoToPreviousScreen();
  SpecialOfferView::ShowWhatWasBought(*offer_);
}

// ---- What is in it ----

void Card::InitializeRewardsUI(const Rewards& rewards) {
  view_->ShowRewards(rewards, *The::SpecialOffersConfig()->RewardItemsUIContentConfig());
}

void AdsTicketsSpecialOfferStoreItemUI::InitializeRewardsUI(const Rewards& rewards) {
  // Written apart from the reward list, which the base call then fills with all rewards, tickets
  // included.
  SpecialOfferView::ShowAmount(rewardsCountText, "{0}",
                               SpecialOfferHelper::AmountOf(rewards, ERewardItemType::AdsSkipTicket));
  Card::InitializeRewardsUI(rewards);
}

void BoostersSpecialOfferStoreItemUI::InitializeRewardsUI(const Rewards& rewards) {
  Card::InitializeRewardsUI(rewards);
  const auto boosters = SpecialOfferHelper::FindBoosterSpecialOfferHardcodedRewards(rewards);
  SpecialOfferView::ShowAmount(shieldBoosterRewardAmountLabel, amountTextFormat, boosters.Shields());
  SpecialOfferView::ShowAmount(nitroBoosterRewardAmountLabel, amountTextFormat, boosters.Nitros());
}

void GenericCarSpecialOfferStoreItem::InitializeRewardsUI(const Rewards& rewards) {
  Rewards others;  // the car has its own picture
  for (const SpecialOfferRewardItem& reward : rewards) {
    if (reward.RewardItemType == ERewardItemType::UnlockableItem &&
        reward.ItemType == EUnlockableItemType::Car) {
      // With several cars in one offer the last one stays in the picture; with none the icon isn't
      // touched.
      RewardItemUnlockableItemContentUI::ShowIcon(*carIcon, reward);
    } else {
      others.push_back(reward);
    }
  }
  // The base gets the list without cars, so a car isn't shown twice.
  Card::InitializeRewardsUI(others);
}

void MoneySpecialOfferStoreItemUI::InitializeRewardsUI(const Rewards& rewards) {
  // Takes the first reward, so the order in the offer's config matters. An empty list shows 0. The
  // base isn't called, so no reward list appears.
  SpecialOfferView::ShowAmount(moneyAmountRewardTextField, "{0}",
                               rewards.empty() ? 0 : rewards.front().Amount);
}

void NoAdsSpecialOfferStoreItemUI::InitializeRewardsUI(const Rewards& rewards) {
  // Both amounts are picked by reward type, so here the order doesn't matter. The base's reward
  // list is left out.
  SpecialOfferView::ShowAmount(adSkipTicketsAmountText, amountTextFormat,
                               SpecialOfferHelper::AmountOf(rewards, ERewardItemType::AdsSkipTicket));
  SpecialOfferView::ShowAmount(nitroBoosterChargesAmountText, amountTextFormat,
                               SpecialOfferHelper::AmountOf(rewards, ERewardItemType::Booster));
}

}  // namespace Ortavia::Velodash
