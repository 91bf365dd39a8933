/*
 * Builds reward items and bundles, describes them in text, and hands them to the reward system.
 * The bundle makers go through the item makers and CreateBundle, so that each shape is filled in
 * one place. Giving a bundle means giving its rewards one after another, in list order.
 */
#include "Sources/game/Collectables/SecretBox/SecretBoxHelper.h"

#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "engine/core/Format.h"

using engine::Format, engine::NameOf;

namespace Ortavia::Velodash {

RewardItem SecretBoxHelper::CreateCurrencyReward(int amount) {
  // Only the fields that matter for this type are named; the rest keep their defaults. The other
  // makers do the same.
  return {.RewardItemType = ERewardItemType::Currency, .Amount = amount};
}
RewardItem SecretBoxHelper::CreateBoosterReward(EBoosterType boosterType, int amount) {
  return {.RewardItemType = ERewardItemType::Booster, .BoosterType = boosterType, .Amount = amount};
}
RewardItem SecretBoxHelper::CreateCarDetailReward(int carDetailId, int amount) {
  // Names one certain part by its ID, unlike the random reward below, which fixes only the rarity.
  return {.RewardItemType = ERewardItemType::CarDetail, .ItemID = carDetailId, .Amount = amount};
}
RewardItem SecretBoxHelper::CreateRandomCarDetailReward(ERarity rarity, int amount) {
  return {.RewardItemType = ERewardItemType::RandomCarDetail, .CarDetailRarity = rarity, .Amount = amount};
}

RewardBundle SecretBoxHelper::CreateBundle(std::string bundleName, std::vector<RewardItem> rewards,
                                           float weight) {
  return {std::move(bundleName), std::move(rewards), weight};
}
RewardBundle SecretBoxHelper::CreateTypicalBundle(std::string bundleName, int currencyAmount, int nitroAmount,
                                                  int shieldAmount, float weight) {
  // The order is fixed: money, nitro, shield. Amounts of 100, 0 and 2 give two rewards, 100 money
  // and 2 shields; if no amount is above zero, the bundle comes out empty.
  std::vector<RewardItem> rewards;
  if (currencyAmount > 0) rewards.push_back(CreateCurrencyReward(currencyAmount));
  if (nitroAmount > 0) rewards.push_back(CreateBoosterReward(EBoosterType::Nitro, nitroAmount));
  if (shieldAmount > 0) rewards.push_back(CreateBoosterReward(EBoosterType::Shield, shieldAmount));
  return CreateBundle(std::move(bundleName), std::move(rewards), weight);
}
RewardBundle SecretBoxHelper::CreateCarPartsBundle(std::string bundleName, ERarity rarity, int amount,
                                                   float weight) {
  // Holds a single reward, so the amount belongs to one random-part item and is not spread over
  // several.
  return CreateBundle(std::move(bundleName), {CreateRandomCarDetailReward(rarity, amount)}, weight);
}

std::string SecretBoxHelper::GetRewardDescription(const RewardItem& reward) {
  switch (reward.RewardItemType) {
    case ERewardItemType::Currency:
      return Format("{0} Money", reward.Amount);
    case ERewardItemType::PremiumCurrency:
      return Format("{0} Premium Currency", reward.Amount);
    case ERewardItemType::Booster:
      return Format("{0}x {1}", reward.Amount, NameOf(reward.BoosterType));
    case ERewardItemType::CarDetail: {
      // The bank may not know the ID, hence the fallback text below instead of reading a name
      // through an unset reference.
      engine::Ref<CarDetail> detail = The::CarDetailsBank()->GetItemT(reward.ItemID);
      return Format("{0}x {1}", reward.Amount,
                    detail ? detail->data.detailName.defaultText : "Unknown Car Detail");
    }
    case ERewardItemType::RandomCarDetail:
      return Format("{0}x Random {1} Car Detail", reward.Amount, NameOf(reward.CarDetailRarity));
    // Types without a case of their own still get a text, so a bundle's description has one entry
    // for each reward.
    default:
      return "Unknown Reward";
  }
}

std::string SecretBoxHelper::GetBundleDescription(const RewardBundle& bundle) {
  if (bundle._rewards.empty()) return "Empty Bundle";
  std::string text = bundle._bundleName + ": ";
  for (const RewardItem& reward : bundle._rewards) {
    // Compares addresses, not values, so that an equal reward later in the list still gets its
    // comma. Two rewards read as "Name: 100 Money, 2x Shield".
    if (&reward != &bundle._rewards.front()) text += ", ";
    text += GetRewardDescription(reward);
  }
  return text;
}

void SecretBoxHelper::ApplyReward(const RewardItem& reward, ECurrencyIncomeSource currencyIncomeSource) {
  // Starts from the sources of the chest and then replaces the currency source with the caller's,
  // so the assignment has to come after this call.
  RewardItemSourcesData sources =
      RewardItemExtensions::GetRewardGivingSourcesData(ERewardItemSource::LiveOpsTreasureMondayChest);
  sources.CurrencyIncomeSource = currencyIncomeSource;
  RewardItemExtensions::TryGiveReward(reward, sources, -1);
}

void SecretBoxHelper::ApplyBundle(const RewardBundle& bundle, ECurrencyIncomeSource currencyIncomeSource) {
  // An empty bundle is only logged; the loop below then has nothing to give.
  if (bundle._rewards.empty()) {
    engine::LogWarning("Attempted to apply null or empty bundle from SecretBox");
  }
  for (const RewardItem& reward : bundle._rewards) ApplyReward(reward, currencyIncomeSource);
}

}  // namespace Ortavia::Velodash
