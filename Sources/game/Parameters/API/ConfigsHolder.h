// The configs and banks of the game, loaded once by the start-up.
#pragma once

#include <string_view>
#include <vector>

#include "Sources/game/Services/Service.h"
#include "engine/assets/Asset.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

class ConfigsHolder : public engine::Object {
 public:
  /// One after another. A file that can't be loaded is logged, and the rest goes on.
  engine::Task<> PreloadAsync();
  bool HasCompletedPreload() const { return hasCompletedPreload_; }
  bool HasPreloadedType(const engine::TypeInfo& type) const;

  /// Unset when it could not be loaded.
  template <class T>
  engine::Ref<T> Get() const {
    return engine::As<T>(Get(engine::TypeOf<T>()));
  }
  engine::Ref<engine::Asset> Get(const engine::TypeInfo& type) const;
  /// By the short name of its class; unset for an unknown one, without a word.
  engine::Ref<engine::Asset> Find(std::string_view name) const;

 protected:
  struct Texts {
    std::string_view folder, scope, starting, completed, cantLoad, notReady;
  };
  /// `types`: short names, in the order of loading.
  ConfigsHolder(engine::Ref<RiruzuraVozav::Base::ILogger> logger, const std::vector<std::string_view>& types,
                const Texts& texts)
      : _logger(std::move(logger)), types_(types), texts_(texts) {}

 private:
  engine::Task<> Load(size_t index);
  int IndexOf(std::string_view name) const;  // -1 for an unknown one

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const std::vector<std::string_view>& types_;
  const Texts texts_;
  std::vector<engine::Ref<engine::Asset>> loaded_;
  bool hasCompletedPreload_ = false;
};

/// The tuning of each feature, at "Parameters/".
class ParametersConfigsHolder final : public ConfigsHolder {
 public:
  explicit ParametersConfigsHolder(engine::Ref<RiruzuraVozav::Base::ILogger> logger);
  static const std::vector<std::string_view>& ParametersConfigTypes();
};

/// Catalogues of things, at "DataBanks/".
class DataBanksHolder final : public ConfigsHolder {
 public:
  explicit DataBanksHolder(engine::Ref<RiruzuraVozav::Base::ILogger> logger);
  static const std::vector<std::string_view>& DataBankTypes();
};

SERVICE(ParametersConfigsHolder, ParametersConfigsHolder);
SERVICE(DataBanksHolder, DataBanksHolder);

// Unset before the start-up has made the holders.
template <class T>
engine::Ref<T> ParametersOf() {
  return The::ParametersConfigsHolder() ? The::ParametersConfigsHolder()->Get<T>() : engine::Ref<T>();
}
template <class T>
engine::Ref<T> BankOf() {
  return The::DataBanksHolder() ? The::DataBanksHolder()->Get<T>() : engine::Ref<T>();
}

}  // namespace Ortavia::Velodash
