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
};

}  // namespace Ortavia::Velodash::Services::Support
