// The game's configuration, as a designer wants it for all players: a folder of JSON files.
#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "engine/json/Value.h"
#include "engine/net/WebServer.h"

namespace server {

class Configuration {
 public:
  explicit Configuration(std::filesystem::path folder);

  /// Lists the files as they are now. "code" is another one as soon as one of them changes.
  engine::json::Value Manifest(const std::string& url);
  /// A file of the manifest, and only as the manifest told of it: a set is never half old and half new.
  engine::WebServer::Reply File(const std::string& name, const std::string& checksum);

 private:
  struct Known {
    std::filesystem::file_time_type changed;
    uintmax_t size = 0;
    std::string checksum;  // empty: the file is no JSON
  };

  const std::filesystem::path folder_;
  std::map<std::string, Known> known_;
};

}  // namespace server
