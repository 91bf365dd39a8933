// Where the ladders come from.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class ILeaderboardsService {
 public:
  /// Unset without ladders.
  static engine::Ref<ILeaderboardsService> Current();

  /// This player is on a ladder.
  virtual bool IsFeatureActive() const = 0;
  virtual bool WasFeatureActiveOnPreviousLevel() const = 0;
  virtual bool Online() const = 0;

 protected:
  ~ILeaderboardsService() = default;
};

class ILeaderboardsServiceProvider {
 public:
  /// Unset without ladders.
  virtual engine::Ref<ILeaderboardsService> GetService() const = 0;

 protected:
  virtual ~ILeaderboardsServiceProvider() = default;
};

class LeaderboardsServiceProvider final : public engine::Object, public ILeaderboardsServiceProvider {
 public:
  explicit LeaderboardsServiceProvider(const engine::Ref<RiruzuraVozav::Base::ILogger>&) { NOT_BUILT; }
  engine::Ref<ILeaderboardsService> GetService() const override { return NOT_BUILT, nullptr; }
};

SERVICE(ILeaderboardsServiceProvider, LeaderboardsServiceProvider);

}  // namespace Ortavia::Velodash
