// A web server on this machine that does what a test tells it, trouble included, and remembers what it was
// asked.
//
//   TestServer server;
//   server.Answer("/runtime", {.body = R"({"timestamp": 900})"});
//   server.Answer("/broken", {.status = 503});
//   New<HttpRequest>("GET", server.Address("/runtime"))...
//   EXPECT_EQ(server.Requests().at(0).method, "GET");
//
// While one lives, a frame gives the network 2 ms to answer: else the game's time runs away from it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/net/WebServer.h"
#include "tests/support/TestCertificate.h"

class TestServer {
 public:
  using Request = engine::WebServer::Request;
  using Reply = engine::WebServer::Reply;
  using Trouble = engine::WebServer::Trouble;

  TestServer();                                      // http:// and ws://
  explicit TestServer(TestCertificate certificate);  // https:// and wss://
  /// What no reply is told for goes to this one, which must live longer.
  explicit TestServer(engine::WebServer::Service& behind);
  ~TestServer();  // ends all connections

  /// "http://127.0.0.1:39457/runtime"
  std::string Address(std::string_view path) const;
  /// The same as "ws://..." or "wss://...".
  std::string SocketAddress(std::string_view path) const;
  /// For Certificates::SetAuthorities().
  const std::string& Authority() const;
  /// As if it weren't there, until it is told otherwise.
  void Refuse(bool refuse);

  // ---- Requests ----

  /// How a path is answered, whatever its query; others get 404. Several replies are given one after the
  /// other, the last again and again.
  void Answer(std::string_view path, Reply reply);
  void Answer(std::string_view path, std::vector<Reply> replies);
  /// The function runs on the server's thread.
  void Answer(std::string_view path, std::function<Reply(const Request&)> reply);

  /// All requests so far, in their order. Waits up to 10 seconds until there are so many.
  std::vector<Request> Requests(size_t atLeast = 0) const;

  // ---- WebSockets, on every path that has no reply of its own ----

  /// What each new one is told first.
  void Greet(std::vector<std::string> texts);
  /// What a text is answered with. The function runs on the server's thread.
  void AnswerTexts(std::function<std::vector<std::string>(const std::string& text)> answer);
  /// Tells all of them something.
  void Say(std::string text);
  /// Closes all of them.
  void CloseSockets(int code, std::string reason = "");
  /// Their connections go without a word.
  void CutSockets();
  /// They stay connected, but neither listen nor speak, from now on.
  void StallSockets();

  /// All texts that came so far. Waits up to 10 seconds until there are so many.
  std::vector<std::string> Texts(size_t atLeast = 0) const;
  /// With which codes they were closed from the other side. Waits as well.
  std::vector<int> CloseCodes(size_t atLeast = 0) const;

 private:
  struct Script;
  void ForSockets(std::function<void(engine::WebServer::Socket&)> change);

  std::string authority_;
  std::unique_ptr<Script> script_;
  std::unique_ptr<engine::WebServer> server_;
};
