// The ladder of the week, and those that have ended.
#pragma once

#include "Sources/game/Leaderboards/ILeaderboardsBridge.h"
#include "engine/core/Subscriptions.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class ILeaderboardsService {
 public:
  using Ladder = std::optional<LadderModel>;

  /// Unset without ladders.
  static engine::Ref<ILeaderboardsService> Current();

  virtual engine::Ref<ILeaderboardsBridge> Bridge() const = 0;
  virtual bool Online() const = 0;
  /// This player is on a ladder.
  virtual bool IsFeatureActive() const = 0;
  virtual bool WasFeatureActiveOnPreviousLevel() const = 0;
  /// When the season ends, as far as the game knows.
  virtual std::optional<engine::DateTime> EndTimestamp() const = 0;
  /// As it was some minutes ago at most; without a connection the last one that came, if any did.
  virtual engine::Task<Ladder> GetLadderAsync() = 0;
  virtual const Ladder& LastLadder() const = 0;
  /// The seasons that the player ended with points. Unclaimed: he has yet to take their prizes.
  virtual std::vector<VQ::Remote::CompletedEventModel> GetCompletedEvents(bool onlyUnclaimed) const = 0;
  /// Also while the server doesn't hear of it: then it is told later.
  virtual engine::Task<> MarkRewardsAsClaimed(std::string eventId) = 0;
  /// The next one who asks gets a new ladder.
  virtual void InvalidateCache() = 0;

 protected:
  ~ILeaderboardsService() = default;
};

class LeaderboardsService final : public engine::Object, public ILeaderboardsService {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;
  LeaderboardsService(engine::Ref<ILogger> logger, engine::Ref<ILeaderboardsBridge> bridge);

  engine::Ref<ILeaderboardsBridge> Bridge() const override { return bridge_; }
  bool Online() const override { return bridge_->HasCompletedLogin(); }
  bool IsFeatureActive() const override;
  bool WasFeatureActiveOnPreviousLevel() const override;
  std::optional<engine::DateTime> EndTimestamp() const override;
  engine::Task<Ladder> GetLadderAsync() override;
  const Ladder& LastLadder() const override { return _cachedLadder; }
  std::vector<VQ::Remote::CompletedEventModel> GetCompletedEvents(bool onlyUnclaimed) const override;
  engine::Task<> MarkRewardsAsClaimed(std::string eventId) override;
  void InvalidateCache() override { _cachedLadderUpdateTime.reset(); }

 private:
  engine::Task<Ladder> UpdateLadderAsync();
  void SetEndTimestamp(engine::DateTime end);

  const engine::Ref<ILogger> _logger;
  const engine::Ref<ILeaderboardsBridge> bridge_;
  Ladder _cachedLadder;
  std::optional<double> _cachedLadderUpdateTime;  // unset: it is too old
  std::optional<engine::Task<Ladder>> update_;    // shared by all who ask meanwhile
  mutable std::optional<engine::DateTime> _endDateCache;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
