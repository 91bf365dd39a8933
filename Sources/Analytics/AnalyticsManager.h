// What happens in the game, for those who make it.
#pragma once

#include "Sources/Common/Network/DeviceCredential.h"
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
  /// For people to read.
  engine::Task<std::string> GetAdvertisingIdAsync() { co_return ""; }
  /// By which the server knows this device. A secret.
  engine::Task<std::string> GetStoreIdAsync() { co_return DeviceCredential::Get(); }
  /// How often the game was started.
  int SessionId() const { return 0; }
};

}  // namespace Ortavia::Analytics::Velodash
