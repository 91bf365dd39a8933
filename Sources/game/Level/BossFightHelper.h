// The races against a boss.
#pragma once

namespace Ortavia::Velodash {

struct BossFightHelper {
  /// -1 without bosses.
  static int MaxBossIndex();
  /// The next level is against a boss, and no special one was chosen instead.
  static bool IsBossLevel();
  static void PrepareForBossLevel();
  // What the current boss is worth. RangeError without bosses.
  static int CurrencyReward();
  static int PremiumCurrencyReward();
};

}  // namespace Ortavia::Velodash
