// Writes remote configs over the built-in ones.
#pragma once

#include <optional>

#include "Sources/game/Services/RemoteConfigs/RemoteConfigRecords.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/json/General.h"

namespace RiruzuraVozav::Base {
// Implements the reduced config interface and is published through SERVICE. CurrentTestInfo gives
// an empty optional, so callers have to cope with having no test. SerializerSettings lends a
// reference to a member, valid only as long as the service lives.
class ILogger;
}

namespace Ortavia::Velodash {

class IConfigs;
class IRemoteConfigsService;

class IReducedProjectConfigsService {
 protected:
  // Protected, so outside code that knows only the reduced interface cannot delete the service
  // through it.
  virtual ~IReducedProjectConfigsService() = default;
};

class ProjectConfigsService final : public engine::Object, public IReducedProjectConfigsService {
 public:
  ProjectConfigsService(bool, const engine::Ref<RiruzuraVozav::Base::ILogger>&, const std::string&) {
    NOT_BUILT;
  }
  void ApplyConfigs(const engine::Ref<IConfigs>&, const engine::Ref<IRemoteConfigsService>&) {}
  /// The test that this device takes part in.
  std::optional<AbTestInfo> CurrentTestInfo() const { return {}; }
  const engine::json::Settings& SerializerSettings() const { return serializerSettings_; }

 private:
  engine::json::Settings serializerSettings_;
};

SERVICE(ProjectConfigsService, ProjectConfigsService);

}  // namespace Ortavia::Velodash
