// What happens in the game, for those who make it.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Analytics::Velodash {

class AnalyticsManager : public engine::Object {
 public:
  AnalyticsManager(const engine::Ref<RiruzuraVozav::Base::ILogger>&, const std::string&) { NOT_BUILT; }
  engine::Task<> Initialize() { co_return; }
  void SendButtonPressed(const std::string& /*buttonName*/) {}
  engine::Task<std::string> GetAttributionIdAsync() { co_return ""; }
  /// The player's id in the store.
  engine::Task<std::string> GetStoreIdAsync() { co_return ""; }
};

}  // namespace Ortavia::Analytics::Velodash
