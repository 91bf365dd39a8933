// The player at the game server.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
class IUpdateSender;
}  // namespace RiruzuraVozav::Base
namespace Ortavia::Velodash::Startup {
class IScreenResolutionService;
}

namespace Ortavia::Velodash {

class HardSoftUpdateService;
class IReducedProjectConfigsService;

class UserLoginService : public engine::Object {
 public:
  UserLoginService(const engine::Ref<RiruzuraVozav::Base::ILogger>&,
                   const engine::Ref<HardSoftUpdateService>&,
                   const engine::Ref<IReducedProjectConfigsService>&,
                   const engine::Ref<RiruzuraVozav::Base::IUpdateSender>&,
                   const engine::Ref<Startup::IScreenResolutionService>&, const std::string&,
                   const std::string&) {
    NOT_BUILT;
  }
  engine::Task<> InitializeAsync(std::string) { co_return; }
  /// At the server; empty while the player isn't logged in.
  std::string AccountId() const { return ""; }
  /// The server wants all catalogues anew.
  int64_t ClearAll() const { return 0; }
};

SERVICE(UserLoginService, UserLoginService);

}  // namespace Ortavia::Velodash
