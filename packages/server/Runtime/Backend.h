// The other side of the game: logins, saves, the ladder, the time, configuration, levels and reports.
// docs/server.md tells what it serves and how.
//
//   server::Backend backend({.data = folder});
//   backend.Address()  ->  "http://127.0.0.1:39457"
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/net/WebServer.h"

namespace server {

struct BackendOptions {
  std::filesystem::path data;           // what it keeps, and what a designer edits; made where it is missing
  std::filesystem::path content;        // the game's own, which invented drivers and leagues are made of
  std::function<int64_t()> now = {};    // Unix seconds, from any thread; unset: the machine's clock
  engine::WebServer::Options web = {};  // where it listens
};

/// Runs from the constructor to the destructor, on a thread of its own.
class Backend {
 public:
  explicit Backend(BackendOptions options);
  ~Backend();

  /// Without a "/" at its end.
  std::string Address() const;
  engine::WebServer& web();

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

/// What the backend does, without a server of its own: a test puts trouble before it.
std::unique_ptr<engine::WebServer::Service> NewBackendService(BackendOptions options);

/// The checksum that manifests name, and that the client compares.
std::string ChecksumOf(std::string_view bytes);

}  // namespace server
