// The races against a boss. Cups from regular races lead to him; who beats him gets to the next one, and
// after the last begins anew.
#pragma once

namespace Ortavia::Velodash {

enum class EBoss : int;
struct BossParameters;
struct BossSettings;

struct BossFightHelper {
  /// -1 without bosses.
  static int MaxBossIndex();
  /// The next level is against a boss, and no special one was chosen instead.
  static bool IsBossLevel();
  static void PrepareForBossLevel();
  /// He was beaten, or passed over: the way to the next one begins.
  static void CompleteBossLevel();
  static bool IsBossesMechanicsUnlocked();

  static int CurrentBossIndex();
  static int TotalBossPassedCount();
  static int CurrentAttemptCount();
  static void SetCurrentAttemptCount(int count);  // saved with what follows

  // ---- Cups, which lead to him ----
  static int CurrentCupsCount();
  static int NumberOfCupsRequiredToUnlockNextBoss();
  static int MaxPlayerPlaceToGetBossCup();
  static bool IsReadyToBoss();
  /// A cup for a good place, one a level.
  static void OnCommonLevelCompleted(int playerPlace);
  /// The race that is run again gives no second cup, and leads to no boss.
  static void OnCommonLevelRetryWasSelected();

  // ---- Who he is. RangeError for an index without a boss ----
  static const BossSettings& GetBossSettings(int bossIndex);
  /// KeyError when the bank has none of his type.
  static const BossParameters& GetBossParameters(int bossIndex);
  static const BossParameters& CurrentBoss();
  // What the current boss is worth.
  static int CurrencyReward();
  static int PremiumCurrencyReward();

  /// For developers.
  static int GetLevelIndexForBoss(EBoss bossType);
};

}  // namespace Ortavia::Velodash
