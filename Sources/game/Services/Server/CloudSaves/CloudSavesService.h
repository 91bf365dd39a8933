// The player's progress on the server.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class UserLoginService;

/// Until it is reached, a save from the server replaces the profile without a word.
class IPlayerSaveBarrier {
 public:
  virtual bool IsReachedPlayerSave() const = 0;

 protected:
  ~IPlayerSaveBarrier() = default;
};

class CloudSavesService : public engine::Object {
 public:
  CloudSavesService(const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                    const engine::Ref<RiruzuraVozav::Base::ILogger>&, const engine::Ref<IPlayerSaveBarrier>&,
                    const engine::Ref<UserLoginService>&) {
    NOT_BUILT;
  }
  engine::Task<> InitializeAsync() { co_return; }
};

SERVICE(CloudSavesService, CloudSavesService);

}  // namespace Ortavia::Velodash
