// The player as others see him, on the server too.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class ILeaderboardsServiceProvider;
class PlayerProfile;

class PlayerAccountSyncManager : public engine::Object {
 public:
  PlayerAccountSyncManager(const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                           const engine::Ref<PlayerProfile>&,
                           const engine::Ref<ILeaderboardsServiceProvider>&) {
    NOT_BUILT;
  }
};

SERVICE(PlayerAccountSyncManager, PlayerAccountSyncManager);

}  // namespace Ortavia::Velodash
