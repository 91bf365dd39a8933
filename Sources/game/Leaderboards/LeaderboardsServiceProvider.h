// Where the ladders come from.
#pragma once

#include "Sources/game/Leaderboards/LeaderboardsService.h"
#include "Sources/game/Services/Service.h"

namespace Ortavia::Velodash {

class ILeaderboardsServiceProvider {
 public:
  /// Unset without ladders.
  virtual engine::Ref<ILeaderboardsService> GetService() const = 0;

 protected:
  // Protected, so nobody can delete a provider through this interface; its life is managed through
  // the concrete object.
  virtual ~ILeaderboardsServiceProvider() = default;
};

// Makes one service and keeps it for its whole life, so those who ask this provider share the same
// cached ladder and the same running request.
class LeaderboardsServiceProvider final : public engine::Object, public ILeaderboardsServiceProvider {
 public:
  LeaderboardsServiceProvider(const engine::Ref<RiruzuraVozav::Base::ILogger>& logger,
                              const engine::Ref<ILeaderboardsBridge>& bridge)
      : service_(engine::New<LeaderboardsService>(logger, bridge)) {}
  engine::Ref<ILeaderboardsService> GetService() const override { return service_; }

 private:
  const engine::Ref<LeaderboardsService> service_;
};

SERVICE(ILeaderboardsServiceProvider, LeaderboardsServiceProvider);

}  // namespace Ortavia::Velodash
