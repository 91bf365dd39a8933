/*
 * Carries texts between a server and the main thread, over a connection that Curl opens and wslay
 * divides into frames. The main thread's methods change state_ and leave texts, a close frame or a
 * flag in Connection, then wake the network. There Prepare and Finish bring the connection about,
 * and Talk sends the upgrade request, reads the answer and from then on exchanges frames. News
 * goes back through Tell as calls for the main thread, so state_ is touched there alone and needs
 * no lock. The mutex guards texts and close, which both sides use.
 */
#include "engine/net/WebSocket.h"

#include <openssl/rand.h>
#include <wslay/wslay.h>

#include <chrono>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/net/Answers.h"
#include "engine/net/Certificates.h"
#include "engine/net/Network.h"
#include "engine/net/Upgrade.h"

namespace engine {

/// So much may wait for the main thread, then the server has to.
constexpr size_t mostUnheard = 8 << 20;  // bytes

using Clock = std::chrono::steady_clock;
static double SecondsSince(Clock::time_point time) {
  return std::chrono::duration<double>(Clock::now() - time).count();
}

namespace {
struct CloseFrame {
  int code = WSLAY_CODE_ABNORMAL_CLOSURE;
  std::string reason;
};
}  // namespace

/// Curl connects, the server agrees to the upgrade, and then wslay writes and reads the frames.
struct WebSocket::Connection : NetworkJob {
  // Not changed while it runs.
  Weak<WebSocket> owner;
  std::string address, authorities;
  double timeout = 20, longestSilence = 60;
  size_t longestMessage = 16 << 20;

  // Atomic, since SetDeaf writes it on the main thread while the connection reads it.
  std::atomic<bool> isDeaf = false;
  // Left here by the main thread.
  std::mutex mutex;
  std::vector<std::string> texts;
  std::optional<CloseFrame> close;

  ~Connection() override {
    if (frames) wslay_event_context_free(frames);
  }
  void Prepare(CURL* easy) override;
  bool Finish(CURL*, CURLcode result) override;
  bool Talk(CURL*) override;
  bool CanHear() const override { return !isDeaf && *unheard < mostUnheard; }
  // Before the frames begin the request is what waits; afterwards wslay knows, and it also has
  // pings and close frames of its own.
  bool HasToSend() const override { return !request.empty() || (frames && wslay_event_want_write(frames)); }

  /// Runs on the main thread, if anybody still holds the socket.
  template <class F>
  void Tell(F event) {
    // The call holds the weak reference and not this connection, which may be gone by the time it
    // runs.
    Answers::Post([weak = owner, event = std::move(event)] {
      if (Ref<WebSocket> socket = weak.Lock()) event(*socket);
    });
  }

 private:
  void Agree();
  void StartFrames();
  void Exchange();
  void QueueTexts();
  bool QueueClose();
  void WatchTime();
  void Hear(const wslay_event_on_msg_recv_arg& message);
  void Fail(CURLcode why) { Fail(Network::Explain(why)); }
  void Fail(std::string why);

  /// Both give the number of bytes; 0 when it isn't the moment, and -1 when the connection is lost.
  ssize_t Read(void* bytes, size_t size);
  ssize_t Write(const void* bytes, size_t size);
  static ssize_t ReadFrames(wslay_event_context*, uint8_t* bytes, size_t size, int, void* self);
  static ssize_t WriteFrames(wslay_event_context*, const uint8_t* bytes, size_t size, int, void* self);

  CURL* curl = nullptr;
  std::optional<Upgrade> upgrade;
  // Shared with the calls that Hear posts, as they may run after the connection is gone.
  const std::shared_ptr<std::atomic<size_t>> unheard = std::make_shared<std::atomic<size_t>>(0);  // bytes
  std::string request, early;  // what is still to be sent and what came, before the frames begin
  wslay_event_context* frames = nullptr;
  Clock::time_point startedAt, heardAt;
  bool hasAskedForLife = false;
  // Set once our close frame is queued, and never when the server closes first.
  std::optional<Clock::time_point> closingSince;
  CloseFrame last;
  bool isOver = false;
};

void WebSocket::Connection::Prepare(CURL* easy) {
  curl = easy;
  startedAt = Clock::now();
  if (address.starts_with("ws")) address.replace(0, 2, "http");  // as which it begins
  upgrade.emplace(address);
  request = upgrade->Request();
  Network::SetUp(curl, address, authorities, timeout);
  // Curl stops once the connection stands, TLS included, and leaves the bytes to curl_easy_send
  // and curl_easy_recv.
  curl_easy_setopt(curl, CURLOPT_CONNECT_ONLY, 1L);
  // Otherwise HTTP/2 could be agreed on, which doesn't know this kind of upgrade.
  curl_easy_setopt(curl, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
  // An HTTP proxy has to pass the bytes through untouched, also for plain "http", where Curl would
  // otherwise not ask it for a tunnel.
  curl_easy_setopt(curl, CURLOPT_HTTPPROXYTUNNEL, 1L);
}

bool WebSocket::Connection::Finish(CURL*, CURLcode result) {
  if (result != CURLE_OK) Fail(result);
  return !isOver;
}

// Exchange follows Agree within the same call, because the first frames may have come together
// with the server's answer and already lie in early. Like Finish, it answers whether the
// connection goes on.
bool WebSocket::Connection::Talk(CURL*) {
  if (!frames) Agree();
  if (frames && !isOver) Exchange();
  if (!isOver) WatchTime();
  return !isOver;
}

void WebSocket::Connection::Agree() {
  // Starts at 1, so that a request which is already out isn't taken for a lost connection.
  ssize_t count = 1;
  while (!request.empty() && (count = Write(request.data(), request.size())) > 0) request.erase(0, count);
  if (count < 0) return Fail(CURLE_SEND_ERROR);

  char buffer[4 << 10];
  while ((count = Read(buffer, sizeof(buffer))) > 0) early.append(buffer, count);
  size_t end = early.find("\r\n\r\n");
  if (end == early.npos) {
    // Compares only as much as has come: "HT" may still become "HTTP/", while "SSH-2" ends it at
    // once. An answer without an end is given up beyond 64 KB.
    bool isHttp = std::string_view("HTTP/").starts_with(std::string_view(early).substr(0, 5));
    if (!isHttp || early.size() > (64 << 10)) return Fail(CURLE_WEIRD_SERVER_REPLY);
    if (count < 0) Fail(CURLE_RECV_ERROR);
    return;
  }
  // Up to and with the line break of the last header, without the empty line.
  std::string refusal = upgrade->Refusal(std::string_view(early).substr(0, end + 2));
  if (!refusal.empty()) return Fail(refusal);
  // What remains are the first bytes of frames, which ReadFrames hands out before it reads on.
  early.erase(0, end + 4);
  StartFrames();
  // Posted before Exchange can hear a message, so Opened comes before the first Received. If Close
  // was called meanwhile, the state is Closing and the socket doesn't open any more.
  Tell([](WebSocket& socket) {
    if (socket.state_ != State::Connecting) return;
    socket.state_ = State::Open;
    socket.Opened();
  });
}

void WebSocket::Connection::StartFrames() {
  wslay_event_callbacks callbacks{};
  callbacks.recv_callback = ReadFrames;
  callbacks.send_callback = WriteFrames;
  // A client has to mask its frames with random bytes. Without them the -1 makes sending fail,
  // rather than letting a frame out with a poor mask.
  callbacks.genmask_callback = [](auto*, uint8_t* bytes, size_t size, void*) {
    return RAND_bytes(bytes, int(size)) == 1 ? 0 : -1;
  };
  callbacks.on_msg_recv_callback = [](auto*, const wslay_event_on_msg_recv_arg* message, void* self) {
    static_cast<Connection*>(self)->Hear(*message);
  };
  if (wslay_event_context_client_init(&frames, &callbacks, this) != 0) throw std::bad_alloc();
  // On a longer message wslay queues a close frame by itself, which Exchange then finds and
  // reports.
  wslay_event_config_set_max_recv_msg_length(frames, longestMessage);
  heardAt = Clock::now();
}

void WebSocket::Connection::Exchange() {
  QueueTexts();
  // Receiving comes first, so that the replies wslay queues meanwhile, such as pongs, go out in
  // the same round.
  bool isLost = wslay_event_recv(frames) != 0 || wslay_event_send(frames) != 0;
  if (!isLost && QueueClose()) isLost = wslay_event_send(frames) != 0;
  // The server's close frame is answered before the end. If the connection breaks before the
  // answer is out, it still counts as closed by the server and not as a failure.
  if (wslay_event_get_close_received(frames) && (isLost || !wslay_event_want_write(frames))) {
    isOver = true;
    return Tell([last = last](WebSocket& socket) { socket.End(last.code, last.reason); });
  }
  if (isLost) return Fail(CURLE_RECV_ERROR);
  // After our own close frame we wait for the server's, for as long as WatchTime allows.
  if (closingSince || !wslay_event_get_close_sent(frames)) return;
  // Wslay closes by itself on what it can't accept.
  bool isTooLong = wslay_event_get_status_code_sent(frames) == WSLAY_CODE_MESSAGE_TOO_BIG;
  Fail(isTooLong ? "a message is longer than allowed" : "the server breaks the protocol");
}

void WebSocket::Connection::QueueTexts() {
  // Taken out and queued under one lock, so a text sent meanwhile waits for the next round in its
  // place.
  std::lock_guard lock(mutex);
  for (const std::string& text : std::exchange(texts, {})) {
    wslay_event_msg message{WSLAY_TEXT_FRAME, reinterpret_cast<const uint8_t*>(text.data()), text.size()};
    wslay_event_queue_msg(frames, &message);
  }
}

bool WebSocket::Connection::QueueClose() {
  // Send and Close may both have run since QueueTexts let go of the lock. Then texts isn't empty,
  // and the close frame waits a round until those are written too.
  std::lock_guard lock(mutex);
  // It would overtake the texts.
  if (!close || closingSince || !texts.empty() || wslay_event_want_write(frames)) return false;
  closingSince = Clock::now();
  wslay_event_queue_close(frames, close->code, reinterpret_cast<const uint8_t*>(close->reason.data()),
                          close->reason.size());
  return true;
}

void WebSocket::Connection::WatchTime() {
  // Upgrading counts toward the same timeout as connecting, since startedAt dates from Prepare.
  if (!frames && SecondsSince(startedAt) > timeout) return Fail(CURLE_OPERATION_TIMEDOUT);
  if (closingSince && SecondsSince(*closingSince) > 3) return Fail(CURLE_OPERATION_TIMEDOUT);
  // With 60 seconds allowed, a ping goes out after 30 silent ones, and the connection is lost
  // after 60. Bytes that come in between, the pong among them, start the count again.
  if (!frames || SecondsSince(heardAt) < longestSilence / 2) return;
  if (SecondsSince(heardAt) > longestSilence) return Fail(CURLE_OPERATION_TIMEDOUT);
  // One ping for each silence; Read allows the next.
  if (std::exchange(hasAskedForLife, true)) return;
  wslay_event_msg ping{WSLAY_PING, nullptr, 0};
  wslay_event_queue_msg(frames, &ping);
}

void WebSocket::Connection::Hear(const wslay_event_on_msg_recv_arg& message) {
  std::string text(reinterpret_cast<const char*>(message.msg), message.msg_length);
  if (message.opcode == WSLAY_CONNECTION_CLOSE) {
    last = {message.status_code, text.size() > 2 ? text.substr(2) : ""};  // the first two bytes are the code
    std::lock_guard lock(mutex);
    // Under the lock because Close writes it on the main thread. It is there whenever closingSince
    // is set, as QueueClose sets that only with a close frame at hand.
    if (closingSince) last = *close;  // the other side only agrees, and many do so without the reason
  } else if (message.opcode == WSLAY_TEXT_FRAME) {
    // A text of 744 bytes counts as 1000. Even empty ones count, or a flood of them would never
    // reach mostUnheard.
    const size_t size = text.size() + 256;  // with what it takes to bring it over
    *unheard += size;
    // The size is added before the call is posted; subtracted first, the unsigned count would wrap
    // round. The call subtracts it before looking at the state, so a text that comes too late for
    // Received is paid back as well.
    Tell([text = std::move(text), size, unheard = unheard](WebSocket& socket) {
      *unheard -= size;
      if (socket.state_ == State::Open) socket.Received(text);
    });
  }
}

void WebSocket::Connection::Fail(std::string why) {
  isOver = true;
  Tell([why = std::move(why)](WebSocket& socket) {
    // While Closing, a broken connection is no failure any more, and only Closed follows.
    if (socket.state_ == State::Connecting || socket.state_ == State::Open) socket.Failed(why);
    socket.End(WSLAY_CODE_ABNORMAL_CLOSURE, "");
  });
}

ssize_t WebSocket::Connection::Read(void* bytes, size_t size) {
  size_t count = 0;
  CURLcode result = curl_easy_recv(curl, bytes, size, &count);
  if (result == CURLE_AGAIN) return 0;
  // Success with no bytes means that the server has ended the connection.
  if (result != CURLE_OK || count == 0) return -1;
  // Bytes count here, not whole messages, so a long message that trickles in isn't silence.
  heardAt = Clock::now();
  hasAskedForLife = false;
  return count;
}

ssize_t WebSocket::Connection::Write(const void* bytes, size_t size) {
  size_t count = 0;
  CURLcode result = curl_easy_send(curl, bytes, size, &count);
  // When Curl can't send right now, count is still 0, which tells the caller to try later.
  return result == CURLE_OK || result == CURLE_AGAIN ? ssize_t(count) : -1;
}

// Wslay wants -1 for both cases and tells them apart by the error: 0 becomes "would block", which
// it takes as a pause, and -1 a failure that ends wslay_event_recv or wslay_event_send.
static ssize_t ForWslay(wslay_event_context* frames, ssize_t count) {
  if (count > 0) return count;
  wslay_event_set_error(frames, count == 0 ? WSLAY_ERR_WOULDBLOCK : WSLAY_ERR_CALLBACK_FAILURE);
  return -1;
}

ssize_t WebSocket::Connection::ReadFrames(wslay_event_context* frames, uint8_t* bytes, size_t size, int,
                                          void* self) {
  auto& own = *static_cast<Connection*>(self);
  std::string& early = own.early;
  // Bytes left unread fill the buffers on the way until the server can't send more.
  if (!own.CanHear()) {
    own.heardAt = Clock::now();  // it isn't the server that is silent
    return ForWslay(frames, 0);
  }
  if (early.empty()) return ForWslay(frames, own.Read(bytes, size));
  size_t count = early.copy(reinterpret_cast<char*>(bytes), size);
  early.erase(0, count);
  return count;
}

ssize_t WebSocket::Connection::WriteFrames(wslay_event_context* frames, const uint8_t* bytes, size_t size,
                                           int, void* self) {
  return ForWslay(frames, static_cast<Connection*>(self)->Write(bytes, size));
}

// ---- The main thread's side ----

WebSocket::WebSocket(std::string address) : connection_(std::make_shared<Connection>()) {
  connection_->address = std::move(address);
}
// A connection still open gets its close frame this way; the calls posted later find no socket and
// do nothing.
WebSocket::~WebSocket() { Close(); }

// These three write without a lock, which works only as long as the connection doesn't run yet.
void WebSocket::SetTimeout(double seconds) { connection_->timeout = seconds; }
void WebSocket::SetLongestSilence(double seconds) { connection_->longestSilence = seconds; }
void WebSocket::SetLongestMessage(size_t bytes) { connection_->longestMessage = bytes; }

void WebSocket::Connect() {
  if (state_ != State::Idle) throw StateError("a WebSocket connects once");
  state_ = State::Connecting;
  // Has to be complete before Start, after which the connection reads it without a lock.
  connection_->owner = this;
  connection_->authorities = Certificates::Authorities();
  Network::Start(connection_);
}

void WebSocket::Send(std::string text) {
  if (state_ != State::Open) return;
  {
    std::lock_guard lock(connection_->mutex);
    connection_->texts.push_back(std::move(text));
  }
  Network::Wake();
}

void WebSocket::SetDeaf(bool isDeaf) {
  // Only hearing again needs a wake; a socket that turns deaf is noticed at the next read.
  if (connection_->isDeaf.exchange(isDeaf) && !isDeaf) Network::Wake();
}

void WebSocket::Close(int code, std::string reason) {
  // A control frame carries at most 125 bytes, and two of them are the code.
  if (reason.size() > 123) throw ArgumentError("the reason for closing is longer than 123 bytes");
  if (state_ == State::Open) {
    std::lock_guard lock(connection_->mutex);
    connection_->close = CloseFrame{code, std::move(reason)};
  } else if (state_ == State::Connecting) {
    connection_->givenUp = true;
    // Posted rather than called, so that Closed doesn't come from within Close. A later End from
    // the connection changes nothing.
    connection_->Tell([](WebSocket& socket) { socket.End(WSLAY_CODE_ABNORMAL_CLOSURE, ""); });
  } else {
    // A second Close doesn't replace the code and reason of the first.
    return;
  }
  state_ = State::Closing;
  Network::Wake();
}

void WebSocket::End(int code, const std::string& reason) {
  if (state_ == State::Closed) return;
  // Set before the event, so that a subscriber who calls Close finds nothing left to do.
  state_ = State::Closed;
  Closed(code, reason);
}

}  // namespace engine
