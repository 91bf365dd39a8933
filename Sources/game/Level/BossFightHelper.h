// The races against a boss.
#pragma once

namespace Ortavia::Velodash {

struct BossFightHelper {
  /// -1 without bosses.
  static int MaxBossIndex();
  /// The next level is against a boss, and no special one was chosen instead.
  static bool IsBossLevel();
  static void PrepareForBossLevel();
};

}  // namespace Ortavia::Velodash
