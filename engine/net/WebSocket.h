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

  /// For connecting, in seconds; 20 at first.
  void SetTimeout(double seconds);
  /// The connection is lost when nothing came for so long; after half of it the server is asked for a sign of
  /// life. In seconds; 60 at first.
  void SetLongestSilence(double seconds);
  /// A longer message ends the connection. In bytes; 16 MB at first.
  void SetLongestMessage(size_t bytes);

  // ---- Talking ----

  /// Once. Opened or Closed follows.
  void Connect();
  /// Does nothing unless the connection is open.
  void Send(std::string text);
  /// While it is deaf, the server has to wait before it says more.
  void SetDeaf(bool isDeaf);
  /// What was sent before still goes out. Closed follows, after a few seconds even if the server says
  /// nothing. The reason has at most 123 bytes.
  void Close(int code = 1000, std::string reason = "");

  State CurrentState() const { return state_; }

  Event<> Opened;
  Event<const std::string&> Received;
  /// Names the kind of failure, as HttpRequest does. Closed follows.
  Event<const std::string&> Failed;
  /// Always the last, and once, with the code and the reason of whoever closed; 1006 when the connection was
  /// lost or never came about.
  Event<int, const std::string&> Closed;

 private:
  struct Connection;
  void End(int code, const std::string& reason);

  std::shared_ptr<Connection> connection_;
  State state_ = State::Idle;
};

}  // namespace engine
