#include <latch>

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Parameters/InvulnerabilityParameters.h"
#include "Sources/game/RemoteConfigs/ConfigsRegistry.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/RemoteConfigs/RemoteConfigManifestProvider.h"
#include "Sources/game/RemoteConfigs/RemoteConfigsService.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/tasks/Worker.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/support/TestServer.h"

namespace fs = std::filesystem;

namespace {

constexpr const char *invulnerability = "InvulnerabilityParameters", *difficulty = "GameDifficultyConfig",
                     *leaderboards = "LeaderboardsParameters";

/// What the start-up does with configs, against a server that a test tells what to say.
class RemoteConfigsTest : public ProfileTest {
 protected:
  RemoteConfigsTest() { Create(); }
  ~RemoteConfigsTest() override { TakeLog(); }

  /// The game starts anew, up to the choice of its configs.
  void StartAgain(const std::string& version = "1.0.0", bool hasReachedALevel = true) {
    if (hasReachedALevel) service->OnLevelReached();
    service = nullptr;
    configs = nullptr;
    Restart();
    version_ = version;
    Create();
  }
  void Create() {
    Ortavia::BackendHosts::Current()->time = server.Address("");
    configs = New<ProjectConfigsService>(true, logger(), version_);
    service = New<RemoteConfigsService>(true, logger(), configs, version_);
  }

  /// Until the game goes on with the configs that it has. The log of that.
  std::string Choose() {
    Synchronize(logger(), service, version_).Forget();
    auto choice = service->InitializeWithTimeoutAsync(1.5f, 0.5f);
    WaitUntil([&] { return choice.Done(); }, "the configs are chosen");
    Apply(choice, configs, service).Forget();
    return log += TakeLog();
  }
  /// So long that a download can be tried three times.
  std::string Wait() {
    Seconds(40, 0.25);
    return log += TakeLog();
  }

  /// Publishes these files under a version.
  void Publish(const std::string& code, const std::vector<std::pair<std::string, std::string>>& files) {
    json::Value list = json::Value::Array();
    for (const auto& [key, text] : files) {
      list.Add(
          json::Value::Object({{"name", key + ".json"}, {"path", key}, {"crc32", Checksum::Crc32(text)}}));
      server.Answer("/files/" + key, {.body = text});
    }
    manifest = json::Value::Object({{"code", code}, {"url", server.Address("/files/")}, {"files", list}});
    server.Answer("/manifests/manifest_1.0.0.json", {.body = manifest.ToText()});
  }
  /// What was asked for since the last call, without the manifest.
  std::set<std::string> Asked() {
    std::set<std::string> asked;
    const std::vector<TestServer::Request> requests = server.Requests();
    for (; seen_ < requests.size(); ++seen_) {
      if (requests[seen_].target.starts_with("/files/")) asked.insert(requests[seen_].target.substr(7));
    }
    return asked;
  }
  static std::vector<fs::path> Sets() {
    std::vector<fs::path> sets;
    for (const auto& entry : fs::directory_iterator(Folders::Data() / "RemoteConfigsCache"))
      sets.push_back(entry.path());
    return sets;
  }

  TestServer server;
  json::Value manifest;
  Ref<ProjectConfigsService> configs;
  Ref<RemoteConfigsService> service;
  std::string log;

 private:
  static Task<> Synchronize(Ref<base::ILogger> logger, Ref<RemoteConfigsService> service,
                            std::string version) {
    auto provider = New<RemoteConfigManifestOnCdnProvider>(true, logger, version);
    provider->InitializeAsync().Forget();
    co_await service->StartSynchronizeConfigsAsync(co_await provider->GetManifestAsync());
  }
  static Task<> Apply(Task<Ref<IConfigs>> choice, Ref<ProjectConfigsService> configs,
                      Ref<RemoteConfigsService> service) {
    configs->ApplyConfigs(co_await choice, service);
  }

  std::string version_ = "1.0.0";
  size_t seen_ = 0;
};

std::string Changed(const std::string& text, const std::string& member, const std::string& value) {
  json::Value document = json::Parse(text);
  EXPECT_TRUE(document.Find(member)) << text;
  document.Set(member, json::Parse(value));
  return document.ToText();
}

}  // namespace

TEST_F(RemoteConfigsTest, OnlyWhatIsNewIsFetchedAndWhatIsDamagedIsFetchedAgain) {
  auto text = [&](const char* key) { return ConfigFilesCrc32Parameters::BuiltinText(key, *configs); };
  const std::string levels = Changed(text(leaderboards), "MinLevelToEnable", "77");
  const std::string seconds = Changed(text(invulnerability), "durationSeconds", "4.5");
  Publish("12+hotfix", {{leaderboards, levels}, {difficulty, text(difficulty)}, {invulnerability, seconds}});
  const std::set<std::string> both{leaderboards + ("?crc=" + Checksum::Crc32(levels)),
                                   invulnerability + ("?crc=" + Checksum::Crc32(seconds))};
  Choose();
  EXPECT_EQ(Asked(), both) << log;
  EXPECT_EQ(configs->SyncConfigsStatus(), ESyncConfigsStatus::Remote);
  EXPECT_EQ(The::LeaderboardsParameters()->data.MinLevelToEnable, 77);

  ASSERT_EQ(Sets().size(), 1u);
  const fs::path damaged = Sets()[0] / (std::string(invulnerability) + ".json");
  std::string bytes = Files::Read(damaged);
  bytes[bytes.find("4.5")] = '9';
  Files::Write(damaged, bytes);
  StartAgain();
  Choose();
  EXPECT_EQ(Asked(), std::set{invulnerability + ("?crc=" + Checksum::Crc32(seconds))});
  EXPECT_EQ(ParametersOf<InvulnerabilityParameters>()->data.durationSeconds, 4.5f);

  server.Refuse(true);
  StartAgain("1.0.1");
  EXPECT_EQ(Sets().size(), 0u) << "it was another version's";
  Choose();
  EXPECT_NE(The::LeaderboardsParameters()->data.MinLevelToEnable, 77);
}

TEST_F(RemoteConfigsTest, ADeveloperMayFetchWhatTheGameHas) {
  const std::string text = ConfigFilesCrc32Parameters::BuiltinText(difficulty, *configs);
  Publish("12", {{difficulty, text}});
  ConfigFilesCrc32Parameters::SetForceLoadAllRemoteConfigFiles(true);
  Choose();
  EXPECT_TRUE(Asked().empty()) << "a player's game keeps to what is new";
  DeviceProfile device = Device::Profile();
  device.developmentBuild = true;
  StartAgain();
  Device::SetProfile(device);
  Publish("13", {{difficulty, text}});
  Choose();
  EXPECT_EQ(Asked(), std::set{difficulty + ("?crc=" + Checksum::Crc32(text))}) << log;
}

TEST_F(RemoteConfigsTest, WhatComesTooLateIsForTheNextStartAndThenAlsoOffline) {
  const std::string text =
      Changed(ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs), "durationSeconds", "4.5");
  auto seconds = [] { return ParametersOf<InvulnerabilityParameters>()->data.durationSeconds; };
  const float before = seconds();
  Publish("1", {{invulnerability, text}});
  server.Answer("/files/InvulnerabilityParameters", {{.status = 503}, {.body = text}});
  Choose();
  EXPECT_EQ(seconds(), before);
  EXPECT_EQ(configs->SyncConfigsStatus(), ESyncConfigsStatus::DefaultBuiltin);
  Wait();
  EXPECT_EQ(seconds(), before) << "a running game keeps its values";

  server.Refuse(true);
  for (Reachability network : {Reachability::LocalNetwork, Reachability::None}) {
    StartAgain();
    DeviceProfile device = Device::Profile();
    device.network = network;
    Device::SetProfile(device);
    const double begun = Time::Unscaled();
    Choose();
    EXPECT_EQ(seconds(), 4.5f);
    EXPECT_NEAR(Time::Unscaled() - begun, network == Reachability::None ? 0.5 : 1.5, 0.1);
  }
}

TEST_F(RemoteConfigsTest, TheStartWaitsForNoDiskWhenTheServerChangesNothing) {
  std::latch diskIsFree(1);
  for (int worker = 0; worker < 4; ++worker) RunOnWorker([&] { diskIsFree.wait(); });
  Publish("1", {{difficulty, ConfigFilesCrc32Parameters::BuiltinText(difficulty, *configs)}});
  Choose();
  diskIsFree.count_down();
  EXPECT_NE(log.find("Got in time to choose configs"), std::string::npos) << log;
  Wait();
  EXPECT_EQ(Sets().size(), 1u);
}

TEST_F(RemoteConfigsTest, ASetThatNeverReachesALevelIsDropped) {
  const std::string builtin = ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs);
  auto seconds = [] { return ParametersOf<InvulnerabilityParameters>()->data.durationSeconds; };
  const float before = seconds();
  auto publish = [&](const char* code, const char* duration) {
    Publish(code, {{invulnerability, Changed(builtin, "durationSeconds", duration)}});
    Choose();
    Wait();
    StartAgain();
    Choose();
  };
  publish("1", "4.5");
  EXPECT_EQ(seconds(), 4.5f);
  for (int start = 0; start < 2; ++start) {  // the server still has it
    StartAgain("1.0.0", false);
    Choose();
    EXPECT_EQ(seconds(), before);
  }
  EXPECT_NE(log.find("never got to a level"), std::string::npos);
  publish("2", "5.5");
  EXPECT_EQ(seconds(), 5.5f);
}

TEST_F(RemoteConfigsTest, ASetWithABrokenFileIsNotUsedAndTheLogSaysWhy) {
  const std::string good = ConfigFilesCrc32Parameters::BuiltinText(leaderboards, *configs);
  const std::string other =
      Changed(ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs), "durationSeconds", "4.5");
  auto seconds = [] { return ParametersOf<InvulnerabilityParameters>()->data.durationSeconds; };
  const float before = seconds();
  struct Case {
    std::string text;
    const char* reason;
  };
  for (const Case& c : {Case{good.substr(0, 60), "ends too early"},
                        {"<html>", "line 1"},
                        {"null", "a config without data"},
                        {"", "empty string"},
                        {Changed(good, "MinLevelToEnable", R"("many")"), "MinLevelToEnable"},
                        {Changed(good, "Leagues", "7"), "Leagues"},
                        {Changed(good, "MinLevelToEnable", "99999999999"), "doesn't fit"},
                        {std::string(17 << 20, ' '), "longer than allowed"}}) {
    SCOPED_TRACE(c.reason);
    log.clear();
    Publish("1", {{invulnerability, other}, {leaderboards, c.text}});
    Choose();
    for (int i = 0; i < 10 && !Sets().empty(); ++i) Wait();
    EXPECT_NE(log.find(c.reason), std::string::npos) << log.substr(0, 5000);
    EXPECT_EQ(seconds(), before);
    EXPECT_TRUE(Sets().empty()) << log.substr(0, 5000);
    StartAgain();
  }
}

TEST_F(RemoteConfigsTest, AManifestReachesNothingOutsideItsFolder) {
  const fs::path beside = Folders::Data() / "saves";
  Files::Write(beside / "precious.txt", "saved");
  const std::string text =
      Changed(ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs), "durationSeconds", "4.5");
  Publish("../../saves/..", {{invulnerability, text}, {"../../saves/precious", "{}"}, {"Unknown", "{}"}});
  Choose();
  EXPECT_EQ(ParametersOf<InvulnerabilityParameters>()->data.durationSeconds, 4.5f) << log;
  EXPECT_NE(log.find("no config info for: Unknown"), std::string::npos);
  ASSERT_EQ(Sets().size(), 1u);
  StartAgain("1.0.1");
  EXPECT_TRUE(Sets().empty());
  EXPECT_EQ(Files::Read(beside / "precious.txt"), "saved");
}

TEST_F(RemoteConfigsTest, WithoutAManifestOrAFolderTheGameGoesOnAsItCame) {
  const std::string text =
      Changed(ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs), "durationSeconds", "4.5");
  auto seconds = [] { return ParametersOf<InvulnerabilityParameters>()->data.durationSeconds; };
  const float before = seconds();
  for (const char* bad : {"", "null", "[1]", R"({"files": 7})", R"({"code": "1", "files": [{"name": 3})"}) {
    server.Answer("/manifests/manifest_1.0.0.json", {.body = bad});
    Choose();
    EXPECT_EQ(configs->SyncConfigsStatus(), ESyncConfigsStatus::DefaultBuiltin) << bad;
    StartAgain();
  }
  Publish("1", {{invulnerability, text}, {invulnerability, text}});
  Choose();
  EXPECT_NE(log.find("two remote files replace InvulnerabilityParameters"), std::string::npos);
  EXPECT_EQ(seconds(), before);

  Publish("2", {{invulnerability, text}});
  const fs::path cache = Folders::Data() / "RemoteConfigsCache";
  fs::remove_all(cache);
  Files::Write(cache, "in the way");
  StartAgain();
  Choose();
  EXPECT_EQ(seconds(), before);
  EXPECT_NE(log.find("failed write file"), std::string::npos);
}

TEST_F(RemoteConfigsTest, AServerThatGoesBackToAnOlderSetIsFollowed) {
  const std::string builtin = ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs);
  auto seconds = [] { return ParametersOf<InvulnerabilityParameters>()->data.durationSeconds; };
  for (const char* value : {"4.0", "5.0", "4.0", "3.0"}) {
    SCOPED_TRACE(value);
    Publish(value, {{invulnerability, Changed(builtin, "durationSeconds", value)}});
    Choose();
    EXPECT_EQ(seconds(), std::stof(value)) << log;
    EXPECT_EQ(Sets().size(), 1u);
    StartAgain();
  }
}

namespace {

struct FakeConfigs final : Object, IConfigs {
  FakeConfigs(std::string version, EStatus status) : status(status) {
    json::ReadInto(PlaceOf(manifest_),
                   R"({"_configVersion": ")" + version + R"(", "_files": {"_serialized": []}})");
  }
  const Map<FileKey, std::string>& Configs() const override { return none_; }
  const LocalConfigManifest& Manifest() const override { return manifest_; }
  EStatus Status() const override { return status; }
  void DeleteManifestAndAnyData() override { status = EStatus::Destroyed; }
  EStatus status;

 private:
  Map<FileKey, std::string> none_;
  LocalConfigManifest manifest_;
};

}  // namespace

TEST_F(RemoteConfigsTest, TheRegistryPrefersTheServersSetThenTheOneUsedLast) {
  using Status = IConfigs::EStatus;
  struct Case {
    const char *server, *lastOf, *lastVersion, *chosen;
  };
  for (const Case& c : {Case{"2", "1.0", "3", "2"},
                        {"4", "1.0", "3", "3"},
                        {nullptr, "1.0", "3", "3"},
                        {nullptr, "0.9", "3", "1"},
                        {"9", "1.0", "3", "3"}}) {
    base::StructPlayerPrefsStorage<ConfigVersionInfo>(logger(), "LastUsedConfigsVersion_v2", {},
                                                      base::EJsonType::FieldByField)
        .Set(ConfigVersionInfo{c.lastOf, c.lastVersion}, true);
    auto registry = New<ConfigsRegistry>(logger(), "1.0");
    std::vector<Ref<FakeConfigs>> sets;
    for (const char* version : {"1", "2", "3"}) sets.push_back(New<FakeConfigs>(version, Status::Ok));
    sets.push_back(New<FakeConfigs>("9", Status::UnsynchedFiles));
    for (const auto& set : sets) registry->TryAddConfigs(set);
    if (c.server) registry->OnReceivedServerManifestVersion(c.server);
    EXPECT_EQ(registry->ChooseSessionConfigs()->Manifest().ConfigVersion(), c.chosen);
    registry->OnActualServerConfigsSynchronizeCanceled();
    for (const auto& set : sets)
      EXPECT_EQ(set->status == Status::Destroyed, set->Manifest().ConfigVersion() != c.chosen);
  }
  EXPECT_THROW(New<ConfigsRegistry>(logger(), "1.0")->TryAddConfigs(New<FakeConfigs>("1", Status::IOErrors)),
               ArgumentError);
}
