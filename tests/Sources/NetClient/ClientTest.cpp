/*
 * Runs the client against a local test server that speaks its text protocol. The fixture collects
 * pings in one list and everything else that is reported in one string, so the tests can check
 * both content and order. Messages travel in real time while the game's clock moves only with the
 * frames a test runs, hence the helpers that wait for a condition. A login is complete only when
 * both the answer to the request and the pushed profile have come.
 */
#include "Sources/NetClient/Client.h"

#include <gtest/gtest.h>

#include <thread>

#include "Sources/game/Services/The.h"
#include "engine/core/Strings.h"
#include "engine/json/General.h"
#include "engine/storage/Gzip.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/driver/Driver.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace VQ::Remote;

namespace {

// Carries ID 1, so it answers only the first request of a client; later requests need their own
// number.
constexpr const char* accepted =
    R"(42["callback",{"DataType":"AuthorizationCallbackModel","ID":1,"Error":"OK","ErrorMessage":"","Manifest":{},"UserId":"7"}])";
constexpr const char* push = R"(42["login",{"AccountId":"Anna","Profile":{"Name":"Ann, \"[the] fast\""}}])";

class ClientTest : public testing::Test, protected Driver {
 protected:
  // The common services must be set up before a client is made, since it takes its update sender
  // from them.
  ClientTest() {
    Ortavia::Velodash::The::InitCommon();
    server.Greet({R"(0{"sid":"a"})"});
    client = NewClient();
    client->OnPingUpdated += {listener, [this](int64_t ping) { pings.push_back(ping); }};
    client->OnDisconnected += {listener, [this] { told += "disconnected;"; }};
    client->OnError += {listener, [this](const std::string& error) { told += error + ";"; }};
  }
  // Runs before the members are destroyed, so the client closes while the server and the strings
  // it reports into still exist.
  ~ClientTest() override { client->Dispose(); }

  static Ref<Client> NewClient() {
    return New<Client>(RiruzuraVozav::Base::MakeAreaLogger("[Server]", ""),
                       Ortavia::Velodash::The::UpdateSender());
  }
  /// What the server is asked.
  json::Value Login() {
    auto model = New<LoginModel>();
    model->AuthorizationToken = "a-secret-token";
    client->Login(server.SocketAddress(""), model);
    ++logins;
    std::vector<std::string> asked;
    // The server keeps the texts of all earlier connections, so the new login is recognised by the
    // number of logins, not by the mere presence of one.
    WaitUntil(
        [&] {
          asked = server.Texts();
          std::erase_if(asked, [](const std::string& text) { return !text.starts_with("42[\"login\""); });
          return asked.size() == logins;
        },
        "the server is asked");
    // Cuts off the leading 42, which leaves a JSON array of event name and model; element 1 is the
    // model.
    return json::Parse(std::string_view(asked.back()).substr(2))[1];
  }
  /// Of what was told: the error, "nothing" for no answer.
  ReplyCallback Note() {
    return {listener, [this](const Ref<RemoteModel>& reply) {
              told += (reply ? reply->Error : std::string("nothing")) + ";";
            }};
  }
  void WaitForEvents(size_t count) {
    WaitUntil([&] { return Events().size() >= count; }, "the server hears of it");
  }
  /// However long a message takes, no time passes in the game.
  void Hear(const std::function<bool()>& condition) {
    // Sleeps in real time but advances the game by frames of length 0, up to 10,000 times. Waiting
    // with ordinary frames would add to the ping times being measured.
    for (int i = 0; i < 10'000 && !condition(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Frames(1, 0);
    }
    ASSERT_TRUE(condition());
  }
  /// What the game has sent but signs of life.
  std::vector<std::string> Events() {
    std::vector<std::string> texts = server.Texts();
    // The client's periodic "2" comes at times that would upset the counts and indexes of the
    // tests.
    std::erase(texts, "2");
    return texts;
  }

  TestServer server;
  Ref<Object> listener = New<Object>();
  Ref<Client> client;
  size_t logins = 0;
  std::vector<int64_t> pings;
  std::string told;
};

}  // namespace

TEST_F(ClientTest, IsLoggedInWithTheAnswerAndTheProfileInWhateverOrder) {
  for (const auto& [first, second] : {std::pair(accepted, push), std::pair(push, accepted)}) {
    const json::Value login = Login();
    // Each new client counts its requests from 1 again, so the same prepared answer fits both
    // rounds.
    EXPECT_EQ(login["ID"].AsWhole(), 1);
    EXPECT_EQ(login["DataType"].AsText(), "LoginModel");
    EXPECT_EQ(login["token"].AsText(), "a-secret-token");
    EXPECT_TRUE(login["attribution"].IsObject());

    server.Say(first);
    WaitUntil([&] { return client->IsConnected() || client->IsLoggedIn(); }, "the first half");
    // Gives the client time to go wrong: half of the login must not count as a whole one, however
    // long it lasts.
    Frames(5);
    EXPECT_FALSE(client->IsConnectedAndLoggedIn());
    server.Say(second);
    WaitUntil([&] { return client->IsConnectedAndLoggedIn(); }, "the login");
    EXPECT_EQ(client->Profile().Value()->Profile.Name, R"(Ann, "[the] fast")");
    client->Dispose();
    EXPECT_FALSE(client->IsConnectedAndLoggedIn());
    client = NewClient();
  }
  // Three texts for each of the two rounds: the login, then "41" and "1", which are sent on the
  // way out.
  WaitForEvents(6);
  EXPECT_EQ(Events()[1], "41");
  EXPECT_EQ(Events()[2], "1");
}

TEST_F(ClientTest, SaysWhyItIsntLetIn) {
  // Each refusal would add a disconnect to the string; without it, the error text can be compared
  // alone.
  client->OnDisconnected.Clear();
  for (const auto& [answer, error] : std::vector<std::pair<std::string, std::string>>{
           {R"("DataType":"AuthorizationCallbackModel","Error":"error_token_expired","ErrorMessage":"again")",
            "Error: error_token_expired\nErrorMessage:again;"},
           {R"("DataType":"AuthorizationCallbackModel","Error":"ok","UserId":"7")",
            "empty Manifest or UserId;"},
           {R"("DataType":"AuthorizationCallbackModel","Manifest":{},"UserId":" ")",
            "empty Manifest or UserId;"},
           {R"("Error":"ok")", "unexpected RemoteModel: RemoteModel;"}}) {
    // One client makes all four attempts, so the ID goes up and must be taken from the request
    // itself.
    const std::string id = Login()["ID"].ToText();
    server.Say(R"(42["callback",{"ID":)" + id + "," + answer + "}]");
    WaitUntil([&] { return !told.empty(); }, "an error");
    EXPECT_EQ(std::exchange(told, ""), error);
    EXPECT_FALSE(client->IsConnected());
  }
}

TEST_F(ClientTest, MeasuresTheServerAndHearsItsSilence) {
  Login();
  server.Say(accepted);
  Hear([&] { return client->IsConnected(); });
  Seconds(4.5);
  server.Say("3");
  // While an answer is due, the waiting time so far is reported every 2 s: 2000, then 4000. The
  // answer at 4.5 s brings the third value.
  Hear([&] { return pings.size() == 3; });
  EXPECT_NEAR(double(pings[0]), 2000, 100);
  EXPECT_NEAR(double(pings[1]), 4000, 100);
  EXPECT_NEAR(double(pings[2]), 4500, 200);
  // The client must also answer a "2" from the server, with a "3".
  server.Say("2");
  Hear([&] { return Events().back() == "3"; });

  pings.clear();
  WaitUntil([&] { return !told.empty(); }, "the end", 50);
  // Without any answer the reports go on up to 16 times 2000 ms = 32,000 ms; then the connection
  // is given up with a disconnect and no error.
  EXPECT_EQ(pings.size(), 16u);
  EXPECT_NEAR(double(pings.back()), 32'000, 500);
  EXPECT_EQ(told, "disconnected;");
}

TEST_F(ClientTest, EveryRequestEnds) {
  // Answers signs of life and nothing else, so the connection stays up while the requests
  // themselves run out of time.
  server.AnswerTexts([](const std::string& text) {
    return text == "2" ? std::vector<std::string>{"3"} : std::vector<std::string>();
  });
  Login();
  client->SendMessageToMeta(RemoteEventName::profile_change_name, New<SimpleStringModel>("Ann"), Note());
  client->SendMessageToMeta(RemoteEventName::ladder_score, New<SimpleIntModel>(5), Note());
  WaitForEvents(3);
  // The login took ID 1, so this request is 2 and the score below is 3.
  EXPECT_EQ(Events()[1], R"(42["profile_change_name",{"ID":2,"DataType":"SimpleStringModel","Data":"Ann"}])");
  server.Say(R"(42["callback",{"ID":3,"Error":"ok"}])");
  // A second answer to the same ID finds no one waiting and is ignored.
  server.Say(R"(42["callback",{"ID":3,"Error":"twice"}])");
  WaitUntil([&] { return told == "ok;"; }, "an answer");

  // Too late, lost with the connection, asked of who is gone.
  Seconds(31, 0.1);
  // After 31 s both open requests end: the login as an error, the change of name as a callback
  // with no reply.
  EXPECT_EQ(told, "ok;the server doesn't answer the login;nothing;");
  told = "";
  client->SendMessageToMeta(RemoteEventName::player_get, New<SimpleStringModel>(), Note());
  WaitForEvents(4);
  server.CutSockets();
  WaitUntil([&] { return !told.empty(); }, "the end");
  // The disconnect is told first, then the open request gets its empty reply.
  EXPECT_EQ(told, "disconnected;nothing;");
  client->Dispose();
  told = "";
  client->SendMessageToMeta(RemoteEventName::player_get, New<SimpleStringModel>(), Note());
  // After Dispose the callback comes at once, within the call, as no frame runs in between.
  EXPECT_EQ(told, "nothing;");
  TakeLog();
}

TEST_F(ClientTest, AnOldConnectionHasNoSayInTheNewOne) {
  Login();
  server.Say(push);
  // Logs in again on the same client before the first login was answered. The new request has ID
  // 2, which is why the answer below is rewritten.
  Login();
  Seconds(5);  // by then the old one has said that it is closed
  server.Say(push);
  server.Say(Replace(accepted, "\"ID\":1", "\"ID\":2"));
  WaitUntil([&] { return client->IsConnectedAndLoggedIn(); }, "the second login");
  Seconds(1);
  EXPECT_TRUE(client->IsConnectedAndLoggedIn());
  // The closing of the replaced connection must not show up as a disconnect of the client.
  EXPECT_EQ(told, "");
}

TEST_F(ClientTest, PassesOverRubbishAndKeepsTheOrder) {
  Login();
  // Texts cut short, missing or null models, an event name that is no string, a name in the wrong
  // case, and a text where a number belongs: none may end the connection or change the profile.
  for (const char* text :
       {"42", "42[", "42[]", R"(42["player")", R"(42["player",{)", R"(42["player"])", R"(42["Callback",{}])",
        R"(42[7,{}])", R"(42["player",null])", "40{}", "6", "", R"(42["player",{"PlayerId":"}"}])"}) {
    server.Say(text);
  }
  for (int i = 1; i <= 200; ++i) {
    // Every seventh profile is far larger than the rest. If messages were handled side by side,
    // small ones could overtake it and the numbers would no longer rise.
    server.Say(R"(42["player",{"PlayerId":)" + std::to_string(i) + R"(,"AccountId":")" +
               std::string(i % 7 == 0 ? 20'000 : 1, 'x') + "\"}]");
  }
  int last = 0;
  client->Profile().OnValueChanged() += {listener, [&](const Ref<PlayerProfileModel>& profile) {
                                           ASSERT_TRUE(profile);
                                           EXPECT_GT(profile->PlayerId, last);
                                           last = profile->PlayerId;
                                         }};
  WaitUntil([&] { return last == 200; }, "all profiles");
  TakeLog();
}

TEST(RemoteModelsTest, ASaveIsPackedAndABombIsNotUnpacked) {
  PlayerCallbackModel reply;
  EXPECT_FALSE(reply.GetSaveDataJson());
  reply.player = PlayerSaveModel(R"({"coins":7})").Save;
  EXPECT_EQ(reply.GetSaveDataJson(), R"({"coins":7})");
  // Three ways to fail: not base64, base64 whose content is no gzip, and 50 << 20 = 52,428,800
  // spaces, which pack into very little but exceed what may be unpacked.
  for (const std::string& text :
       {std::string("no base64!"), std::string("AAAA"), PlayerSaveModel(std::string(50 << 20, ' ')).Save}) {
    reply.player = text;
    EXPECT_THROW(reply.GetSaveDataJson(), PackedDataError);
  }
}
