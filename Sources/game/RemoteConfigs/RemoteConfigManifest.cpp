/*
 * Describes the server's manifest to the JSON reader and derives from it the config key of a file
 * and the plain version.
 */
#include "Sources/game/RemoteConfigs/RemoteConfigManifest.h"

#include "engine/core/Strings.h"

namespace Ortavia::Velodash {

REFLECT(RemoteConfigManifest::FileData) {
  FIELD(name);
  FIELD(originalName);
  FIELD(path);
  FIELD(crc32);
  FIELD(comment);
}
REFLECT(RemoteConfigManifest) {
  FIELD(code);
  FIELD(url);
  FIELD(files);
}

FileKey RemoteConfigManifest::FileData::Key() const {
  constexpr std::string_view ExtensionSuffix = ".json";
  // The name wins over the original name. "AdsParameters.json" gives "AdsParameters", the form in
  // which ProjectConfigsService registers its configs.
  FileKey key = name.empty() ? originalName : name;
  if (key.ends_with(ExtensionSuffix)) key.resize(key.size() - ExtensionSuffix.size());
  return key;
}

std::string RemoteConfigManifest::Version() const {
  // "12+hotfix" and "12#b" both give "12". Without a mark the whole code is the version; a blank
  // code gives an empty one.
  return engine::IsBlank(code) ? "" : code.substr(0, code.find_first_of("+#"));
}

}  // namespace Ortavia::Velodash
