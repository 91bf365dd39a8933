#include <gtest/gtest.h>

#include "Sources/Analytics/AnalyticsManager.h"
#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/DeviceCredential.h"
#include "Sources/game/Data/Account/CarInfo.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Server/Login/AuthenticationProcess.h"
#include "Sources/game/Services/Server/Login/UserLoginService.h"
#include "Sources/game/Services/StoreLinkService.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Services/UpdateService/HardSoftUpdateService.h"
#include "engine/core/Strings.h"
#include "engine/json/Value.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Folders.h"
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
    The::SetHardSoftUpdateService(New<HardSoftUpdateService>(logger, New<StoreLinkService>(), "1.0.0", true));
    service = New<UserLoginService>(logger, The::HardSoftUpdateService(), nullptr, The::UpdateSender(),
                                    nullptr, "com.tarnwick.velodash", "1.0.0");
    The::EventManager()->ServerConnected += {listener, [this] { told += "connected;"; }};
    The::EventManager()->ServerDisconnected += {listener, [this] { told += "disconnected;"; }};
    UserLoginService::OnClientLoginStarted() += {listener, [this] { attempts.push_back(Time::Game()); }};
    log = LogListeners().Subscribe({listener, [this](const LogEntry& entry) { logged += entry.text; }});
  }
  ~LoginTest() override { service->Dispose(); }

  void Login(const std::string& credential = "my-very-own-secret") {
    service->InitializeAsync(credential).Forget();
  }
  void WaitForLogin() {
    WaitUntil([&] { return service->HasCompletedLogin(); }, "the login", 60);
  }
  /// How a region answers from now on: as the back end does, but for one value.
  void Change(const std::string& region, std::string_view member, json::Value value) {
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

  TemporaryFolder data;
  server::Backend backend{{.data = data.path, .now = [] { return Time::UtcNow().UnixSeconds(); }}};
  TestServer host{backend};
  Ref<Object> listener = New<Object>();
  Ref<UserLoginService> service;
  std::string told, logged;
  std::vector<double> attempts;
  Subscription log;
};

}  // namespace

TEST_F(LoginTest, TheFirstRegionWithAGoodAnswerWinsAndNoSecretIsLogged) {
  Change("/eu", "ExpiredAt", Time::UtcNow().UnixSeconds() - 1);
  host.Answer("/us/v2/auth/", {.status = 500});
  host.Answer("/kz/v2/auth/", {.trouble = TestServer::Trouble::Silence});
  Login();
  WaitForLogin();
  EXPECT_EQ(service->AuthHost()->Code, "ASIA");
  EXPECT_EQ("http://" + service->GameServerHost(), host.Address(""));
  EXPECT_EQ(told, "connected;");
  EXPECT_NE(service->AccountId(), "");

  const std::vector<std::string> texts = host.Texts();
  const auto login = std::ranges::find_if(texts, [](const auto& text) { return text.starts_with("42"); });
  const std::string token = json::Parse(std::string_view(*login).substr(2))[1]["token"].AsText();
  ASSERT_GT(token.size(), 10u);
  EXPECT_NE(logged.find("client Logged In"), std::string::npos);
  EXPECT_EQ(logged.find(token), std::string::npos);
  EXPECT_EQ(logged.find("my-very-own-secret"), std::string::npos);
}

TEST_F(LoginTest, ADropIsRetriedAtOnceAndRefusalsLaterAndLater) {
  Login();
  WaitForLogin();
  ChangeAll("Token", "of somebody else");
  attempts = {Time::Game()};
  host.CutSockets();
  WaitUntil([&] { return attempts.size() == 8; }, "seven refusals", 130);
  const double pauses[] = {1, 2, 4, 8, 16, 30, 30};
  for (size_t i = 0; i < std::size(pauses); ++i) {
    EXPECT_NEAR(attempts[i + 1] - attempts[i], pauses[i], 0.7) << "before attempt " << i + 1;
  }
  EXPECT_EQ(told, "connected;disconnected;");
  ChangeAll("", {});
  WaitForLogin();
  EXPECT_EQ(told, "connected;disconnected;connected;");

  // From here on as if nothing had happened.
  attempts = {Time::Game()};
  host.CutSockets();
  WaitUntil([&] { return attempts.size() == 2; }, "the next attempt");
  EXPECT_NEAR(attempts[1] - attempts[0], 1, 0.7);
  TakeLog();
}

TEST_F(LoginTest, WaitsForTheNetworkAndTheServer) {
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
  EXPECT_TRUE(attempts.empty());
  device.network = Reachability::Carrier;
  Device::SetProfile(device);
  WaitForLogin();
}

TEST_F(LoginTest, AClosedServerIsAskedAgainWhenItOpens) {
  const int64_t now = Time::UtcNow().UnixSeconds();
  host.Answer("/public/api/server/status",
              {.body = R"({"Status":0,"NextStartDownTime":)" + std::to_string(now + 3) +
                       R"(,"NextEndDownTime":)" + std::to_string(now + 60) + "}"});
  Login();
  Seconds(55, 0.1);
  EXPECT_EQ(service->CurrentState(), UserLoginService::EState::ServerCheck);
  WaitUntil([&] { return service->HasCompletedLogin(); }, "it opens", 40);
  EXPECT_EQ(told, "connected;");
}

TEST_F(LoginTest, TheServerMayWantANewerGame) {
  sdk::StandIns::Alerts().answer = -1;
  ChangeAll("VersionStatus", 2);
  Login();
  Seconds(40, 0.1);
  EXPECT_EQ(service->CurrentState(), UserLoginService::EState::Authentication);
  EXPECT_TRUE(attempts.empty());
  EXPECT_EQ(The::HardSoftUpdateService()->AnalyticsUpdateRequestData()->UpdateType(),
            EHardSoftUpdateType::HardUpdate);
}

TEST(LoginPartsTest, ADeviceHasACredentialOfItsOwnWhichOutlivesTheSaves) {
  Driver game;
  const std::string mine = DeviceCredential::Get();
  EXPECT_GE(mine.size(), 32u);
  EXPECT_TRUE(DeviceIdValidator::Validate(mine));
  const std::filesystem::path saves = Folders::Data();
  game.End();
  std::filesystem::remove_all(saves);
  game.Start();
  EXPECT_EQ(DeviceCredential::Get(), mine);
  game.End();
  Driver other;
  EXPECT_NE(DeviceCredential::Get(), mine);
}

TEST(LoginPartsTest, AnIdOfNothingIsNone) {
  for (const char* id : {"", "  ", "---", "0000-0000", "0"})
    EXPECT_FALSE(DeviceIdValidator::Validate(id)) << id;
  for (const char* id : {"00a0", "1234", "99999999999999999999", "é"}) {
    EXPECT_TRUE(DeviceIdValidator::Validate(id)) << id;
  }
}

TEST(LoginPartsTest, ACarIsAText) {
  EXPECT_EQ(CarInfo().Serialize(), "1;1;0;0;0;1;1;1");
  EXPECT_EQ(CarInfo::Deserialize("5;3;2;3;4;6;7;8").Serialize(), "5;3;2;3;4;6;7;8");
  EXPECT_EQ(CarInfo::Deserialize("5;0;2;3;4;6;7;8").tier, 0);
  Driver game;
  EXPECT_EQ(CarInfo::Deserialize("EMPTY").Serialize(), CarInfo().Serialize());
  EXPECT_EQ(game.TakeLog(), "");
  for (const char* text : {"", "1;2;3", "a;b;c;d;e;f;g;h", "5;1;2;3;4;6;7;8;9"}) {
    EXPECT_EQ(CarInfo::Deserialize(text).Serialize(), CarInfo().Serialize()) << text;
    EXPECT_NE(game.TakeLog().find("Invalid car data"), std::string::npos);
  }
}
