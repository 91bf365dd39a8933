/*
 * Runs the store's permanent panel: products, a reward for an ad, special offers and the social
 * networks section. Init starts two tasks that load the offer cards and the section while the
 * products can already be used; both share one cancel token, which Dispose cancels before it
 * releases what they loaded. Purchases, ads and social rewards share the amount tracking of the
 * base class, and a flag tells whether a social reward owns it at the moment. A failed purchase
 * ends in a message and, if currency was short, in a scroll to products that give it.
 */
#include "Sources/game/Store/UI/RegularStorePanel.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/SpecialOffers/SpecialOffersConfig.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/PurchaseFailure.h"
#include "Sources/game/Store/UI/SpecialOfferStoreItemUI.h"
#include "Sources/game/Store/UI/StoreProductItem.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/ScrollUtilities.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"

using engine::Ref;
using engine::Task;
using ::Ortavia::Localization::LocalizedText;

namespace Ortavia::Velodash {

REFLECT(RegularStorePanel::StorePanelScrollSetting) {
  FIELD(position);
  FIELD(rect);
}
REFLECT(RegularStorePanel) {
  BASE(StorePanelBase);
  FIELD(specialOffersSlots);
  FIELD(_productList);
  FIELD(_moneyForAdButton);
  FIELD(_messageTemplate);
  FIELD(_socialNetworksSectionReference);
  FIELD(_socialNetworksSlot);
  FIELD(_socialNetworksLoading);
  FIELD(_scrollView);
  FIELD(_scrollSettings);
}

using Panel = RegularStorePanel;

static const RewardsAndProgressionData& Rewards() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data;
}

void Panel::Init(const Ref<StoreScreenUIBase>& storeScreen) {
  StorePanelBase::Init(storeScreen);
  // One token for both tasks, so a single Cancel in Dispose reaches them. They are not awaited:
  // Init returns before any card or the section is there.
  const engine::CancelToken token = whileShown_.Renew();
  InitOffers(token).Forget();
  InitSocialNetworks(token).Forget();
}

void Panel::Dispose() {
  // Comes first, so that a task waking up after this sees the cancelled token and does not place
  // cards that are being released.
  whileShown_.Cancel();
  for (OfferCard& card : std::exchange(_specialOfferStoreItems, {})) {
    // A card that is still loading or has failed has no object to dispose of, but its handle must
    // be released all the same.
    if (card.instance.Result()) card.instance.Result()->Get<SpecialOfferStoreItemUIBase>()->Dispose();
    card.instance.Release();
  }
  // Gives input back even if the result of an offer's purchase has not arrived.
  offerPurchase_.reset();
  // The section is a component of the loaded object, so it is disposed of before the handle of
  // that object is released.
  if (const Ref<SocialNetworksStoreSection> section = std::exchange(_socialNetworksSection, nullptr))
    section->Dispose();
  std::exchange(_socialNetworksInstance, {}).Release();
  StorePanelBase::Dispose();
}

// ---- Products ----

void Panel::FillProducts() {
  _productList->ShowProducts(engine::Bind<&Panel::OnProductItemPurchaseClicked>(this));
  if (!_moneyForAdButton) return;
  _moneyForAdButton->Init(EAdPlacementType::Shop, engine::Bind<&Panel::OnAdWatched>(this), true);
  _moneyForAdButton->SetRewardIconAndAmount(Rewards().ShopRewardedCurrency);
}

void Panel::OnProductItemPurchaseClicked(const Ref<StoreProductItem>& item) {
  // Input stays blocked until the result arrives. The callback shares ownership, so the block
  // outlives this method, and it also ends if the callback is destroyed without being called.
  auto block = std::make_shared<WindowInputBlock>(StoreScreen());
  item->PlayPurchaseClick();
  // Takes the tracking away from a social reward still under way; otherwise its late
  // PlaySocialRewardFly or CancelSocialRewardTracking would act on the tracking of this purchase.
  _isSocialRewardTrackingActive = false;
  StartTrackingAmounts(&item->rect());
  engine::Action<bool> onResult = {
      this, [this, item, block](bool isBought) mutable {
        // Freed before anything is shown, as ScrollToWhatGives may take a block of its own.
        block.reset();
        AnimateCurrencyChanges();
        if (isBought) return item->PlayPurchaseSuccess();
        ExplainFailure(*The::StoreProductManager()->GetProduct(item->productName));
      }};
  The::StoreProductManager()->PurchaseProduct(item->productName, onResult);
}

void Panel::ExplainFailure(const IAPProductDefinition& product) {
  // The result can arrive when the screen is already gone, and the message needs it as parent.
  if (!StoreScreen()) return;
  const std::optional<Currency> price =
      ExplainPurchaseFailure(product, _messageTemplate, StoreScreen()->transform());
  if (!price) return;
  // Who is helped by a popup finds what he wanted where he left it.
  if (The::UIController()->Popups().GetPresentPopupTypes().empty())
    ScrollToWhatGives(price->Type == ECurrencyType::Money ? EProductRewardType::SoftCurrency
                                                          : EProductRewardType::HardCurrency);
}

// Goes to the group of the first listed product that gives the reward, not to the product itself.
// Products without a group are passed over; if none fits, nothing moves.
void Panel::ScrollToWhatGives(EProductRewardType reward) {
  for (const Ref<StoreProductItem>& item : _productList->items) {
    const Ref<IAPProductDefinition> product = The::StoreProductManager()->GetProduct(item->productName);
    if (!product || product->RewardType() != reward || !item->Group()) continue;
    // Who presses once more means what was there.
    auto block = std::make_shared<WindowInputBlock>(StoreScreen());
    UI::ScrollUtilities::ScrollToElementByYCoroutine(this, _scrollView, &item->Group()->rect(), 0.4f,
                                                     {this,
                                                      [this, block]() mutable {
                                                        block.reset();
                                                        // The screen may have closed during the scroll.
                                                        if (StoreScreen())
                                                          IgnoreHastyTouches(StoreScreen()).Forget();
                                                      }})
        .Forget();
    return;
  }
}

void Panel::OnAdWatched(bool earned) {
  if (!earned) return;
  PlayerProfile& profile = *The::PlayerProfile();
  _isSocialRewardTrackingActive = false;
  StartTrackingAmounts(static_cast<engine::RectTransform*>(&_moneyForAdButton->transform()));
  // Must stand between starting the tracking and animating, so that the added amount is seen as a
  // change.
  profile.AddCurrency(Rewards().ShopRewardedCurrency, ECurrencyIncomeSource::ShopScreenRewarded, -1);
  AnimateCurrencyChanges();
}

// ---- Offers ----

Task<> Panel::InitOffers(engine::CancelToken token) {
  for (const Ref<SpecialOfferConfig>& config : The::SpecialOffersConfig()->SpecialOfferConfigs()) {
    const Ref<SpecialOfferImplementationBase> offer = The::SpecialOffersManager()->GetOffer(config->ID());
    const auto& card = config->data.storeItemAssetReference;
    if (!offer || !config->data.showInStore || !offer->IsActive() || !card) continue;
    // Stored at once, while still loading, so that Dispose can release cards that have not
    // arrived. The loads run side by side.
    _specialOfferStoreItems.push_back({offer, engine::Assets::Instantiate(card, &*_scrollView->content)});
  }
  // Works on a copy because Dispose can empty the member while this task waits.
  std::vector<OfferCard> cards = _specialOfferStoreItems;
  // All cards must have ended before any is placed, since the order of placing decides the order
  // on screen, not the order of arrival.
  for (const OfferCard& card : cards) co_await card.instance.Ended();
  if (token.IsCancelled()) co_return;
  // Lower numbers come first, and equal ones keep the order of the configs.
  std::ranges::stable_sort(
      cards, {}, [](const OfferCard& card) { return card.offer->Config()->data.storeItemDisplayPriority; });
  for (const OfferCard& card : cards) Place(card);
  co_await ScrollToTarget(token);
  The::PlayerProfile()->SpecialOfferPlayerData().SetSpecialOffersInStoreViewed();
}

void Panel::Place(const OfferCard& card) {
  const Ref<engine::SceneObject> object = card.instance.Result();
  // A card that failed to load is logged and skipped; the others are still placed.
  if (!object) return engine::LogException(card.instance.Error(), "a card of the store");
  // at() throws if the config names a slot that the list does not have.
  const engine::Transform& slot = *specialOffersSlots.at(size_t(card.offer->Config()->data.storeItemSlot));
  // With the slot at index 4, the first card takes 4 and pushes the slot to 5; the second then
  // takes 5 and stands right after the first.
  object->transform().SetSiblingIndex(slot.SiblingIndex());  // before it, and after those placed before
  const Ref<SpecialOfferStoreItemUIBase> item = object->Get<SpecialOfferStoreItemUIBase>();
  item->Init(card.offer);
  // Blocks input from the press until the purchase reports back, whether it succeeded or not.
  item->OnOfferPurchaseButtonClicked += {this, [this] { offerPurchase_.emplace(StoreScreen()); }};
  item->OnOfferPurchased += {this, [this](bool) { offerPurchase_.reset(); }};
}

Task<> Panel::ScrollToTarget(engine::CancelToken token) {
  if (_targetScrollPosition == StorePanelScrollPosition::None) co_return;
  co_await engine::NextFrame(engine::Point::Late, token);  // the cards have their places then
  // Read after the wait, so a ScrollTo made in the meantime still counts, and cleared so that the
  // next showing does not scroll again. A position without a setting is dropped.
  const StorePanelScrollPosition target = std::exchange(_targetScrollPosition, {});
  auto setting = std::ranges::find(_scrollSettings, target, &StorePanelScrollSetting::position);
  if (setting != _scrollSettings.end()) _scrollView->Center(*setting->rect);
}

// ---- Social networks ----

Task<> Panel::InitSocialNetworks(engine::CancelToken token) {
  if (!_socialNetworksSlot) co_return;
  const bool isShown = Rewards().SocialNetworks.IsFeatureEnabled() && _socialNetworksSectionReference;
  _socialNetworksSlot->SetActive(isShown);
  if (!isShown) co_return;
  if (_socialNetworksLoading) _socialNetworksLoading->Begin();
  auto instance =
      engine::Assets::Instantiate(_socialNetworksSectionReference, &_socialNetworksSlot->transform());
  co_await instance.Ended();
  // Until it is stored in the member, this task alone knows the instance. Dispose could not
  // release it, so a cancelled run has to do so itself.
  if (token.IsCancelled()) {
    instance.Release();
    co_return;
  }
  if (_socialNetworksLoading) _socialNetworksLoading->End();
  _socialNetworksInstance = instance;
  _socialNetworksSection = (co_await instance)->Get<SocialNetworksStoreSection>();
  _socialNetworksSection->Init(this);
}

void Panel::BeginSocialRewardTracking(const Ref<engine::RectTransform>& rewardPivot) {
  StartTrackingAmounts(rewardPivot);
  _isSocialRewardTrackingActive = true;
}
void Panel::PlaySocialRewardFly() {
  // Clearing the flag makes this and the cancel below work once per reward: whichever comes first
  // acts, the other does nothing. Neither acts once a purchase or an ad has taken the tracking
  // over.
  if (std::exchange(_isSocialRewardTrackingActive, false)) AnimateCurrencyChanges();
}
void Panel::CancelSocialRewardTracking() {
  if (std::exchange(_isSocialRewardTrackingActive, false)) CancelTrackingAmounts();
}

}  // namespace Ortavia::Velodash
