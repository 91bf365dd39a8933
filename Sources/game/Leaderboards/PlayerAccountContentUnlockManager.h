// New faces and frames for the player.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class PlayerAccountBank;
class PlayerProfile;

class PlayerAccountContentUnlockManager : public engine::Object {
 public:
  PlayerAccountContentUnlockManager(const engine::Ref<PlayerProfile>&,
                                    const engine::Ref<PlayerAccountBank>&) {
    NOT_BUILT;
  }
  void Initialize() {}
};

SERVICE(PlayerAccountContentUnlockManager, PlayerAccountContentUnlockManager);

}  // namespace Ortavia::Velodash
