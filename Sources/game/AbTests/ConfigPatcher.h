// Changes single values of the live configs.
#pragma once

#include <functional>

#include "engine/assets/Asset.h"
#include "engine/json/General.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class ConfigPatcher final : public engine::Object {
 public:
  /// Finds a config by the short name of its class.
  using RootResolver = std::function<engine::Ref<engine::Asset>(std::string_view name)>;
  ConfigPatcher(RootResolver rootResolver, engine::json::Settings serializerSettings,
                engine::Ref<RiruzuraVozav::Base::ILogger> logger)
      : _rootResolver(std::move(rootResolver)),
        _serializerSettings(std::move(serializerSettings)),
        _logger(std::move(logger)) {}

  /// "CarBank.cars[id=7].data.price": members by name, elements of lists by number or by a member's value,
  /// entries of maps by key. The value is JSON, or a plain text for a text. What can't be done is logged, and
  /// changes nothing.
  void OverrideValue(const std::string& path, const std::string& value) const;

 private:
  const RootResolver _rootResolver;
  const engine::json::Settings _serializerSettings;
  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
};

}  // namespace Ortavia::Velodash
