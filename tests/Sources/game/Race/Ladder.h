// Stands in for the ladder's server.
#pragma once

#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"

namespace Ortavia::Velodash {

// Is provider and service in one, and never has a ladder, an end or a completed event. Its tasks
// finish at once, so whoever awaits them isn't held up.
struct Ladder final : engine::Object, ILeaderboardsService, ILeaderboardsServiceProvider {
  bool online = true;
  bool IsFeatureActive() const override { return true; }
  bool WasFeatureActiveOnPreviousLevel() const override { return true; }
  bool Online() const override { return online; }
  engine::Ref<ILeaderboardsBridge> Bridge() const override { return nullptr; }
  std::optional<engine::DateTime> EndTimestamp() const override { return {}; }
  engine::Task<std::optional<LadderModel>> GetLadderAsync() override { co_return std::nullopt; }
  const std::optional<LadderModel>& LastLadder() const override { return none_; }
  std::vector<VQ::Remote::CompletedEventModel> GetCompletedEvents(bool) const override { return {}; }
  engine::Task<> MarkRewardsAsClaimed(std::string) override { co_return; }
  void InvalidateCache() override {}
  engine::Ref<ILeaderboardsService> GetService() const override {
    // The service is this very object, so a change of online is seen through either interface. The
    // cast is needed because the method is const.
    return engine::Ref<Ladder>(const_cast<Ladder*>(this));
  }

 private:
  // LastLadder returns a reference, so the empty value has to live as long as the object.
  const std::optional<LadderModel> none_;
};

}  // namespace Ortavia::Velodash
