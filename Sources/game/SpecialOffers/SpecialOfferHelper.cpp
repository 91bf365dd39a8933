/*
 * Searches the rewards of an offer by type and reads their amounts. The results are pointers into
 * the caller's vector, so they hold just as long as that vector lives and isn't changed. A reward
 * that is absent is a null pointer, which the amount methods turn into 0.
 */
#include "Sources/game/SpecialOffers/SpecialOfferHelper.h"

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

namespace Ortavia::Velodash {

using Helper = SpecialOfferHelper;

static int AmountIn(const SpecialOfferRewardItem* reward) { return reward ? reward->Amount : 0; }

const SpecialOfferRewardItem* Helper::FindRewardItem(const std::vector<SpecialOfferRewardItem>& rewards,
                                                     ERewardItemType type) {
  // Compares the type alone, so of several boosters it finds the first, whatever its BoosterType.
  auto found = std::ranges::find(rewards, type, &RewardItem::RewardItemType);
  return found == rewards.end() ? nullptr : &*found;
}
int Helper::AmountOf(const std::vector<SpecialOfferRewardItem>& rewards, ERewardItemType type) {
  return AmountIn(FindRewardItem(rewards, type));
}

int Helper::Boosters::Shields() const { return AmountIn(shieldBoosterReward); }
int Helper::Boosters::Nitros() const { return AmountIn(nitroBoosterReward); }

Helper::Boosters Helper::FindBoosterSpecialOfferHardcodedRewards(
    const std::vector<SpecialOfferRewardItem>& rewards) {
  Boosters boosters;
  for (const SpecialOfferRewardItem& reward : rewards) {
    const bool isBooster = reward.RewardItemType == ERewardItemType::Booster;
    // The first of each kind wins. With Shield 3, Shield 5 and Nitro 2, the second shield falls
    // through to the error below, Shields() gives 3 and Nitros() gives 2; amounts aren't added up.
    if (isBooster && reward.BoosterType == EBoosterType::Shield && !boosters.shieldBoosterReward) {
      boosters.shieldBoosterReward = &reward;
    } else if (isBooster && reward.BoosterType == EBoosterType::Nitro && !boosters.nitroBoosterReward) {
      boosters.nitroBoosterReward = &reward;
    } else {
      engine::LogError("Unsupported reward, or duplicated " +
                       std::string(engine::NameOf(reward.RewardItemType)));
    }
  }
  // A missing booster is logged, but the result stays usable: its pointer is null and its amount
  // 0.
  if (!boosters.shieldBoosterReward) engine::LogError("didnt found reward Booster Shield");
  if (!boosters.nitroBoosterReward) engine::LogError("didnt found reward Booster Nitro");
  return boosters;
}

}  // namespace Ortavia::Velodash
