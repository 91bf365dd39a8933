// A season of the battle pass while it runs.
#pragma once

#include "Sources/Common/Update/IUpdatable.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeasonStages.h"
#include "engine/core/TimeSpan.h"

namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

/// Counts down by the server's clock.
class BattlePassSeasonTime final : public engine::Object, public ::IUpdatable {
 public:
  engine::Event<> SeasonTimeEnded;  // once

  explicit BattlePassSeasonTime(engine::Ref<UnixTimeProvider> clock) : clock_(std::move(clock)) {}
  void EnableBattlePassSeasonTimer();
  void DisableBattlePassSeasonTimer();

  static int64_t SeasonEndTime();
  /// In seconds; negative after the end.
  int64_t LeftSeasonTime() const;
  engine::TimeSpan TimeSpanLeftSeasonTime() const {
    return engine::TimeSpan::FromSeconds(double(LeftSeasonTime()));
  }

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float) override;

 private:
  const engine::Ref<UnixTimeProvider> clock_;
};

/// It keeps the settings with which it began. What the player has reached in it lies in his profile.
class BattlePassSeason final : public engine::Object {
 public:
  BattlePassSeason(int seasonIndex, const BattlePassSeasonSettings& settings,
                   engine::Ref<UnixTimeProvider> clock);
  void Dispose() { time_->DisableBattlePassSeasonTimer(); }

  int SeasonIndex() const { return seasonIndex_; }
  const BattlePassSeasonStages& Stages() const { return stages_; }
  const BattlePassSeasonStageClaim& Claim() const { return claim_; }
  BattlePassSeasonTime& Time() const { return *time_; }

  /// What the store sells as its premium. Seasons with the same product share one purchase.
  EProductName CurrentStoreProductName() const { return currentStoreProductName; }
  bool HasPremium() const;

  // From 0 to 1, on the way to the next stage.
  float CurrentNormalizedProgress() const;
  static float PrevNormalizedProgress();  // before the last points came
  /// The last points have reached a stage.
  bool IsStageJustUnlocked() const { return PrevNormalizedProgress() > CurrentNormalizedProgress(); }

  bool IsSeasonTimeEnded() const { return time_->LeftSeasonTime() < 1; }
  /// Nothing can be won in it any more.
  bool IsSeasonEnded() const;
  /// The premium prizes with which it is advertised, the best first.
  std::vector<BattlePassStageSettings> GetSeasonTopStages() const;

 private:
  const int seasonIndex_;
  const EProductName currentStoreProductName;
  const BattlePassSeasonStages stages_;
  const BattlePassSeasonStageClaim claim_;
  const engine::Ref<BattlePassSeasonTime> time_;
};

}  // namespace Ortavia::Velodash
