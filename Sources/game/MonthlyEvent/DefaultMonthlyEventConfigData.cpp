/*
 * Makes a season's config readable by reflection, refuses values that can't be played, and turns
 * the rewards of its steps into reward records. The season's own check covers what a single step
 * can't see: whether the chest it names exists among the presets and holds something. Later a
 * step's reward takes one of two ways: a lootbox is looked up by size and rolled, while everything
 * else is translated field by field. Both the check and the roll find chests through the same
 * lookup, so they agree on which preset counts.
 */
#include "Sources/game/MonthlyEvent/DefaultMonthlyEventConfigData.h"

#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/RewardItems/ConfigFaults.h"
#include "engine/core/Format.h"
#include "packages/base/Runtime/Serialization/AssetReferenceConverter.h"

using RiruzuraVozav::Base::AssetReferenceConverter;
using RiruzuraVozav::Base::JsonListOrNullConverter;

namespace Ortavia::Velodash::MonthlyEvent {

// A static object, so it is made during static initialization without a call from elsewhere. It is
// handed the functions that yield the type descriptions, not their results, so this line itself
// asks for neither description.
static const MonthlyEventType type("default", &engine::TypeOf<DefaultMonthlyEventConfigData>,
                                   &engine::TypeOf<DefaultMonthlyEvent>);

REFLECT(DefaultMonthlyEventRewardConfig) {
  FIELD(monthlyEventRewardType);
  FIELD(amount);
  FIELD(customizationType);
  FIELD(customizationItemId);
  FIELD(previewTireId);
  FIELD(previewSkinId);
  FIELD(boosterType);
  FIELD(chestSize);
}
REFLECT(DefaultMonthlyEventStepConfig) {
  FIELD(stepIndex);
  FIELD(requiredTokens);
  FIELD(softPricePerMissingToken);
  FIELD(stepType);
  FIELD(rewardConfig);
}
REFLECT(OfferCardConfig) {
  FIELD(offerId);
  FIELD(position);
  FIELD(offerType);
  FIELD(purchaseType);
  FIELD(action);
  FIELD(price);
  FIELD(productStoreName);
  FIELD(reward);
  FIELD(starMultiplierPoints);
  FIELD(enabled);
}
REFLECT(DealItemPool) {
  FIELD(itemType);
  FIELD(reward);
  FIELD(tokenAmount);
  FIELD(purchaseType);
  FIELD(price);
  FIELD(durationMinutes);
  FIELD(weight);
}
REFLECT(LimitedDealSlotConfig) {
  FIELD(slotIndex);
  FIELD(itemPool).With(JsonListOrNullConverter());
}
// Every member is an asset reference rather than a plain value, hence the converter on each. A new
// prefab needs its line here and, if it is asked for by slot, a case in GetPrefab.
REFLECT(MonthlyEventSeasonSkin) {
  FIELD(logoPrefab).With(AssetReferenceConverter());
  FIELD(bannerPrefab).With(AssetReferenceConverter());
  FIELD(backgroundPrefab).With(AssetReferenceConverter());
  FIELD(currencyIconPrefab).With(AssetReferenceConverter());
  FIELD(currencyIconSmallPrefab).With(AssetReferenceConverter());
  FIELD(collectablePrefab).With(AssetReferenceConverter());
  FIELD(tokenIconPrefab).With(AssetReferenceConverter());
  FIELD(tokenIconX2Prefab).With(AssetReferenceConverter());
  FIELD(x2OfferIconPrefab).With(AssetReferenceConverter());
  FIELD(currencyAnimationIconPrefab).With(AssetReferenceConverter());
  FIELD(loadingScreenPrefab).With(AssetReferenceConverter());
  FIELD(contentIconPrefab).With(AssetReferenceConverter());
  FIELD(offerAdsContentPrefab).With(AssetReferenceConverter());
  FIELD(eventInfoPanelPrefab).With(AssetReferenceConverter());
}
REFLECT(DefaultMonthlyEventConfigData) {
  BASE(MonthlyEventConfigData);
  FIELD(seasonSkin);
  FIELD(collectablesPerLevel);
  FIELD(stepsConfigs).With(JsonListOrNullConverter());
  // The double token boosters work with fixed spans of 10 and 15 minutes and 24 hours, so a change
  // to these two values doesn't alter them.
  FIELD(doubleTokensDurationMinutes);
  FIELD(doubleTokensCooldownMinutes);
  FIELD(eventCurrencyConversionRate);
  FIELD(musicOverrideId);
  FIELD(funnelId);
  FIELD(lootboxPresets).With(JsonListOrNullConverter());
  FIELD(contentOffers).With(JsonListOrNullConverter());
  FIELD(limitedDealSlots).With(JsonListOrNullConverter());
  FIELD(x2CurrencyDurationMinutes);
  FIELD(x2CurrencyCooldownMinutes);
  FIELD(starMultiplierBase);
  FIELD(starMultiplierCap);
  FIELD(showOffersAdsInterval);
  FIELD(eventCurrencyOfferAmount);
  FIELD(stepsCompetedToShowX2Widget);
  FIELD(catchUpActivationWindowDays);
}

// ---- What can't be played ----

/// A step may be there without a reward.
void DefaultMonthlyEventRewardConfig::RefuseFaults() const {
  using enum DefaultMonthlyEventRewardType;
  // An amount of 0 passes, which is also the default.
  Refuse(amount < 0, "a reward below 0");
  // Relies on L being the largest size. A bigger one would have no item source, and the functions
  // that map sizes to sources would throw. Other rewards may carry any size, as they don't use it.
  Refuse(monthlyEventRewardType == LootBox && chestSize > LootboxChestSize::L,
         "a chest of a size that no step has");
  // Type and id are looked at for a customization alone; elsewhere they may stay at their
  // defaults, which name no intended item.
  if (monthlyEventRewardType == Customization) RefuseMissing(customizationType, customizationItemId);
}
void DefaultMonthlyEventStepConfig::RefuseFaults() const {
  // Saved tokens reach this step again and again: 7 tokens at 3 each reach it twice, but at 0 each
  // there would be no last time. Other steps are reached once and aren't held to this.
  Refuse(stepType == DefaultMonthlyEventStepType::Repeatable && requiredTokens < 1,
         "rewards without end for no token");
  Refuse(softPricePerMissingToken < 0, "a price below 0");
}
void OfferCardConfig::RefuseFaults() const {
  Refuse(price < 0, "a price below 0");
  // An offer may come without a reward, for example when it gives star points.
  if (reward) RefuseFaulty(*reward);
}
void DealItemPool::RefuseFaults() const {
  Refuse(price < 0, "a price below 0");
  Refuse(weight < 0, "a weight below 0");
  // Only a token deal needs an amount; the others may leave it at its default of 0.
  Refuse(itemType == DealItemType::Tokens && tokenAmount <= 0, "a deal for nothing");
  // A reward that is left over in a deal of another kind isn't examined.
  if (itemType == DealItemType::RewardItem && reward) RefuseFaulty(*reward);
}
void DefaultMonthlyEventConfigData::RefuseFaults() const {
  // Checked here and not in the step, because the presets belong to the season. Presets that no
  // step uses aren't examined, so an empty one among them passes.
  for (const DefaultMonthlyEventStepConfig& step : stepsConfigs) {
    if (step.rewardConfig.monthlyEventRewardType != DefaultMonthlyEventRewardType::LootBox) continue;
    const LootboxChest* chest = FindLootbox(step.rewardConfig.chestSize);
    // The null test has to come first, as the second half reads through the pointer.
    Refuse(!chest || chest->rewardChancePairs.empty(), "a step whose chest isn't there, or holds nothing");
  }
}

// ---- Rewards ----

using Reward = DefaultMonthlyEventRewardType;

ERewardItemType DefaultMonthlyEventRewardTypeExtensions::ToRewardItemType(Reward rewardType) {
  switch (rewardType) {
    case Reward::Currency:
    // What a chest holds is known only once it is rolled, so this is merely a nominal type.
    // GetRewardItemForStep doesn't come here for a lootbox.
    case Reward::LootBox:
      return ERewardItemType::Currency;
    case Reward::PremiumCurrency:
      return ERewardItemType::PremiumCurrency;
    case Reward::Customization:
      return ERewardItemType::UnlockableItem;
    case Reward::Booster:
      return ERewardItemType::Booster;
    case Reward::AdsSkipTicket:
      return ERewardItemType::AdsSkipTicket;
    case Reward::MonthlyEventCurrency:
      return ERewardItemType::MonthlyEventCurrency;
  }
  // Reached by a number that is none of the enumerators, which a cast can produce. Without a
  // default case, compilers can warn when a new enumerator is forgotten above.
  throw engine::RangeError("rewardType");
}

ECurrencyType DefaultMonthlyEventRewardConfig::GetCurrencyType() const {
  switch (monthlyEventRewardType) {
    case Reward::PremiumCurrency:
      return ECurrencyType::Premium;
    case Reward::AdsSkipTicket:
      return ECurrencyType::AdSkipTicket;
    case Reward::MonthlyEventCurrency:
      return ECurrencyType::MonthlyEventCurrency;
    // Besides real money this takes in customizations, boosters and lootboxes, for which the
    // currency has no meaning.
    default:
      return ECurrencyType::Money;
  }
}

ERewardItemSource LootboxChestSizeExtensions::ToMonthlyEventItemSource(LootboxChestSize size) {
  if (size == LootboxChestSize::S) return ERewardItemSource::MonthlyEventLootboxS;
  if (size == LootboxChestSize::M) return ERewardItemSource::MonthlyEventLootboxM;
  if (size == LootboxChestSize::L) return ERewardItemSource::MonthlyEventLootboxL;
  // Unlike the currency lookup there is no fallback: a size other than the three throws.
  throw engine::RangeError("size");
}
ERewardItemSource LootboxChestSizeExtensions::ToMonthlyEventItemSourceX2(LootboxChestSize size) {
  if (size == LootboxChestSize::S) return ERewardItemSource::MonthlyEventLootboxSx2;
  if (size == LootboxChestSize::M) return ERewardItemSource::MonthlyEventLootboxMx2;
  if (size == LootboxChestSize::L) return ERewardItemSource::MonthlyEventLootboxLx2;
  throw engine::RangeError("size");
}

RewardItem DefaultMonthlyEventConfigData::GetRewardItemForStep(
    const DefaultMonthlyEventStepConfig& step) const {
  const DefaultMonthlyEventRewardConfig& reward = step.rewardConfig;
  // The lootbox must branch off first, since ToRewardItem would turn it into plain money of the
  // configured amount. Two calls for the same chest can differ, so whoever shows a reward and then
  // grants it has to keep the first result.
  return reward.monthlyEventRewardType == Reward::LootBox ? RollLootbox(reward) : reward.ToRewardItem();
}
RewardItem DefaultMonthlyEventRewardConfig::ToRewardItem() const {
  // Every field is filled whatever the type, so RewardItemType decides which of them count. A
  // booster with amount 2 and defaults elsewhere also carries Money and item 0, which mean nothing
  // there.
  return {.RewardItemType = DefaultMonthlyEventRewardTypeExtensions::ToRewardItemType(monthlyEventRewardType),
          .ItemType = customizationType,
          .CurrencyType = GetCurrencyType(),
          .ItemID = customizationItemId,
          .BoosterType = boosterType,
          .Amount = amount};
}

const LootboxChest* DefaultMonthlyEventConfigData::FindLootbox(LootboxChestSize size) const {
  // With two presets of one size the first wins. The pointer leads into the list itself and holds
  // only as long as the list isn't changed.
  auto found = std::ranges::find(lootboxPresets, size, &LootboxChest::chestSize);
  return found == lootboxPresets.end() ? nullptr : &*found;
}
RewardItem DefaultMonthlyEventConfigData::RollLootbox(const DefaultMonthlyEventRewardConfig& reward) const {
  if (const LootboxChest* chest = FindLootbox(reward.chestSize)) return chest->RollLootbox();
  // Throws rather than returning an empty reward, so a missing chest can't pass for a reward of
  // nothing.
  throw engine::StateError("No lootbox chest found for size " + engine::NameOf(reward.chestSize));
}

std::vector<RewardItem> DefaultMonthlyEventConfigData::AllPossibleRewards() const {
  std::vector<RewardItem> rewards;
  for (const DefaultMonthlyEventStepConfig& step : stepsConfigs) {
    // Lootboxes are kept away from GetRewardItemForStep, which would roll one result. Listing all
    // pairs instead makes the answer complete and the same each time; a chest that isn't found
    // adds nothing.
    if (step.rewardConfig.monthlyEventRewardType != Reward::LootBox) {
      rewards.push_back(GetRewardItemForStep(step));
    } else if (const LootboxChest* chest = FindLootbox(step.rewardConfig.chestSize)) {
      for (const RewardChancePair& pair : chest->rewardChancePairs) rewards.push_back(pair.rewardItem);
    }
  }
  // Disabled offers count too, while deals of the day don't. Duplicates stay: one money step, one
  // step with a chest of four pairs and one offer with a reward give six entries.
  for (const OfferCardConfig& offer : contentOffers) {
    if (offer.reward) rewards.push_back(*offer.reward);
  }
  return rewards;
}

// ---- Its look ----

MonthlyEventSeasonSkin::Template MonthlyEventSeasonSkin::GetPrefab(SlotType slot) const {
  // No slot leads to collectablePrefab, which has to be read from its member.
  switch (slot) {
    case SlotType::Logo:
      return logoPrefab;
    case SlotType::Banner:
      return bannerPrefab;
    case SlotType::Background:
      return backgroundPrefab;
    case SlotType::CurrencyIcon:
      return currencyIconPrefab;
    case SlotType::CurrencyIconSmall:
      return currencyIconSmallPrefab;
    case SlotType::TokenIcon:
      return tokenIconPrefab;
    case SlotType::X2OfferIcon:
      return x2OfferIconPrefab;
    case SlotType::CurrencyAnimationIcon:
      return currencyAnimationIconPrefab;
    case SlotType::LoadingScreen:
      return loadingScreenPrefab;
    case SlotType::ContentIcon:
      return contentIconPrefab;
    case SlotType::TokenIconX2:
      return tokenIconX2Prefab;
    case SlotType::OfferAdsContent:
      return offerAdsContentPrefab;
    case SlotType::EventInfoPanel:
      return eventInfoPanelPrefab;
  }
  // A number without an enumerator, such as 5, ends here and gives an empty reference instead of
  // an exception.
  return {};
}

}  // namespace Ortavia::Velodash::MonthlyEvent
