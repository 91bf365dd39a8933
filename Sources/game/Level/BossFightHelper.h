// The races against a boss.
#pragma once

namespace Ortavia::Velodash {

struct BossParameters;

struct BossFightHelper {
  /// -1 without bosses.
  static int MaxBossIndex();
  /// The next level is against a boss, and no special one was chosen instead.
  static bool IsBossLevel();
  static void PrepareForBossLevel();
  static bool IsBossesMechanicsUnlocked();

  // ---- Cups, which lead to him ----
  static int CurrentCupsCount();
  static int NumberOfCupsRequiredToUnlockNextBoss();
  static int MaxPlayerPlaceToGetBossCup();
  /// The race that is run again gives no second cup, and leads to no boss.
  static void OnCommonLevelRetryWasSelected();

  // What the current boss is worth. RangeError without bosses.
  static int CurrencyReward();
  static int PremiumCurrencyReward();
  /// KeyError when the bank has none of his type.
  static const BossParameters& CurrentBoss();
};

}  // namespace Ortavia::Velodash
