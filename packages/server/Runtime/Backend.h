// The other side of the game: logins, saves, the ladder, the time, configuration, levels and reports.
// docs/server.md tells what it serves, and how.
//
//   server::Backend backend({.data = folder});
//   engine::WebServer web(backend, {});
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/net/WebServer.h"

namespace server {

/// Thread and connections are the WebServer's, so a test may put trouble in between.
class Backend final : public engine::WebServer::Service {
 public:
  struct Options {
    std::filesystem::path data;     // what it keeps, and what a designer edits; made where it is missing
    std::filesystem::path content;  // the game's, of which drivers and leagues are made; empty: none
    std::filesystem::path levels;   // the bundles that it serves while its data have none
    std::function<int64_t()> now =
        {};               // Unix seconds; asked on the server's thread; unset: the machine's clock
    std::string country;  // where players are unless the settings say something else
  };

  /// Opens its data at the first request, not here.
  explicit Backend(Options options);
  ~Backend() override;
  /// Does so now. What goes wrong is logged, and tried again at each request.
  void Prepare();

  /// For the game on this machine: its data lie beside the player's, who lives where the machine's language
  /// is spoken.
  static Options UsualOptions();

  engine::WebServer::Reply Answer(const engine::WebServer::Request& request) override;
  bool Accepts(const engine::WebServer::Request& request) override;
  void Opened(const engine::WebServer::SocketRef& socket, const engine::WebServer::Request& request) override;
  void Received(const engine::WebServer::SocketRef& socket, std::string text) override;
  void Closed(const engine::WebServer::SocketRef& socket, int code) override;

 private:
  struct Parts;
  Parts& Open();
  bool IsFromAPage(const engine::WebServer::Request& request) const;
  int64_t Now() const;

  const Options options_;
  std::unique_ptr<Parts> parts_;
};

}  // namespace server
