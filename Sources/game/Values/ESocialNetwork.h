// The networks on which the game has pages.
#pragma once

#include <string>

namespace Ortavia::Velodash {

enum class ECurrencyIncomeSource : int;

enum class ESocialNetwork : int {
  Instagram = 0,
  TikTok = 1,
  Facebook = 2,
  YouTube = 3,
  Discord = 4,
  Telegram = 5,
  X = 6,
  Twitch = 7,
};

struct ESocialNetworkExtensions {
  static std::string GetAnalyticsName(ESocialNetwork network);
  /// What a reward for a visit is booked as.
  static ECurrencyIncomeSource ToIncomeSource(ESocialNetwork network);
};

}  // namespace Ortavia::Velodash
