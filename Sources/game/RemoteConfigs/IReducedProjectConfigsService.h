// The game's configs as remote files see them, and the tests that this device is forced into.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Sources/game/RemoteConfigs/RemoteConfigRecords.h"
#include "engine/core/Object.h"
#include "packages/base/Runtime/Serialization/IJsonExportable.h"

namespace Ortavia::Velodash {

/// How the configs of this run relate to the server's.
enum class ESyncConfigsStatus : int {
  Pending = 0,
  Remote = 1,
  Expired = 2,
  DefaultBuiltin = 3,
  Disabled = 4
};

/// The name of a remote file without ".json": the short name of the class that it replaces.
using FileKey = std::string;

class IReducedProjectConfigsService {
 public:
  using IJsonExportable = RiruzuraVozav::Base::IJsonExportable;

  /// What remote files may replace.
  virtual std::vector<FileKey> ConfigKeys() const = 0;
  /// The live config; unset when no file may replace it.
  virtual engine::Ref<IJsonExportable> TryGetConfigInfo(const FileKey& configKey) const = 0;
  virtual const engine::json::Settings& SerializerSettings() const = 0;

  /// The test that this device takes part in.
  virtual std::optional<AbTestInfo> CurrentTestInfo() const = 0;
  /// Holds for one version of the application.
  virtual std::optional<AbTestInfo> ForceJoinTestInfo() const = 0;
  /// Whether the device is kept out of all tests.
  virtual bool ForceBanishTest() const = 0;
  virtual ESyncConfigsStatus SyncConfigsStatus() const = 0;

  // Each ends the other. A blank test or group ends it, too.
  virtual void SetForceJoinAbTest(const std::string& test, const std::string& group) = 0;
  virtual void SetForceBanishAbTest(bool value) = 0;

 protected:
  ~IReducedProjectConfigsService() = default;
};

}  // namespace Ortavia::Velodash
