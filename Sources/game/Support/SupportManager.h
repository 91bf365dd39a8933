// The way to the help desk.
#pragma once

#include <string>

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash::Services::Support {

class HelpDeskSettings;

class SupportManager final : public engine::Object {
 public:
  explicit SupportManager(engine::Ref<RiruzuraVozav::Base::ILogger> logger);
  /// Once; without its settings there is no help desk.
  engine::Task<> Initialize();
  /// A desktop has none unless one is connected.
  static bool HasHelpDesk();
  /// Ends when the player has closed it; at once when there is none.
  engine::Task<> OpenSupportAndWaitClose();

 private:
  /// What support needs to know of the player's game and device.
  engine::Task<> AddInvisibleCustomFields();
  static std::string GetSystemInfo();
  static std::string GetPlatform();

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  bool _hasStartedInit = false;
  engine::Ref<HelpDeskSettings> settings_;  // unset until they are loaded
};

}  // namespace Ortavia::Velodash::Services::Support

namespace Ortavia::Velodash {
SERVICE(Services::Support::SupportManager, SupportManager);
}  // namespace Ortavia::Velodash
