// What rewards are called in reports.
#pragma once

#include <string>

namespace Ortavia::Velodash {
struct BattlePassPrizeSettings;
struct RewardItem;
}  // namespace Ortavia::Velodash

namespace Ortavia::Analytics::Velodash {

struct AnalyticNameExtension {
  /// "Soft_Currency", "Nitro_Booster". Never translated.
  static std::string ToAnalyticName(const Ortavia::Velodash::RewardItem& rewardItem);
  static std::string ToAnalyticName(const Ortavia::Velodash::BattlePassPrizeSettings& settings);
};

}  // namespace Ortavia::Analytics::Velodash
