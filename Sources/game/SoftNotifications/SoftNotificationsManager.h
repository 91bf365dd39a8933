// Asks whether the game may send notifications.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class SoftNotificationsManager : public engine::Object {
 public:
  SoftNotificationsManager() { NOT_BUILT; }
  engine::Task<> Initialize() { co_return; }
};

}  // namespace Ortavia::Velodash
