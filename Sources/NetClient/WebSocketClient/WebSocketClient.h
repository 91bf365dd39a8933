// One lasting connection to the game server, in its protocol.
#pragma once

#include <deque>
#include <string>

#include "engine/core/Subscriptions.h"
#include "engine/net/WebSocket.h"
#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace VQ::Remote {

/// Everything that happens is told once a frame, in the order in which it happened. What a former connection
/// still had to say is forgotten with it.
class WebSocketClient final : public engine::Object {
 public:
  using ILogger = RiruzuraVozav::Base::ILogger;

  WebSocketClient(engine::Ref<ILogger> logger,
                  const engine::Ref<RiruzuraVozav::Base::IUpdateSender>& updateSender, std::string name);

  /// `onOpen`: the server is ready. `onClose`: the connection is lost, or never came about.
  void Connect(const std::string& baseAddress, const engine::Action<>& onOpen,
               const engine::Action<>& onClose);
  /// Tells nobody. Another Connect may follow.
  void Stop();
  /// Does nothing without a connection.
  void SendEvent(std::string_view name, const std::string& json);
  void Dispose();
  /// The server has to wait while others are behind with what it said.
  void SetDeaf(bool isDeaf) {
    if (_webSocket) _webSocket->SetDeaf(isDeaf);
  }

  bool IsConnected() const { return _connected; }
  /// How long the server took lately, or takes by now, in milliseconds.
  int64_t CurrentPingTimeMs() const { return currentPingTimeMs_; }

  engine::Event<const std::string&, const std::string&> OnResponse;  // name, data as JSON or empty
  engine::Event<int64_t> OnPingUpdated;

 private:
  struct Happening {
    enum { Open, Close, Ping, Event } kind;
    std::string name, data;
    int64_t ping = 0;
  };

  void HandleSocketOnOpen();
  void HandleSocketOnError(const std::string& error);
  void HandleSocketOnClose(int, const std::string&);
  void HandleSocketOnMessage(const std::string& packet);
  void HandleOnUpdate(float);
  void Tell(const Happening& what);

  engine::Task<> RunPingAsync(engine::CancelToken token);
  void UpdatePing();
  void LostConnection();

  const engine::Ref<ILogger> _logger;
  const std::string _name;
  engine::Subscriptions updates_;
  std::string address_;
  engine::Ref<engine::WebSocket> _webSocket;
  engine::Action<> onOpen_, onClose_;
  std::deque<Happening> _eventQueue;

  bool _connected = false;
  bool awaitsPong_ = false;
  int64_t _pingStartMs = 0, currentPingTimeMs_ = 0;
  engine::CancelSource _pingCancellationTokenSource;
};

}  // namespace VQ::Remote
