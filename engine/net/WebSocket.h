// A lasting connection that carries texts both ways.
#pragma once

#include <memory>
#include <string>

#include "engine/core/Callback.h"

namespace engine {

///   socket = New<WebSocket>("wss://host/path");
///   socket->Received.Subscribe<&Client::OnMessage>(this);
///   socket->Connect();
///
/// Events come on the main thread, in the order in which things happened. Certificates are always checked.
/// Who drops the last reference closes the connection and hears no more of it.
class WebSocket : public Object {
 public:
  enum class State { Idle, Connecting, Open, Closing, Closed };

  explicit WebSocket(std::string address);
  ~WebSocket() override;

  // ---- Before it connects ----

  /// For connecting, in seconds.
  void SetTimeout(double seconds);
  /// The connection is lost when nothing came for so long, in seconds, though it was asked for a sign of
  /// life.
  void SetLongestSilence(double seconds);
  /// A longer message ends the connection. In bytes.
  void SetLongestMessage(size_t bytes);

  /// Once. Opened or Closed follows.
  void Connect();
  /// Does nothing unless the connection is open.
  void Send(std::string text);
  /// Closed follows, at the latest after a few seconds. The reason has at most 123 bytes.
  void Close(int code = 1000, std::string reason = "");

  State CurrentState() const;

  Event<> Opened;
  Event<const std::string&> Received;
  /// The text names the kind of failure, as HttpRequest's does. Closed follows.
  Event<const std::string&> Failed;
  /// Always the last, and once: the code and the reason of whoever closed; 1006 when the connection was lost
  /// or never came about.
  Event<int, const std::string&> Closed;

 private:
  struct Connection;
  std::shared_ptr<Connection> connection_;
};

}  // namespace engine
