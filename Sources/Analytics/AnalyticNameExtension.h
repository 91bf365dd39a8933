// What rewards are called in reports.
#pragma once

#include <string>

namespace Ortavia::Velodash {
struct RewardItem;
}

namespace Ortavia::Analytics::Velodash {

struct AnalyticNameExtension {
  /// "Soft_Currency", "Nitro_Booster". Never translated.
  static std::string ToAnalyticName(const Ortavia::Velodash::RewardItem& rewardItem);
};

}  // namespace Ortavia::Analytics::Velodash
