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
#include <utility>
#include <vector>

#include "tests/support/TestCertificate.h"

class TestServer {
 public:
  TestServer();                                      // http:// and ws://
  explicit TestServer(TestCertificate certificate);  // https:// and wss://
  ~TestServer();                                     // ends all connections

  /// "http://127.0.0.1:39457/runtime"
  std::string Address(std::string_view path) const;
  /// The same as "ws://..." or "wss://...".
  std::string SocketAddress(std::string_view path) const;
  /// For Certificates::SetAuthorities().
  const std::string& Authority() const;

  // ---- Requests ----

  struct Request {
    std::string method, target, body;  // the target is the path with its query
    std::vector<std::pair<std::string, std::string>> headers;
    std::string Header(std::string_view name) const;
  };

  enum class Trouble {
    None,
    Silence,  // no answer at all
    Cut,      // half of the body, and the connection is gone
    Stall,    // half of the body, and nothing more
    Rubbish,  // something that is no HTTP
  };

  struct Reply {
    int status = 200;
    std::string body = "";
    std::vector<std::pair<std::string, std::string>> headers = {};
    double delay = 0;  // in seconds of real time
    Trouble trouble = Trouble::None;
  };

  /// How a path is answered, whatever its query; others get 404. Several replies are given one after the
  /// other, the last again and again.
  void Answer(std::string_view path, Reply reply);
  void Answer(std::string_view path, std::vector<Reply> replies);
  /// The function runs on a thread of the server.
  void Answer(std::string_view path, std::function<Reply(const Request&)> reply);

  /// All requests so far, in their order. Waits up to 10 seconds until there are so many.
  std::vector<Request> Requests(size_t atLeast = 0) const;

  // ---- WebSockets, on every path that has no reply of its own ----

  /// What each new one is told first.
  void Greet(std::vector<std::string> texts);
  /// What a text is answered with. The function runs on a thread of the server.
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
  struct Server;
  std::unique_ptr<Server> server_;
};
