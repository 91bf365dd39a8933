/*
 * Tests WebSocket against a TestServer by writing down the events of a socket and comparing the
 * whole list, so a missing, repeated or misplaced event fails. Connecting, receiving and closing
 * happen while frames run, and the tests wait for an event or for the closed state. The cases
 * cover texts in both directions, the different ends with code and reason, connections that don't
 * open, and sockets that are dropped or left behind when the application ends.
 */
#include "engine/net/WebSocket.h"

#include <gtest/gtest.h>

#include "engine/core/Static.h"
#include "engine/net/Certificates.h"
#include "engine/net/HttpRequest.h"
#include "engine/net/Upgrade.h"
#include "engine/tasks/Wait.h"
#include "tests/driver/Driver.h"
#include "tests/support/RunFrames.h"
#include "tests/support/TestServer.h"

using namespace engine;
using Events = std::vector<std::string>;

/// Writes down what happens to a socket.
struct Witness : Object {
  // Subscribes before anyone can call Connect, so the first event can't be missed.
  explicit Witness(const std::string& address) : socket(New<WebSocket>(address)) {
    socket->Opened.Subscribe<&Witness::OnOpened>(this);
    socket->Received.Subscribe<&Witness::OnReceived>(this);
    socket->Failed.Subscribe<&Witness::OnFailed>(this);
    socket->Closed.Subscribe<&Witness::OnClosed>(this);
  }
  void OnOpened() { events.push_back("opened"); }
  void OnReceived(const std::string& text) { events.push_back(text); }
  // Comes before the closed event when something went wrong, and not at all when the end was
  // wanted.
  void OnFailed(const std::string& why) { events.push_back("failed: " + why); }
  void OnClosed(int code, const std::string& reason) {
    // An empty reason leaves a blank at the end, which the expected texts contain too.
    events.push_back("closed " + std::to_string(code) + " " + reason);
  }
  // An event that came before the call counts as well, so this can't be used to wait for a second
  // one of the same text.
  bool WaitFor(const std::string& event) {
    return RunFramesUntil([&] { return std::ranges::count(events, event) > 0; });
  }
  // Looks at the state and not at the events, so it works whatever code or reason the end has.
  bool WaitForEnd() {
    return RunFramesUntil([&] { return socket->CurrentState() == WebSocket::State::Closed; });
  }

  Ref<WebSocket> socket;
  Events events;
};

class WebSocketTest : public testing::Test {
 protected:
  ~WebSocketTest() override { ResetStatics(); }
};

TEST_F(WebSocketTest, TheServersConsentIsTheProtocolsOwn) {
  // The sample pair from RFC 6455, so the calculation is checked against the standard and not just
  // against the test server.
  EXPECT_EQ(Upgrade::Consent("dGhlIHNhbXBsZSBub25jZQ=="), "s3pPLMBiTxaQ9kYGzzhZRbK+xOo=");
}

TEST_F(WebSocketTest, TextsGoBothWaysInTheirOrder) {
  std::string large(3 << 20, 'x');
  for (bool secure : {false, true}) {
    auto server = secure ? std::make_unique<TestServer>(TestCertificate()) : std::make_unique<TestServer>();
    // Must come before Connect, since the certificate is checked while connecting.
    if (secure) Certificates::SetAuthorities(server->Authority());
    server->Greet({"0{}", "ready"});
    // Answers with two texts, so the order within one answer is checked as well.
    server->AnswerTexts([](const std::string& text) { return Events{"heard", text}; });
    auto witness = New<Witness>(server->SocketAddress("/socket.io/?EIO=4&transport=websocket"));
    witness->socket->Connect();
    ASSERT_TRUE(witness->WaitFor("ready"));
    witness->socket->Send("Zoë");
    witness->socket->Send(large);
    // Once the large text is back, the answers to both sendings are in. The list below can then be
    // exact.
    ASSERT_TRUE(witness->WaitFor(large));
    // Must still reach the server although Close follows at once. Its echo isn't among the
    // expected events.
    witness->socket->Send("last");
    witness->socket->Close(1000, "done");
    ASSERT_TRUE(witness->WaitForEnd());
    EXPECT_EQ(server->Texts(3), (Events{"Zoë", large, "last"}));
    EXPECT_EQ(server->CloseCodes(1), std::vector<int>{1000});
    EXPECT_EQ(witness->events,
              (Events{"opened", "0{}", "ready", "heard", "Zoë", "heard", large, "closed 1000 done"}));
    // Sending and closing after the end must pass without an exception.
    witness->socket->Send("too late");
    witness->socket->Close();
  }
}

TEST_F(WebSocketTest, EveryEndIsToldOnceWithItsReason) {
  struct Case {
    std::function<void(TestServer&)> end;
    Events events;
  };
  // 1006 is the code that the protocol reserves for an end without a close message. A text frame
  // must be UTF-8, which the byte 0xff can't be, so it breaks the protocol.
  for (const Case& c : {
           Case{[](auto& server) { server.CloseSockets(4001, "restart"); },
                {"opened", "closed 4001 restart"}},
           Case{[](auto& server) { server.CutSockets(); },
                {"opened", "failed: the connection was lost", "closed 1006 "}},
           Case{[](auto& server) { server.StallSockets(); }, {"opened", "failed: timeout", "closed 1006 "}},
           Case{[](auto& server) { server.Say(std::string(1001, 'x')); },
                {"opened", "failed: a message is longer than allowed", "closed 1006 "}},
           Case{[](auto& server) { server.Say("\xff"); },
                {"opened", "failed: the server breaks the protocol", "closed 1006 "}},
       }) {
    TestServer server;
    auto witness = New<Witness>(server.SocketAddress("/"));
    // Only the stalled case gets a short patience. With 60 in the others, a timeout can't take the
    // place of the reason they expect.
    witness->socket->SetLongestSilence(c.events[1] == "failed: timeout" ? 0.2 : 60);
    // The server's text of 1001 signs is one too long.
    witness->socket->SetLongestMessage(1000);
    witness->socket->Connect();
    ASSERT_TRUE(witness->WaitFor("opened"));
    c.end(server);
    ASSERT_TRUE(witness->WaitForEnd());
    EXPECT_EQ(witness->events, c.events);
  }
}

TEST_F(WebSocketTest, AServerThatStillAnswersPingsIsNotLost) {
  TestServer server;
  auto witness = New<Witness>(server.SocketAddress("/"));
  witness->socket->SetLongestSilence(1);
  witness->socket->Connect();
  // Here the waiting has to run out: 1.3 is longer than the allowed silence of 1, and the server
  // sends no text. The answered pings must be enough to count as a sign of life.
  EXPECT_FALSE(RunFramesUntil([&] { return witness->events.size() > 1; }, 1.3));
  EXPECT_EQ(witness->events, Events{"opened"});
}

TEST_F(WebSocketTest, WhatNeverOpensSaysWhy) {
  TestServer server, secure{TestCertificate()};
  using Trouble = TestServer::Trouble;
  server.Answer("/refused", {.status = 403});
  server.Answer("/silence", {.trouble = Trouble::Silence});
  server.Answer("/rubbish", {.trouble = Trouble::Rubbish});
  // The status agrees to the upgrade, but the accept value doesn't fit the key, so the socket
  // mustn't open.
  server.Answer("/wrong", {.status = 101, .headers = {{"Sec-WebSocket-Accept", "x"}}, .delay = 0.01});
  struct Case {
    std::string address, why;
  };
  for (const Case& c : {
           Case{"ws://127.0.0.1:1/", "no connection to the server"},
           Case{secure.SocketAddress("/"), "the server's certificate isn't trusted"},
           Case{server.SocketAddress("/refused"), "HTTP error 403"},
           Case{server.SocketAddress("/silence"), "timeout"},
           Case{server.SocketAddress("/rubbish"), "the server doesn't speak HTTP"},
           Case{server.SocketAddress("/wrong"), "the server doesn't speak WebSocket"},
           Case{"ws://", "the address is invalid"},
       }) {
    auto witness = New<Witness>(c.address);
    witness->socket->SetTimeout(c.why == "timeout" ? 0.2 : 20);
    witness->socket->Connect();
    ASSERT_TRUE(witness->WaitForEnd());
    // There is no "opened" in the list, and the failure is told before the end.
    EXPECT_EQ(witness->events, (Events{"failed: " + c.why, "closed 1006 "})) << c.address;
  }
}

TEST_F(WebSocketTest, GivingUpIsQuietButPolite) {
  TestServer server;
  auto connecting = New<Witness>(server.SocketAddress("/"));
  connecting->socket->Connect();
  // Closes before the connection stands. That is the caller's wish, so there is no failed event,
  // just the end with 1006.
  connecting->socket->Close();
  ASSERT_TRUE(connecting->WaitForEnd());
  EXPECT_EQ(connecting->events, Events{"closed 1006 "});

  auto open = New<Witness>(server.SocketAddress("/"));
  open->socket->Connect();
  ASSERT_TRUE(open->WaitFor("opened"));
  open->socket->Send("bye");
  // Gives up the socket right after sending. The text must still go out, followed by a proper
  // close with 1000.
  open = nullptr;
  EXPECT_EQ(server.Texts(1), Events{"bye"});
  EXPECT_EQ(server.CloseCodes(1), std::vector<int>{1000});
}

TEST_F(WebSocketTest, TheApplicationEndsInTheMiddleOfEverything) {
  TestServer server;
  server.Answer("/silence", {.trouble = TestServer::Trouble::Silence});
  // Neither lambda captures anything, so the coroutines can go on after the lambdas are gone.
  // Their addresses are parameters taken by value.
  auto ask = [](std::string address) -> Task<> { co_await New<HttpRequest>("GET", address)->Send(); };
  auto talk = [](std::string address) -> Task<> {
    auto socket = New<WebSocket>(address);
    socket->Connect();
    co_await Until([&] { return socket->CurrentState() == WebSocket::State::Open; });
    socket->Send("hello");
    // Waits for something that can't happen, so the coroutine keeps its socket alive until the
    // application ends.
    co_await Until([] { return false; });
  };
  {
    Driver game;  // finds what is left alive
    ask(server.Address("/silence")).Forget();
    talk(server.SocketAddress("/")).Forget();
    // The silent request and the upgrade make two requests, and the hello is the one text. Ending
    // before that would miss the middle of the work.
    game.WaitUntil([&] { return server.Requests().size() == 2 && server.Texts().size() == 1; },
                   "both are heard");
  }
  // Nobody called Close, so the 1000 shows that the end of the application closed the open socket
  // properly.
  EXPECT_EQ(server.CloseCodes(1), std::vector<int>{1000});
}
