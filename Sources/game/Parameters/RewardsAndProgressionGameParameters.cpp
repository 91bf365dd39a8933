/*
 * Describes the economy settings to reflection, states which configured values are refused, and
 * answers questions that depend on the player's progress. The checks look at the data alone, while
 * the questions about the garage, the store and the social networks read the profile at each call.
 * The garage type takes another path: a selector built on first use starts from the configured
 * type and lets a choice stored on the device override it.
 */
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SocialNetworksPlayerData.h"
#include "Sources/game/RewardItems/ConfigFaults.h"
#include "engine/storage/Preferences.h"

namespace Ortavia::Velodash {

REFLECT(BossSettings) {
  FIELD(Type);
  FIELD(CupCount);
  FIELD(CurrencyReward);
  FIELD(PremiumCurrencyReward);
}
REFLECT(SocialNetworkLink) {
  FIELD(Network);
  FIELD(DisplayName);
  FIELD(Url);
}
REFLECT(SocialNetworksData) {
  FIELD(FeatureEnabled);
  FIELD(MinCompletedLevelsToShow);
  FIELD(RewardAmount);
  FIELD(Networks).With(JsonListConverter());
}
REFLECT(RewardsAndProgressionData) {
  FIELD(LevelsToOpenGarage);
  FIELD(LevelsToOpenStore);
  FIELD(LevelsToShowProgress);
  FIELD(UseRetryButtonForCommonLevel);
  FIELD(ShowPremiumCurrency);
  FIELD(CanUnlockInGarage);
  FIELD(EnableUpgradeByAdWhenNoMoney);
  FIELD(UpgradeByAdWhenNoMoneyMinLevelIndex);
  FIELD(UpgradeRewardedCurrency);
  FIELD(ShopRewardedCurrency);
  FIELD(NotEnoughMoneyFirstRewardedCurrency);
  FIELD(NotEnoughMoneySecondRewardedCurrency);
  FIELD(NotEnoughMoneyLootbox);
  FIELD(EnableGarageRewarded);
  FIELD(GarageRewardedCurrency);
  FIELD(CurrencyRewardByPlayerPlace);
  FIELD(DefaultProgressUnlockStep);
  FIELD(ProgressFillDuration);
  FIELD(ProgressRewards);
  FIELD(LevelsToShowFirstChest);
  FIELD(ChestOpenLevelCount);
  FIELD(ChestCurrencyReward);
  FIELD(ChestRewards);
  FIELD(LevelsToActivateBossMechanic);
  FIELD(MaxPlayerPlaceToGetBossCup);
  FIELD(BossStartByReward);
  FIELD(BossFailMode);
  FIELD(Bosses);
  FIELD(garageType);
  FIELD(LevelCompletedUI);
  FIELD(MoneyOfferWithLootbox);
  FIELD(BonusMeterMultipliers);
  FIELD(SocialNetworks);
}
REFLECT(RewardsAndProgressionGameParameters) {
  BASE(Asset);
  FIELD(data);
}

// A condition that holds marks a fault. Both ends of the range pass: 0 and 100 cups are accepted,
// -1 and 101 are not.
void BossSettings::RefuseFaults() const {
  constexpr int mostCups = 100;  // the results show each
  Refuse(CupCount < 0 || CupCount > mostCups, "so many cups lead to no boss");
  Refuse(CurrencyReward < 0 || PremiumCurrencyReward < 0, "a reward below 0");
}
void RewardsAndProgressionData::RefuseFaults() const {
  Refuse(std::ranges::any_of(CurrencyRewardByPlayerPlace, [](int money) { return money < 0; }),
         "a place that costs money");
  // Written as a negated >= so that NaN is refused too, as every comparison with NaN is false. A
  // multiplier of exactly 1 passes.
  Refuse(std::ranges::any_of(BonusMeterMultipliers, [](float times) { return !(times >= 1); }),
         "an ad that makes the prize smaller");
  // The smallest of the three stands for all: 200, 200 and 0 give 0 and are refused. The upgrade
  // ad counts only while it is enabled, so its amount may be 0 when it is off.
  Refuse(std::min({ShopRewardedCurrency, NotEnoughMoneyFirstRewardedCurrency,
                   NotEnoughMoneySecondRewardedCurrency}) <= 0 ||
             (EnableUpgradeByAdWhenNoMoney && UpgradeRewardedCurrency <= 0),
         "an ad for nothing");
  Refuse(ChestCurrencyReward < 0, "a chest with less than nothing");
  // An empty lootbox matters only while the offer uses it, which is the condition that Uses
  // applies to this field. The optional is tested before it is dereferenced.
  Refuse(MoneyOfferWithLootbox && NotEnoughMoneyLootbox && NotEnoughMoneyLootbox->rewardChancePairs.empty(),
         "a lootbox without rewards");
  for (const ProgressReward& reward : ProgressRewards) RefuseMissing(reward.ItemType, reward.ItemID);
  for (const ChestReward& reward : ChestRewards) {
    // Only chests of type Item name an item, so the item fields of the others aren't looked up.
    if (reward.Type == EChestRewardType::Item) RefuseMissing(reward.ItemType, reward.ItemID);
  }
}

SocialNetworksData::SocialNetworksData() {
  using enum ESocialNetwork;
  // The first element spells out std::pair so that the type of the whole list can be deduced; the
  // braces after it then convert to that type. Each network gets an entry even before a config
  // names one, with its display name and no address yet.
  for (auto [network, name] : {std::pair{Instagram, "Instagram"},
                               {TikTok, "TikTok"},
                               {Facebook, "Facebook"},
                               {YouTube, "YouTube"},
                               {Discord, "Discord"},
                               {Telegram, "Telegram"},
                               {X, "X"},
                               {Twitch, "Twitch"}}) {
    Networks.data.push_back({network, name, ""});
  }
}
// This counts with CompletedLevelsCount, but the garage and the store use
// CompletedRegularAndBossLevelsCount, so equal thresholds needn't be reached together.
bool SocialNetworksData::IsFeatureEnabled() const {
  return FeatureEnabled && The::PlayerProfile()->CompletedLevelsCount() >= MinCompletedLevelsToShow;
}
// An amount below 1 switches the reward off for every network. FeatureEnabled isn't considered
// here, so a caller that cares asks IsFeatureEnabled as well.
bool SocialNetworksData::IsRewardAvailable(ESocialNetwork network) const {
  return RewardAmount >= 1 && !The::PlayerProfile()->SocialNetworksPlayerData().IsRewardClaimed(network);
}
// The first entry wins if a network is listed twice. The pointer leads into Networks.data, so it
// must not be kept across a change of that list.
const SocialNetworkLink* SocialNetworksData::GetLink(ESocialNetwork network) const {
  auto found = std::ranges::find(Networks.data, network, &SocialNetworkLink::Network);
  return found == Networks.data.end() ? nullptr : &*found;
}

// The thresholds are inclusive: with LevelsToOpenStore at 1, the store is closed at 0 completed
// levels and opens at 1.
static int CompletedLevels() { return The::PlayerProfile()->CompletedRegularAndBossLevelsCount(); }
bool RewardsAndProgressionData::IsGarageOpen() const { return CompletedLevels() >= LevelsToOpenGarage; }
bool RewardsAndProgressionData::IsStoreOpen() const { return CompletedLevels() >= LevelsToOpenStore; }

constexpr std::string_view GarageTypeDebugKey = "GarageTypeDebug";
// Has to lie outside EGarageType. 0 would not do, as it is Standart, which is a valid choice.
constexpr int NotSelectedGarageType = -1;

// Both types start as the configured one, and only the used one gives way to a stored choice.
// ConfigType therefore still tells what the config said.
GarageTypeSelector::GarageTypeSelector(EGarageType configType)
    : configType_(configType), usedType_(configType) {
  int64_t chosen = engine::Preferences::Whole(GarageTypeDebugKey, NotSelectedGarageType);
  if (chosen != NotSelectedGarageType) usedType_ = EGarageType(chosen);
}
// The member changes along with the preference, so UsedType answers with the new type at once and
// the next selector built on this device finds it too.
void GarageTypeSelector::SetDebugType(EGarageType type) {
  usedType_ = type;
  engine::Preferences::SetWhole(GarageTypeDebugKey, int64_t(type));
  engine::Preferences::Save();
}
void GarageTypeSelector::ResetDebugType() {
  usedType_ = configType_;
  // The key is deleted, not set to the configured type. Otherwise a later change of the config
  // would be hidden by the old value.
  engine::Preferences::Delete(GarageTypeDebugKey);
  engine::Preferences::Save();
}

// The selector copies garageType at the first call, so the config must be filled in by then; a
// later change of the field doesn't reach it. Later calls return the same object, which keeps a
// debug choice visible to all who ask.
GarageTypeSelector& RewardsAndProgressionData::GarageTypeSelector() {
  if (!garageTypeSelector_) garageTypeSelector_.emplace(garageType);
  return *garageTypeSelector_;
}

}  // namespace Ortavia::Velodash
