/*
 * Runs the login service against a local test server and checks which region wins, how long it
 * pauses between attempts, in which state it waits and what gets into the log. The fixture sets up
 * the shared services first, then creates the login service and subscribes to its events, so that
 * told and logged keep the story of a login as text. A test bends the server's answers, before the
 * login or during it, and then waits for a state, a pause or the end of the login. The last tests
 * need no login: they check the device's credential, its id and the text form of a car.
 */
#include <gtest/gtest.h>

#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/DeviceCredential.h"
#include "Sources/game/Data/Account/CarInfo.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/Server/Login/AuthenticationProcess.h"
#include "Sources/game/Server/Login/UploadRawDataRequest.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/StoreLinkService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Support/HardSoftUpdateService.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Zip.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/driver/Driver.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

namespace {

class LoginTest : public testing::Test, protected Driver {
 protected:
  LoginTest() {
    BackendHosts::Current()->time = host.Address("");
    const auto logger = RiruzuraVozav::Base::MakeAreaLogger("[Server]", "");
    The::InitCommon();
    The::SetAnalyticsManager(New<Analytics::Velodash::AnalyticsManager>(logger, "1.0.0"));
    // Has to be set before the login service is made, which gets this object through
    // The::HardSoftUpdateService().
    The::SetHardSoftUpdateService(New<HardSoftUpdateService>(logger, New<StoreLinkService>(), "1.0.0", true));
    The::SetParametersConfigsHolder(New<ParametersConfigsHolder>(logger));
    The::SetDataBanksHolder(New<DataBanksHolder>(logger));
    configs = New<ProjectConfigsService>(false, logger, "1.0.0");
    service = New<UserLoginService>(logger, The::HardSoftUpdateService(), configs, The::UpdateSender(),
                                    nullptr, "com.tarnwick.velodash", "1.0.0");
    // Each event appends its word, so told keeps both number and order: a login that succeeds at
    // once reads "login;connected;".
    The::AccountEvents()->ServerConnected += {listener, [this] { told += "connected;"; }};
    The::AccountEvents()->ServerDisconnected += {listener, [this] { told += "disconnected;"; }};
    UserLoginService::OnClientLoginStarted() += {listener, [this] { told += "login;"; }};
    log = LogListeners().Subscribe({listener, [this](const LogEntry& entry) { logged += entry.text; }});
  }
  // A destructor's body runs before the members go, so the service is disposed while the server
  // and the texts its events write to still exist.
  ~LoginTest() override { service->Dispose(); }

  void Login(const std::string& credential = "my-very-own-secret") {
    // Only starts the login. The test has to wait for a state or for WaitForLogin afterwards.
    service->InitializeAsync(credential).Forget();
  }
  void WaitForLogin() {
    WaitUntil([&] { return service->HasCompletedLogin(); }, "the login", 60);
  }
  /// How long it waits before the next attempts, in whole seconds.
  std::vector<int> Pauses(size_t count) {
    // Compares the state at each check of WaitUntil: a pause lasts from the first sight of
    // Disconnected to the first sight of another state. Rounding swallows the length of a frame,
    // so 10.02 to 12.05 gives 2. A pause that already runs at the call is measured only from the
    // call on.
    std::vector<int> pauses;
    double since = -1;
    WaitUntil(
        [&] {
          if (service->CurrentState() == UserLoginService::EState::Disconnected) {
            // A negative value means that no pause is running, so later checks within the same
            // pause leave its beginning alone.
            if (since < 0) since = Time::Game();
          } else if (since >= 0) {
            pauses.push_back(RoundToInt(float(Time::Game() - since)));
            since = -1;
          }
          return pauses.size() == count;
        },
        "the next attempts", 200);
    return pauses;
  }
  /// How a region answers from now on: as the back end does, but for one value.
  void Change(const std::string& region, std::string_view member, json::Value value) {
    // The back end makes each answer, and the value then replaces the member in whichever part has
    // it. A member that neither part has changes nothing. The handler outlives this call and
    // copies only the view of the member's name, so the name itself must live on, as a literal
    // does.
    host.Answer(region + "/v2/auth/", [=, this](const TestServer::Request& request) {
      TestServer::Reply reply = backend.Answer(request);
      json::Value answer = json::Parse(reply.body);
      for (const char* part : {"Authorization", "VersionMetadata"}) {
        if (answer[part].Find(member)) answer.Find(part)->Set(member, value);
      }
      reply.body = answer.ToText();
      return reply;
    });
  }
  void ChangeAll(std::string_view member, const json::Value& value) {
    for (const char* region : {"/eu", "/us", "/asia", "/kz"}) Change(region, member, value);
  }

  // The order matters: the back end is built on the folder's path and the server on the back end,
  // and they are destroyed the other way round.
  TemporaryFolder data;
  // The back end reads the same clock as the tests, so a time such as "one second ago" means the
  // same to both.
  server::Backend backend{{.data = data.path, .now = [] { return Time::UtcNow().UnixSeconds(); }}};
  TestServer host{backend};
  Ref<Object> listener = New<Object>();
  Ref<ProjectConfigsService> configs;
  Ref<UserLoginService> service;
  std::string told, logged;
  Subscription log;
};

}  // namespace

TEST_F(LoginTest, TheFirstRegionWithAGoodAnswerWinsAndNoSecretIsLogged) {
  // One region answers with an authorization that has run out, one with an error and one not at
  // all, which leaves ASIA as the only good answer.
  Change("/eu", "ExpiredAt", Time::UtcNow().UnixSeconds() - 1);
  host.Answer("/us/v2/auth/", {.status = 500});
  host.Answer("/kz/v2/auth/", {.trouble = TestServer::Trouble::Silence});
  // Has to come before the login, since the group travels in the login message that is read below.
  configs->SetForceJoinAbTest("speed", "fast");
  Login();
  WaitForLogin();
  EXPECT_EQ(service->AuthHost()->Code, "ASIA");
  EXPECT_EQ("http://" + service->GameServerHost(), host.Address(""));
  EXPECT_EQ(told, "login;connected;");
  EXPECT_NE(service->AccountId(), "");

  const std::vector<std::string> texts = host.Texts();
  // The login message is the first text the server got that begins with 42. After these two
  // characters comes a JSON array, and its second element is the model.
  const auto login = std::ranges::find_if(texts, [](const auto& text) { return text.starts_with("42"); });
  const json::Value model = json::Parse(std::string_view(*login).substr(2))[1];
  EXPECT_EQ(model["forced_ab_group"].AsText(), "fast");
  const std::string token = model["token"].AsText();
  // Guards the searches in the log: an empty token would be found at position 0 of any text, and a
  // very short one could turn up by chance.
  ASSERT_GT(token.size(), 10u);
  EXPECT_NE(logged.find("client Logged In"), std::string::npos);
  EXPECT_EQ(logged.find(token), std::string::npos);
  EXPECT_EQ(logged.find("my-very-own-secret"), std::string::npos);
}

TEST_F(LoginTest, RubbishIsNoAnswer) {
  host.Answer("/eu/v2/auth/", {.body = ""});
  host.Answer("/us/v2/auth/", {.body = "null"});
  // The expiry is a text where a number belongs, and it repeats the secret. An error message that
  // quotes the bad value would thus show up in the log.
  host.Answer("/asia/v2/auth/", {.body = R"({"Authorization":{"Token":"a-secret","ExpiredAt":"a-secret"}})"});
  Login();
  WaitForLogin();
  EXPECT_EQ(service->AuthHost()->Code, "KZ");
  EXPECT_EQ(logged.find("a-secret"), std::string::npos);
  TakeLog();
}

TEST_F(LoginTest, AnAddressThatIsNoneIsLikeARefusal) {
  ChangeAll("MetaHost", "");
  Login();
  for (const char* address : {"nowhere", "ws://", "http://[", "ws://127.0.0.1:1"}) {
    EXPECT_EQ(Pauses(1).size(), 1u) << address;
    ChangeAll("MetaHost", address);
  }
  // Four attempts have started and none got as far as a connection, so neither of the other words
  // appears.
  EXPECT_EQ(told, "login;login;login;login;");
  // Neither part has a member with an empty name, so the regions answer plainly again.
  ChangeAll("", {});
  WaitForLogin();
  TakeLog();
}

TEST_F(LoginTest, AnAddressThatLeadsNowhereIsLoggedOnceButNoMissingNetwork) {
  int count = 0;
  std::string expected;
  const Subscription counter = LogListeners().Subscribe(
      {listener, [&](const LogEntry& entry) {
         // Reads expected anew for each entry, so the test changes what is counted by assigning to
         // it. A match adds 1, anything else 0.
         count += entry.level == LogLevel::Warning && entry.text.find(expected) != std::string::npos;
       }});
  Login();
  WaitForLogin();
  for (const std::string address : {"ws://velodash.test:81", "ws://127.0.0.1:1"}) {
    expected = "no connection to " + address + ": ";
    count = 0;
    // The bad address must be in place before the sockets are cut, because the attempts after the
    // cut ask for it again.
    ChangeAll("MetaHost", address);
    host.CutSockets();
    // Three pauses take several attempts at the same address, yet only one warning may come of
    // them.
    Pauses(3);
    EXPECT_EQ(count, 1) << address;
  }
  expected = "no connection to ";
  count = 0;
  // A port that was not tried before: the warning for port 1 has been given already, so its
  // silence would prove nothing here.
  ChangeAll("MetaHost", "ws://127.0.0.1:2");
  // Takes the network away at the moment the login starts, so the connection fails while the
  // device is offline.
  UserLoginService::OnClientLoginStarted() += {listener, [] {
                                                 DeviceProfile device = Device::Profile();
                                                 device.network = Reachability::None;
                                                 Device::SetProfile(device);
                                               }};
  Pauses(1);
  EXPECT_EQ(count, 0) << "the network went while it connected";
  TakeLog();
}

TEST_F(LoginTest, ADropIsRetriedAtOnceAndRefusalsLaterAndLater) {
  Login();
  WaitForLogin();
  // The regions still answer well, but the game server refuses the token, so each attempt fails at
  // the login itself.
  ChangeAll("Token", "of somebody else");
  host.CutSockets();
  // The pause doubles after each refusal up to a limit of 30 seconds: 16 would be followed by 32,
  // which is cut to 30 and stays there.
  EXPECT_EQ(Pauses(7), (std::vector{1, 2, 4, 8, 16, 30, 30}));
  // Without the login words the number of attempts does not matter. The refusals add no further
  // "disconnected;", since no connection came about in between.
  EXPECT_EQ(Replace(told, "login;", ""), "connected;disconnected;");
  ChangeAll("", {});
  WaitForLogin();
  EXPECT_EQ(Replace(told, "login;", ""), "connected;disconnected;connected;");
  // Takes out what the refusals logged, so that the check at the end sees only the entries of the
  // last drop.
  TakeLog();
  host.CutSockets();
  // A completed login sets the pause back to one second, although the last one was 30.
  EXPECT_EQ(Pauses(1), std::vector{1}) << "as if nothing had happened";
  EXPECT_EQ(TakeLog(), "") << "a lost network is no error";
}

TEST_F(LoginTest, WaitsForTheNetworkAndTheServer) {
  // Two obstacles at once: the server refuses connections and the device has no network. Lifting
  // the first lets the login get from Authentication to Login, where it stays until the second is
  // gone too.
  host.Refuse(true);
  DeviceProfile device = Device::Profile();
  device.network = Reachability::None;
  Device::SetProfile(device);
  Login();
  Seconds(25, 0.1);
  EXPECT_EQ(service->CurrentState(), UserLoginService::EState::Authentication);
  host.Refuse(false);
  Seconds(12, 0.1);
  EXPECT_EQ(service->CurrentState(), UserLoginService::EState::Login);
  // The state may already be Login, but the start is announced only when there is a network.
  EXPECT_EQ(told, "");
  device.network = Reachability::Carrier;
  Device::SetProfile(device);
  WaitForLogin();
}

TEST_F(LoginTest, AClosedServerIsAskedAgainWhenItOpens) {
  const int64_t now = Time::UtcNow().UnixSeconds();
  // The server is closed from 3 to 60 seconds after now. After 55 seconds the service must still
  // be checking, and the next 40 leave it time to notice the opening.
  host.Answer("/public/api/server/status",
              {.body = R"({"Status":0,"NextStartDownTime":)" + std::to_string(now + 3) +
                       R"(,"NextEndDownTime":)" + std::to_string(now + 60) + "}"});
  Login();
  Seconds(55, 0.1);
  EXPECT_EQ(service->CurrentState(), UserLoginService::EState::ServerCheck);
  WaitUntil([&] { return service->HasCompletedLogin(); }, "it opens", 40);
  // A single "login;" shows that no login was tried while the server was closed.
  EXPECT_EQ(told, "login;connected;");
}

TEST_F(LoginTest, TheServerMayWantANewerGame) {
  sdk::StandIns::Alerts().answer = -1;
  // This status makes it a hard update, which holds the login at Authentication, so that not even
  // its start is announced.
  ChangeAll("VersionStatus", 2);
  Login();
  Seconds(40, 0.1);
  EXPECT_EQ(service->CurrentState(), UserLoginService::EState::Authentication);
  EXPECT_EQ(told, "");
  EXPECT_EQ(The::HardSoftUpdateService()->AnalyticsUpdateRequestData()->UpdateType(),
            EHardSoftUpdateType::HardUpdate);
}

TEST_F(LoginTest, TextsAreUploadedInAnArchive) {
  const auto logger = RiruzuraVozav::Base::MakeAreaLogger("[Server]", "");
  auto upload = [&](const std::string& path) {
    // The archive's name contains quotation marks, which must not break the request that carries
    // it.
    auto request = New<UploadRawDataRequest>(
        logger, host.Address(path), VQ::Remote::UploadBlobRequestModel{"velodash", "7", ".zip"},
        std::vector<UploadRawDataRequest::Data>{{"log.txt", "all is well"}, {"more.txt", "so it is"}},
        "a \"log\".zip");
    Task<BaseDotNetJsonRequest::SendResult> sending = request->SendAsync();
    WaitUntil([&] { return sending.Done(); }, "the answer");
    // Request and task end with this call, so the result is copied out of the task.
    return *sending.Started()->value;
  };
  const auto result = upload("/public/api/v1/push");
  const auto answer = result.TryGetResponseClass<std::vector<VQ::Remote::UploadBlobResponseModel>>();
  ASSERT_TRUE(answer && answer->size() == 1);
  // Fetches the archive from the address in the answer and unpacks it, which checks the whole way
  // there and back.
  auto download = New<HttpRequest>("GET", answer->at(0).Url);
  download->Start();
  WaitUntil([&] { return download->Done(); }, "the file");
  const auto files = Zip::Unpack(download->Text());
  ASSERT_EQ(files.size(), 2u);
  EXPECT_EQ(files[0].name + ": " + files[0].content, "log.txt: all is well");

  host.Answer("/broken", {.status = 500, .body = "sorry"});
  const auto failed = upload("/broken");
  EXPECT_FALSE(failed.IsOk());
  EXPECT_NE(Describe(failed.Exception).find("500"), std::string::npos);
}

TEST(LoginPartsTest, ADeviceHasACredentialOfItsOwnWhichOutlivesTheSaves) {
  Driver game;
  const std::string mine = DeviceCredential::Get();
  EXPECT_GE(mine.size(), 32u);
  EXPECT_TRUE(DeviceIdValidator::Validate(mine));
  const std::filesystem::path saves = Folders::Data();
  // The game has to end before its saves are deleted, and a new start must then find the same
  // credential.
  game.End();
  std::filesystem::remove_all(saves);
  game.Start();
  EXPECT_EQ(DeviceCredential::Get(), mine);
  // The credential lies beside the data folder and not in it, which is why it outlives the saves.
  // A file with nothing but a line end counts as empty, and Get must still return a valid id.
  Files::Write(Folders::Data().string() + "-device/credential", "\n");  // a disk that lost it
  EXPECT_TRUE(DeviceIdValidator::Validate(DeviceCredential::Get()));
  game.End();
  Driver other;
  EXPECT_NE(DeviceCredential::Get(), mine);
}

TEST(LoginPartsTest, AnIdOfNothingIsNone) {
  // Blanks, dashes and zeros alone make no id, in any mixture. One other character is enough, so
  // "00a0" passes below.
  for (const char* id : {"", "  ", "---", "0000-0000", "0"})
    EXPECT_FALSE(DeviceIdValidator::Validate(id)) << id;
  // The twenty nines are more than a 64-bit number can hold, so an id has to be judged as text.
  for (const char* id : {"00a0", "1234", "99999999999999999999", "é"}) {
    EXPECT_TRUE(DeviceIdValidator::Validate(id)) << id;
  }
}

TEST(LoginPartsTest, ACarIsAText) {
  EXPECT_EQ(CarInfo().Serialize(), "1;1;0;0;0;1;1;1");
  EXPECT_EQ(CarInfo::Deserialize("5;3;2;3;4;6;7;8").Serialize(), "5;3;2;3;4;6;7;8");
  // A tier of 0 is kept as it is and not replaced by the default of 1.
  EXPECT_EQ(CarInfo::Deserialize("5;0;2;3;4;6;7;8").tier, 0);
  Driver game;
  // "EMPTY" gives the default car without a word in the log, whereas the broken texts below give
  // the same car and an entry each.
  EXPECT_EQ(CarInfo::Deserialize("EMPTY").Serialize(), CarInfo().Serialize());
  EXPECT_EQ(game.TakeLog(), "");
  // Nothing at all, too few fields, fields that are no numbers, and nine fields instead of eight.
  for (const char* text : {"", "1;2;3", "a;b;c;d;e;f;g;h", "5;1;2;3;4;6;7;8;9"}) {
    EXPECT_EQ(CarInfo::Deserialize(text).Serialize(), CarInfo().Serialize()) << text;
    EXPECT_NE(game.TakeLog().find("Invalid car data"), std::string::npos);
  }
}
