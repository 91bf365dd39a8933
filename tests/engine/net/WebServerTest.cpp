/*
 * Tests WebServer through raw connections, with requests and WebSocket frames written out byte by
 * byte. A small service answers with what it understood, or throws, so the tests can tell parsing
 * from handling. The cases check answers and refusals, that a fault ends just the talk it occurs
 * in, who gives way when connections or memory run short, and that the server rests while nobody
 * asks.
 */
#include "engine/net/WebServer.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <list>
#include <thread>

#include "engine/storage/Files.h"
#include "tests/support/RawLine.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;

/// Says what it understood.
struct Parrot : WebServer::Service {
  WebServer::Reply Answer(const WebServer::Request& request) override {
    // What is thrown here must reach the client as a status 500.
    if (request.Path() == "/fault") throw Error("a fault");
    if (request.Path() == "/file") return {.file = file};
    return {.body = request.method + " " + request.Path() + " " + request.Parameter("name") + " " +
                    std::to_string(request.body.size())};
  }
  // An upgrade asked for on another path is answered like a plain request.
  bool Accepts(const WebServer::Request& request) override { return request.Path() == "/talk"; }
  void Received(const WebServer::SocketRef& socket, std::string text) override {
    if (text != "k") throw Error("a fault in a talk");
    // Marks the talk as worth keeping, which the test of crowding relies on.
    socket->Keep();
    socket->Say("kept");
  }
  std::filesystem::path file;
};

// Returns the raw bytes of the whole exchange, so several answers to one sending follow each other
// in the text.
static std::string Ask(const WebServer& server, std::string_view bytes) {
  RawLine line(server.Port());
  line.Send(bytes);
  line.End();
  return line.ReadAll();
}

TEST(WebServerTest, WhatComesIsUnderstoodOrRefused) {
  TemporaryFolder folder;
  Parrot parrot;
  parrot.file = folder.path / "level";
  // The mark at the end shows whether the file arrives up to its last byte.
  Files::Write(parrot.file, std::string(200'000, 'x') + "end");
  WebServer server(parrot, {.longestBody = 1000});
  struct Case {
    // The status is that of the first answer, and end is how the last one ends. Two requests in
    // one sending thus give 200 and then the text for /2, and Expect gives 100 before the real
    // answer.
    std::string request, status, end;
  };
  const std::string large(1001, 'x');
  // %zz is no valid escape and stays as it is. Two blanks stand where the name parameter is
  // missing. HEAD tells the length 9 of "HEAD /  0" without sending it.
  for (const Case& c : std::vector<Case>{
           {"GET /a%20b?x=1&name=Zo%C3%AB%zz HTTP/1.1\r\n\r\n", "200", "GET /a b Zoë%zz 0"},
           {"GET /1 HTTP/1.1\r\n\r\nGET /2 HTTP/1.1\r\n\r\n", "200", "GET /2  0"},
           {"POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n3\r\nabc\r\n0\r\n\r\n", "200", "POST /  3"},
           {"POST / HTTP/1.1\r\nExpect: 100-continue\r\nContent-Length: 2\r\n\r\nab", "100", "POST /  2"},
           {"HEAD / HTTP/1.1\r\n\r\n", "200", "Length: 9\r\n\r\n"},
           {"GET /file HTTP/1.1\r\n\r\n", "200", "xxend"},
           {"GET /fault HTTP/1.1\r\n\r\n", "500", "\r\n\r\n"},
           {"POST / HTTP/1.1\r\nContent-Length: 1001\r\n\r\n" + large, "413", "\r\n\r\n"},
           {"GET / HTTP/1.1\r\nX: " + std::string(40'000, 'x') + "\r\n\r\n", "413", "\r\n\r\n"},
           {"what?\r\n\r\n", "400", "\r\n\r\n"},
           {"GET / HTTP/1.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n", "200", "GET /  0"},
       }) {
    const std::string answer = Ask(server, c.request);
    // "HTTP/1.1 " has nine signs and the status three, hence 12.
    EXPECT_EQ(answer.substr(0, 12), "HTTP/1.1 " + c.status) << c.request.substr(0, 80);
    EXPECT_TRUE(answer.ends_with(c.end)) << c.request.substr(0, 80) << "\n" << answer.substr(0, 300);
  }
}

static const std::string hello =
    "GET /talk HTTP/1.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Key: a\r\n\r\n";

TEST(WebServerTest, AFaultEndsItsOwnTalkOnly) {
  Parrot parrot;
  WebServer server(parrot, {});
  RawLine quiet(server.Port()), loud(server.Port());
  for (RawLine* line : {&quiet, &loud}) {
    line->Send(hello);
    EXPECT_TRUE(line->ReadUntil("\r\n\r\n").starts_with("HTTP/1.1 101"));
  }
  // A text frame by hand: 0x81 is a final text, the next byte holds the mask bit and the length 1,
  // then come four mask bytes and the x. A mask of zeros leaves the x as it is. The length 7 is
  // given because of the zero bytes. The service throws, as the text isn't "k".
  loud.Send(std::string("\x81\x81\0\0\0\0x", 7));
  EXPECT_EQ(loud.ReadAll(), "") << "ended";
  // 0x89 makes it a ping. The answer is a pong, 0x8a, with the same content and no mask, as
  // servers send theirs unmasked.
  quiet.Send(std::string("\x89\x81\0\0\0\0x", 7));
  EXPECT_EQ(quiet.ReadUntil("x"), "\x8a\x01x") << "still answers a ping";
}

TEST(WebServerTest, WhoeverCrowdsItMakesRoom) {
  Parrot parrot;
  WebServer server(parrot, {.mostConnections = 20, .mostMemory = 10 << 20});
  RawLine known(server.Port());
  known.Send(hello);
  known.ReadUntil("\r\n\r\n");
  // The text "k" makes the service keep this talk, so the crowd below must not push it out.
  known.Send(std::string("\x81\x81\0\0\0\0k", 7));
  EXPECT_TRUE(known.ReadUntil("kept").ends_with("kept"));

  std::list<RawLine> crowd;
  // Thirty unfinished requests and then thirty open talks, both more than the 20 places. The list
  // holds them open, and a newcomer must still get an answer.
  for (const std::string& start : {std::string("GET / HT"), hello}) {
    for (int i = 0; i < 30; ++i) crowd.emplace_back(server.Port()).Send(start);
    EXPECT_NE(Ask(server, "GET / HTTP/1.1\r\n\r\n"), "") << "after 30 of " << start.substr(0, 9);
  }
  // Announces 8000000 bytes and sends 4 MiB, so the server has to hold an unfinished body. Four of
  // them make 16 MiB against the 10 allowed.
  const std::string half = "POST / HTTP/1.1\r\nContent-Length: 8000000\r\n\r\n" + std::string(4 << 20, 'x');
  std::list<RawLine> bodies;
  for (int i = 0; i < 4; ++i) bodies.emplace_back(server.Port()).Send(half);
  EXPECT_NE(Ask(server, "GET / HTTP/1.1\r\n\r\n"), "");
  const auto isOneOver = [&] { return std::ranges::any_of(bodies, &RawLine::IsOver); };
  // Waits up to five seconds, as the server closes a line in its own time.
  for (int i = 0; i < 500 && !isOneOver(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(isOneOver()) << "together they had 16 MB";

  known.Send(std::string("\x89\x81\0\0\0\0x", 7));
  EXPECT_EQ(known.ReadUntil("x"), "\x8a\x01x") << "others made room";
}

TEST(WebServerTest, ItListensWhereItCan) {
  Parrot parrot;
  WebServer server(parrot, {});
  // The port is taken by the server above. These failed starts must leave it able to answer.
  EXPECT_THROW(WebServer(parrot, {.port = server.Port()}), WebServerError);
  EXPECT_THROW(WebServer(parrot, {.address = "nowhere"}), WebServerError);
  EXPECT_THROW(WebServer(parrot, {.certificate = "none", .key = "none"}), WebServerError);
  EXPECT_NE(Ask(server, "GET / HTTP/1.1\r\n\r\n"), "");
}

/// How often a thread of this process has run so far, without the one that asks.
static long Wakes() {
  long wakes = 0;
  for (const auto& task : std::filesystem::directory_iterator("/proc/self/task")) {
    // The asking thread is left out because its own sleeping would count as a switch.
    if (task.path().filename() == std::to_string(gettid())) continue;
    std::ifstream status(task.path() / "status");
    for (std::string line; std::getline(status, line);) {
      // Lines beginning with "nonvoluntary" don't match. The name and its colon take 24 signs, and
      // atol skips the blank space before the number.
      if (line.starts_with("voluntary_ctxt_switches")) wakes += std::atol(line.substr(24).c_str());
    }
  }
  return wakes;
}

TEST(WebServerTest, NothingWakesItWhileNobodyAsks) {
  Parrot parrot;
  WebServer server(parrot, {});
  EXPECT_NE(Ask(server, "GET / HTTP/1.1\r\n\r\n"), "");
  // Lets the threads finish with the request above before the first count.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  const long before = Wakes();
  std::this_thread::sleep_for(std::chrono::milliseconds(500));
  // A thread that woke and went back to waiting would raise the count, so even a slow periodic
  // check shows up here.
  EXPECT_EQ(Wakes(), before);
}
