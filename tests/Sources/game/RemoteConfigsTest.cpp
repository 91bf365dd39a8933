/*
 * Plays the game's start-up with configs over and over against a local test server and checks
 * which values the game ends up with. A test publishes a manifest with its files, Choose() lets
 * the synchronisation run beside a choice that has a time limit and applies the result, and
 * StartAgain() builds the services anew over what earlier starts have stored. The log and the
 * place in the server's list of requests live through all starts of a test, so searches in them
 * depend on the order of calls. Later tests need no download: they pass changed JSON through a
 * config's import and export, or give the registry made-up sets.
 */
#include <latch>

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Parameters/InvulnerabilityParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/RemoteConfigs/ConfigsRegistry.h"
#include "Sources/game/RemoteConfigs/FilesCacheService.h"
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

// These keys serve as config names, as the last part of a download's address and, with ".json"
// added, as file names in the cache.
constexpr const char *invulnerability = "InvulnerabilityParameters", *difficulty = "GameDifficultyConfig",
                     *leaderboards = "LeaderboardsParameters";

/// What the start-up does with configs, against a server that a test tells what to say.
class RemoteConfigsTest : public ProfileTest {
 protected:
  RemoteConfigsTest() { Create(); }
  ~RemoteConfigsTest() override { TakeLog(); }

  /// The game starts anew, up to the choice of its configs.
  void StartAgain(const std::string& version = "1.0.0", bool hasReachedALevel = true) {
    // Reaching a level is what proves a set good. With false the session ends without one, and the
    // set that it used is dropped at the next start.
    if (hasReachedALevel) service->OnLevelReached();
    // Both services are let go before Restart(), and version_ is set before Create(), which hands
    // it to the new ones.
    service = nullptr;
    configs = nullptr;
    Restart();
    version_ = version;
    Create();
  }
  // The configs are made first because the remote service is given them. The host for the time is
  // set on each start too, so that the time is asked of the test server.
  void Create() {
    Ortavia::BackendHosts::Current()->time = server.Address("");
    configs = New<ProjectConfigsService>(true, logger(), version_);
    service = New<RemoteConfigsService>(true, logger(), configs, version_);
  }

  /// Until the game goes on with the configs that it has. The log of that.
  std::string Choose() {
    // The synchronisation is started first and not awaited. It runs beside the choice, which waits
    // for it no longer than 1.5 seconds, or 0.5 when the device has no network.
    Synchronize(logger(), service, version_).Forget();
    auto choice = service->InitializeWithTimeoutAsync(1.5f, 0.5f);
    WaitUntil([&] { return choice.Done(); }, "the configs are chosen");
    // The choice is done by now, and tests read the values right after Choose() returns, so
    // applying them must not take another frame.
    Apply(choice, configs, service).Forget();
    // The log only grows here. A test that needs the lines of one step alone has to clear it
    // before.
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
    // The checksum comes from the text itself, so even a file that is broken on purpose agrees
    // with its entry. The game asks for the path with "?crc=" and the checksum behind it, while
    // the answer is registered without that query.
    for (const auto& [key, text] : files) {
      list.Add(
          json::Value::Object({{"name", key + ".json"}, {"path", key}, {"crc32", Checksum::Crc32(text)}}));
      server.Answer("/files/" + key, {.body = text});
    }
    manifest = json::Value::Object({{"code", code}, {"url", server.Address("/files/")}, {"files", list}});
    // The version in this name is fixed and doesn't follow version_, so a test that starts as
    // 1.0.1 can't publish for itself this way.
    server.Answer("/manifests/manifest_1.0.0.json", {.body = manifest.ToText()});
  }
  /// What was asked for since the last call, without the manifest.
  std::set<std::string> Asked() {
    std::set<std::string> asked;
    const std::vector<TestServer::Request> requests = server.Requests();
    // seen_ stays where the last call stopped, so no request is told twice. The set folds repeated
    // tries into one, and substr(7) cuts off "/files/" but keeps the query: "/files/X?crc=1" gives
    // "X?crc=1".
    for (; seen_ < requests.size(); ++seen_) {
      if (requests[seen_].target.starts_with("/files/")) asked.insert(requests[seen_].target.substr(7));
    }
    return asked;
  }
  // One path for each stored set. The iterator throws when there is no cache folder, so this may
  // be called only while one exists.
  static std::vector<fs::path> Sets() {
    std::vector<fs::path> sets;
    for (const auto& entry : fs::directory_iterator(Folders::Data() / "RemoteConfigsCache"))
      sets.push_back(entry.path());
    return sets;
  }

  // Declared before the services and therefore destroyed after them, so they never outlive the
  // server that they talk to.
  TestServer server;
  json::Value manifest;
  Ref<ProjectConfigsService> configs;
  Ref<RemoteConfigsService> service;
  std::string log;

 private:
  // Static and with arguments by value, because the coroutine may go on after Choose() has
  // returned and even after StartAgain() has let go of the fixture's references. It has to hold
  // whatever it uses.
  static Task<> Synchronize(Ref<base::ILogger> logger, Ref<RemoteConfigsService> service,
                            std::string version) {
    auto provider = New<RemoteConfigManifestOnCdnProvider>(true, logger, version);
    provider->InitializeAsync().Forget();
    co_await service->StartSynchronizeConfigsAsync(co_await provider->GetManifestAsync());
  }
  // Takes its arguments by value for the same reason as Synchronize().
  static Task<> Apply(Task<Ref<IConfigs>> choice, Ref<ProjectConfigsService> configs,
                      Ref<RemoteConfigsService> service) {
    configs->ApplyConfigs(co_await choice, service);
  }

  // Has its value before the constructor's body runs, and Create() needs it there.
  std::string version_ = "1.0.0";
  // The index of the first request that Asked() hasn't looked at. StartAgain() leaves it alone,
  // since the server and its list go on.
  size_t seen_ = 0;
};

// Replaces one member at the top of a JSON text. The value is JSON as well, so "4.5" becomes a
// number and a text needs its own quotes. The member has to be there already: a misspelt name
// would just add one that no config reads, and the test would prove nothing.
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
  // The difficulty file is published as it is built in, so its checksum tells the game that it has
  // it. Only the two changed files may be asked for.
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
  // 4.5 becomes 9.5, which is still good JSON with a believable value. Only the checksum can show
  // the damage, and the next start has to fetch this one file and not the whole set.
  bytes[bytes.find("4.5")] = '9';
  Files::Write(damaged, bytes);
  StartAgain();
  Choose();
  EXPECT_EQ(Asked(), std::set{invulnerability + ("?crc=" + Checksum::Crc32(seconds))});
  EXPECT_EQ(ParametersOf<InvulnerabilityParameters>()->data.durationSeconds, 4.5f);

  server.Refuse(true);
  StartAgain("1.0.1");
  // The old set has to be gone as soon as the services are built, before anything is chosen.
  EXPECT_EQ(Sets().size(), 0u) << "it was another version's";
  // With the server refusing and the cache empty, only the built-in values are left.
  Choose();
  EXPECT_NE(The::LeaderboardsParameters()->data.MinLevelToEnable, 77);
}

TEST_F(RemoteConfigsTest, ADeveloperMayFetchWhatTheGameHas) {
  const std::string text = ConfigFilesCrc32Parameters::BuiltinText(difficulty, *configs);
  Publish("12", {{difficulty, text}});
  // This is set once and has to outlive StartAgain() below. In the first start it changes nothing,
  // because the device isn't a development build yet.
  ConfigFilesCrc32Parameters::SetForceLoadAllRemoteConfigFiles(true);
  Choose();
  EXPECT_TRUE(Asked().empty()) << "a player's game keeps to what is new";
  DeviceProfile device = Device::Profile();
  device.developmentBuild = true;
  // The profile is set after the restart and before Choose(), so the services are already there
  // when the device turns into a development build. The decision to fetch everything has to be
  // made later than that.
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
  // The first request gets a 503 and the next one the file, so the download succeeds only on its
  // second try, after the choice has given up waiting. Publish() has registered a plain answer for
  // the same address, so this must come after it.
  server.Answer("/files/InvulnerabilityParameters", {{.status = 503}, {.body = text}});
  Choose();
  EXPECT_EQ(seconds(), before);
  EXPECT_EQ(configs->SyncConfigsStatus(), ESyncConfigsStatus::DefaultBuiltin);
  // Now the second try gets through and the set is stored, but it must not be applied to the
  // session that goes on.
  Wait();
  EXPECT_EQ(seconds(), before) << "a running game keeps its values";

  server.Refuse(true);
  // Both turns have to find the stored 4.5, as the server refuses everything. They differ in how
  // long the start waits first: with a local network the full 1.5 seconds, without any network
  // 0.5. The profile is set after the services are built, so the network has to be looked at when
  // the choice begins.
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
  // Each job holds a worker until the latch opens, as a disk would that doesn't answer. The jobs
  // refer to the latch on this stack, so it has to be opened, and they have to run on, before the
  // test ends.
  std::latch diskIsFree(1);
  for (int worker = 0; worker < 4; ++worker) RunOnWorker([&] { diskIsFree.wait(); });
  Publish("1", {{difficulty, ConfigFilesCrc32Parameters::BuiltinText(difficulty, *configs)}});
  // The file is the built-in one, so there is nothing to download. The choice has to be made while
  // the latch is still shut, as the log is asked to confirm below.
  Choose();
  diskIsFree.count_down();
  EXPECT_NE(log.find("Got in time to choose configs"), std::string::npos) << log;
  // With the workers free again, the set is written after all, though it holds nothing new.
  Wait();
  EXPECT_EQ(Sets().size(), 1u);
}

TEST_F(RemoteConfigsTest, ASetThatNeverReachesALevelIsDropped) {
  const std::string builtin = ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs);
  auto seconds = [] { return ParametersOf<InvulnerabilityParameters>()->data.durationSeconds; };
  const float before = seconds();
  // The first Choose() and Wait() get the set downloaded and stored. StartAgain() then counts a
  // level for that session, and the last Choose() begins another one with the set, for which no
  // level has been reached yet.
  auto publish = [&](const char* code, const char* duration) {
    Publish(code, {{invulnerability, Changed(builtin, "durationSeconds", duration)}});
    Choose();
    Wait();
    StartAgain();
    Choose();
  };
  publish("1", "4.5");
  EXPECT_EQ(seconds(), 4.5f);
  // The first turn ends the session that publish() left open, without a level, and one such
  // failure is enough to drop the set. The second turn shows that the server can't bring it back
  // while it offers the same code.
  for (int start = 0; start < 2; ++start) {  // the server still has it
    StartAgain("1.0.0", false);
    Choose();
    EXPECT_EQ(seconds(), before);
  }
  EXPECT_NE(log.find("never got to a level"), std::string::npos);
  // Only the failed set is shut out. Another code with another value is taken as usual.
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
  // The checksums of these texts are right, since Publish() takes them from the text, so the
  // refusal has to have another ground than damage on the way. 99999999999 is more than the
  // 2147483647 that a 32-bit int can hold, and 17 << 20 makes 17825792 spaces.
  for (const Case& c : {Case{good.substr(0, 60), "ends too early"},
                        {"<html>", "line 1"},
                        {"null", "a config without data"},
                        {"", "empty string"},
                        {Changed(good, "MinLevelToEnable", R"("many")"), "MinLevelToEnable"},
                        {Changed(good, "Leagues", "7"), "Leagues"},
                        {Changed(good, "MinLevelToEnable", "99999999999"), "doesn't fit"},
                        {std::string(17 << 20, ' '), "longer than allowed"}}) {
    SCOPED_TRACE(c.reason);
    // The reason has to be found in the log of its own case, so lines of the cases before must not
    // be there.
    log.clear();
    // The code is "1" each time. A set that was refused must not keep the next one with the same
    // code from being tried.
    Publish("1", {{invulnerability, other}, {leaderboards, c.text}});
    Choose();
    // The set may be given up only after several tries. This waits up to ten times 40 seconds and
    // stops as soon as the cache is empty.
    for (int i = 0; i < 10 && !Sets().empty(); ++i) Wait();
    EXPECT_NE(log.find(c.reason), std::string::npos) << log.substr(0, 5000);
    // The other file was good and has a new value, but a set counts as a whole: one broken file
    // keeps all of it from being used.
    EXPECT_EQ(seconds(), before);
    EXPECT_TRUE(Sets().empty()) << log.substr(0, 5000);
    StartAgain();
  }
}

using Change = std::function<json::Value(const json::Value&)>;
/// With the value at a path changed, "Leagues.*.MinPlace"; "*" stands for all elements.
static json::Value With(const json::Value& document, const std::string& path, const Change& change) {
  if (path.empty()) return change(document);
  // Takes the first step off the path. "Leagues.*.MinPlace" gives the member "Leagues" and the
  // rest "*.MinPlace". The last step has no dot, so the rest is empty, and the next call ends in
  // change().
  const size_t dot = path.find('.');
  const std::string member = path.substr(0, dot), rest = dot == path.npos ? "" : path.substr(dot + 1);
  json::Value changed = document;
  if (document.IsArray()) {
    // An array uses up one step of the path, whatever its name, and goes on in each of its
    // elements.
    for (size_t i = 0; i < document.Size(); ++i) changed[i] = With(document[i], rest, change);
  } else if (document.IsObject() && member == "*") {
    for (const json::Member& each : document.Members())
      changed.Set(each.name, With(each.value, rest, change));
  } else if (document.IsObject() && document.Find(member)) {
    changed.Set(member, With(document[member], rest, change));
  }
  // Where the path leads nowhere, the document comes back as it was and nothing is reported. The
  // callers therefore compare the result with the original, or a misspelt path would pass for a
  // test.
  return changed;
}
static json::Value With(const json::Value& document, const std::string& path, const json::Value& value) {
  return With(document, path, [&](const json::Value&) { return value; });
}

TEST_F(RemoteConfigsTest, WhatNobodyCouldPlayIsRefused) {
  struct Case {
    const char *config, *path;
    std::vector<const char*> values;
  };
  // Each value is tried by itself. A path with "*" puts it into all records that match, and the
  // import has to refuse the whole config.
  const Case cases[] = {
      {"MonthlyEventsBank", "configs.*.lootboxPresets.*.chestSize", {"-1", "3", "1000000000"}},
      {"MonthlyEventsBank", "configs.*.lootboxPresets.*.rewardChancePairs", {"[]"}},
      {"MonthlyEventsBank", "configs.*.lootboxPresets.*.rewardChancePairs.*.chance", {"-1"}},
      {"MonthlyEventsBank", "configs.*.lootboxPresets.*.rewardChancePairs.*.rewardItem.Amount", {"-1", "0"}},
      {"MonthlyEventsBank", "configs.*.lootboxPresets", {"{}"}},
      {"MonthlyEventsBank", "configs.*.stepsConfigs.*.rewardConfig.chestSize", {"-1", "3"}},
      {"MonthlyEventsBank", "configs.*.stepsConfigs.*.rewardConfig.monthlyEventRewardType", {"-1"}},
      {"MonthlyEventsBank", "configs.*.stepsConfigs.*.rewardConfig.customizationItemId", {"-1", "0", "999"}},
      {"MonthlyEventsBank", "configs.*.stepsConfigs.*.rewardConfig.amount", {"-1"}},
      {"MonthlyEventsBank", "configs.*.stepsConfigs.*.requiredTokens", {"-1", "0"}},
      {"MonthlyEventsBank", "configs.*.stepsConfigs.*.softPricePerMissingToken", {"-1"}},
      {"MonthlyEventsBank", "configs.*.contentOffers.*.price", {"-1"}},
      {"MonthlyEventsBank", "configs.*.contentOffers.*.reward.ItemID", {"-1", "0", "999"}},
      {"MonthlyEventsBank", "configs.*.limitedDealSlots.*.itemPool.*.price", {"-1"}},
      {"MonthlyEventsBank", "configs.*.limitedDealSlots.*.itemPool.*.weight", {"-1"}},
      {"MonthlyEventsBank", "configs.*.limitedDealSlots.*.itemPool.*.tokenAmount", {"-1", "0"}},
      {"MonthlyEventsBank", "data.coinsLootbox.rewardChancePairs", {"[]"}},
      {"BattlePassParameters", "SeasonDurationInSeconds", {"-1", "0"}},
      {"BattlePassParameters", "BattlePassSeasons.*.stages", {"[]"}},
      {"BattlePassParameters", "BattlePassSeasons.*.stages.*.Exp", {"-1"}},
      {"BattlePassParameters", "BattlePassSeasons.*.stages.*.UnlockCost", {"-1"}},
      {"BattlePassParameters", "BattlePassSeasons.*.stages.*.FreePrizeSettings.Amount", {"-1", "0"}},
      {"BattlePassParameters",
       "BattlePassSeasons.*.stages.*.PremiumPrizeSettings.BattlePassPrizeType",
       {"9"}},
      {"RewardsAndProgressionGameParameters", "Bosses.*.CupCount", {"-1", "1000000000"}},
      {"RewardsAndProgressionGameParameters", "Bosses.*.Type", {"-1"}},
      {"RewardsAndProgressionGameParameters", "Bosses.*.CurrencyReward", {"-1"}},
      {"RewardsAndProgressionGameParameters", "BonusMeterMultipliers.*", {"-1", "0"}},
      {"RewardsAndProgressionGameParameters", "CurrencyRewardByPlayerPlace.*", {"-1"}},
      {"RewardsAndProgressionGameParameters", "ShopRewardedCurrency", {"-1", "0"}},
      {"RewardsAndProgressionGameParameters", "ChestCurrencyReward", {"-1"}},
      {"RewardsAndProgressionGameParameters", "ChestRewards.*.ItemID", {"-1", "999"}},
      {"RewardsAndProgressionGameParameters", "ProgressRewards.*.ItemID", {"-1", "999"}},
      {"RewardsAndProgressionGameParameters", "UpgradeRewardedCurrency", {"-1", "0"}},
      {"RewardsAndProgressionGameParameters", "NotEnoughMoneyLootbox.rewardChancePairs", {"[]"}},
      {"AICarsCustomizationParameters", "CarsProgress.*.ItemID", {"-1", "0", "999"}},
      {"AICarsCustomizationParameters", "SkinsProgress.*.ItemID", {"-1", "0", "999"}},
      {"LeaderboardsParameters", "Leagues.*.rewards.*.Amount", {"-1", "0"}},
      {"SpecialOffersConfig", "specialOfferConfigs.*.rewards.*.ItemID", {"-1", "0", "999"}},
      {"SpecialOffersConfig", "specialOfferConfigs.*.rewards.*.Amount", {"-1", "0"}},
      {"SpecialOffersConfig",
       "specialOfferConfigs.*.rewards.*",
       {R"({"RewardItemType": 4, "ItemID": 999, "Amount": 1})"}},
      {"SpecialOffersConfig", "specialOfferConfigs.*.storeItemSlot", {"-1"}},
      {"StoreParameters", "products.*.PriceAmountInSoft", {"-1"}},
      {"StoreParameters", "products.*.PriceAmountInHard", {"-1"}},
      {"StoreParameters", "products.*.PriceType", {"-1"}},
      {"CarBank", "cars.*.data.cost.Value", {"-1"}},
      {"CarBank", "cars.*.data.costPremium", {"-1"}},
      {"CarBank", "cars.*.carTierDatas.*.handlingUpgradeValues.*.Cost", {"-1"}},
      {"CarSkinsBank", "carSkins.*.costCurrency.Value", {"-1"}},
      {"CarDetailsBank", "carDetails.*.spec", {"-1"}},
      {"LiveOpsEventConfigThursdayJackpot", "lotConfig.lotItems", {"{}"}},
      {"LiveOpsEventConfigThursdayJackpot", "lotConfig.lotItems.*.lotId", {"-1", "999"}},
      {"LiveOpsEventConfigThursdayJackpot", "lotConfig.lotItems.*.chance", {"-1", "0"}},
      {"LiveOpsEventConfigThursdayJackpot", "lotConfig.lotItems.*.currencyAmount", {"-1"}},
      {"LiveOpsEventConfigWordRally", "stepsConfig.steps.data.*.words", {"[]"}},
      {"LiveOpsEventConfigWordRally", "stepsConfig.steps.data.*.words.*.probability", {"-1", "0"}},
      {"LiveOpsEventConfigWordRally", "rewardsConfig.rewards", {"{}"}},
      {"LiveOpsEventConfigWordRally", "rewardsConfig.rewards.*.rewardItems.*.Amount", {"-1", "0"}},
      {"LiveOpsEventConfigRecordOfTheDay", "data.steps.*.Rewards.*.Currency.amount", {"-1", "0"}},
      {"LiveOpsEventConfigCarBonus", "cashMultiplier", {"-1", "0", "1000000000"}},
      {"LiveOpsEventConfigCarBonus", "eventStartHour", {"-1", "1000000000"}},
      {"LiveOpsEventConfigCarBonus", "eventDurationHours", {"-1", "1000000000"}},
  };
  const json::Settings& settings = configs->SerializerSettings();
  auto& progression = ParametersOf<RewardsAndProgressionGameParameters>()->data;
  // These switches decide what is checked: WhatCanBePlayedIsTaken leaves them alone, and there the
  // same empty list in NotEnoughMoneyLootbox is accepted. They are set before the configs are
  // exported below, so that the bad texts carry them too.
  progression.MoneyOfferWithLootbox = progression.EnableUpgradeByAdWhenNoMoney = true;
  for (const Case& c : cases) {
    const auto config = configs->TryGetConfigInfo(c.config);
    const std::string good = config->ExportToJson(false, settings, config->JsonType());
    for (const char* value : c.values) {
      SCOPED_TRACE(Format("{0}.{1} = {2}", c.config, c.path, value));
      const std::string bad = With(json::Parse(good), c.path, json::Parse(value)).ToText();
      EXPECT_NE(bad, good) << "there is no such member";
      EXPECT_THROW(config->ImportFromJson(bad, settings, config->JsonType()), Error);
      // A refused import must leave nothing behind, even if the error came after half of the text
      // had been read. The export has to give exactly what it gave before.
      EXPECT_EQ(config->ExportToJson(false, settings, config->JsonType()), good);
    }
  }
  // The counterpart: each config has to accept its own export. Without this, checks that refuse
  // everything would pass the loop above.
  for (const FileKey& key : configs->ConfigKeys()) {
    const auto config = configs->TryGetConfigInfo(key);
    const std::string own = config->ExportToJson(false, settings, config->JsonType());
    EXPECT_NO_THROW(config->ImportFromJson(own, settings, config->JsonType())) << key;
  }
}

TEST_F(RemoteConfigsTest, WhatCanBePlayedIsTaken) {
  struct Case {
    const char *config, *path, *value;
  };
  // Many of these lie right beside what the test above refuses. A weight of 0 is taken where -1
  // isn't, and so is a price of 0, while an empty list will do where nothing has to be drawn from
  // it.
  const Case cases[] = {
      {"AICarsCustomizationParameters", "SkinsProgress.*.Difficulty", "6"},
      {"AICarsCustomizationParameters", "SkinsProgress.*.ItemType", "0"},
      {"RewardsAndProgressionGameParameters", "GarageRewardedCurrency", "0"},
      {"RewardsAndProgressionGameParameters", "NotEnoughMoneyLootbox", "null"},
      {"RewardsAndProgressionGameParameters", "NotEnoughMoneyLootbox.rewardChancePairs", "[]"},  // it is off
      {"RewardsAndProgressionGameParameters", "Bosses", "[]"},
      {"MonthlyEventsBank", "configs", "{}"},
      {"MonthlyEventsBank", "configs.*.contentOffers.*.reward", "null"},
      {"MonthlyEventsBank", "configs.*.contentOffers.*.reward.Amount", "0"},
      {"MonthlyEventsBank", "configs.*.limitedDealSlots.*.itemPool.*.weight", "0"},
      {"MonthlyEventsBank", "configs.*.lootboxPresets.*.rewardChancePairs.*.chance", "0"},
      {"MonthlyEventsBank", "configs.*.stepsConfigs.*.rewardConfig.amount", "0"},
      {"BattlePassParameters", "BattlePassSeasons", "[]"},
      {"BattlePassParameters", "BattlePassSeasons.*.stages.*.UnlockCost", "0"},
      {"LeaderboardsParameters", "Leagues.*.rewards", "{}"},
      {"SpecialOffersConfig", "specialOfferConfigs.*.offerButtonScreenSlots", "3"},
      {"SpecialOffersConfig", "specialOfferConfigs.*.rewards", "{}"},
      {"StoreParameters", "products.*.PriceAmountInSoft", "0"},
      {"CarBank", "cars.*.connectedSkinId", "-1"},
      {"LiveOpsEventConfigThursdayJackpot", "lotConfig.lotItems.*.currencyAmount", "0"},
      {"LiveOpsEventConfigThursdayJackpot", "lotConfig.lotItems", R"({"0": {"lotId": 7, "chance": 1}})"},
      {"LiveOpsEventConfigWordRally", "stepsConfig.steps.data", "[]"},
      {"LiveOpsEventConfigRecordOfTheDay", "data.steps", "{}"},
      {"LiveOpsEventConfigCarBonus", "cashMultiplier", "1"},
  };
  const json::Settings& settings = configs->SerializerSettings();
  for (const Case& c : cases) {
    SCOPED_TRACE(Format("{0}.{1} = {2}", c.config, c.path, c.value));
    const auto config = configs->TryGetConfigInfo(c.config);
    const std::string own = config->ExportToJson(false, settings, config->JsonType());
    const std::string other = With(json::Parse(own), c.path, json::Parse(c.value)).ToText();
    EXPECT_NE(other, own) << "there is no such member";
    EXPECT_NO_THROW(config->ImportFromJson(other, settings, config->JsonType()));
    // Puts the game's own text back, because the next case starts from what the config exports
    // then. With "configs" left as {}, the later paths into MonthlyEventsBank would find nothing
    // to change.
    config->ImportFromJson(own, settings, config->JsonType());
  }
}

/// As somebody leaves it who doesn't care for it: zeros, empty texts, lists without anything.
static json::Value Emptied(const json::Value& value) {
  if (value.IsText()) return "";
  if (value.IsArray()) return json::Value::Array();
  if (value.IsNumber()) return 0;
  // Only true, false and null get here, and they stay as they are. A switch that is on therefore
  // stays on until the caller turns it off.
  if (!value.IsObject()) return value;
  // Such an object names its own type. Emptied like the others it would name the type "", so it
  // becomes null instead.
  if (value.Find("$type")) return nullptr;
  json::Value emptied = json::Value::Object();
  for (const json::Member& member : value.Members()) {
    // Lists may also be written as objects with numbers for names, {"0": ..., "1": ...}. Leaving
    // those members out gives the empty list. The cast is needed because isdigit() isn't defined
    // for a negative char, which the first byte of a name outside ASCII may be.
    const bool isList = std::isdigit(static_cast<unsigned char>(member.name[0]));
    if (!isList) emptied.Add(member.name, Emptied(member.value));
  }
  return emptied;
}

TEST_F(RemoteConfigsTest, WhatIsSwitchedOffMayBeEmpty) {
  struct Case {
    const char *config, *record, *itsSwitch;
    std::vector<const char*> kept;  // what other records need
  };
  // The record is a path for With(), and an empty one stands for the whole document.
  const Case cases[] = {
      {"BattlePassParameters", "", "IsBattlepassEnabled"},
      {"LeaderboardsParameters", "", "FeatureEnabled"},
      {"MonthlyEventsBank", "data", "enabled"},
      {"MonthlyEventsBank", "configs.*", "enabled", {"eventType"}},
      {"MonthlyEventsBank", "configs.*.contentOffers.*", "enabled"},
      {"SpecialOffersConfig", "specialOfferConfigs.*", "isEnabled"},
      {"LiveOpsEventConfigCarBonus", "", "enabled"},
      {"LiveOpsEventConfigCaseChase", "", "enabled"},
      {"LiveOpsEventConfigLuckyLap", "", "enabled"},
      {"LiveOpsEventConfigRecordOfTheDay", "data", "enabled"},
      {"LiveOpsEventsBankVelodash", "", "enabled"},
  };
  const json::Settings& settings = configs->SerializerSettings();
  for (const Case& c : cases) {
    SCOPED_TRACE(Format("{0}.{1}.{2}", c.config, c.record, c.itsSwitch));
    const auto config = configs->TryGetConfigInfo(c.config);
    const std::string own = config->ExportToJson(false, settings, config->JsonType());
    // A function is passed and not a value, because each record is emptied for itself and the kept
    // members are copied from the very record that is replaced.
    const std::string off = With(json::Parse(own), c.record, [&](const json::Value& record) {
                              json::Value emptied = Emptied(record);
                              EXPECT_TRUE(emptied.Find(c.itsSwitch));
                              // Emptied() leaves switches as they were, so this has to be turned
                              // off here. A record that is on and empty might rightly be refused.
                              emptied.Set(c.itsSwitch, false);
                              for (const char* member : c.kept) emptied.Set(member, record[member]);
                              return emptied;
                            }).ToText();
    EXPECT_NE(off, own);
    EXPECT_NO_THROW(config->ImportFromJson(off, settings, config->JsonType())) << off.substr(0, 3000);
    config->ImportFromJson(own, settings, config->JsonType());
  }
}

/// A build before this one may have stored it.
TEST_F(RemoteConfigsTest, WhatIsStoredAndRefusedNowLeavesTheGamesOwnValuesUntilItIsMended) {
  const std::string own = ConfigFilesCrc32Parameters::BuiltinText(leaderboards, *configs);
  const std::string good = Changed(own, "MinLevelToEnable", "77");
  const int before = The::LeaderboardsParameters()->data.MinLevelToEnable;
  Publish("1", {{leaderboards, good}});
  Choose();
  Wait();
  {
    // The bad text is written by the cache service together with its manifest. Changed by hand,
    // the file would count as damaged and be fetched again, as in the first test. This way it is
    // read, and the value itself has to be refused.
    const auto cache = New<FilesCacheService>(logger(), configs, "1.0.0", "RemoteConfigsCache");
    const Ref<LocalConfigManifest> stored = cache->ReadAllStoragesWithManifests().at(0);
    // MinLevelToEnable is still 77 in the bad text, so the check for the old value below shows
    // that nothing of a refused file is applied.
    const std::string bad = With(json::Parse(good), "Leagues.*.rewards.*.Amount", json::Parse("0")).ToText();
    auto written = cache->WriteFileAsync(leaderboards, bad, stored);
    WaitUntil([&] { return written.Done(); }, "the file is written");
    written = cache->WriteManifestAsync(stored);
    WaitUntil([&] { return written.Done(); }, "the manifest is written");
  }

  // The server is shut off so that the start has only the stored set to turn to.
  server.Refuse(true);
  StartAgain();
  Choose();
  EXPECT_EQ(The::LeaderboardsParameters()->data.MinLevelToEnable, before);
  EXPECT_NE(log.find("a reward of nothing"), std::string::npos) << log;
  server.Refuse(false);
  // This start may still go on with the built-in values while the good file is fetched and stored.
  // Only the start after it has to play with 77.
  StartAgain();
  Choose();
  Wait();
  StartAgain();
  Choose();
  EXPECT_EQ(The::LeaderboardsParameters()->data.MinLevelToEnable, 77);
}

TEST_F(RemoteConfigsTest, AManifestReachesNothingOutsideItsFolder) {
  const fs::path beside = Folders::Data() / "saves";
  Files::Write(beside / "precious.txt", "saved");
  const std::string text =
      Changed(ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs), "durationSeconds", "4.5");
  // The code and one of the names climb upwards. From a set's own folder in the cache,
  // "../../saves/precious" would lead to the folder "saves" beside it.
  Publish("../../saves/..", {{invulnerability, text}, {"../../saves/precious", "{}"}, {"Unknown", "{}"}});
  Choose();
  // Entries for which the game has no config are passed over and don't spoil the set, unlike a
  // broken file for a config that it knows.
  EXPECT_EQ(ParametersOf<InvulnerabilityParameters>()->data.durationSeconds, 4.5f) << log;
  EXPECT_NE(log.find("no config info for: Unknown"), std::string::npos);
  ASSERT_EQ(Sets().size(), 1u);
  // A start as another version deletes the old set. If the folder's place were built from the code
  // as it stands, this is when the saves would go with it.
  StartAgain("1.0.1");
  EXPECT_TRUE(Sets().empty());
  EXPECT_EQ(Files::Read(beside / "precious.txt"), "saved");
}

TEST_F(RemoteConfigsTest, WithoutAManifestOrAFolderTheGameGoesOnAsItCame) {
  const std::string text =
      Changed(ConfigFilesCrc32Parameters::BuiltinText(invulnerability, *configs), "durationSeconds", "4.5");
  auto seconds = [] { return ParametersOf<InvulnerabilityParameters>()->data.durationSeconds; };
  const float before = seconds();
  // These go from no text at all, over JSON of the wrong shape, to JSON that breaks off before its
  // last bracket. Each has to leave the built-in values in use and the next start possible.
  for (const char* bad : {"", "null", "[1]", R"({"files": 7})", R"({"code": "1", "files": [{"name": 3})"}) {
    server.Answer("/manifests/manifest_1.0.0.json", {.body = bad});
    Choose();
    EXPECT_EQ(configs->SyncConfigsStatus(), ESyncConfigsStatus::DefaultBuiltin) << bad;
    StartAgain();
  }
  // Two entries for one config make the set unusable, even though their texts are equal.
  Publish("1", {{invulnerability, text}, {invulnerability, text}});
  Choose();
  EXPECT_NE(log.find("two remote files replace InvulnerabilityParameters"), std::string::npos);
  EXPECT_EQ(seconds(), before);

  Publish("2", {{invulnerability, text}});
  const fs::path cache = Folders::Data() / "RemoteConfigsCache";
  // A plain file takes the folder's place, so nothing can be stored. The published value must then
  // not be used either, although the server hands it out.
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
  // The value serves as the code too, so the third turn goes back to "4.0" after "5.0". What
  // counts is the set that the server names now, not the highest code. As only one set is kept,
  // the first "4.0" is gone by then and has to be fetched again.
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

// A set with a version and a state but without any files. Deleting it only turns the state to
// Destroyed, which lets the test see which sets the registry has cleared away.
struct FakeConfigs final : Object, IConfigs {
  FakeConfigs(std::string version, EStatus status) : status(status) {
    // The manifest is filled from JSON with a version and an empty list of files.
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
  // The sets 1, 2 and 3 are whole, and 9 still lacks files. The server's 2 wins over the 3 used
  // last. The server's 4 isn't there and its 9 isn't whole, so both fall back to 3. A version
  // noted by game 0.9 means nothing to game 1.0, which then takes 1, the first set added.
  for (const Case& c : {Case{"2", "1.0", "3", "2"},
                        {"4", "1.0", "3", "3"},
                        {nullptr, "1.0", "3", "3"},
                        {nullptr, "0.9", "3", "1"},
                        {"9", "1.0", "3", "3"}}) {
    // Written before the registry is made, so that it is there whenever the registry reads it.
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
    // Once no set is to be expected from the server, the registry deletes all but the chosen one.
    // This comes after the choice, and the loop checks both sides: the chosen set stays, and each
    // other one is destroyed, the unfinished 9 included.
    registry->OnActualServerConfigsSynchronizeCanceled();
    for (const auto& set : sets)
      EXPECT_EQ(set->status == Status::Destroyed, set->Manifest().ConfigVersion() != c.chosen);
  }
  // A set that lacks files may be added and is just not chosen, but one that couldn't be read is
  // an error of the caller.
  EXPECT_THROW(New<ConfigsRegistry>(logger(), "1.0")->TryAddConfigs(New<FakeConfigs>("1", Status::IOErrors)),
               ArgumentError);
}
