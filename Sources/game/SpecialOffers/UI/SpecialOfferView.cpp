/*
 * Puts an offer's price, discount, time left and rewards into the widgets of a template, and
 * carries the purchase through. The displaying methods fill widgets that the template may lack,
 * and ShowRewards remembers the views it made so that RemoveRewards can destroy them. Buy, CanPay
 * and ShowWhatWasBought are static and work on the offer alone, so they need no view. The price
 * comes from the store's product, which may be missing, and each reader of it has an answer for
 * that case.
 */
#include "Sources/game/SpecialOffers/UI/SpecialOfferView.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/RewardsPopups/DefaultConsumablesRewardPopup.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(SpecialOfferView) {
  BASE(Component);
  FIELD(closeButtons);
  FIELD(buyOfferButton);
  FIELD(offerTimerTextField);
  FIELD(timerRoot);
  FIELD(offerDiscountTextField);
  FIELD(offerDiscountTextFieldFormat);
  FIELD(offerPriceIndicator);
  FIELD(offerPriceWithoutDiscountIndicator);
  FIELD(extraRewardsHolder);
  FIELD(noAdsRewardItem);
}

void SpecialOfferView::ShowDiscount(const Ref<engine::Text>& label, const std::string& format,
                                    float discount) {
  if (!label) return;
  const int percent = engine::RoundToInt(discount * 100);
  // Decided after rounding: 0.004 becomes 0 percent and hides the label. The whole parent is
  // switched, so whatever else stands under it goes and comes back with the label.
  label->transform().Parent()->sceneObject().SetActive(percent > 0);
  label->SetValue(FormatOr(std::to_string(percent), format, percent));
}

void SpecialOfferView::ShowPrice(const SpecialOfferConfig& offer) const {
  const Ref<IAPProductDefinition> product =
      The::StoreProductManager()->GetProduct(offer.data.productStoreName);
  const float discount = product ? product->PriceDiscount() : 0;
  ShowDiscount(offerDiscountTextField, offerDiscountTextFieldFormat, discount);
  // Hidden before the early return below, so without a product no old price stays beside an offer
  // that has no discount.
  SetSeen(offerPriceWithoutDiscountIndicator, discount > 0);
  if (!product) return;
  if (offerPriceIndicator) offerPriceIndicator->Init(product);
  if (offerPriceWithoutDiscountIndicator) offerPriceWithoutDiscountIndicator->Init(product, discount);
}

void SpecialOfferView::ShowTimeLeft(const std::string& text) const {
  SetSeen(timerRoot, !text.empty());
  if (offerTimerTextField) offerTimerTextField->SetValue(text);
}

void SpecialOfferView::ShowRewards(const std::vector<SpecialOfferRewardItem>& rewards,
                                   const RewardItemsUIContentConfig& config) {
  // Comes before the check of the holder, so repeated calls replace the rewards instead of adding
  // to them.
  RemoveRewards();
  if (!extraRewardsHolder) return;
  std::vector<RewardItem> seen;
  std::ranges::copy_if(rewards, std::back_inserter(seen), &SpecialOfferRewardItem::displayInPopup);
  rewardViews_ = RewardItemContentUIBase::Add(*extraRewardsHolder, config, seen);
  // The new views were added to the holder after this item, so it has to be moved behind them
  // again each time.
  if (noAdsRewardItem) noAdsRewardItem->transform().SetAsLastSibling();
}
// The list is emptied before the first view is destroyed, so rewardViews_ never holds views that
// are already gone, and a second call finds nothing to do.
void SpecialOfferView::RemoveRewards() {
  for (const Ref<RewardItemContentUIBase>& view : std::exchange(rewardViews_, {}))
    engine::Destroy(Ref<engine::SceneObject>(&view->sceneObject()));
}

void SpecialOfferView::ShowAmount(const Ref<engine::Text>& label, const std::string& format, int amount) {
  if (label) label->SetValue(FormatOr(std::to_string(amount), format, amount));
}

static std::optional<Currency> PriceOf(const SpecialOfferImplementationBase& offer) {
  const auto product = The::StoreProductManager()->GetProduct(offer.Config()->data.productStoreName);
  return product ? product->PriceInGameCurrency() : std::nullopt;
}
bool SpecialOfferView::CanPay(const SpecialOfferImplementationBase& offer) {
  const std::optional<Currency> price = PriceOf(offer);
  // No price in game currency means that there is no balance to compare: the offer has no product,
  // or the product isn't sold for coins or gems.
  if (!price) return true;
  const Wallet& wallet = *The::Wallet();
  const int owned =
      price->Type == ECurrencyType::Premium ? wallet.PremiumCurrencyAmount() : wallet.CurrencyAmount();
  // Owning exactly the price is enough: 500 coins pay for an offer of 500.
  return owned >= price->Value;
}
void SpecialOfferView::Buy(SpecialOfferImplementationBase& offer, const engine::Action<bool>& onAnswer) {
  offer.BuySpecialOffer(
      {Ref<SpecialOfferImplementationBase>(&offer), [onAnswer, offer = &offer](bool isBought) {
         // Worked out before onAnswer runs, since the caller's answer may change things. A
         // purchase that failed though the player could pay is reported to the caller alone.
         const bool isShort = !isBought && !CanPay(*offer);
         onAnswer(isBought);
         if (!isShort) return;
         // There is a price to read here, because CanPay is false just for an offer that has one.
         const Currency price = *PriceOf(*offer);
         The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::StorePurchase, price.Type,
                                                      price.Value);
       }});
}

void SpecialOfferView::ShowWhatWasBought(const SpecialOfferImplementationBase& offer) {
  auto consumables = engine::New<DefaultConsumablesRewardPopup::Parameters>();
  // The offer has been bought by now, so the popup is to show the rewards and not to give them
  // again.
  consumables->SkipRewardGiving = true;
  consumables->ShowDoubleRewardButton = false;
  for (const SpecialOfferRewardItem& reward : offer.Config()->data.rewards) {
    if (reward.RewardItemType != ERewardItemType::UnlockableItem) {
      // Consumables are collected for one common popup after the loop, whereas each car gets its
      // own unlock screen.
      consumables->RewardItems.push_back(reward);
    } else if (reward.ItemType == EUnlockableItemType::Car &&
               The::UIController()->Popups().CurrentContext() != EPopupShowingContexts::Garage) {
      // The garage presents its new cars itself.
      auto car = engine::New<CarUnlockScreenUI::Parameters>();
      car->CarId = reward.ItemID;
      UIHelper::ShowCarUnlockScreen(EPopupShowingContexts::All, car);
    }
  }
  // An offer of nothing but unlockable items would otherwise open an empty popup.
  if (!consumables->RewardItems.empty())
    The::UIController()->ShowPopup<DefaultConsumablesRewardPopup>(EPopupShowingContexts::All, consumables);
}

}  // namespace Ortavia::Velodash
