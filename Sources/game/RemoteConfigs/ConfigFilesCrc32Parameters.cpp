/*
 * Takes a checksum of the text of each built-in config once, in the constructor, and later
 * compares the files of a manifest with them. The texts are exported from the configs as they are
 * at that moment. The switch for forced loading stands apart: it lives in the preferences and
 * changes no checksum.
 */
#include "Sources/game/RemoteConfigs/ConfigFilesCrc32Parameters.h"

#include <algorithm>

#include "engine/host/Device.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Preferences.h"

namespace Ortavia::Velodash {

std::string ConfigFilesCrc32Parameters::BuiltinText(const FileKey& key,
                                                    const IReducedProjectConfigsService& projectConfigs) {
  // The key must be one that the service knows, since the result is used unchecked.
  const auto config = projectConfigs.TryGetConfigInfo(key);
  // The line break at the end counts in the checksum, and so does the layout: change either and
  // unchanged remote files no longer match.
  return config->ExportToJson(true, projectConfigs.SerializerSettings(), config->JsonType()) + "\n";
}

ConfigFilesCrc32Parameters::ConfigFilesCrc32Parameters(const IReducedProjectConfigsService& projectConfigs) {
  for (const FileKey& key : projectConfigs.ConfigKeys())
    crc32_.emplace(key, engine::Checksum::Crc32(BuiltinText(key, projectConfigs)));
}

bool ConfigFilesCrc32Parameters::IsBuiltinDataByCrc32(const LocalConfigManifest::FileData& file) const {
  const auto builtin = crc32_.find(file.Key());
  // A config without a checksum here counts as not built in.
  return builtin != crc32_.end() && builtin->second == file.RemoteFileData.crc32;
}
bool ConfigFilesCrc32Parameters::IsBuiltinConfig(const LocalConfigManifest& manifest) const {
  // True for a manifest without files.
  return std::ranges::all_of(manifest.AllFiles(),
                             [this](const auto& file) { return IsBuiltinDataByCrc32(file.second); });
}

static constexpr const char* forceLoadKey = "ForceLoadAllRemoteConfigFiles";

bool ConfigFilesCrc32Parameters::ForceLoadAllRemoteConfigFiles() {
  // Outside development builds a stored 1 has no effect.
  return engine::Device::Profile().developmentBuild && engine::Preferences::Whole(forceLoadKey) == 1;
}
void ConfigFilesCrc32Parameters::SetForceLoadAllRemoteConfigFiles(bool force) {
  engine::Preferences::SetWhole(forceLoadKey, force);
}

}  // namespace Ortavia::Velodash
