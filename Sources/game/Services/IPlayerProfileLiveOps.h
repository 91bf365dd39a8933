// What the live events need of the player's profile.
#pragma once

#include <vector>

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

struct LiveOpsEventSnapshot;

class IPlayerProfileLiveOps {
 public:
  using Snapshots = std::vector<engine::Ref<LiveOpsEventSnapshot>>;

  virtual int CurrentLevel() const = 0;
  virtual Snapshots& LiveOpsEventsSnapshots() = 0;
  virtual void Save() = 0;

 protected:
  ~IPlayerProfileLiveOps() = default;
};

/// The current one.
SERVICE(IPlayerProfileLiveOps, PlayerProfileLiveOps);

}  // namespace Ortavia::Velodash
