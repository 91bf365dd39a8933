#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Startup/SecureTimeProvider.h"
#include "engine/storage/Files.h"
#include "tests/engine/Running.h"
#include "tests/support/RunFrames.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia;

class ServerTimeTest : public Running {
 protected:
  ServerTimeTest() : Running((Ask(""), content.path)) {}
  ~ServerTimeTest() override { again = {}; }

  /// From now on.
  static void Ask(const std::string& host) {
    Files::Write(content.path / "Settings/BackendHosts.json",
                 R"({ "BackendHosts": { "time": ")" + host + R"(" } })");
  }
  void AdvanceTo(double second) { clock.Advance(second - Time::Real()); }
  /// While the clock stands still.
  std::string Answers(size_t count) {
    EXPECT_TRUE(RunFramesUntil([&] { return told.size() >= count; }));
    return std::exchange(told, {});
  }

  inline static TemporaryFolder content;
  Ref<UnixTimeProvider> time = UnixTimeProvider::Instance();
  Ref<Object> owner = New<Object>();
  std::string told;
  Action<bool> tell = {owner, [this](bool received) { told += received ? "y" : "n"; }};
  Action<bool> again;
};

TEST_F(ServerTimeTest, IsAskedOnceForAllAndGoesOnByItself) {
  TestServer server;
  Ask(server.Address(""));
  server.Answer("/runtime", std::vector<TestServer::Reply>{{.body = R"({"timestamp": 900})"},
                                                           {.status = 503, .body = R"({"timestamp": 5})"},
                                                           {.body = R"({"timestamp": 2000})"}});
  time->OnTimeReceived() += {owner, [&] { told += "!"; }};
  AdvanceTo(12.9);
  EXPECT_EQ(time->UnixTime(), 12);
  EXPECT_EQ(TimeProviderExtensions::DateTimeOrUtcNow(*time), Time::UtcNow());
  for (int i = 0; i < 3; ++i) time->GetUnixTimeFromServer(tell);
  EXPECT_EQ(Answers(4), "!yyy");
  AdvanceTo(20.2);
  EXPECT_EQ(time->UnixTime(), 908);
  EXPECT_EQ(TimeProviderExtensions::DateTimeOrUtcNow(*time), DateTime::FromUnixSeconds(908));

  // Not before a minute has passed, and the answer doesn't wait for it.
  AdvanceTo(72);
  time->GetUnixTimeFromServer(tell);
  AdvanceTo(73);
  time->GetUnixTimeFromServer(tell);
  time->GetUnixTimeFromServer(tell);
  EXPECT_EQ(Answers(3), "yyy");
  EXPECT_EQ(server.Requests(2).size(), 2u);
  AdvanceTo(140);
  EXPECT_EQ(time->UnixTime(), 900 + 140 - 12) << "the last good answer holds";
  EXPECT_TRUE(RunFramesUntil([&] {
    time->GetUnixTimeFromServer(tell);  // as soon as the failure has arrived
    return time->UnixTime() == 2000;
  }));
  EXPECT_EQ(server.Requests().size(), 3u);
  EXPECT_EQ(told.find('!'), told.npos);
}

TEST_F(ServerTimeTest, AUselessAnswerIsNone) {
  TestServer server;
  Ask(server.Address(""));
  for (const TestServer::Reply& reply :
       std::vector<TestServer::Reply>{{.body = ""},
                                      {.body = "{}"},
                                      {.body = "<html>"},
                                      {.body = "[900]"},
                                      {.body = R"({"timestamp": "soon"})"},
                                      {.body = R"({"timestamp": -900})"},
                                      {.body = R"({"timestamp": 1e300})"},
                                      {.status = 404},
                                      {.trouble = TestServer::Trouble::Cut}}) {
    server.Answer("/runtime", reply);
    time->GetUnixTimeFromServer(tell);
    EXPECT_EQ(Answers(1), "n") << reply.body;
    EXPECT_FALSE(time->IsTimeReceived()) << reply.body;
  }
  server.Answer("/runtime", {.body = R"({"timestamp": 900})"});
  time->GetUnixTimeFromServer(tell);
  EXPECT_EQ(Answers(1), "y");
}

TEST_F(ServerTimeTest, WhoFailsOrAsksAgainCostsNobodyTheAnswer) {
  again = {owner, [&](bool) {
             told += "a";
             if (told.size() < 5) time->GetUnixTimeFromServer(again);
           }};
  for (const char* host : {"", "http://", "http://127.0.0.1:1"}) {
    Ask(host);
    time->GetUnixTimeFromServer(again);
    time->GetUnixTimeFromServer({owner, [](bool) { throw StateError("no calendar"); }});
    time->GetUnixTimeFromServer(tell);
    EXPECT_EQ(told, "") << "no answer comes inside the question";
    EXPECT_EQ(Answers(5), "anaaa") << host;
  }
  EXPECT_NE(TakeLog().find("no calendar"), std::string::npos);
}

TEST_F(ServerTimeTest, EventsAskLessAndLessOftenUntilThereIsATime) {
  TestServer server;
  Ask(server.Address(""));
  server.Answer("/runtime", {.status = 503});
  DeviceProfile device = Device::Profile();
  device.network = Reachability::None;
  Device::SetProfile(device);
  auto events = New<Velodash::SecureTimeProvider>(time);
  Seconds(3);
  device.network = Reachability::Carrier;
  Device::SetProfile(device);
  EXPECT_EQ(server.Requests(0).size(), 0u);
  Seconds(60);
  const size_t asked = server.Requests(2).size();
  EXPECT_LT(asked, 8u);
  server.Answer("/runtime", {.body = R"({"timestamp": 900})"});
  ASSERT_TRUE(RunFramesUntil([&] {
    clock.Advance(0.1);
    return events->IsTimeReceived();
  }));
  Seconds(60);
  EXPECT_EQ(server.Requests().size(), asked + 1);
  events->Dispose();
}
