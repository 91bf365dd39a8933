// Stands in for the ladder's server.
#pragma once

#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"

namespace Ortavia::Velodash {

struct Ladder final : engine::Object, ILeaderboardsService, ILeaderboardsServiceProvider {
  bool online = true;
  bool IsFeatureActive() const override { return true; }
  bool WasFeatureActiveOnPreviousLevel() const override { return true; }
  bool Online() const override { return online; }
  engine::Ref<ILeaderboardsService> GetService() const override { return engine::Ref<Ladder>(const_cast<Ladder*>(this)); }
};

}  // namespace Ortavia::Velodash
