#include "tests/support/TestServer.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <poll.h>
#include <signal.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>
#include <wslay/wslay.h>

#include <atomic>
#include <condition_variable>
#include <list>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/host/FrameLoop.h"
#include "engine/net/Answers.h"
#include "engine/net/Upgrade.h"

using Clock = std::chrono::steady_clock;

std::string TestServer::Request::Header(std::string_view name) const {
  for (const auto& [key, value] : headers) {
    if (curl_strequal(key.c_str(), std::string(name).c_str())) return value;
  }
  return "";
}

namespace {

/// A connection with or without TLS, that can be woken from other threads.
class Link {
 public:
  Link(int socket, SSL_CTX* context) : socket_(socket) {
    if (!context) return;
    tls_ = SSL_new(context);
    SSL_set_fd(tls_, socket);
    SSL_set_accept_state(tls_);  // the first read or write shakes hands
  }
  ~Link() {
    SSL_free(tls_);
    close(socket_);
    close(wake_);
  }

  /// The number of bytes; 0 when there are none at the moment, -1 when the connection is gone.
  ssize_t Read(void* bytes, size_t size) {
    if (tls_) return Result(SSL_read(tls_, bytes, int(size)));
    ssize_t count = recv(socket_, bytes, size, 0);
    return count > 0 ? count : count < 0 && errno == EAGAIN ? 0 : -1;
  }
  ssize_t Write(const void* bytes, size_t size) {
    if (tls_) return Result(SSL_write(tls_, bytes, int(size)));
    ssize_t count = send(socket_, bytes, size, MSG_NOSIGNAL);
    return count < 0 && errno == EAGAIN ? 0 : count;
  }
  bool WriteAll(std::string_view bytes) {
    while (!bytes.empty()) {
      ssize_t count = Write(bytes.data(), bytes.size());
      if (count < 0 || (count == 0 && !Wait(POLLIN | POLLOUT))) return false;
      bytes.remove_prefix(count);
    }
    return true;
  }

  /// Until the connection is ready, somebody wakes it, or the time is over. False once the server stops.
  bool Wait(short events, int milliseconds = -1) {
    pollfd both[] = {{events ? socket_ : -1, events, 0}, {wake_, POLLIN, 0}};
    poll(both, 2, milliseconds);
    eventfd_t woken;
    eventfd_read(wake_, &woken);
    return !stopping;
  }
  void Wake() { eventfd_write(wake_, 1); }
  /// The other side notices.
  void End() { shutdown(socket_, SHUT_RDWR); }

  std::atomic<bool> stopping = false;

 private:
  ssize_t Result(int result) {
    if (result > 0) return result;
    int error = SSL_get_error(tls_, result);
    return error == SSL_ERROR_WANT_READ || error == SSL_ERROR_WANT_WRITE ? 0 : -1;
  }
  int socket_;
  int wake_ = eventfd(0, EFD_NONBLOCK);
  SSL* tls_ = nullptr;
};

std::string Head(int status, const std::vector<std::pair<std::string, std::string>>& headers) {
  std::string head = "HTTP/1.1 " + std::to_string(status) + " Told\r\n";
  for (const auto& [name, value] : headers) head += name + ": " + value + "\r\n";
  return head + "\r\n";
}

std::optional<TestServer::Request> ReadRequest(Link& link) {
  std::string bytes;
  size_t head = bytes.npos, length = 0;
  TestServer::Request request;
  while (head == bytes.npos || bytes.size() < head + 4 + length) {
    char buffer[16 << 10];
    ssize_t count = link.Read(buffer, sizeof(buffer));
    if (count < 0 || bytes.size() > (64 << 20) || (count == 0 && !link.Wait(POLLIN))) return {};
    bytes.append(buffer, count);
    if (head != bytes.npos || (head = bytes.find("\r\n\r\n")) == bytes.npos) continue;

    std::istringstream lines(bytes.substr(0, head + 2));
    lines >> request.method >> request.target;
    std::string line;
    std::getline(lines, line);
    while (std::getline(lines, line)) {
      size_t colon = line.find(':');
      size_t value = line.find_first_not_of(' ', colon + 1);
      request.headers.emplace_back(line.substr(0, colon), line.substr(value, line.size() - 1 - value));
    }
    length = std::atoll(request.Header("Content-Length").c_str());
  }
  request.body = bytes.substr(head + 4);
  return request;
}

std::atomic<int> servers = 0;
const bool hooked = engine::FrameLoop::On(engine::Phase::Sound, [] {
  if (servers > 0) engine::Answers::Wait(0.002);
});

}  // namespace

struct TestServer::Server {
  struct Socket {
    std::vector<std::string> texts;
    std::optional<std::pair<int, std::string>> close;
    bool cut = false, stalled = false;
  };
  struct Connection {
    Connection(int socket, SSL_CTX* context) : link(socket, context) {}
    Link link;
    Socket socket;  // guarded by the server's mutex
    std::atomic<bool> ended = false;
    std::thread thread;
  };

  Server() {
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof(address));
    listen(listener, 100);
    socklen_t size = sizeof(address);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    ++servers;
  }
  ~Server() {
    --servers;
    shutdown(listener, SHUT_RDWR);
    accepting.join();
    close(listener);
    for (Connection& connection : connections) {
      connection.link.stopping = true;
      connection.link.Wake();
    }
    for (Connection& connection : connections) connection.thread.join();
  }

  void Accept() {
    sigset_t pipe;
    sigemptyset(&pipe);
    sigaddset(&pipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &pipe, nullptr);  // the connections' threads inherit it
    int socket;
    while ((socket = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK)) >= 0) {
      std::lock_guard lock(mutex);
      connections.remove_if([](Connection& connection) {
        if (connection.ended) connection.thread.join();
        return connection.ended.load();
      });
      Connection& connection =
          connections.emplace_back(socket, certificate ? certificate->context.get() : nullptr);
      connection.thread = std::thread([this, &connection] {
        Serve(connection);
        connection.link.End();
        connection.ended = true;
      });
    }
  }

  void Serve(Connection& connection) {
    while (auto request = ReadRequest(connection.link)) {
      std::optional<Reply> reply = Decide(*request);
      if (!reply && !request->Header("Sec-WebSocket-Key").empty()) return ServeSocket(connection, *request);
      if (!Send(connection.link, reply.value_or(Reply{.status = 404}), request->method == "HEAD")) return;
    }
  }

  std::optional<Reply> Decide(const Request& request) {
    std::function<Reply(const Request&)> decide;
    {
      std::lock_guard lock(mutex);
      requests.push_back(request);
      changed.notify_all();
      auto found = replies.find(request.target.substr(0, request.target.find('?')));
      if (found == replies.end()) return {};
      decide = found->second;
    }
    return decide(request);
  }

  static bool Send(Link& link, const Reply& reply, bool headOnly) {
    auto until = Clock::now() + std::chrono::duration<double>(reply.delay);
    while (Clock::now() < until) {
      if (!link.Wait(0, int((until - Clock::now()) / std::chrono::milliseconds(1)) + 1)) return false;
    }
    if (reply.trouble == Trouble::Silence) return Stay(link);
    if (reply.trouble == Trouble::Rubbish) return link.WriteAll("\x01\x02 what?\n\n") && false;
    auto headers = reply.headers;
    headers.emplace_back("Content-Length", std::to_string(reply.body.size()));
    std::string bytes = Head(reply.status, headers) + (headOnly ? "" : reply.body);
    if (reply.trouble == Trouble::None) return link.WriteAll(bytes);
    return link.WriteAll(bytes.substr(0, bytes.size() - (reply.body.size() + 1) / 2)) &&
           reply.trouble == Trouble::Stall && Stay(link);
  }
  static bool Stay(Link& link) {
    while (link.Wait(0)) continue;
    return false;
  }

  // ---- WebSockets ----

  struct Talk {
    Server& server;
    Connection& connection;
  };

  void ServeSocket(Connection& connection, const Request& request) {
    std::string consent = engine::Upgrade::Consent(request.Header("Sec-WebSocket-Key"));
    std::string head =
        Head(101, {{"Upgrade", "websocket"}, {"Connection", "Upgrade"}, {"Sec-WebSocket-Accept", consent}});

    wslay_event_callbacks callbacks{};
    callbacks.recv_callback = [](auto* frames, uint8_t* bytes, size_t size, int, void* talk) {
      return ForWslay(frames, static_cast<Talk*>(talk)->connection.link.Read(bytes, size));
    };
    callbacks.send_callback = [](auto* frames, const uint8_t* bytes, size_t size, int, void* talk) {
      return ForWslay(frames, static_cast<Talk*>(talk)->connection.link.Write(bytes, size));
    };
    callbacks.on_msg_recv_callback = [](auto*, const wslay_event_on_msg_recv_arg* message, void* talk) {
      static_cast<Talk*>(talk)->server.Hear(static_cast<Talk*>(talk)->connection, *message);
    };
    Talk talk{*this, connection};
    wslay_event_context* frames = nullptr;
    wslay_event_context_server_init(&frames, &callbacks, &talk);
    std::unique_ptr<wslay_event_context, void (*)(wslay_event_context*)> owner(frames,
                                                                               wslay_event_context_free);
    {  // before the client hears that it is open: it may be closed right then
      std::lock_guard lock(mutex);
      connection.socket.texts = greeting;
      sockets.push_back(&connection);
    }
    if (connection.link.WriteAll(head)) {
      while (Exchange(connection, frames)) continue;
    }
    std::lock_guard lock(mutex);
    std::erase(sockets, &connection);
  }

  /// What there is to say and to hear, then waits for more. False at the end.
  bool Exchange(Connection& connection, wslay_event_context* frames) {
    std::unique_lock lock(mutex);
    Socket& socket = connection.socket;
    if (socket.cut) return false;
    if (socket.stalled) {
      lock.unlock();
      return connection.link.Wait(0);
    }
    for (const std::string& text : std::exchange(socket.texts, {})) {
      wslay_event_msg message{WSLAY_TEXT_FRAME, reinterpret_cast<const uint8_t*>(text.data()), text.size()};
      wslay_event_queue_msg(frames, &message);
    }
    if (socket.close && !wslay_event_want_write(frames)) {  // it would overtake the texts
      const auto& [code, reason] = *socket.close;
      wslay_event_queue_close(frames, code, reinterpret_cast<const uint8_t*>(reason.data()), reason.size());
      socket.close.reset();
    }
    bool hasMore = socket.close.has_value();
    lock.unlock();

    if (wslay_event_recv(frames) != 0 || wslay_event_send(frames) != 0) return false;
    if (!wslay_event_want_read(frames) && !wslay_event_want_write(frames)) return false;
    return connection.link.Wait(hasMore || wslay_event_want_write(frames) ? POLLIN | POLLOUT : POLLIN);
  }

  static ssize_t ForWslay(wslay_event_context* frames, ssize_t count) {
    if (count > 0) return count;
    wslay_event_set_error(frames, count == 0 ? WSLAY_ERR_WOULDBLOCK : WSLAY_ERR_CALLBACK_FAILURE);
    return -1;
  }

  void Hear(Connection& connection, const wslay_event_on_msg_recv_arg& message) {
    std::unique_lock lock(mutex);
    if (message.opcode == WSLAY_CONNECTION_CLOSE) closeCodes.push_back(message.status_code);
    if (message.opcode == WSLAY_TEXT_FRAME) {
      std::string text(reinterpret_cast<const char*>(message.msg), message.msg_length);
      texts.push_back(text);
      auto answer = answerTexts;
      lock.unlock();
      std::vector<std::string> answers = answer ? answer(text) : std::vector<std::string>();
      lock.lock();
      auto& queue = connection.socket.texts;
      queue.insert(queue.end(), answers.begin(), answers.end());
      connection.link.Wake();
    }
    changed.notify_all();
  }

  void ForSockets(const std::function<void(Socket&)>& change) {
    std::lock_guard lock(mutex);
    for (Connection* connection : sockets) {
      change(connection->socket);
      connection->link.Wake();
    }
  }

  template <class T>
  std::vector<T> Copy(const std::vector<T>& list, size_t atLeast) {
    std::unique_lock lock(mutex);
    changed.wait_for(lock, std::chrono::seconds(10), [&] { return list.size() >= atLeast; });
    return list;
  }

  std::optional<TestCertificate> certificate;
  int listener = socket(AF_INET, SOCK_STREAM, 0);
  int port = 0;
  std::thread accepting;

  std::mutex mutex;
  std::condition_variable changed;
  std::list<Connection> connections;
  std::map<std::string, std::function<Reply(const Request&)>, std::less<>> replies;
  std::vector<Request> requests;
  std::vector<Connection*> sockets;
  std::vector<std::string> greeting, texts;
  std::function<std::vector<std::string>(const std::string&)> answerTexts;
  std::vector<int> closeCodes;
};

TestServer::TestServer() : server_(std::make_unique<Server>()) {
  server_->accepting = std::thread([this] { server_->Accept(); });
}
TestServer::TestServer(TestCertificate certificate) : server_(std::make_unique<Server>()) {
  server_->certificate = std::move(certificate);
  server_->accepting = std::thread([this] { server_->Accept(); });
}
TestServer::~TestServer() = default;

std::string TestServer::Address(std::string_view path) const {
  return (server_->certificate ? "https" : "http") + SocketAddress(path).substr(server_->certificate ? 3 : 2);
}
std::string TestServer::SocketAddress(std::string_view path) const {
  return (server_->certificate ? "wss" : "ws") + ("://127.0.0.1:" + std::to_string(server_->port)) +
         std::string(path);
}
const std::string& TestServer::Authority() const { return server_->certificate->authority; }

void TestServer::Answer(std::string_view path, Reply reply) {
  Answer(path, std::vector<Reply>{std::move(reply)});
}
void TestServer::Answer(std::string_view path, std::vector<Reply> replies) {
  Answer(path, [replies, next = std::make_shared<std::atomic<size_t>>(0)](const Request&) {
    return replies[std::min(next->fetch_add(1), replies.size() - 1)];
  });
}
void TestServer::Answer(std::string_view path, std::function<Reply(const Request&)> reply) {
  std::lock_guard lock(server_->mutex);
  server_->replies.insert_or_assign(std::string(path), std::move(reply));
}
std::vector<TestServer::Request> TestServer::Requests(size_t atLeast) const {
  return server_->Copy(server_->requests, atLeast);
}

void TestServer::Greet(std::vector<std::string> texts) {
  std::lock_guard lock(server_->mutex);
  server_->greeting = std::move(texts);
}
void TestServer::AnswerTexts(std::function<std::vector<std::string>(const std::string&)> answer) {
  std::lock_guard lock(server_->mutex);
  server_->answerTexts = std::move(answer);
}
void TestServer::Say(std::string text) {
  server_->ForSockets([&](auto& socket) { socket.texts.push_back(text); });
}
void TestServer::CloseSockets(int code, std::string reason) {
  server_->ForSockets([&](auto& socket) { socket.close.emplace(code, reason); });
}
void TestServer::CutSockets() {
  server_->ForSockets([](auto& socket) { socket.cut = true; });
}
void TestServer::StallSockets() {
  server_->ForSockets([](auto& socket) { socket.stalled = true; });
}
std::vector<std::string> TestServer::Texts(size_t atLeast) const {
  return server_->Copy(server_->texts, atLeast);
}
std::vector<int> TestServer::CloseCodes(size_t atLeast) const {
  return server_->Copy(server_->closeCodes, atLeast);
}
