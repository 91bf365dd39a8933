// Asks the player to update the game.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class StoreLinkService;

class HardSoftUpdateService : public engine::Object {
 public:
  HardSoftUpdateService(const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                        const engine::Ref<StoreLinkService>&, const std::string&, bool) {
    NOT_BUILT;
  }
  engine::Task<> InitializeAsync() { co_return; }
};

}  // namespace Ortavia::Velodash
