/*
 * Checks how a player is put into a test group, how the group's overrides reach the live
 * parameters, and which restrictions let him in. The tests write definitions into the shared
 * parameters, build a new selection service for each simulated start, and read the chosen test
 * from the configs service, which carries it from one start to the next. Overrides go through the
 * patcher, which finds its target by a text path and reports trouble in the log. One test runs the
 * whole game instead, to cover the order of things at startup.
 */
#include <set>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/AbTests/AbTestSelectionService.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/RemoteConfigs/Restrictions.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/OnlineGame.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/Sources/game/ServerTime.h"

namespace {

class AbTestsTest : public ProfileTest {
 protected:
  AbTestsTest() {
    configs = New<ProjectConfigsService>(true, logger(), "1.0");
    patcher = New<ConfigPatcher>(&ProjectConfigsService::FindConfig, configs->SerializerSettings(), logger());
  }
  // Imports into the live parameters object, so the next Update works with the new definition.
  void Define(const std::string& tests) {
    ParametersOf<AbTestParameters>()->ImportFromJson(R"({"tests": )" + tests + "}",
                                                     configs->SerializerSettings(), base::EJsonType::General);
  }
  /// The test and group of the player after a start with this seed.
  std::string Update(int seed) {
    // A new service stands for a new start of the game. What must outlast a start is kept in the
    // configs service and the profile, not here.
    New<AbTestSelectionService>(configs, ParametersOf<AbTestParameters>(), patcher, "1.0", logger(), seed)
        ->Update();
    TakeLog();
    const std::optional<AbTestInfo> info = configs->CurrentTestInfo();
    return info ? info->AbTest + "/" + info->AbGroup : "";
  }
  /// None when it could be done.
  std::string Override(const std::string& path, const std::string& value) {
    // Throws away older lines, so what is returned comes from this override alone.
    TakeLog();
    patcher->OverrideValue(path, value);
    return TakeLog();
  }

  Ref<ProjectConfigsService> configs;
  Ref<ConfigPatcher> patcher;
};

}  // namespace

TEST_F(AbTestsTest, HalfOfThePlayersGetOtherResults) {
  // The override's value is itself JSON, so a text needs its own escaped quotes inside the string.
  Define(R"({"0": {"testName": "Results", "groups": {
    "0": {"groupName": "Usual"},
    "1": {"groupName": "Meter", "overrides": {"0": {
      "path": "RewardsAndProgressionGameParameters.data.LevelCompletedUI", "value": "\"WithBonusMeter\""}}}}}})");
  // A reference into the live parameters: it shows what the patcher writes and lets the loop put
  // the old value back.
  ELevelCompletedUI& results = ParametersOf<RewardsAndProgressionGameParameters>()->data.LevelCompletedUI;
  const ELevelCompletedUI usual = results;
  ASSERT_NE(usual, ELevelCompletedUI::WithBonusMeter);
  // 0 means that no number was drawn yet. The first start draws one from its seed, and it stays
  // the same through all later starts.
  EXPECT_EQ(profile().AbPersistentGroup(), 0);
  Update(0);
  EXPECT_EQ(profile().AbPersistentGroup(), 46);
  int others = 0;
  for (int player = 0; player < 200; ++player) {
    // Forgetting the test and restoring the parameter makes the next start look like that of a new
    // player.
    configs->SetCurrentAbTest({});
    results = usual;
    const std::string group = Update(player * 7919);
    EXPECT_EQ(results, group == "Results/Meter" ? ELevelCompletedUI::WithBonusMeter : usual);
    others += results != usual;
    // The seed differs from the one before, so an equal group shows that the stored choice is used
    // and nothing is drawn again.
    EXPECT_EQ(Update(player + 1), group) << "a player stays in his group";
  }
  // Two groups of equal weight share 200 players, so about 100 are expected; the margin of 20
  // allows for chance.
  EXPECT_NEAR(others, 100, 20);
  EXPECT_EQ(profile().AbPersistentGroup(), 46);
}

TEST_F(AbTestsTest, AGroupEndsWithItsTestAndDevelopersChooseTheirOwn) {
  // With weight 0, B is never drawn, so a result of A does not depend on the seed.
  const std::string groups = R"("groups": {"0": {"groupName": "A"}, "1": {"groupName": "B", "weight": 0}})";
  // The text passed in goes into test One alone; Two is inactive throughout.
  auto define = [&](const std::string& first) {
    Define(R"({"0": {"testName": "One", )" + first + groups +
           R"(}, "1": {"testName": "Two", "isActive": false, )" + groups + "}}");
  };
  std::vector<std::string> changes;
  auto listener = New<Object>();
  const Subscription listens = configs->OnAbTestChanged.Subscribe(
      {listener, [&](const auto&, const auto& now) { changes.push_back(now ? now->AbTest : ""); }});
  define("");
  EXPECT_EQ(Update(1), "One/A");
  EXPECT_EQ(Update(2), "One/A");
  define(R"("isActive": false, )");
  // The stored choice does not keep a player in a test that was switched off, nor below in one
  // whose restriction fails.
  EXPECT_EQ(Update(3), "");
  define(R"("restriction": {"$type": "AlwaysFalse"}, )");
  EXPECT_EQ(Update(4), "");
  // The weights add up to 4,000,000,000, more than a signed 32-bit number can hold
  // (2,147,483,647). No group is chosen then.
  Define(R"({"0": {"testName": "Heavy", "groups": {"0": {"groupName": "A", "weight": 2000000000},
                                                   "1": {"groupName": "B", "weight": 2000000000}}}})");
  EXPECT_EQ(Update(4), "");
  define(R"("isActive": false, )");
  configs->SetForceJoinAbTest("Two", "B");
  // A forced choice beats both the inactive test and the weight of 0.
  EXPECT_EQ(Update(5), "Two/B");
  // The forced choice belongs to version 1.0; a service for 1.1 does not take it over.
  EXPECT_FALSE(New<ProjectConfigsService>(true, logger(), "1.1")->ForceJoinTestInfo());
  // Banishing and forcing exclude each other: this drops the forced test, and a valid forced test
  // further down lifts the ban. A blank group name is refused and leaves the ban in place.
  configs->SetForceBanishAbTest(true);
  EXPECT_FALSE(configs->ForceJoinTestInfo());
  define("");
  EXPECT_EQ(Update(6), "");
  configs->SetForceJoinAbTest("One", " ");
  EXPECT_TRUE(configs->ForceBanishTest());
  configs->SetForceJoinAbTest("One", "A");
  EXPECT_FALSE(configs->ForceBanishTest());
  // Only real changes are told: the repeated One/A and the repeated empty results add nothing.
  EXPECT_EQ(changes, (std::vector<std::string>{"One", "", "Two", ""}));
  TakeLog();
}

TEST_F(AbTestsTest, APlayerStaysInATestWithDatesWhileNobodyKnowsTheTime) {
  const auto define = [&](const std::string& end) {
    Define(R"({"0": {"testName": "Summer", "groups": {"0": {"groupName": "A"}, "1": {"groupName": "B"}},
                     "restriction": {"$type": "Composite", "Restrictions": {"0": {
                       "$type": "DateTime", "EndDateUtc": ")" +
           end + R"("}}}}})");
  };
  define("2999-01-01T00:00:00Z");
  // An end far in the future does not help while the time is unknown: no new player is let in. One
  // who is already in the test stays until the time is known and the end has passed.
  EXPECT_EQ(Update(1), "") << "nobody can tell whether it is for him";
  configs->SetCurrentAbTest(AbTestInfo{"1.0", "Summer", "B"});
  EXPECT_EQ(Update(2), "Summer/B");
  LearnServerTime();
  EXPECT_EQ(Update(3), "Summer/B");
  define("2001-01-01T00:00:00Z");
  EXPECT_EQ(Update(4), "");
}

TEST(AbTestsAtTheStartTest, ATestWithDatesKeepsItsPlayers) {
  TemporaryFolder folder;
  const std::string content = GameContentWith(
      folder.path, {{"Parameters/AbTestParameters.json", R"({"AbTestParameters": {"data": {"tests": {"0": {
                       "testName": "Summer", "restriction": {"$type": "DateTime"}, "groups": {
                         "0": {"groupName": "A"}, "1": {"groupName": "B"}, "2": {"groupName": "C"}}}}}}})"}});
  OnlineGame game({.firstScene = "Startup", .contentFolder = content});
  // Only in his first start something else asks for the time so early.
  Preferences::SetText("PlayerProfile", R"({"timeOfGameFirstLaunch":1700000000})");
  std::set<std::string> groups;
  // With three groups, a fresh draw at every start would give the same one four times in just 1 of
  // 27 cases.
  for (int start = 0; start < 4; ++start) {
    game.WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30);
    const std::optional<AbTestInfo> info = The::ProjectConfigsService()->CurrentTestInfo();
    groups.insert(info ? info->AbGroup : "none");
    game.Restart();
  }
  EXPECT_EQ(groups.size(), 1u);
  // The set would also have a single entry if no start ever joined the test, so the size alone
  // proves nothing.
  EXPECT_FALSE(groups.contains("none"));
}

TEST_F(AbTestsTest, PathsLeadIntoListsAndRecords) {
  const CarBank& cars = *The::CarBank();
  LeaderboardsData& ladder = The::LeaderboardsParameters()->data;
  const Car& second = *cars.ItemsT()[1];
  struct Case {
    std::string path, value;
    std::function<std::string()> now;
    std::string wanted;
  };
  // Reads the third league anew on each call, so it shows the value after the override.
  auto tier = [&] { return std::to_string(ladder.Leagues[2].MinScore); };
  // The order matters: the search for MinScore=71 finds the league only because the case before it
  // has set 71. The cases also show that "Data" may be capitalised, that spaces inside the
  // brackets are allowed, and that an element can be found by index or by the value of a member.
  for (const Case& c : std::vector<Case>{
           {"LeaderboardsParameters.data.MinLevelToEnable", "7",
            [&] { return std::to_string(ladder.MinLevelToEnable); }, "7"},
           {"LeaderboardsParameters.Data.Leagues[2].MinScore", "70", tier, "70"},
           {"LeaderboardsParameters.data.Leagues[ 2 ].MinScore", "71", tier, "71"},
           {"LeaderboardsParameters.data.Leagues[MinScore=71].MinScore", "72", tier, "72"},
           {Format("LeaderboardsParameters.data.Leagues[League={0}].MinScore",
                   NameOf(ladder.Leagues[2].League)),
            "73", tier, "73"},
           {Format("CarBank.cars[m_ID={0}].data.cost.Value", second.ID()), "123",
            [&] { return std::to_string(second.data.cost.Value); }, "123"},
           {"CarBank.cars[1].data.carName", "a \"b\"", [&] { return second.data.carName; }, "a \"b\""}}) {
    EXPECT_EQ(Override(c.path, c.value), "") << c.path;
    EXPECT_EQ(c.now(), c.wanted) << c.path;
  }

  // A picture of all the data, to prove that none of the failing overrides leaves a trace, not
  // even the last, which fails inside a list it has begun to read.
  const std::string before = The::LeaderboardsParameters()->ExportToJson(false, configs->SerializerSettings(),
                                                                         base::EJsonType::General);
  struct Fault {
    const char *path, *value, *error;
  };
  for (const Fault& c :
       {Fault{"", "1", "empty path"},
        {"LeaderboardsParameters", "1", "path too short"},
        {"Moon.data", "1", "root 'Moon' not found"},
        {"LeaderboardsParameters.data.minlevel", "1", "Member 'minlevel' not found on"},
        {"LeaderboardsParameters.data.Leagues[-1].MinScore", "1", "Index -1 out of range in 'Leagues'"},
        {"LeaderboardsParameters.data.Leagues[=7].MinScore", "1", "Member 'Leagues[=7]' not found"},
        {"LeaderboardsParameters.data.Leagues[MinScore=12345].MinScore", "1", "No element in 'Leagues'"},
        {"LeaderboardsParameters.data.MinLevelToEnable[0]", "1", "is no list"},
        {"LeaderboardsParameters.data.MinLevelToEnable", "99999999999", "doesn't fit"},
        {"LeaderboardsParameters.data.MinLevelToEnable", "many", "line 1"},
        {"LeaderboardsParameters.data.Leagues", R"({"0": {"MinScore": "x"}})", "MinScore"}}) {
    // Looks for a part of the log only, as the full message may say more.
    EXPECT_NE(Override(c.path, c.value).find(c.error), std::string::npos) << c.path << " " << c.error;
  }
  EXPECT_EQ(The::LeaderboardsParameters()->ExportToJson(false, configs->SerializerSettings(),
                                                        base::EJsonType::General),
            before);
}

TEST_F(AbTestsTest, RestrictionsTellPlayersApart) {
  // 50 is the upper edge of the range 1 to 50, so the cases below show that the bounds are
  // included.
  profile().SetAbPersistentGroup(50);
  const std::string version = profile().FirstLaunchAppVersion();
  auto& seasons = BankOf<MonthlyEvent::MonthlyEventsBank>()->configs;
  // Dates are counted in days from now, so the test does not age.
  auto season = [](const char* id, bool enabled, int start, int end) {
    auto config = New<MonthlyEvent::MonthlyEventConfigData>();
    auto day = [](int days) {
      return (Time::UtcNow() + TimeSpan::FromDays(days)).ToText("yyyy-MM-dd HH:mm");
    };
    config->eventId = id, config->enabled = enabled;
    config->startDate = day(start), config->endDate = day(end);
    return config;
  };
  // "Now" starts in 5 days: inside the default window but outside one of 4 days. "Later", 9 days
  // off, is beyond the default. "Off" would be running today but is disabled.
  seasons = {season("Now", true, 5, 30), season("Later", true, 9, 40), season("Off", false, -1, 1)};
  struct Case {
    std::string json;
    bool passes;
  };
  const std::string no = R"({"$type": "AlwaysFalse"})", yes = R"({"$type": "AlwaysTrue"})";
  // Enumerations may be given by number or by name. A composite asks for all of its parts by
  // default and for any one of them in mode 1; with no parts it passes in both. The keys of the
  // parts may have gaps or not start at 0.
  for (const Case& c : std::vector<Case>{
           {R"({"$type": "PlayerLevel"})", true},
           {R"({"$type": "PlayerLevel", "Operator": 1})", false},
           {R"({"$type": "PlayerLevel", "MinLevel": 1, "Operator": "Less"})", true},
           {R"({"$type": "PlayerLevel", "MinLevel": 1})", false},
           {R"({"$type": "FeatureFlag", "FeatureKey": "x"})", true},
           {R"({"$type": "FeatureFlag", "FeatureKey": "x", "ExpectedValue": false})", false},
           {R"({"$type": "Platform", "Platform": 2})", true},
           {R"({"$type": "Platform", "Platform": 1})", false},
           {R"({"$type": "PersistenGroup", "minNumber": 1, "maxNumber": 50})", true},
           {R"({"$type": "PersistenGroup", "minNumber": 51, "maxNumber": 100})", false},
           {R"({"$type": "FirstLaunchVersionAtLeast", "Version": ")" + version + "\"}", true},
           {R"({"$type": "FirstLaunchVersionAtMost", "Version": "0.1"})", false},
           {R"({"$type": "MonthlyEventWindow"})", true},
           {R"({"$type": "MonthlyEventWindow", "DaysBeforeStart": 4})", false},
           {R"({"$type": "MonthlyEventWindow", "EventId": "Later"})", false},
           {R"({"$type": "MonthlyEventWindow", "EventId": "Off"})", false},
           {R"({"$type": "MonthlyEventInactive"})", false},
           {R"({"$type": "DateTime"})", false},  // nobody told the time yet
           {R"({"$type": "Composite"})", true},
           {R"({"$type": "Composite", "Mode": 1})", true},
           {R"({"$type": "Composite", "Restrictions": {"0": )" + yes + R"(, "2": )" + no + "}}", false},
           {R"({"$type": "Composite", "Restrictions": {"1": )" + yes + "}}", true},
           {R"({"$type": "Composite", "Mode": 1, "Restrictions": {"0": )" + yes + R"(, "2": )" + no + "}}",
            true},
           {R"({"$type": "Composite", "Mode": 1, "Restrictions": {"0": )" + no + "}}", false}}) {
    const auto restriction = json::Read<Ref<SerializableRestriction>>(c.json);
    EXPECT_EQ(restriction->IsPasses(), c.passes) << c.json;
    // Writes the restriction and reads it back; a lost type or field would show as a different
    // answer.
    EXPECT_EQ(json::Read<Ref<SerializableRestriction>>(json::Write(restriction))->IsPasses(), c.passes);
  }
  // A missing type, an unknown one and one that names no restriction must fail on reading, not
  // turn into a restriction that lets everyone in.
  for (const char* bad : {"{}", R"({"$type": "Moon"})", R"({"$type": "GameDifficultyConfig"})"})
    EXPECT_THROW(json::Read<Ref<SerializableRestriction>>(bad), json::Error) << bad;
  TakeLog();
}
