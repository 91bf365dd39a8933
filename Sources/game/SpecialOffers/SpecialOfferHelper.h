// Finds what is in a special offer.
#pragma once

#include <vector>

namespace Ortavia::Velodash {

enum class ERewardItemType : int;
struct SpecialOfferRewardItem;

struct SpecialOfferHelper {
  /// The first of that type; null when there is none.
  static const SpecialOfferRewardItem* FindRewardItem(const std::vector<SpecialOfferRewardItem>& rewards,
                                                      ERewardItemType type);
  /// Its amount, or 0.
  static int AmountOf(const std::vector<SpecialOfferRewardItem>& rewards, ERewardItemType type);

  struct Boosters {
    const SpecialOfferRewardItem *shieldBoosterReward = nullptr, *nitroBoosterReward = nullptr;
    int Shields() const;
    int Nitros() const;
  };
  /// Of an offer that consists of these two. Anything else in it is logged.
  static Boosters FindBoosterSpecialOfferHardcodedRewards(const std::vector<SpecialOfferRewardItem>& rewards);
};

}  // namespace Ortavia::Velodash
