// Where the ladders come from.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class ILeaderboardsServiceProvider {
 protected:
  virtual ~ILeaderboardsServiceProvider() = default;
};

class LeaderboardsServiceProvider final : public engine::Object, public ILeaderboardsServiceProvider {
 public:
  explicit LeaderboardsServiceProvider(const engine::Ref<RiruzuraVozav::Base::ILogger>&) { NOT_BUILT; }
};

}  // namespace Ortavia::Velodash
