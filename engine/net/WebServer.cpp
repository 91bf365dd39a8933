/*
 * Runs an HTTP and WebSocket server as coroutines on one io_context with one thread, so what they
 * share needs no lock. Accept spawns Serve for a connection, which does the TLS handshake if there
 * is one and goes on to Talk; that loops over Read, the service and Send until the connection ends
 * or TalkSocket takes it over. Each stage registers a Line in the shared Lines, through which
 * memory is counted and a connection can be ended from outside. Other threads get in through Run.
 */
#include "engine/net/WebServer.h"

// Boost 1.74 knows the coroutines of C++20 only in g++.
#define BOOST_ASIO_HAS_CO_AWAIT 1
#define BOOST_ASIO_HAS_STD_COROUTINE 1
#include <fcntl.h>
#include <signal.h>

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <future>
#include <list>

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/net/ServerFrames.h"
#include "engine/net/Upgrade.h"

namespace engine {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::awaitable;
using asio::ip::tcp;
using boost::system::error_code;
using Seconds = std::chrono::duration<double>;

namespace {

constexpr size_t longestHead = 32 << 10, longestBacklog = 32 << 20, filePiece = 64 << 10;

auto Into(error_code& error) { return asio::redirect_error(asio::use_awaitable, error); }

std::chrono::steady_clock::duration Time(double seconds) {
  return std::chrono::duration_cast<std::chrono::steady_clock::duration>(Seconds(seconds));
}

/// Programs that this one starts have no business with it.
void KeepFromOthers(int descriptor) { fcntl(descriptor, F_SETFD, FD_CLOEXEC); }

struct Line;
struct Lines {
  std::list<Line*> all;  // the oldest last
  size_t memory = 0;     // in bytes
  const size_t mostMemory;
};

/// A connection, as far as the server has to know it in order to end it.
struct Line {
  // Keeps a reference to the socket, so the stream that owns it must neither move nor go while the
  // Line exists.
  Line(Lines& lines, tcp::socket& socket)
      : lines(lines), socket(socket), work(socket.get_executor()), watch(socket.get_executor()) {
    lines.all.push_front(this);
    place = lines.all.begin();
  }
  ~Line() {
    Hold(0);
    lines.all.erase(place);
  }

  /// What is in memory for it by now.
  void Hold(size_t bytes) {
    if (isOver) bytes = 0;
    // The difference may wrap around, but in unsigned arithmetic the sum still comes out right:
    // going from 100 to 40 bytes adds a huge number that takes 60 off.
    lines.memory += bytes - std::exchange(memory, bytes);
    // End calls Hold again, so this goes on, heaviest first, until the total fits. The one that is
    // ended may be this very Line.
    if (lines.memory > lines.mostMemory) (*std::ranges::max_element(lines.all, {}, &Line::memory))->End();
  }
  // Closing the socket and cancelling the timers wakes the coroutines that wait on them, which
  // then see an error or isOver. The Line stays in the list until its destructor runs, so callers
  // may end Lines while they walk the list. isOver comes first because Hold counts nothing from
  // then on.
  void End() {
    isOver = true;
    Hold(0);
    error_code none;
    socket.close(none);
    work.cancel();
    watch.cancel();
  }
  /// Until that time, or until somebody cancels the timer. False once the connection was ended.
  awaitable<bool> Wait(asio::steady_timer& timer, double seconds) {
    error_code woken;
    // End cancels only waits that have begun, so none may begin after it.
    if (isOver) co_return false;
    timer.expires_after(Time(seconds));
    co_await timer.async_wait(Into(woken));
    co_return !isOver;
  }
  awaitable<void> Stay() {
    while (co_await Wait(watch, 3600)) continue;
  }

  Lines& lines;
  std::list<Line*>::iterator place;
  tcp::socket& socket;
  // Cancelling work wakes Speak when there is something to do; watch is cancelled by End alone, so
  // otherwise waits on it last their full time.
  asio::steady_timer work, watch;
  size_t memory = 0;
  bool isOver = false, isKept = false;
};

/// What a service has of a WebSocket. It may keep it longer than the connection lasts.
class Handle final : public WebServer::Socket {
 public:
  // The Line goes with the connection, hence the pointer that Forget clears; from then on each
  // call from the service does nothing.
  explicit Handle(Line& line) : line_(&line) {}

  // Only queues the text, for Speak to fetch. After Close nothing more is taken, so the close
  // follows all texts accepted before.
  void Say(std::string text) override {
    if (!line_ || close) return;
    backlog += WeightOf(text);
    texts.push_back(std::move(text));
    if (backlog > longestBacklog) return Cut();  // it doesn't listen
    line_->work.cancel();
  }
  void Keep() override {
    if (line_) line_->isKept = true;
  }
  void Close(int code, std::string reason) override {
    if (!line_ || close) return;
    // A control frame holds at most 125 bytes, of which the code takes two.
    close.emplace(code, reason.substr(0, 123));
    line_->work.cancel();
  }
  void Cut() override {
    if (line_) line_->End();
  }
  // Cancelling the read and the timer only wakes TalkSocket and Speak; the flag then tells them to
  // stop working without closing the connection.
  void Stall() override {
    if (!line_) return;
    isStalled = true;
    error_code none;
    line_->socket.cancel(none);
    line_->work.cancel();
  }
  void Forget() { line_ = nullptr; }
  std::string Next() {
    std::string text = std::move(texts.front());
    texts.pop_front();
    backlog -= WeightOf(text);
    return text;
  }

  std::deque<std::string> texts;
  size_t backlog = 0;  // in bytes
  std::optional<std::pair<int, std::string>> close;
  bool isStalled = false;

 private:
  static size_t WeightOf(const std::string& text) { return text.size() + 64; }  // many are short

  Line* line_;  // none once the connection is gone
};

std::string Head(const WebServer::Reply& reply, size_t length) {
  std::string head = "HTTP/1.1 " + std::to_string(reply.status) + " " +
                     std::string(http::obsolete_reason(http::int_to_status(reply.status))) + "\r\n";
  for (const auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
  return head + "Content-Length: " + std::to_string(length) + "\r\n\r\n";
}

}  // namespace

// Owns what the network thread works on. The constructor listens before that thread starts, so
// failures reach the caller as a WebServerError. The destructor waits for the thread and so must
// run on another; the service has to outlive it, as Closed is still called while connections end.
struct WebServer::Server {
  Server(Service& theService, Options theOptions) : service(theService), options(std::move(theOptions)) {
    try {
      if (!options.certificate.empty()) {
        tls.emplace(asio::ssl::context::tls_server);
        tls->set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
        tls->use_certificate_chain(asio::buffer(options.certificate));
        tls->use_private_key(asio::buffer(options.key), asio::ssl::context::pem);
      }
      place = {asio::ip::make_address(options.address), options.port};
      Listen();
    } catch (const boost::system::system_error& error) {
      throw WebServerError("the server can't listen at " + options.address + ":" +
                           std::to_string(options.port) + ": " + error.code().message());
    }
    thread = std::thread([this] {
      sigset_t all;  // they are the main thread's
      sigfillset(&all);
      pthread_sigmask(SIG_BLOCK, &all, nullptr);
      io.run();
    });
  }
  ~Server() {
    // Done on the server's thread, where the list and the sockets may be touched. Once work is
    // gone, io.run() returns as soon as the last coroutine has ended.
    asio::post(io, [this] {
      isStopping = true;
      error_code none;
      acceptor.close(none);
      for (Line* line : lines.all) line->End();
      work.reset();
    });
    thread.join();
  }

  void Listen() {
    acceptor.open(place.protocol());
    KeepFromOthers(acceptor.native_handle());
    acceptor.set_option(tcp::acceptor::reuse_address(true));
    acceptor.bind(place);
    acceptor.listen();
    // With port 0 the system picks one; keeping it lets Address name it and a later Listen, after
    // Refuse, take the same again.
    place.port(acceptor.local_endpoint().port());
    asio::co_spawn(io, Accept(), asio::detached);
  }

  awaitable<void> Accept() {
    while (acceptor.is_open()) {
      error_code error;
      tcp::socket socket = co_await acceptor.async_accept(Into(error));
      // An aborted wait ends this coroutine even if the acceptor is open again by now, for Listen
      // spawns a new one.
      if (error == asio::error::operation_aborted || !acceptor.is_open()) co_return;
      // When file descriptors run out, ending a connection frees one and the loop tries again at
      // once. If none can be ended, and after other errors, the pause below keeps the loop from
      // spinning.
      if (error == asio::error::no_descriptors && MakeRoom()) continue;
      if (error) {
        asio::steady_timer pause(io, std::chrono::milliseconds(100));
        co_await pause.async_wait(Into(error));
      } else if (!isStopping && (lines.all.size() < options.mostConnections || MakeRoom())) {
        KeepFromOthers(socket.native_handle());
        socket.set_option(tcp::no_delay(true), error);
        asio::co_spawn(io, Serve(std::move(socket)), [](std::exception_ptr failure) {
          if (failure) LogException(failure);
        });
      }
    }
  }

  // Searches from the back, where the oldest are; a connection gets a new Line, and so a place in
  // front, after the TLS handshake and when it becomes a WebSocket. Those already over are passed
  // by, or several calls in a row would pick the same one.
  bool MakeRoom() {
    const auto oldest = std::find_if(lines.all.rbegin(), lines.all.rend(),
                                     [](const Line* line) { return !line->isKept && !line->isOver; });
    if (oldest == lines.all.rend()) return false;
    (*oldest)->End();
    return true;
  }

  awaitable<void> Serve(tcp::socket socket) {
    beast::tcp_stream stream(std::move(socket));
    if (!tls) co_return co_await Talk(std::move(stream));
    beast::ssl_stream<beast::tcp_stream> secure(std::move(stream), *tls);
    error_code error;
    beast::get_lowest_layer(secure).expires_after(Time(options.longestSilence));
    {
      // The block ends the Line before the stream moves on into Talk, because the Line refers to
      // the stream's socket.
      Line line(lines, beast::get_lowest_layer(secure).socket());
      co_await secure.async_handshake(asio::ssl::stream_base::server, Into(error));
    }
    if (!error) co_await Talk(std::move(secure));
  }

  // ---- Requests ----

  using Parser = std::optional<http::request_parser<http::string_body>>;

  template <class Stream>
  awaitable<void> Talk(Stream stream) {
    beast::flat_buffer buffer;
    Parser parser;
    Request request;
    {
      Line line(lines, beast::get_lowest_layer(stream).socket());
      do {
        if (!co_await Read(stream, line, buffer, parser, request)) co_return;
        if (beast::websocket::is_upgrade(parser->get()) &&
            Try([&] { return service.Accepts(request); }, false))
          break;
        Reply reply = Try([&] { return service.Answer(request); }, Reply{.status = 500});
        std::exchange(request.body, {});  // gives its memory back, however long the answer takes
        line.Hold(reply.body.size());
        if (!co_await Send(stream, line, std::move(reply), request.method == "HEAD")) co_return;
        if (!parser->get().keep_alive()) {
          error_code none;
          beast::get_lowest_layer(stream).socket().shutdown(tcp::socket::shutdown_send, none);
          co_return;
        }
      } while (!line.isOver);
      if (line.isOver) co_return;
    }
    co_await TalkSocket(std::move(stream), std::move(buffer), request);
  }

  // Keeps what a service throws out of the coroutines: it is logged, and the fallback returned.
  // Calls without a result are written as "call, true", so that false means they threw.
  template <class Function, class Result>
  static Result Try(Function&& function, Result otherwise) {
    try {
      return function();
    } catch (...) {
      LogException(std::current_exception());
      return otherwise;
    }
  }

  template <class Stream>
  awaitable<bool> Read(Stream& stream, Line& line, beast::flat_buffer& buffer, Parser& parser,
                       Request& request) {
    parser.emplace();  // one is for one request
    parser->header_limit(longestHead);
    parser->body_limit(options.longestBody);
    error_code error;
    // One deadline for the waiting, the header and the body together; the loop below doesn't renew
    // it.
    beast::get_lowest_layer(stream).expires_after(Time(options.longestSilence));
    co_await http::async_read_header(stream, buffer, *parser, Into(error));
    if (!error && beast::iequals(parser->get()[http::field::expect], "100-continue")) {
      co_await asio::async_write(stream, asio::buffer(std::string_view("HTTP/1.1 100 Continue\r\n\r\n")),
                                 Into(error));
    }
    while (!error && !parser->is_done()) {
      co_await http::async_read_some(stream, buffer, *parser, Into(error));
      line.Hold(parser->get().body().size());
    }
    if (error) {
      const bool isTooLong = error == http::error::body_limit || error == http::error::header_limit;
      // Only broken HTTP gets an answer. An error of another category comes from the connection,
      // and the two exceptions mean that the other side closed it, between requests or in the
      // middle of one.
      if (error.category() == http::make_error_code(http::error::end_of_stream).category() &&
          error != http::error::end_of_stream && error != http::error::partial_message) {
        error_code none;
        const std::string refusal =
            Head({.status = isTooLong ? 413 : 400, .headers = {{"Connection", "close"}}}, 0);
        co_await asio::async_write(stream, asio::buffer(refusal), Into(none));
      }
      co_return false;
    }
    auto& message = parser->get();
    request = {std::string(message.method_string()),
               std::string(message.target()),
               std::move(message.body()),
               {},
               tls.has_value()};
    for (const auto& field : message) {
      request.headers.emplace_back(std::string(field.name_string()), std::string(field.value()));
    }
    co_return true;
  }

  /// False when nothing more may follow.
  template <class Stream>
  awaitable<bool> Send(Stream& stream, Line& line, Reply reply, bool headOnly) {
    beast::get_lowest_layer(stream).expires_never();
    if (reply.trouble == Trouble::Silence) co_await line.Stay();
    // With Slow the delay is spread over the pieces of the body instead.
    if (reply.delay > 0 && reply.trouble != Trouble::Slow && !co_await line.Wait(line.watch, reply.delay))
      co_return false;
    if (reply.trouble == Trouble::Rubbish) {
      co_await Write(stream, "\x01\x02 what?\n\n");
      co_return false;
    }

    std::ifstream file;
    size_t length = reply.body.size();
    if (!reply.file.empty()) {
      file.open(reply.file, std::ios::binary | std::ios::ate);
      if (!file) {
        reply.status = 404;
        length = 0;
      } else {
        length = size_t(file.tellg());
        file.seekg(0);
      }
    }
    if (!co_await Write(stream, Head(reply, length))) co_return false;
    if (headOnly) co_return true;
    const bool breaksOff = reply.trouble == Trouble::Cut || reply.trouble == Trouble::Stall;
    // Of 1000 bytes, Cut and Stall send 500 although the head has promised 1000, so the client can
    // tell that something is missing.
    const size_t end = breaksOff ? length / 2 : length;
    // With Slow, 1000 bytes and a delay of 2 seconds become 20 pieces of 50 bytes, 0.1 seconds
    // apart. A piece has at least one byte, or the loop would never advance for a body under 20
    // bytes.
    const size_t piece = reply.trouble == Trouble::Slow ? std::max<size_t>(length / 20, 1) : filePiece;
    for (size_t sent = 0; sent < end;) {
      std::string bytes = reply.body.substr(std::min(sent, reply.body.size()), std::min(piece, end - sent));
      if (file.is_open()) {
        bytes.resize(std::min(piece, end - sent));
        if (!file.read(bytes.data(), bytes.size())) co_return false;  // it was changed just now
      }
      if (reply.trouble == Trouble::Slow && !co_await line.Wait(line.watch, reply.delay / 20))
        co_return false;
      if (!co_await Write(stream, bytes)) co_return false;
      sent += bytes.size();
    }
    if (reply.trouble == Trouble::Stall) co_await line.Stay();
    co_return !breaksOff;
  }

  template <class Stream>
  awaitable<bool> Write(Stream& stream, std::string_view bytes) {
    error_code error;
    // Each piece gets the full time, so a big reply may take long if only it moves. The deadline
    // is lifted afterwards; on a WebSocket it is Watch that looks for silence.
    beast::get_lowest_layer(stream).expires_after(Time(options.longestSilence));
    co_await asio::async_write(stream, asio::buffer(bytes), Into(error));
    beast::get_lowest_layer(stream).expires_never();
    co_return !error;
  }

  // ---- WebSockets ----

  template <class Stream>
  struct Conversation {
    // The order of the members matters: line refers to the socket inside stream, handle to line,
    // and the callback of frames uses both. That callback holds this, so a Conversation must not
    // be moved.
    Conversation(Stream&& theStream, Server& server)
        : stream(std::move(theStream)),
          line(server.lines, beast::get_lowest_layer(stream).socket()),
          frames(server.options.longestMessage, [this, &server](std::string text) {
            if (!line.isOver && !handle->close) server.service.Received(handle, std::move(text));
          }) {}
    Stream stream;
    Line line;
    std::shared_ptr<Handle> handle = std::make_shared<Handle>(line);
    ServerFrames frames;
    std::chrono::steady_clock::time_point heardAt = std::chrono::steady_clock::now();

    void CountMemory(size_t more = 0) { line.Hold(frames.Held() + handle->backlog + more); }
  };

  template <class Stream>
  awaitable<void> TalkSocket(Stream stream, beast::flat_buffer early, const Request& request) {
    // Shared by this coroutine, Speak and Watch; the last of them to end frees the connection.
    auto talk = std::make_shared<Conversation<Stream>>(std::move(stream), *this);
    const std::shared_ptr<Handle> handle = talk->handle;
    const std::string consent =
        "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
        "Sec-WebSocket-Accept: " +
        Upgrade::Consent(request.Header("Sec-WebSocket-Key")) + "\r\n\r\n";
    // Before the other side hears of it, or who speaks to all sockets right then would miss this one.
    bool isFine = Try([&] { return service.Opened(handle, request), true; }, false);
    if (co_await Write(talk->stream, consent)) {
      asio::co_spawn(io, Speak(talk), asio::detached);
      asio::co_spawn(io, Watch(talk), asio::detached);
    } else {
      isFine = false;
    }
    std::string bytes = beast::buffers_to_string(early.data());  // what came with the request
    error_code error;
    while (isFine && !error && !talk->line.isOver && !handle->isStalled) {
      // The first pass takes the bytes that came with the request, perhaps none. What Received
      // throws comes out of Take and ends the loop.
      isFine = Try([&] { return talk->frames.Take(bytes), true; }, false);
      talk->CountMemory();
      talk->line.work.cancel();  // there may be an answer
      if (!isFine || talk->frames.IsOver()) break;
      bytes.resize(16 << 10);
      bytes.resize(co_await talk->stream.async_read_some(asio::buffer(bytes), Into(error)));
      talk->heardAt = std::chrono::steady_clock::now();
    }
    if (handle->isStalled) co_await talk->line.Stay();
    // Forget comes first, so that the service, which may keep the handle, can't reach a Line that
    // is about to go. Closed is called even if Opened threw or the consent couldn't be written.
    handle->Forget();
    talk->line.End();
    Try([&] { return service.Closed(handle, talk->frames.CloseCode()), true; }, false);
  }

  // Does all the writing once the consent is out, so no two writes overlap. Each round does one
  // thing and looks again: it sends what the protocol has ready, else passes on one text, else the
  // close, and waits only when nothing is left. Nothing else runs between looking and waiting, so
  // no wake-up is lost.
  template <class Stream>
  awaitable<void> Speak(std::shared_ptr<Conversation<Stream>> talk) {
    Handle& handle = *talk->handle;
    bool isClosing = false;
    while (!talk->line.isOver && !handle.isStalled) {
      const std::string bytes = talk->frames.Give();
      talk->CountMemory(bytes.size());
      if (!bytes.empty()) {
        error_code error;
        co_await asio::async_write(talk->stream, asio::buffer(bytes), Into(error));
        if (error) break;
      } else if (!handle.texts.empty()) {
        talk->frames.Say(handle.Next());
      } else if (handle.close && !std::exchange(isClosing, true)) {
        talk->frames.Close(handle.close->first, handle.close->second);
      } else if (talk->frames.IsOver()) {
        break;
      } else {
        co_await talk->line.Wait(talk->line.work, 24 * 3600);
      }
    }
    if (!handle.isStalled) talk->line.End();
  }

  /// Ends a connection on which nothing comes any more, not even when it is asked for.
  template <class Stream>
  awaitable<void> Watch(std::shared_ptr<Conversation<Stream>> talk) {
    // With a longestSilence of 60 it looks every 30 seconds. If the last byte came at second 10,
    // it does nothing at 30, asks for a sign of life at 60, after 50 silent seconds, and ends the
    // connection at 90. Any bytes that arrive renew heardAt, and with it the time.
    while (co_await talk->line.Wait(talk->line.watch, options.longestSilence / 2)) {
      const Seconds silence = std::chrono::steady_clock::now() - talk->heardAt;
      if (talk->handle->isStalled) co_return;
      if (silence.count() >= options.longestSilence) co_return talk->line.End();
      if (silence.count() < options.longestSilence / 2) continue;
      talk->frames.AskForLife();
      talk->line.work.cancel();
    }
  }

  Service& service;
  const Options options;
  std::optional<asio::ssl::context> tls;
  tcp::endpoint place;
  Lines lines{.mostMemory = options.mostMemory};
  bool isStopping = false;
  asio::io_context io{1};
  // Keeps io.run() from returning while no operation is pending, as when Refuse has closed the
  // acceptor.
  std::optional<asio::executor_work_guard<asio::io_context::executor_type>> work{io.get_executor()};
  tcp::acceptor acceptor{io};
  std::thread thread;
};

std::string WebServer::Request::Path() const { return Unescaped(target.substr(0, target.find('?'))); }

std::string WebServer::Request::Parameter(std::string_view name) const {
  const size_t query = target.find('?');
  // Each round steps over the "?" or "&" at from. In "/a?x=1&y=2" the pairs are "x=1" and "y=2",
  // so "y" gives "2". The first match wins, a name without "=" gives an empty text, and without a
  // "?" the loop doesn't run.
  for (size_t from = query; from < target.size();) {
    const size_t to = std::min(target.find('&', ++from), target.size());
    const std::string_view pair = std::string_view(target).substr(from, to - from);
    const size_t equals = std::min(pair.find('='), pair.size());
    if (Unescaped(pair.substr(0, equals)) == name) {
      return Unescaped(pair.substr(std::min(equals + 1, pair.size())));
    }
    from = to;
  }
  return "";
}

std::string WebServer::Request::Header(std::string_view name) const {
  for (const auto& [key, value] : headers) {
    if (SameIgnoringCase(key, name)) return value;
  }
  return "";
}

WebServer::WebServer(Service& service, Options options)
    : server_(std::make_unique<Server>(service, std::move(options))) {}
WebServer::~WebServer() = default;

std::string WebServer::Address(std::string_view path) const {
  // Cuts off "wss" or "ws" and keeps the rest from "://" on.
  return (server_->tls ? "https" : "http") + SocketAddress(path).substr(server_->tls ? 3 : 2);
}
std::string WebServer::SocketAddress(std::string_view path) const {
  const asio::ip::address address = server_->place.address();
  const std::string host = address.is_unspecified() ? "127.0.0.1"
                           : address.is_v6()        ? "[" + address.to_string() + "]"
                                                    : address.to_string();
  return (server_->tls ? "wss://" : "ws://") + host + ":" + std::to_string(Port()) + std::string(path);
}
uint16_t WebServer::Port() const { return server_->place.port(); }

void WebServer::Run(std::function<void()> function) {
  // An exception that left io.run() would end the whole program, so it is caught here.
  asio::post(server_->io, [function = std::move(function)] {
    try {
      function();
    } catch (...) {
      LogException(std::current_exception());
    }
  });
}

void WebServer::Refuse(bool refuse) {
  std::promise<void> done;
  // Captures by reference, which works because the caller waits below. That caller must be on
  // another thread, or it would wait for itself.
  Run([&] {
    error_code none;
    if (refuse) {
      server_->acceptor.close(none);
      for (Line* line : server_->lines.all) line->End();
    }
    if (!refuse && !server_->acceptor.is_open()) server_->Listen();
    done.set_value();
  });
  done.get_future().wait();
}

}  // namespace engine
