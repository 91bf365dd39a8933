// The races against a boss.
#pragma once

namespace Ortavia::Velodash {

struct BossFightHelper {
  /// -1 without bosses.
  static int MaxBossIndex();
  /// The next level is against a boss.
  static void PrepareForBossLevel();
};

}  // namespace Ortavia::Velodash
