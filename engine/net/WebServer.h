// Answers HTTP requests and WebSockets, on a thread of its own that sleeps while nobody asks.
//
//   struct Clock : WebServer::Service {
//     WebServer::Reply Answer(const WebServer::Request&) override { return {.body = "noon"}; }
//   } clock;
//   WebServer server(clock, {});
//   server.Address("/time")  ->  "http://127.0.0.1:39457/time"
#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Error.h"

namespace engine {

/// It can't listen there, or a certificate is useless.
struct WebServerError : Error {
  using Error::Error;
};

class WebServer {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;

  struct Request {
    std::string method, target, body;  // the target is the path with its query
    Headers headers;
    bool isSecure = false;

    std::string Path() const;                            // unescaped
    std::string Parameter(std::string_view name) const;  // of the query, unescaped; empty: none
    std::string Header(std::string_view name) const;     // in whatever case; empty: none
  };

  /// What may go wrong on the way. For tests.
  enum class Trouble {
    None,
    Silence,  // no answer at all
    Cut,      // half of the body, and the connection is gone
    Stall,    // half of the body, and nothing more
    Slow,     // the body comes in pieces, over the time of `delay`
    Rubbish,  // something that is no HTTP
  };

  struct Reply {
    int status = 200;
    std::string body = "";
    Headers headers = {};
    double delay = 0;  // in seconds of real time
    Trouble trouble = Trouble::None;
    std::filesystem::path file = {};  // instead of a body
  };

  /// A WebSocket of somebody. For the server's thread only.
  class Socket {
   public:
    virtual ~Socket() = default;
    virtual void Say(std::string text) = 0;
    /// From now on others make room for it where there are too many: its service knows who it is.
    virtual void Keep() {}
    /// Once everything is said.
    virtual void Close(int code = 1000, std::string reason = "") = 0;
    /// Ends the connection without a word.
    virtual void Cut() = 0;
    /// It stays connected, but neither listens nor speaks any more. For tests.
    virtual void Stall() = 0;
  };
  using SocketRef = std::shared_ptr<Socket>;

  /// What a server does. All of it is called on the server's thread; what it throws is logged, and ends the
  /// one connection.
  class Service {
   public:
    virtual ~Service() = default;
    virtual Reply Answer(const Request& request) = 0;
    /// Whether a WebSocket may open there; if not, the request is answered as any other.
    virtual bool Accepts(const Request&) { return false; }
    virtual void Opened(const SocketRef&, const Request&) {}
    virtual void Received(const SocketRef&, std::string) {}
    /// With the code of the other side, 1006 when the connection was lost.
    virtual void Closed(const SocketRef&, int) {}
  };

  struct Options {
    std::string address = "127.0.0.1";  // "0.0.0.0": whoever can reach this machine
    uint16_t port = 0;                  // 0: any that is free
    std::string certificate, key;       // PEM; with them it speaks https and wss only
    size_t longestBody = 16 << 20;      // of a request, in bytes
    size_t longestMessage = 4 << 20;    // of a WebSocket
    size_t mostConnections = 2000;      // then whoever came first makes room, unless it is kept
    size_t mostMemory = 256 << 20;      // for what all send and don't fetch; then whoever has most is ended
    double longestSilence = 60;  // in seconds; then a connection counts as lost, and a request as too slow
  };

  WebServer(Service& service, Options options);
  /// Ends all connections.
  ~WebServer();

  /// "http://127.0.0.1:39457/runtime"
  std::string Address(std::string_view path = "") const;
  /// The same as "ws://..." or "wss://...".
  std::string SocketAddress(std::string_view path = "") const;
  uint16_t Port() const;

  /// On the server's thread, soon.
  void Run(std::function<void()> function);
  /// As if it weren't there, until it is told otherwise. For tests.
  void Refuse(bool refuse);

 private:
  struct Server;
  std::unique_ptr<Server> server_;
};

}  // namespace engine
