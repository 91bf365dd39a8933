// Writes remote configs over the built-in ones.
#pragma once

#include "Sources/game/RemoteConfigs/IReducedProjectConfigsService.h"
#include "Sources/game/Services/Service.h"
#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"
#include "engine/core/Map.h"
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"

namespace Ortavia::Velodash {

class IConfigs;
class IRemoteConfigsService;

class ProjectConfigsService final : public engine::Object, public IReducedProjectConfigsService {
 public:
  /// After the configs were loaded.
  ProjectConfigsService(bool isEnabled, engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                        std::string applicationVersion);

  /// The live config or bank of this short name, whether remote files may replace it or not. Unset for none.
  static engine::Ref<engine::Asset> FindConfig(std::string_view name);

  /// Changes the live configs in place. A text that one of them refuses leaves that one as it was.
  void ApplyConfigs(const engine::Ref<IConfigs>& configs,
                    const engine::Ref<IRemoteConfigsService>& configsService);

  std::vector<FileKey> ConfigKeys() const override;
  engine::Ref<IJsonExportable> TryGetConfigInfo(const FileKey& configKey) const override;
  const engine::json::Settings& SerializerSettings() const override { return serializerSettings_; }
  ESyncConfigsStatus SyncConfigsStatus() const override { return syncConfigsStatus_; }

  std::optional<AbTestInfo> CurrentTestInfo() const override { return _currentAbTestInfoStorage.Get(); }
  void SetCurrentAbTest(const std::optional<AbTestInfo>& newInfo);
  /// With the test before and the one now.
  engine::Event<const std::optional<AbTestInfo>&, const std::optional<AbTestInfo>&> OnAbTestChanged;

  std::optional<AbTestInfo> ForceJoinTestInfo() const override;
  bool ForceBanishTest() const override { return _forceBanishAbTestStorage.Get().has_value(); }
  void SetForceJoinAbTest(const std::string& test, const std::string& group) override;
  void SetForceBanishAbTest(bool value) override;

 private:
  template <class T>
  using Storage = RiruzuraVozav::Base::StructPlayerPrefsStorage<T>;

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const bool _isEnabled;
  const std::string _applicationVersion;
  const engine::json::Settings serializerSettings_;
  engine::Map<FileKey, engine::Ref<IJsonExportable>> _registry;
  ESyncConfigsStatus syncConfigsStatus_;
  // Reading fills their memory.
  mutable Storage<AbTestInfo> _currentAbTestInfoStorage, _forceJoinAbTestStorage;
  mutable Storage<PresenceFlag> _forceBanishAbTestStorage;
};

SERVICE(ProjectConfigsService, ProjectConfigsService);

}  // namespace Ortavia::Velodash
