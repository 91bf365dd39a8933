// An event of a day or a week.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class LiveOpsEvent : public engine::Object {
 public:
  bool IsEventActive() const { return NOT_BUILT, false; }  // it runs now
  bool IsEventTriggered() const { return NOT_BUILT, false; }
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
