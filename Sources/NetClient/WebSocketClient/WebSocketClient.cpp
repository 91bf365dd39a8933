/*
 * Speaks the text packets of Socket.IO over a web socket and watches whether the server still
 * answers. The socket's handlers answer pings at once, but put what the owner should hear into
 * _eventQueue, which HandleOnUpdate empties through Tell. Connect sets up a fresh socket after
 * Stop has dropped the former one. Once it opens, RunPingAsync measures the round trip until the
 * connection ends or the server stays silent too long.
 */
#include "Sources/NetClient/WebSocketClient/WebSocketClient.h"

#include "engine/host/Device.h"
#include "engine/host/Time.h"
#include "engine/tasks/Wait.h"

namespace VQ::Remote {

constexpr const char* SocketSuffix = "/socket.io/?EIO=4&transport=websocket";
// 5 seconds pass between a noticed answer and the next ping, 2 between two looks for the answer,
// and after 30 without one the connection counts as lost.
constexpr int PingIntervalMs = 5000, PongAwaitMs = 2000, PingTimeoutMs = 30'000;
constexpr size_t longestPacket = 4 << 20;  // bytes; a packed save has up to one million

/// A text begins with what it is. The server's messages are "4", and the events among them "42".
constexpr const char *PING = "2", *PONG = "3", *EVENT = "42", *DISCONNECT = "41", *CLOSE = "1";

static int64_t Now() { return int64_t(engine::Time::Real() * 1000); }

WebSocketClient::WebSocketClient(engine::Ref<ILogger> logger,
                                 const engine::Ref<RiruzuraVozav::Base::IUpdateSender>& updateSender,
                                 std::string name)
    : _logger(std::move(logger)), _name(std::move(name)) {
  updates_.To<&WebSocketClient::HandleOnUpdate>(updateSender->OnUpdate(), this);
}

void WebSocketClient::Connect(const std::string& baseAddress, const engine::Action<>& onOpen,
                              const engine::Action<>& onClose) {
  Stop();
  onOpen_ = onOpen;
  onClose_ = onClose;
  address_ = baseAddress;
  _webSocket = engine::New<engine::WebSocket>(baseAddress + SocketSuffix);
  _webSocket->SetLongestMessage(longestPacket);
  _webSocket->Opened.Subscribe<&WebSocketClient::HandleSocketOnOpen>(this);
  _webSocket->Failed.Subscribe<&WebSocketClient::HandleSocketOnError>(this);
  _webSocket->Closed.Subscribe<&WebSocketClient::HandleSocketOnClose>(this);
  _webSocket->Received.Subscribe<&WebSocketClient::HandleSocketOnMessage>(this);
  _webSocket->Connect();
}

void WebSocketClient::Stop() {
  _connected = false;
  _pingCancellationTokenSource.Cancel();
  _webSocket = nullptr;  // which closes it
  _eventQueue.clear();
}

void WebSocketClient::Dispose() {
  updates_.Clear();
  if (_webSocket) {
    _webSocket->Send(DISCONNECT);
    _webSocket->Send(CLOSE);
  }
  Stop();
}

void WebSocketClient::SendEvent(std::string_view name, const std::string& json) {
  // SendEvent("login", "{}") sends 42["login",{}]. The name isn't escaped, and the JSON has to be
  // one complete value.
  if (_webSocket) _webSocket->Send(EVENT + ("[\"" + std::string(name)) + "\"," + json + "]");
}

// ---- What the connection says ----

void WebSocketClient::HandleSocketOnOpen() {
  _logger->Warning(_name + " Socket OPEN");
  // The socket is open, but onOpen_ waits for the server's own "0" packet.
  _connected = true;
  RunPingAsync(_pingCancellationTokenSource.Renew()).Forget();
}

void WebSocketClient::HandleSocketOnError(const std::string& error) {
  _logger->Warning(_name + " Soket ERROR: \n" + error);
  // The server names the address by which it is reached, and that may be wrong.
  const bool hasNetwork = engine::Device::Profile().network != engine::Reachability::None;
  if (hasNetwork && !_connected) _logger->Warning("no connection to " + address_ + ": " + error);
}

void WebSocketClient::HandleSocketOnClose(int, const std::string&) {
  _logger->Warning(_name + " Socket CLOSE");
  _connected = false;
  _eventQueue.push_back({Happening::Close});
}

/// Where the element of an array ends that begins there.
static size_t EndOfElement(std::string_view text, size_t from) {
  int depth = 0;
  bool isInText = false;
  for (size_t i = from; i < text.size(); ++i) {
    const char c = text[i];
    if (isInText) {
      // An escaped quote is skipped with its backslash and doesn't end the text.
      if (c == '\\') ++i;
      if (c == '"') isInText = false;
    } else if (c == '"') {
      isInText = true;
    } else if (c == '[' || c == '{') {
      ++depth;
    } else if (depth > 0) {
      depth -= c == ']' || c == '}';
    } else if (c == ',' || c == ']') {
      return i;
    }
  }
  return text.npos;
}

void WebSocketClient::HandleSocketOnMessage(const std::string& packet) {
  if (packet.starts_with("0")) {
    _eventQueue.push_back({Happening::Open});
  } else if (packet.starts_with(CLOSE)) {
    _webSocket->Close();
  } else if (packet.starts_with(PING)) {
    _webSocket->Send(PONG);
  } else if (packet.starts_with(PONG)) {
    // A pong that nobody waits for changes nothing, so a second one can't stretch the measured
    // time.
    if (std::exchange(awaitsPong_, false)) UpdatePing();
  } else if (packet.starts_with(EVENT)) {
    // 42["name",{...}]
    const size_t name = packet.find('[') + 1, nameEnd = EndOfElement(packet, name);
    // Without a bracket find returns npos, and adding 1 makes it 0. A name needs at least its two
    // quotes.
    if (name == 0 || nameEnd == packet.npos || nameEnd < name + 2) return;
    // An event without data ends with its name; start and end are then equal and the data is
    // empty.
    const size_t data = nameEnd + 1, dataEnd = packet[nameEnd] == ',' ? EndOfElement(packet, data) : data;
    if (dataEnd == packet.npos) return;
    _eventQueue.push_back(
        {Happening::Event, packet.substr(name + 1, nameEnd - name - 2), packet.substr(data, dataEnd - data)});
  }
}

void WebSocketClient::HandleOnUpdate(float) {
  while (!_eventQueue.empty()) {  // whoever hears of one may end the connection, and with it the others
    // Taken out before it is told, because a listener may call Stop, which clears the queue.
    const Happening next = std::move(_eventQueue.front());
    _eventQueue.pop_front();
    try {
      Tell(next);
    } catch (...) {
      _logger->Exception(std::current_exception(), "WebSocketClient.HandleOnUpdate");
    }
  }
}

void WebSocketClient::Tell(const Happening& what) {
  switch (what.kind) {
    case Happening::Open:
      return onOpen_();
    case Happening::Close:
      return onClose_();
    case Happening::Ping:
      return OnPingUpdated(what.ping);
    case Happening::Event:
      return OnResponse(what.name, what.data);
  }
}

// ---- Whether the server still lives ----

engine::Task<> WebSocketClient::RunPingAsync(engine::CancelToken token) {
  while (_connected) {
    _webSocket->Send(PING);
    _pingStartMs = Now();
    awaitsPong_ = true;
    // The time is looked at between steps of 2 seconds, so the wait can last somewhat longer than
    // the 30.
    while (_connected && awaitsPong_ && Now() - _pingStartMs <= PingTimeoutMs) {
      co_await engine::Delay(PongAwaitMs / 1000.0, token);
      // Still no answer: the time so far is reported, so a slow server shows as a growing ping.
      if (awaitsPong_) UpdatePing();
    }
    if (awaitsPong_) LostConnection();
    if (_connected) co_await engine::Delay(PingIntervalMs / 1000.0, token);
  }
}

void WebSocketClient::UpdatePing() {
  currentPingTimeMs_ = Now() - _pingStartMs;
  _eventQueue.push_back({Happening::Ping, "", "", currentPingTimeMs_});
}

void WebSocketClient::LostConnection() {
  // A connection that was closed during the wait gets here too and must not be reported a second
  // time.
  if (!_connected) return;
  _logger->Warning("Lost internet connection");
  _connected = false;
  _webSocket = nullptr;  // it would wait for the server to agree
  _eventQueue.push_back({Happening::Close});
}

}  // namespace VQ::Remote
