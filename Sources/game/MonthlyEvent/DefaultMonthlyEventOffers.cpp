// What the store sells for a season.
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/core/Random.h"
#include "engine/sdk/Purchases.h"

using engine::DateTime;
using engine::TimeSpan;

namespace Ortavia::Velodash::MonthlyEvent {

// ---- Offers ----

std::vector<OfferCardState> DefaultMonthlyEvent::GetOfferCards() const {
  // Disabled cards are listed too, each with its purchase mark; the enabled flag is read in
  // BuyOffer.
  std::vector<OfferCardState> cards;
  for (const OfferCardConfig& card : config_->contentOffers) {
    cards.push_back({card, IsOfferPurchased(card.offerId)});
  }
  // The sort is stable, so cards with equal positions keep their config order: positions 2, 1, 1
  // come out as the two cards at 1, in the order of the config, and then the one at 2.
  std::ranges::stable_sort(cards, {}, &OfferCardState::position);
  return cards;
}
// A record counts only while its isPurchased flag is set; an id without a record is simply not
// bought.
bool DefaultMonthlyEvent::IsOfferPurchased(const std::string& offerId) const {
  return std::ranges::any_of(data_.purchasedOffers, [&](const PurchasedOfferData& offer) {
    return offer.offerId == offerId && offer.isPurchased;
  });
}

// Pays from the wallet and then hands over to ProcessOfferPurchase. An unknown, disabled or
// already bought card is refused before any currency is touched.
bool DefaultMonthlyEvent::BuyOffer(const std::string& offerId) {
  auto card = std::ranges::find(config_->contentOffers, offerId, &OfferCardConfig::offerId);
  if (card == config_->contentOffers.end() || !card->enabled || IsOfferPurchased(offerId)) return false;
  const engine::Ref<Wallet> wallet = The::Wallet();
  if (card->purchaseType == PurchaseType::Soft) {
    // CanPay comes first because it tells listeners what is lacking; TrySpendCurrency then takes
    // the money and may still refuse, in which case nothing is given.
    if (!CanPay(CurrencyType::Soft, wallet->CurrencyAmount(), card->price) ||
        !wallet->TrySpendCurrency(card->price, ECurrencyOutcomeSource::Supply))
      return false;
  } else if (card->purchaseType == PurchaseType::Seasonal) {
    if (!CanPay(CurrencyType::Seasonal, wallet->MonthlyEventCurrency(), card->price)) return false;
    wallet->TrySpendMonthlyEventCurrency(card->price, EMonthlyEventCurrencyOutcomeSource::Supply);
  } else {
    // Cards sold for real money end here; they are delivered from OnStoreProductPurchased once the
    // sale is reported.
    return false;
  }
  ProcessOfferPurchase(*card, ERewardItemSource::Supply);
  return true;
}

// Takes nothing. With 30 in hand and a price of 50 it raises OnInsufficientCurrency with both
// numbers and answers false; having exactly the price is enough.
bool DefaultMonthlyEvent::CanPay(CurrencyType currency, int has, int price) const {
  if (has < price) OnInsufficientCurrency({currency, has, price});
  return has >= price;
}

/// It is marked before it is given: who hears of its item must not count it once more.
void DefaultMonthlyEvent::ProcessOfferPurchase(const OfferCardConfig& card, ERewardItemSource rewardSource) {
  CompleteOffer(card);
  if (card.reward) RewardItemExtensions::TryGiveReward(*card.reward, rewardSource, 1);
  // Saved before the event goes out, so whoever hears of the purchase finds the card already
  // marked.
  Save();
  OnOfferPurchased(card.offerId);
}

// Drops an older record of the same id before adding the new one, so an offer has one record at
// most. Saving and raising OnOfferPurchased are left to the callers.
void DefaultMonthlyEvent::CompleteOffer(const OfferCardConfig& card) {
  std::erase_if(data_.purchasedOffers, [&](const auto& offer) { return offer.offerId == card.offerId; });
  data_.purchasedOffers.push_back({card.offerId, true});
  if (card.starMultiplierPoints < 1) return;
  // The bonus stops at the configured cap: 8 points and a card worth 5 under a cap of 10 give 10,
  // not 13.
  data_.starMultiplierBonusPoints =
      std::min(data_.starMultiplierBonusPoints + card.starMultiplierPoints, config_->starMultiplierCap);
  OnStarMultiplierChanged();
}

// Closes the cards whose item the player has just got from the store, without giving the reward
// again. If two cards hold the same item and one is bought, that one is already marked and is
// skipped here, while the other is completed and adds its own star points.
void DefaultMonthlyEvent::OnItemReceived(int itemId, EUnlockableItemType itemType, EUnlockSource source,
                                         EItemUnlockCurrencySource) {
  if (source != EUnlockSource::Supply) return;
  for (const OfferCardConfig& card : config_->contentOffers) {
    if (!card.reward || card.reward->RewardItemType != ERewardItemType::UnlockableItem ||
        card.reward->ItemType != itemType || card.reward->ItemID != itemId || IsOfferPurchased(card.offerId))
      continue;
    CompleteOffer(card);
    Save();
    OnOfferPurchased(card.offerId);
  }
}

// Goes from the sold id to the store product, and from the product's name to the cards that carry
// it. Several cards may share one product, and each that is not yet bought is delivered; a sale
// reported twice gives nothing the second time. The enabled flag is not asked here, so a card that
// was switched off in the meantime is still delivered.
void DefaultMonthlyEvent::OnStoreProductPurchased(const engine::sdk::SoldProduct& sold) {
  for (const auto& product : ParametersOf<StoreParameters>()->Products()) {
    if (product->Id() != sold.id) continue;
    for (const OfferCardConfig& card : config_->contentOffers) {
      if (card.purchaseType == PurchaseType::IAP && card.action == ActionType::Purchase &&
          card.productStoreName == product->Name() && !IsOfferPurchased(card.offerId)) {
        ProcessOfferPurchase(card, ERewardItemSource::SupplyIap);
      }
    }
  }
}

// ---- Deals of the day ----

static const TimeSpan LimitedDealsRefreshInterval = TimeSpan::FromHours(24);

std::vector<LimitedDealState> DefaultMonthlyEvent::GetLimitedDeals() const {
  // A copy, so hiding the token booster during catch-up leaves the stored deal alone, and it shows
  // again if catch-up ends before the next refresh.
  std::vector<LimitedDealState> deals = data_.currentDeals;
  if (IsCatchUpActive())
    std::erase_if(deals, [](const auto& deal) { return deal.itemType == DealItemType::BoosterX2Tokens; });
  std::ranges::stable_sort(deals, {}, &LimitedDealState::slotIndex);
  return deals;
}
// The first refresh is due at once, even before the time is known. Later ones wait until the time
// provider has received its time and the interval has run out.
bool DefaultMonthlyEvent::NeedLimitedDealsRefresh() const {
  return !data_.limitedDealsLastRefresh ||
         (TimeProvider().IsTimeReceived() && TimeToLimitedOfferRefresh() <= TimeSpan());
}
// A refresh 20 hours ago leaves 4 hours; one 30 hours ago gives minus 6, so callers must expect a
// negative span. Without any refresh it reports the full interval, which is why
// NeedLimitedDealsRefresh tests that case by itself.
TimeSpan DefaultMonthlyEvent::TimeToLimitedOfferRefresh() const {
  if (!data_.limitedDealsLastRefresh) return LimitedDealsRefreshInterval;
  return LimitedDealsRefreshInterval -
         (TimeProviderExtensions::DateTimeOrUtcNow(TimeProvider()) - *data_.limitedDealsLastRefresh);
}
void DefaultMonthlyEvent::EnsureLimitedDealsUpdated() {
  if (NeedLimitedDealsRefresh()) UpdateLimitedDeals();
}

void DefaultMonthlyEvent::UpdateLimitedDeals() {
  // Without slots the old deals and the old refresh time stay as they are.
  if (config_->limitedDealSlots.data.empty()) return;
  // Must be emptied before the loop: the selection below reads this list to see which kinds the
  // earlier slots have taken, and yesterday's deals would block them.
  data_.currentDeals.clear();
  for (const LimitedDealSlotConfig& slot : config_->limitedDealSlots) {
    // A slot with no candidate left simply gets no deal, so slot indexes may have gaps.
    if (const DealItemPool* item = SelectDealItemWithAntiRepeat(slot)) {
      data_.currentDeals.push_back({slot.slotIndex, item->itemType, item->reward, item->tokenAmount,
                                    item->purchaseType, item->price, item->durationMinutes});
    }
  }
  // The new time is set before anybody is told, so a listener that asks for an update finds the
  // interval begun anew and does not start another refresh.
  data_.limitedDealsLastRefresh = Now();
  Save();
  OnLimitedDealsRefreshed();
  The::LiveEvents()->MonthlyEventLimitedDealsUpdated.Invoke();
}

/// Never the kind of another slot, and rather not what the slot had last.
const DealItemPool* DefaultMonthlyEvent::SelectDealItemWithAntiRepeat(const LimitedDealSlotConfig& slot) {
  auto previous = std::ranges::find(data_.slotWeights, slot.slotIndex, &SlotWeightData::slotIndex);
  std::vector<std::pair<const DealItemPool*, int>> candidates;  // with their weights
  int total = 0;
  for (const DealItemPool& item : slot.itemPool) {
    const bool isTaken = std::ranges::find(data_.currentDeals, item.itemType, &LimitedDealState::itemType) !=
                         data_.currentDeals.end();
    if (isTaken || (item.itemType == DealItemType::BoosterX2Tokens && IsCatchUpActive())) continue;
    // What the slot had last comes from slotWeights, which outlives the clearing of the deals.
    const bool isRepeated =
        previous != data_.slotWeights.end() && previous->itemType == item.itemType && previous->weight > 0;
    // A repeated kind keeps half its weight, but at least 1: 10 becomes 5, and 1 stays 1 instead
    // of dropping out of the draw.
    candidates.emplace_back(&item, isRepeated ? std::max(item.weight / 2, 1) : item.weight);
    total = SaturatingSum(total, candidates.back().second);
  }
  if (candidates.empty()) return nullptr;
  // With all weights at zero there is nothing to draw from, so the first candidate wins.
  if (total == 0) return candidates.front().first;
  int drawn = engine::Random::Rules().Range(0, total);
  // Each weight is taken off the drawn number until it falls below zero. With weights 5 and 20 a
  // draw of 7 leaves 2 after the first and minus 18 after the second, so the second is chosen.
  auto chosen = std::ranges::find_if(candidates,
                                     [&](const auto& candidate) { return (drawn -= candidate.second) < 0; });
  const DealItemPool* item = chosen == candidates.end() ? candidates.back().first : chosen->first;
  // Erasing makes the iterator invalid, so this has to come after its last use. The slot then has
  // one entry again, holding the full weight and not the halved one.
  if (previous != data_.slotWeights.end()) data_.slotWeights.erase(previous);
  data_.slotWeights.push_back({slot.slotIndex, item->itemType, item->weight});
  return item;
}

// The pointer leads into currentDeals and is good only until the next refresh empties that list;
// null means the slot has no deal.
LimitedDealState* DefaultMonthlyEvent::DealOf(int slotIndex) {
  auto deal = std::ranges::find(data_.currentDeals, slotIndex, &LimitedDealState::slotIndex);
  return deal == data_.currentDeals.end() ? nullptr : &*deal;
}
void DefaultMonthlyEvent::SetLimitedDealViewed(int slotIndex) {
  if (LimitedDealState* deal = DealOf(slotIndex)) Set(deal->isViewed, true);
}

// Price and kind of payment are not looked at here; the two ways of buying check those themselves.
// Boosters are refused while they could not be activated.
bool DefaultMonthlyEvent::CanBuyLimitedDeal(int slotIndex) {
  const LimitedDealState* deal = DealOf(slotIndex);
  if (!deal || deal->isPurchased) return false;
  if (deal->itemType == DealItemType::BoosterX2Tokens)
    return !IsCatchUpActive() && CanActivateDoubleTokens10();
  return deal->itemType != DealItemType::BoosterX2Currency || CanActivateX2SeasonalCurrency();
}

bool DefaultMonthlyEvent::TryBuyLimitedDealWithSoftCurrency(int slotIndex) {
  if (!CanBuyLimitedDeal(slotIndex)) return false;
  // Copied because listeners told of the payment may cause a refresh, after which a pointer into
  // the list would dangle.
  const LimitedDealState deal = *DealOf(slotIndex);
  if (deal.purchaseType != PurchaseType::Soft ||
      !CanPay(CurrencyType::Soft, The::Wallet()->CurrencyAmount(), deal.price) ||
      !The::Wallet()->TrySpendCurrency(deal.price, ECurrencyOutcomeSource::SupplyTimelimit))
    return false;
  ProcessLimitedDealPurchase(deal, ERewardItemSource::SupplyTimelimin);
  return true;
}
bool DefaultMonthlyEvent::ProcessRewardedAdLimitedDealPurchase(int slotIndex) {
  if (!CanBuyLimitedDeal(slotIndex)) return false;
  const LimitedDealState deal = *DealOf(slotIndex);
  if (deal.purchaseType != PurchaseType::Rewarded) return false;
  ProcessLimitedDealPurchase(deal, ERewardItemSource::SupplyTimelimitRewarded);
  return true;
}

/// Who hears of its price or of its tokens may ask for the deals, and then there may be new ones.
void DefaultMonthlyEvent::ProcessLimitedDealPurchase(const LimitedDealState& deal,
                                                     ERewardItemSource rewardSource) {
  LimitedDealState* current = DealOf(deal.slotIndex);
  // Marked only if the slot still holds the deal that was paid for; a new deal in the same slot
  // stays on sale, and the player still gets the old one.
  if (current && *current == deal) current->isPurchased = true;
  ApplyLimitedDealReward(deal, rewardSource);
  Save();
  OnLimitedDealPurchased(deal.slotIndex);
}

static std::string HowPaid(PurchaseType purchaseType) {
  if (purchaseType == PurchaseType::Seasonal) return "MonthlyEventCurrency";
  if (purchaseType == PurchaseType::Soft) return "Gold";
  return purchaseType == PurchaseType::Rewarded ? "Ads" : "";
}

// The reward item and the effect of the deal's kind are independent, so one deal can give both.
void DefaultMonthlyEvent::ApplyLimitedDealReward(const LimitedDealState& deal,
                                                 ERewardItemSource rewardSource) {
  struct InternalTokens final : IMonthlyEventToken {
    explicit InternalTokens(int amount) : amount(amount) {}
    int Amount() const override { return amount; }
    const int amount;
  };
  if (deal.reward) RewardItemExtensions::TryGiveReward(*deal.reward, rewardSource, 1);
  if (deal.itemType == DealItemType::BoosterX2Tokens) ActivateDoubleTokens10("SupplyTimelimit");
  if (deal.itemType == DealItemType::BoosterX2Currency) ActivateX2SeasonalCurrency();
  if (deal.itemType == DealItemType::Tokens && deal.tokenAmount > 0) {
    // These tokens take the same path as those from a race, so they can unlock steps and are
    // doubled while the booster runs: a deal of 50 then counts as 100.
    OnTokenAcquired(InternalTokens(deal.tokenAmount));
    The::LiveEvents()->MonthlyEventTokenDealUsed.Invoke(HowPaid(deal.purchaseType));
  }
}

}  // namespace Ortavia::Velodash::MonthlyEvent
