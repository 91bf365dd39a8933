// The way to the help desk.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash::Services::Support {

class SupportManager : public engine::Object {
 public:
  explicit SupportManager(const engine::Ref<RiruzuraVozav::Base::ILogger>&) { NOT_BUILT; }
  engine::Task<> Initialize() { co_return; }
  /// Ends when the player has closed it; at once when there is none.
  engine::Task<> OpenSupportAndWaitClose() { co_return; }
};

}  // namespace Ortavia::Velodash::Services::Support
