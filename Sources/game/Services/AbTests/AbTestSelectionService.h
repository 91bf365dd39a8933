// Puts each player into a group of a test, and gives the group its configs.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/json/General.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class ConfigPatcher final : public engine::Object {
 public:
  /// Finds a config by the short name of its class.
  using RootResolver = std::function<engine::Ref<engine::Asset>(std::string_view name)>;
  ConfigPatcher(RootResolver, const engine::json::Settings&,
                const engine::Ref<RiruzuraVozav::Base::ILogger>&) {
    NOT_BUILT;
  }
};

class AbTestSelectionService final : public engine::Object {
 public:
  AbTestSelectionService(const engine::Ref<class ProjectConfigsService>&, const engine::Ref<engine::Asset>&,
                         const engine::Ref<ConfigPatcher>&, const std::string&,
                         const engine::Ref<RiruzuraVozav::Base::ILogger>&) {
    NOT_BUILT;
  }
  void Update() {}
};

}  // namespace Ortavia::Velodash
