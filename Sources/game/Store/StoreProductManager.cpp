/*
 * Sells the products of StoreParameters for money of the game or through the platform's store, and
 * hands over what was bought. For real money, Connect names the products, and OnStoreAnswered
 * refreshes their prices and then calls ReceivePaidProducts, which PurchaseInStore also calls
 * after a successful Buy. The list receivedPayments in the profile ties these runs together: a
 * payment noted there isn't given again, and the store is told that it is finished only after the
 * profile was saved. A price in the game's own money skips the platform: it is spent, the reward
 * is given by ReceiveProductReward, and one save follows.
 */
#include "Sources/game/Store/StoreProductManager.h"

#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "engine/core/Format.h"
#include "engine/sdk/Purchases.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using engine::Format;
using engine::NameOf;
using engine::Ref;
using engine::sdk::Payment;
using engine::sdk::PurchaseResult;
using engine::sdk::Purchases;
using engine::sdk::SoldProduct;

namespace Ortavia::Velodash {

using Manager = StoreProductManager;

// Without a manager, or without an offer of this id, the answer is no. CheckNoAds relies on that,
// since it asks for products of other reward types, too.
static bool IsNoAdsOffer(int id) {
  const Ref<SpecialOfferImplementationBase> offer =
      The::SpecialOffersManager() ? The::SpecialOffersManager()->GetOffer(id) : nullptr;
  return offer && offer->Config()->IsNoAds();
}

Manager::StoreProductManager(Ref<RiruzuraVozav::Base::ILogger> logger, Ref<StoreParameters> storeParameters)
    : _logger(std::move(logger)), _storeParameters(std::move(storeParameters)) {
  // Only listens here; nothing is requested before Connect, so the first answer already finds its
  // listener.
  Purchases::Current().ProductsChanged.Subscribe<&Manager::OnStoreAnswered>(this);
}

const std::vector<Ref<IAPProductDefinition>>& Manager::Products() const {
  return _storeParameters->Products();
}

// ---- The platform's store ----

static bool CostsRealMoney(const Ref<IAPProductDefinition>& product) {
  // Validity is part of the test, so a product with a real price that isn't valid is not asked for
  // in Connect, not expected in RefreshProductDatas and not found by FindSold.
  return product->PriceType() == EProcuctPriceType::Real && product->IsValid();
}

void Manager::Connect() {
  std::vector<Purchases::Wanted> wanted;
  for (const Ref<IAPProductDefinition>& product : Products()) {
    if (!CostsRealMoney(product)) continue;
    const std::string& id = product->StoreSpecificId();
    wanted.push_back({.id = id,
                      .consumable = product->Type() == EProductType::Consumable,
                      .usual = {.id = id, .price = product->PriceAmountInReal(), .currency = "EUR"}});
  }
  Purchases::Current().Connect(wanted);
}

void Manager::OnStoreAnswered() {
  // Prices come first, so the products already carry the store's data when rewards and events go
  // out.
  RefreshProductDatas();
  ReceivePaidProducts();
}

// Compares the store's id, which is not the Id that GetProduct looks for. Null when no valid
// product with a real price has it.
Ref<IAPProductDefinition> Manager::FindSold(std::string_view storeId) const {
  auto found = std::ranges::find_if(Products(), [&](const Ref<IAPProductDefinition>& product) {
    return CostsRealMoney(product) && product->StoreSpecificId() == storeId;
  });
  return found == Products().end() ? nullptr : *found;
}

void Manager::RefreshProductDatas() {
  const std::vector<SoldProduct> sold = Purchases::Current().Products();
  // The count and the loop below complete each other. If A, B and C are wanted and the store lists
  // A, A and B, both counts are 3, and only the loop notices that C is missing. If it lists A, A,
  // B and C, only the count (3 against 4) shows the double.
  _logger->Assert(std::ranges::count_if(Products(), &CostsRealMoney) == std::ssize(sold),
                  "the store sells another number of products: some are missing, or there twice");
  for (const Ref<IAPProductDefinition>& product : Products()) {
    _logger->Assert(!CostsRealMoney(product) ||
                        std::ranges::find(sold, product->StoreSpecificId(), &SoldProduct::id) != sold.end(),
                    Format("cant find IAP for {0} {1}", product->Id(), NameOf(product->Name())));
  }
  for (const SoldProduct& one : sold) {
    if (const Ref<IAPProductDefinition> product = FindSold(one.id)) {
      product->SetDataFromStore(one.price, one.currency, one.owned);
    } else {
      _logger->Error("No product in bank with Id: " + one.id);
    }
  }
}

// Can be run again at any time. For a new payment the id is noted, the goods are given and the
// profile is saved, and only then does the store hear Finish. When the save fails the payment
// stays unfinished: the next run finds its id, gives nothing, and just tries to save and finish
// once more.
void Manager::ReceivePaidProducts() {
  Purchases& store = Purchases::Current();
  // A vector of its own, so that Finish can't change what the loop walks over.
  const std::vector<Payment> unfinished = store.Unfinished();
  // Looked up anew on each use, so no reference into the profile is kept across the calls in the
  // loop.
  auto received = []() -> std::vector<std::string>& {
    return The::PlayerProfile()->StoreProductsPlayerData().receivedPayments;
  };
  // An id is needed only while the store still reports its payment. With p1 and p2 noted and only
  // p2 unfinished, p1 is dropped, so the list doesn't grow with every purchase.
  std::erase_if(received(), [&](const std::string& id) {
    return std::ranges::find(unfinished, id, &Payment::id) == unfinished.end();
  });
  for (const Payment& payment : unfinished) {
    // Caught for each payment, so one that throws is logged and the others still get their turn.
    try {
      Ref<IAPProductDefinition> given;
      if (std::ranges::find(received(), payment.id) == received().end()) {
        const Ref<IAPProductDefinition> product = FindSold(payment.product);
        // Neither noted nor finished, so the payment is tried again in the next run, for instance
        // when the special offers are there.
        if (!product || !CanBeReceived(*product)) {
          _logger->Error(Format("{0} is paid, and can't be given now", payment.product));
          continue;
        }
        // Noted before the goods are given: should a listener of the reward start this method
        // again, it finds the id and doesn't give them twice.
        received().push_back(payment.id);
        ReceiveProductReward(*product);
        given = product;
      }
      // Finishing before the save would lose the goods if the game were killed in between, as the
      // store would no longer report the payment.
      if (The::PlayerProfile()->SaveNow()) store.Finish(payment.id);
      // Sent for goods given in this run, even if the save failed: the next run finds the id noted
      // and would not send it.
      if (given) The::StoreEvents()->StoreValidatedProductPurchased.Invoke(SoldAs(*given), payment.id);
    } catch (const std::exception&) {
      _logger->Exception(std::current_exception(), payment.product);
    }
  }
}

// ---- Purchases ----

Ref<IAPProductDefinition> Manager::GetProduct(EProductName name) const {
  auto found = std::ranges::find(Products(), name, [](const auto& product) { return product->Name(); });
  const Ref<IAPProductDefinition> product = found == Products().end() ? nullptr : *found;
  // A product that isn't valid is logged like a missing one but still returned, so a result that
  // is set doesn't prove validity; PurchaseInStore asks for that itself.
  if (!product || !product->IsValid())
    _logger->Error(Format("Can't find product with name: {0}", NameOf(name)));
  return product;
}
Ref<IAPProductDefinition> Manager::GetProduct(std::string_view id) const {
  auto found = std::ranges::find(Products(), id, [](const auto& product) { return product->Id(); });
  const Ref<IAPProductDefinition> product = found == Products().end() ? nullptr : *found;
  if (!product || !product->IsValid()) _logger->Error("Can't find product with ID: " + std::string(id));
  return product;
}

void Manager::PurchaseProduct(EProductName name, const engine::Action<bool>& onPurchaseResult) {
  const Ref<IAPProductDefinition> product = GetProduct(name);
  The::StoreEvents()->StoreProductPrePurchase.Invoke(product);
  if (!product) {
    _logger->Error(Format("No product with name: {0}", NameOf(name)));
    return onPurchaseResult(false);
  }
  if (product->PriceType() == EProcuctPriceType::Real) {
    // Returns before the purchase is over; the callback is then called by PurchaseInStore.
    PurchaseInStore(product, onPurchaseResult).Forget();
    return;
  }
  // The order matters: money is spent only once it is known that the reward can be given.
  const bool isBought = CanBeReceived(*product) && PurchaseProductForInGameMoney(*product);
  if (isBought) {
    ReceiveProductReward(*product);
  } else {
    The::StoreEvents()->StoreProductPurchaseFailed.Invoke(SoldAs(*product));
  }
  onPurchaseResult(isBought);  // who sells something once marks it, which one save must hold, too
  if (isBought) The::PlayerProfile()->SaveNow();
}

// Takes its parameters by value, because the coroutine goes on after PurchaseProduct has returned,
// when references to the caller's objects could dangle. Each way through it that returns normally
// calls onPurchaseResult once, with false also when the store was never asked.
engine::Task<> Manager::PurchaseInStore(Ref<IAPProductDefinition> product,
                                        engine::Action<bool> onPurchaseResult) {
  const std::string id = product->StoreSpecificId();
  bool isReceived = false;
  if (product->IsValid() && CanBeReceived(*product)) {
    PurchaseResult result = PurchaseResult::Failed;
    // After an exception the result is still Failed, so the caller gets an answer instead of
    // waiting for good.
    try {
      result = co_await Purchases::Current().Buy(id);
    } catch (const std::exception&) {
      _logger->Exception(std::current_exception(), id);
    }
    if (result == PurchaseResult::Bought) {
      // The goods take the same way as after a restart, and other open payments are settled along
      // with this one.
      ReceivePaidProducts();
      const std::vector<std::string>& received =
          The::PlayerProfile()->StoreProductsPlayerData().receivedPayments;
      // Bought alone isn't success: no payment for this product may be left that is unfinished and
      // not noted. If p7 is unfinished and missing from the list, its goods weren't given and the
      // answer is false. If p7 is noted and only its save failed, the answer is true.
      isReceived = std::ranges::none_of(Purchases::Current().Unfinished(), [&](const Payment& payment) {
        return payment.product == id && std::ranges::find(received, payment.id) == received.end();
      });
    }
  }
  if (!isReceived) The::StoreEvents()->StoreProductPurchaseFailed.Invoke(SoldAs(*product));
  onPurchaseResult(isReceived);
}

bool Manager::PurchaseProductForInGameMoney(const IAPProductDefinition& product) {
  switch (product.PriceType()) {
    case EProcuctPriceType::Soft:
      return The::PlayerProfile()->TrySpendCurrency(product.PriceAmountInSoft(),
                                                    ECurrencyOutcomeSource::StorePurchase);
    case EProcuctPriceType::Hard:
      return The::PlayerProfile()->TrySpendPremiumCurrency(product.PriceAmountInHard(),
                                                           EPremiumCurrencyOutcomeSource::StorePurchase);
    // Leaves the switch for the throw below. PurchaseProduct sends real prices to PurchaseInStore,
    // so none should arrive here.
    case EProcuctPriceType::Real:
      break;
  }
  throw engine::RangeError("no price in the game of type " + std::to_string(int(product.PriceType())));
}

// ---- What was bought ----

/// Asked before anybody pays.
bool Manager::CanBeReceived(const IAPProductDefinition& product) const {
  PlayerProfile& profile = *The::PlayerProfile();
  // Something owned for good can't be bought again; ReceiveProductReward sets the mark that is
  // read here.
  if (product.Type() == EProductType::NonConsumable &&
      profile.StoreProductsPlayerData().IsNonConsumablePurchased(product.Name())) {
    return false;
  }
  switch (product.RewardType()) {
    case EProductRewardType::SoftCurrency:
    case EProductRewardType::HardCurrency:
    case EProductRewardType::NitroBooster:
    case EProductRewardType::ShieldBooster:
    case EProductRewardType::AdsSkipTicket:
      // With an amount of 0 the player would pay and get nothing.
      return product.RewardAmount() > 0;
    case EProductRewardType::AdDisablePermanent:
    case EProductRewardType::BattlePass:
      return true;
    case EProductRewardType::SpecialOffer:
      // The manager is required as well as the config, because GiveReward calls it without a
      // check.
      return The::SpecialOffersManager() &&
             The::SpecialOffersConfig()->GetOfferConfig(product.SpecialOfferID());
    case EProductRewardType::DailyDiscountsOffer:
      // GiveReward takes the rewards from this active offer, so once it is gone there is nothing
      // to give.
      return profile.DailyDiscountsPlayerData().GetActiveOfferData(product.DailyDiscountsOfferID()) !=
             nullptr;
  }
  throw engine::RangeError("no reward of type " + std::to_string(int(product.RewardType())));
}

/// By the game's own id, with the price of the platform's store; without one when that doesn't know it.
SoldProduct Manager::SoldAs(const IAPProductDefinition& product) {
  const std::vector<SoldProduct>& all = Purchases::Current().Products();
  auto found = std::ranges::find(all, product.StoreSpecificId(), &SoldProduct::id);
  // A copy, since its id is replaced by the game's own while the store's entry keeps the
  // platform's.
  SoldProduct sold = found == all.end() ? SoldProduct() : *found;
  sold.id = product.Id();
  return sold;
}

// Marks a product that is owned for good, tells the listeners, then gives the reward. If the mark
// is there already, it ends without event or reward.
void Manager::ReceiveProductReward(const IAPProductDefinition& product) {
  if (product.Type() == EProductType::NonConsumable) {
    StoreProductsPlayerData& bought = The::PlayerProfile()->StoreProductsPlayerData();
    if (bought.IsNonConsumablePurchased(product.Name())) return;
    bought.AddPurchasedNonConsumableProduct(product.Name());
  }
  // It is paid: whoever fails to hear of it must not cost the player his goods.
  try {
    CheckNoAds(product);
    The::StoreEvents()->StoreProductPurchased.Invoke(SoldAs(product));
  } catch (const std::exception&) {
    _logger->Exception(std::current_exception(), product.Id());
  }
  GiveReward(product);
}

void Manager::GiveReward(const IAPProductDefinition& product) {
  PlayerProfile& profile = *The::PlayerProfile();
  const int amount = product.RewardAmount();
  auto addCharges = [&](EBoosterType type) {
    profile.BoostersChargesData().AddBoosterCharges(type, amount, EBoosterUnlockCurrencySource::IAP);
  };
  switch (product.RewardType()) {
    case EProductRewardType::SoftCurrency:
      profile.AddCurrency(amount, ECurrencyIncomeSource::IAP, -1);
      break;
    case EProductRewardType::HardCurrency:
      profile.AddPremiumCurrency(amount, EPremiumCurrencyIncomeSource::IAP);
      break;
    case EProductRewardType::AdDisablePermanent:
      profile.SetAdsDisabledPermanently(true);
      break;
    case EProductRewardType::BattlePass:
      // Changes nothing in the profile by itself; the effect of the purchase is left to the
      // listeners of this event.
      The::BattlePassEvents()->BattlePassPremiumPurchased.Invoke();
      break;
    case EProductRewardType::NitroBooster:
      addCharges(EBoosterType::Nitro);
      break;
    case EProductRewardType::ShieldBooster:
      addCharges(EBoosterType::Shield);
      break;
    case EProductRewardType::SpecialOffer:
      The::SpecialOffersManager()->ReceiveRewardsAfterOfferPurchase(product.SpecialOfferID());
      break;
    case EProductRewardType::DailyDiscountsOffer:
      if (auto* offer =
              profile.DailyDiscountsPlayerData().GetActiveOfferData(product.DailyDiscountsOfferID())) {
        // Walks over a copy, as giving a reward works on the profile, which also holds the offer's
        // own list.
        for (const RewardItem& reward : std::vector(offer->rewards))
          RewardItemExtensions::TryGiveReward(reward, ERewardItemSource::DailyDiscounts, 1);
        // Here, as what was paid may come after a new start, when no screen waits for it.
        if (const auto& discounts = The::DailyDiscountsManager())
          discounts->CompleteOffer(product.DailyDiscountsOfferID());
      }
      break;
    case EProductRewardType::AdsSkipTicket:
      profile.AddAdsSkipTicket(amount, EAdsSkipTicketIncomeSource::IAP);
      break;
  }
}

// Hides ads without reward if the product's special offer says so, or if the parameters grant it
// for any purchase. This is another flag than the one AdDisablePermanent sets. A profile that has
// it already leaves at once, so the event is sent only when the flag changes.
void Manager::CheckNoAds(const IAPProductDefinition& product) {
  PlayerProfile& profile = *The::PlayerProfile();
  if (profile.HideNoRewardAds()) return;
  const Ref<AdsParameters> ads = The::AdsParameters();
  if (!IsNoAdsOffer(product.SpecialOfferID()) && !(ads && ads->data.NoAdsForAnyIAP)) return;
  profile.SetHideNoRewardAds(true);
  The::AdEvents()->NoRewardAdsDisabled.Invoke();
}

}  // namespace Ortavia::Velodash
