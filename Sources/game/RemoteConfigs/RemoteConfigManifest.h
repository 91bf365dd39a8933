// The list of config files that the server publishes.
#pragma once

#include "Sources/game/RemoteConfigs/IReducedProjectConfigsService.h"

namespace Ortavia::Velodash {

class RemoteConfigManifest final : public engine::Object {
 public:
  struct FileData {
    std::string name, originalName;
    std::string path;   // behind the manifest's url
    std::string crc32;  // compared as a text
    std::string comment;

    FileKey Key() const;
    REFLECTED(FileData);
  };

  std::string code;  // "12+hotfix": version 12 with a comment; '#' parts them, too
  std::string url;   // begins the address of each file
  std::vector<FileData> files;

  std::string Version() const;
  REFLECTED(RemoteConfigManifest);
};

}  // namespace Ortavia::Velodash
