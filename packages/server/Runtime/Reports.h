// What games tell of themselves: events of their players, and files that somebody sent on purpose.
#pragma once

#include <filesystem>

#include "engine/net/WebServer.h"
#include "engine/storage/Database.h"

namespace server {

class Reports {
 public:
  explicit Reports(const std::filesystem::path& folder);

  /// A JSON object a line, packed or not. One that comes again is kept once, the oldest go one day.
  engine::WebServer::Reply TakeEvents(const engine::WebServer::Request& request);
  /// A form with a file. The answer says where it can be had.
  engine::WebServer::Reply TakeUpload(const engine::WebServer::Request& request, const std::string& address);
  engine::WebServer::Reply Upload(const std::string& name) const;

 private:
  const std::filesystem::path uploads_;
  engine::Database database_;
};

}  // namespace server
