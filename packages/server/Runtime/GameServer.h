// The lasting connections of players who are logged in: their profile, their save, the ladder.
#pragma once

#include <functional>
#include <map>

#include "engine/net/WebServer.h"
#include "packages/server/Runtime/Seasons.h"

namespace server {

class GameServer {
 public:
  using SocketRef = engine::WebServer::SocketRef;

  /// The manifest is the configuration's, as somebody sees it who came in with that request.
  GameServer(Records& records, Seasons& seasons, std::function<int64_t()> now,
             std::function<engine::json::Value(const engine::WebServer::Request&)> manifest);

  void Open(const SocketRef& socket, const engine::WebServer::Request& request);
  void Receive(const SocketRef& socket, const std::string& text);
  void Close(const SocketRef& socket) { sessions_.erase(socket); }

  /// Tells those whose records a season's end has changed.
  void Update();

 private:
  struct Session {
    engine::WebServer::Request request;
    int64_t player = 0;  // 0: not logged in
  };

  void Answer(const SocketRef& socket, Session& session, const std::string& name,
              const engine::json::Value& data);
  void Login(const SocketRef& socket, Session& session, const engine::json::Value& data);
  /// The error for the client.
  std::string Change(const SocketRef& socket, int64_t player, const std::string& name,
                     const engine::json::Value& data);
  void Push(const SocketRef& socket, const char* event, int64_t player);
  /// Never the one that changed something: each push makes a game synchronise everything anew.
  void PushToOthers(const SocketRef& socket, int64_t player);

  Records& records_;
  Seasons& seasons_;
  const std::function<int64_t()> now_;
  const std::function<engine::json::Value(const engine::WebServer::Request&)> manifest_;
  std::map<SocketRef, Session> sessions_;
};

}  // namespace server
