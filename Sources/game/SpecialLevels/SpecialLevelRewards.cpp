/*
 * Decides what the chests after a mission hold and gives it to the player. Init() must come first
 * and looks up the main prize; a chest then gives either that prize, once enough ads were watched
 * in the level's mode, or a draw from its own weighted lists. The main prize is the one the level
 * promises until the player has it, and later one that is chosen per mode and kept in the player's
 * progress. TryGiveCurrentChestReward() and TrySelectNextChestIndex() take turns until the chests
 * run out.
 */
#include "Sources/game/SpecialLevels/SpecialLevelRewards.h"

#include <algorithm>

#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"

using namespace engine;

namespace Ortavia::Velodash {

using Helper = SpecialLevelsRewardsHelper;
using Resolver = SpecialLevelChestRewardResolver;

static SpecialLevelsPlayerData& Progress() { return The::PlayerProfile()->SpecialLevelsPlayerData(); }

// Only unlockable items can be owned; currency, boosters and the like can be won again and again.
static bool IsOwned(const RewardItem& reward) {
  return reward.RewardItemType == ERewardItemType::UnlockableItem &&
         UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID);
}

/// None when nothing can be chosen.
static std::optional<RewardItem> ChooseByWeight(const std::vector<RewardItemWithProbability>& rewards) {
  if (rewards.empty()) return {};
  std::vector<std::optional<RewardItem>> choices(rewards.begin(), rewards.end());
  std::vector<float> weights;
  for (const RewardItemWithProbability& reward : rewards) weights.push_back(reward.Probability);
  return RandomUtils::SelectRandom(choices, weights);
}

// ---- The main prize ----

bool Helper::IsPromisedPrizeReceived(const SpecialLevelConfig& level) {
  const RewardItem& promised = level.specialLevelRewardInfo.SpecialLevelRewardToDisplayStartScreen;
  return UnlockCommonHelper::IsReceived(promised.ItemType, promised.ItemID);
}

std::optional<RewardItem> Helper::GetMainPrize(const SpecialLevelConfig& level) {
  if (!IsPromisedPrizeReceived(level))
    return level.specialLevelRewardInfo.SpecialLevelRewardToDisplayStartScreen;
  // A stored prize stays the same between calls until it is given. If the player got the item
  // elsewhere meanwhile, a new one is chosen and stored, so this lookup can change the progress.
  if (Ref<RewardDataBase> chosen = Progress().MainRewardData(level.gameMode)) {
    const RewardItem prize = chosen->ToRewardItem();
    if (!IsOwned(prize)) return prize;
  }
  return TrySetupNewReward(level.gameMode);
}

void Helper::OnRewardedAdWasWatchedToGetChestReward(EGameModeType mode) {
  Progress().IncreaseWatchedRewarded(mode);
}

/// Unset for a kind that can't be a main prize.
static Ref<RewardDataBase> ToRewardData(const RewardItem& reward) {
  auto make = [](auto data, const auto& set) -> Ref<RewardDataBase> { return set(*data), data; };
  switch (reward.RewardItemType) {
    case ERewardItemType::Currency:
    case ERewardItemType::PremiumCurrency:
      return make(New<CurrencyRewardData>(), [&](CurrencyRewardData& data) {
        data.amount = reward.Amount;
        data.isPremium = reward.RewardItemType == ERewardItemType::PremiumCurrency;
      });
    case ERewardItemType::UnlockableItem:
      return make(New<UnlockableItemRewardData>(), [&](UnlockableItemRewardData& data) {
        data.itemType = reward.ItemType;
        data.itemID = reward.ItemID;
      });
    case ERewardItemType::Booster:
      return make(New<BoosterRewardData>(), [&](BoosterRewardData& data) {
        data.boosterType = reward.BoosterType;
        data.amount = reward.Amount;
      });
    case ERewardItemType::CarDetail:
      return make(New<CarDetailRewardData>(), [&](CarDetailRewardData& data) {
        data.detailID = reward.ItemID;
        data.amount = reward.Amount;
      });
    case ERewardItemType::AdsSkipTicket:
      return make(New<AdsSkipTicketRewardData>(),
                  [&](AdsSkipTicketRewardData& data) { data.amount = reward.Amount; });
    default:
      return nullptr;
  }
}

std::optional<RewardItem> Helper::TrySetupNewReward(EGameModeType mode) {
  std::optional<RewardItem> prize = TryGetRandomNotUnlockedItem();
  if (!prize) {
    // Nothing is left to unlock in the lists, so the prize comes from the reserve. A draw that
    // lands on an unlockable item yields no prize at all.
    prize = ChooseByWeight(The::SpecialLevelsRewardsConfig()->ReserveMainRewards());
    if (prize && prize->RewardItemType == ERewardItemType::UnlockableItem) return {};
  }
  const Ref<RewardDataBase> data = prize ? ToRewardData(*prize) : nullptr;
  if (!data) return {};
  Progress().SetMainRewardData(mode, data);
  // Returned from the stored record, so that the caller gets just what GetMainPrize() will find
  // later.
  return data->ToRewardItem();
}

std::optional<RewardItem> Helper::TryGetRandomNotUnlockedItem() {
  std::vector<RewardItem> items;
  auto add = [&](EUnlockableItemType type, int id) {
    RewardItem item{.RewardItemType = ERewardItemType::UnlockableItem, .ItemType = type, .ItemID = id};
    // An item named in both lists enters twice and so counts twice in the draw.
    if (!IsOwned(item)) items.push_back(item);
  };
  const RewardsAndProgressionData& rewards = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  for (const ProgressReward& reward : rewards.ProgressRewards) add(reward.ItemType, reward.ItemID);
  for (const ChestReward& reward : rewards.ChestRewards) {
    if (reward.Type == EChestRewardType::Item) add(reward.ItemType, reward.ItemID);
  }
  if (items.empty()) return {};
  return Random::Rules().Pick(items);
}

// ---- Chests ----

void Resolver::Init(const Ref<SpecialLevelConfig>& level) {
  specialLevelConfig = level;
  mainPrize = Helper::GetMainPrize(*level);
  currentRewardChestIndex = 0;
}

const SpecialLevelRewardChest& Resolver::RewardChest() const {
  return The::SpecialLevelsRewardsConfig()->SpecialLevelRewardChests().at(size_t(currentRewardChestIndex));
}

// The index goes to 1 and 2 with true and then to 3 with false. After that there is no current
// chest, and RewardChest() must not be called.
bool Resolver::TrySelectNextChestIndex() { return ++currentRewardChestIndex < MaxRewardChestsCount; }

// Doesn't move on to the next chest, and gives again if called again, so it belongs once to each
// chest. The event is sent only when something was given.
std::optional<RewardItem> Resolver::TryGiveCurrentChestReward() {
  std::optional<RewardItem> reward = IsMainPrizeDue() ? GiveMainPrize() : GiveOrdinaryReward();
  if (reward) The::LevelEvents()->SpecialLevelRewardReceived.Invoke(specialLevelConfig->ID(), *reward);
  return reward;
}

bool Resolver::IsMainPrizeDue() const {
  const auto* progress = Progress().GetLevelRewardDataByGameModeType(specialLevelConfig->gameMode);
  if (!mainPrize || !progress) return false;
  const SpecialLevelRewardInfo& info = specialLevelConfig->specialLevelRewardInfo;
  // The number needed depends on whether the player has the promised prize. If it is 4, a count of
  // 3 isn't enough and 4 is. Once the promised prize is given, the count starts anew, against the
  // number for the prizes that follow.
  return progress->watchedRewardedAdCount >= (Helper::IsPromisedPrizeReceived(*specialLevelConfig)
                                                  ? info.NeedRewardedToDropCustomization
                                                  : info.NeedRewardedToDropMainPrize);
}

std::optional<RewardItem> Resolver::GiveMainPrize() {
  const std::optional<RewardItem> given = mainPrize;
  // The stored prize is cleared before GetMainPrize() runs below, because that may store the next
  // one, which a later clearing would erase. IsMainPrizeDue() has checked that there is a prize.
  Progress().SetMainRewardData(specialLevelConfig->gameMode, nullptr);
  Progress().ResetWatchedRewarded(specialLevelConfig->gameMode);
  RewardItemExtensions::TryGiveReward(*given, ERewardItemSource::SpecialLevel, 1);
  mainPrize = Helper::GetMainPrize(*specialLevelConfig);  // or the next chest would give it again
  return given;
}

std::optional<RewardItem> Resolver::GiveOrdinaryReward() {
  const std::vector<SpecialLevelRewardList>& lists = RewardChest().Rewards;
  std::optional<RewardItem> reward;
  if (!lists.empty()) {
    // The progress says which of the chest's lists has its turn, by mode and chest; the draw by
    // weight happens inside that list.
    const int list = Progress().GetNextRewardIndex(specialLevelConfig->gameMode, currentRewardChestIndex,
                                                   int(lists.size()));
    reward = ChooseByWeight(lists[size_t(list)].RewardList);
  }
  if (!reward) {
    LogError(Format("chest {0} of the special levels is empty", currentRewardChestIndex + 1));
    return {};
  }
  // The player shall see which part it is.
  RewardItem::ConvertRandomCarDetailRewardToCarDetailReward(*reward);
  return RewardItemExtensions::TryGiveReward(*reward, ERewardItemSource::SpecialLevel, 1) ? reward
                                                                                          : std::nullopt;
}

}  // namespace Ortavia::Velodash
