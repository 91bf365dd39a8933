// Checksums of the configs that the game came with.
#pragma once

#include "Sources/game/RemoteConfigs/LocalConfigManifest.h"

namespace Ortavia::Velodash {

/// A remote file with the same checksum needs no download. Both are taken from what BuiltinText gives, which
/// is also what a designer begins with.
class ConfigFilesCrc32Parameters final : public engine::Object {
 public:
  /// Before anything changes the configs.
  explicit ConfigFilesCrc32Parameters(const IReducedProjectConfigsService& projectConfigs);

  bool IsBuiltinDataByCrc32(const LocalConfigManifest::FileData& file) const;
  /// Whether the set changes nothing.
  bool IsBuiltinConfig(const LocalConfigManifest& manifest) const;

  /// For developers: of each new version every remote file is fetched, also what the game came with.
  static bool ForceLoadAllRemoteConfigFiles();
  static void SetForceLoadAllRemoteConfigFiles(bool force);

  /// The file of a config as it would be on the server.
  static std::string BuiltinText(const FileKey& key, const IReducedProjectConfigsService& projectConfigs);

 private:
  engine::Map<FileKey, std::string> crc32_;
};

}  // namespace Ortavia::Velodash
