// The battle pass: seasons of stages with prizes, which begin for each player when the one before is over.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

class BattlePassSeason;
struct BattlePassSeasonSettings;

/// Seasons begin and end only where the player comes to the start screen, once the server has told the time.
class BattlePassManager final : public engine::Object {
 public:
  explicit BattlePassManager(engine::Ref<UnixTimeProvider> unixTimeProvider);
  void Dispose();

  static bool IsBattlePassEnabled();
  /// The player has raced enough.
  static bool IsBattlePassAvailableNoSync();
  bool IsCurrentSeasonAvailable() const { return bool(currentBattlePassSeason_); }
  /// Something can still be won, as far as the game knows without the server.
  bool IsBattlePassInProgressNoSync() const;
  bool IsBattlePassSeasonTimeInSync() const { return isBattlePassSeasonTimeInSync_; }
  /// Its screen may open.
  bool IsBattlePassUIAvailable() const;
  /// A race gives experience now.
  bool NeedGiveExperience() const;

  int CurrentSeasonIndex() const;  // -1 before the first
  /// Unset between seasons.
  const engine::Ref<BattlePassSeason>& CurrentBattlePassSeason() const { return currentBattlePassSeason_; }
  bool SeasonIsBeenStarted(int seasonIndex) const;
  /// Its season is over.
  bool IsBattlePassCarNoLongerAvailable(int carId) const;

 private:
  void OnStartScreenShowing();
  void OnServerTime(bool isKnown);
  void TryInitCurrentBattlePassSeason();
  void TryStartNewSeason();
  void StartNewSeason(const BattlePassSeasonSettings& settings, int64_t endTime);
  void EndCurrentSeason();

  const engine::Ref<UnixTimeProvider> unixTimeProvider_;
  engine::Ref<BattlePassSeason> currentBattlePassSeason_;
  bool isBattlePassSeasonTimeInSync_ = false, isDisposed_ = false;
  engine::Subscriptions listens_;
};

SERVICE(BattlePassManager, BattlePassManager);

}  // namespace Ortavia::Velodash
