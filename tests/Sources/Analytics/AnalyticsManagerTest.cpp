/*
 * Checks how sessions are counted, what consent allows, which funnel steps are remembered, and
 * whether the content defines the events the code names. Reports are seen from two sides: as
 * requests that reached the game's server, unpacked again, and through a Reports object that shows
 * what the running game told. Tests about sending drive an OnlineGame, those about behaviour a
 * RaceGame, and one only reads content. Several of them restart the game or replace its profiles,
 * because what counts there is what outlives the run.
 */
#include "Sources/Analytics/AnalyticsManager.h"

#include <gtest/gtest.h>

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Analytics/Data/EventsIds.h"
#include "Sources/Analytics/Providers/ExtraBaseParametersProvider.h"
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"
#include "Sources/game/Leaderboards/UI/UIPlayerAccountScreen.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventConfigRecordOfTheDay.h"
#include "Sources/game/LiveOpsEvents/WordRally/LiveOpsEventConfigWordRally.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEventConfigData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/SettingsScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/ProfileManagers.h"
#include "Sources/game/Support/GDPRService.h"
#include "engine/assets/Assets.h"
#include "engine/host/Application.h"
#include "engine/sdk/Purchases.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Gzip.h"
#include "engine/storage/Preferences.h"
#include "packages/analytics/Runtime/EventsContainer.h"
#include "packages/analytics/Runtime/ParametersProviders/DeviceInfoProvider.h"
#include "packages/base/Runtime/Log/DecoratedLogger/DecoratedLogger.h"
#include "tests/Sources/Analytics/Reports.h"
#include "tests/Sources/game/OnlineGame.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Analytics::Velodash;
using namespace Ortavia::Velodash;
using RiruzuraVozav::AnalyticService::EventsContainer;
using RiruzuraVozav::AnalyticService::IEventProfile;
using sdk::StandIns;

// Asks for the current profile on each call, so it also serves after a restart, when a kept
// reference might belong to the old one.
static AnalyticPlayerProfile& Profile() { return *AnalyticPlayerProfile::Current(); }
// The clock moves on while the application is paused, so the game meets the whole time away as one
// gap. The frame at the end lets it react to its return.
static void Pause(Driver& game, double minutes) {
  Application::SetPaused(true);
  game.clock.Advance(minutes * 60);
  Application::SetPaused(false);
  game.Frames(1);
}

TEST(AnalyticsManagerTest, WhatAPlayerDoesReachesHisBackEnd) {
  OnlineGame game;
  std::vector<json::Value> events;
  // Starts from nothing each time and goes through all requests so far, so calling it again while
  // waiting doesn't count an event twice. A body is a gzip of one JSON object a line.
  auto collect = [&] {
    events.clear();
    for (const auto& request : game.server.Requests()) {
      if (request.target != "/v1/events") continue;
      for (const std::string& line : Split(Gzip::Decompress(request.body), "\n")) {
        events.push_back(json::Parse(line));
      }
    }
  };
  // The first event of that name, or a null value when none has come; the waits below rely on that
  // null.
  auto find = [&](std::string_view id) -> json::Value {
    for (const json::Value& event : events) {
      if (event["event_name"].AsText() == id) return event["publisher_parameters"];
    }
    return {};
  };
  // The comma refreshes the events before each look at them. Sending takes its time, hence the
  // wait for the report and not for the start itself.
  game.WaitUntil([&] { return collect(), !find("AppLoading").IsNull(); }, "a report of the start", 60);
  EXPECT_EQ(find("SessionStart")["trigger"].AsText(), "launch");
  EXPECT_EQ(find("SessionStart")["session_id"].AsText(), "1");
  EXPECT_EQ(find("AppLoading")["load_number"].AsText(), "1");
  EXPECT_FALSE(find("LoadingPerformance")["pl__game_loading__elapsedMs"].IsNull());
  EXPECT_EQ(find("AppLoading")["connection_type"].AsText(), "Wifi");
  // The login comes later than the start, so its reports need a wait of their own.
  game.WaitUntil([&] { return collect(), !find("UserProfile").IsNull(); }, "a report of the login", 60);
  EXPECT_EQ(find("ServerConnect")["stage"].AsText(), "UserLogin_AuthFinish");
  EXPECT_EQ(find("ServerConnect")["status"].AsText(), "Ok");
  // This one stands beside publisher_parameters in the event and not in it, so find can't give it.
  EXPECT_EQ(events[0]["gps_adid"].AsText(), StandIns::Attribution().advertisingId);
}

// The bound lies between the two pauses: after 19 minutes the session goes on, after 20 a new one
// begins.
TEST(AnalyticsManagerTest, ALongPauseEndsTheSession) {
  RaceGame game({});
  Reports reports;
  const int session = Profile().sessionId;
  Pause(game, 19);
  EXPECT_EQ(The::AnalyticsManager()->SessionId(), session);
  // The pause is reported as an end all the same, though the return from it brings no second
  // SessionStart.
  EXPECT_EQ(reports.Values("SessionEnd", "trigger"), "hide");
  EXPECT_EQ(reports.Values("SessionStart", "session_id"), std::to_string(session));
  // Taken after the first pause and before the second, so that the check below shows that the 20
  // minutes away don't count as play.
  const double played = Profile().totalPlayTime;
  Pause(game, 20);
  EXPECT_EQ(Profile().sessionId, session + 1);
  EXPECT_EQ(reports.Values("SessionStart", "session_id"), Format("{0} {1}", session, session + 1));
  // The numbers of events begin again at 0 with the new session.
  EXPECT_EQ(reports.Values("SessionStart", "event_id"),
            Format("{0} 0", reports.Of("SessionStart")[0].values.at("event_id")));
  game.Seconds(10);
  EXPECT_NEAR(Profile().totalPlayTime, played + 10, 0.1);
  // Time in races and time outside them must add up to the whole, also across pauses.
  EXPECT_NEAR(Profile().totalPlayTime, Profile().totalMetaTime + Profile().totalRaceTime, 0.01);
}

TEST(AnalyticsManagerTest, WindowsAreReportedWithTheWayThere) {
  RaceGame game({});
  Reports reports;
  game.Press("StartScreenUI/Settings");
  game.WaitForScreen<SettingsScreenUI>();
  EXPECT_EQ(reports.Values("ScreenShow", "screen_type"), "SettingsScreenUI");
  EXPECT_EQ(reports.Values("ScreenShow", "previous_screen_type"), "StartScreenUI");
  // The key has to be there even for a screen without tabs; its value is then empty.
  EXPECT_EQ(reports.Values("ScreenShow", "tab"), "");
  game.Press("Back");
  game.WaitForScreen<StartScreenUI>();
  UIPlayerAccountScreen::OpenOwn();
  game.WaitForScreen<UIPlayerAccountScreen>();
  // The last one, because going back to the start screen may have been reported in between.
  const Reports::Report profile = reports.Of("ScreenShow").back();
  // This screen goes by a name of its own and not by that of its class, unlike the settings above.
  EXPECT_EQ(profile.values.at("screen_type"), "Profile");
  EXPECT_EQ(profile.values.at("name"),
            game.Get<UIPlayerAccountScreen>("UIPlayerAccountScreen")->PlayerAccount()->Nickname());
}

TEST(AnalyticsManagerTest, WhoRefusesIsHeardOfByNobodyUntilHeAgrees) {
  OnlineGame game;
  // Adds a bool for each request, so it is the number of batches that arrived and not of events.
  auto reported = [&] {
    size_t count = 0;
    for (const auto& request : game.server.Requests()) count += request.target == "/v1/events";
    return count;
  };
  auto ready = [] { return LevelSetupUtility::IsLevelReady(); };
  game.WaitUntil(ready, "a level", 30);
  {
    // A scope of its own, so that this object is gone before the game restarts.
    Reports reports;
    The::GDPRService()->ShowGDPRPopup({});
    game.Press("GDPRPopup/Cancel");
    The::WindowEvents()->ButtonPressed.Invoke("Late");
    // A refusal doesn't stop the game from telling its events inside. What must stop is the
    // sending, and that is counted at the server.
    EXPECT_EQ(reports.Values("ButtonPressed", "button"), "Late");
  }
  // Counted after the refusal, as batches may have gone out before it.
  const size_t before = reported();
  // Two starts, because the refusal has to be remembered beyond the first one. The 15 seconds
  // leave time for a batch that would be wrong to come.
  for (int start = 0; start < 2; ++start) {
    game.Restart();
    game.WaitUntil(ready, "a level", 30);
    game.Seconds(15);
  }
  EXPECT_EQ(reported(), before);
  EXPECT_EQ(StandIns::Attribution().Calls(), std::vector<std::string>()) << "it doesn't even start";
  // Agreeing must work in the same run, without another start.
  The::GDPRService()->ShowGDPRPopup({});
  game.Press("GDPRPopup/Agree");
  game.WaitUntil([&] { return reported() > before; }, "a report", 30);
}

TEST(AnalyticsManagerTest, ASaveBringsItsCountsAndTheStepsThatWereTold) {
  RaceGame game({});
  // The second funnel is one that this game doesn't know, as a save from a newer one may have. It
  // must not keep the first from being taken over.
  Profile().funnelReports =
      R"([{"FunnelId":"ftue","CompletedSteps":["lvl1_end"]},{"FunnelId":"of_tomorrow"}])";
  The::AccountEvents()->PlayerProfileSetFromCloud.Invoke();
  EXPECT_TRUE(Preferences::Text("funnel_event_pass_mark-ftue").ends_with(R"("lvl1_end"]})"));
  // Broken JSON in a save must not throw; the test goes on with the same game.
  Profile().funnelReports = "[{";
  The::AccountEvents()->PlayerProfileSetFromCloud.Invoke();

  The::StoreEvents()->StoreValidatedProductPurchased.Invoke(
      {.id = "car", .price = Decimal(4.99), .currency = "EUR"}, "7");
  // Pausing comes before the kill, as it does on a phone, where a game in the background gets no
  // further chance to save. The purchase and the session number must be found again after that.
  Application::SetPaused(true);
  const int session = Profile().sessionId;
  game.Kill();
  game.Start();
  game.WaitForLevel();
  // A new process is a new session, however short the time away was.
  EXPECT_EQ(Profile().sessionId, session + 1);
  EXPECT_EQ(Profile().purchaseCounter, 1);
  EXPECT_EQ(Profile().gameStartCount, 2);
}

TEST(AnalyticsManagerTest, StepsThatWereToldElsewhereAreKnownAlsoToWhomeverReportsToNobody) {
  RaceGame game({});
  // Set before the profile managers are made again, so that they start with a refusal in place.
  Preferences::SetWhole("GDPRService.ConsentRefused", 1);
  Startup::ProfileManagers::Dispose();
  auto profile = New<AnalyticPlayerProfile>();
  profile->funnelReports = R"([{"FunnelId":"ftue","CompletedSteps":["lvl4_end"]}])";
  // The old managers have to be disposed of first and the new ones created last, so that they find
  // the replaced profile when they start.
  Startup::ProfileManagers::ReplaceProfiles(New<PlayerProfile>(), profile);
  Startup::ProfileManagers::Create();
  EXPECT_NE(Preferences::Text("funnel_event_pass_mark-ftue").find("lvl4_end"), std::string::npos);
  // The step must be in both places: in the preferences of this device and in the profile that is
  // saved.
  EXPECT_NE(profile->funnelReports.find("lvl4_end"), std::string::npos);
}

TEST(AnalyticsManagerTest, ContentDefinesAllThatTheCodeSends) {
  Driver driver;
  auto container = Assets::Get<EventsContainer>("Analytics/EventsContainer");
  std::set<std::string> events, known;
  for (const Ref<IEventProfile>& profile : container->EventProfiles()) {
    events.insert(profile->EventId());
    const std::vector<std::string> providers = profile->Providers();
    // Both or neither: an event with a token that isn't sent there fails, and so does one sent
    // there without a token.
    EXPECT_EQ(profile->CustomAttributes().contains("adjust-token"),
              std::ranges::find(providers, "AdjustVD") != providers.end())
        << profile->EventId();
    for (const std::string& provider : providers) {
      EXPECT_TRUE(provider == "AdjustVD" || provider == "Tarnwick") << provider;
    }
  }
  // Goes one way only: content may define events that the code has no name for.
  for (const Enumerator& id : TypeOf<EventsIds>().enumerators)
    EXPECT_TRUE(events.contains(std::string(id.name))) << id.name;

  // The keys come from the two providers themselves, so a parameter in the content that neither of
  // them can fill is found here.
  auto logger = RiruzuraVozav::Base::MakeAreaLogger("", "", "");
  for (const std::string& key :
       New<RiruzuraVozav::AnalyticService::DeviceInfoProvider>(logger)->ParametersId())
    known.insert(key);
  for (const std::string& key : New<ExtraBaseParametersProvider>()->ParametersId()) known.insert(key);
  for (const Ref<IEventProfile>& profile : container->EventProfiles()) {
    for (const std::string& key : profile->Parameters()) EXPECT_TRUE(known.contains(key)) << key;
  }

  std::map<std::string, std::set<std::string>> funnels;
  for (const auto& funnel : container->funnelProfiles) {
    for (const auto& step : funnel->funnelSteps) funnels[funnel->funnelId].insert(step.step);
  }
  for (const Enumerator& id : TypeOf<FunnelsIds>().enumerators)
    EXPECT_TRUE(funnels.contains(std::string(id.name))) << id.name;
  for (const Enumerator& step : TypeOf<FunnelStepsConstantsFtue>().enumerators) {
    EXPECT_TRUE(funnels["ftue"].contains(std::string(step.name))) << step.name;
  }

  // The others have as many steps as what they lead through.
  auto expectSteps = [&](const std::string& funnel, int from, size_t count) {
    for (int step = from; step < from + int(count); ++step)
      EXPECT_TRUE(funnels[funnel].contains(std::to_string(step))) << funnel << " " << step;
  };
  // Monthly events count their steps from 0, the daily and weekend ones below from 1. Seasons with
  // another kind of config are passed over.
  for (const auto& season :
       Assets::Get<MonthlyEvent::MonthlyEventsBank>("DataBanks/MonthlyEventsBank")->configs) {
    if (const auto config = As<MonthlyEvent::DefaultMonthlyEventConfigData>(season))
      expectSteps(config->funnelId, 0, config->stepsConfigs.data.size());
  }
  const auto& day = Assets::Get<LiveOpsEvents::LiveOpsEventConfigRecordOfTheDay>(
                        "Parameters/LiveOpsEventConfigRecordOfTheDay")
                        ->data;
  expectSteps("liveops_dailychallenge_star", 1, day.steps.data.size());
  expectSteps("liveops_dailychallenge_coin", 1, day.chestRewards.data.size());
  const auto& words =
      Assets::Get<LiveOpsEvents::LiveOpsEventConfigWordRally>("Parameters/LiveOpsEventConfigWordRally")->data;
  expectSteps("liveops_quizweekend", 1, words.stepsConfig.steps.data.size());
}

TEST(AnalyticsManagerTest, NoStepTakesLessThanNoTime) {
  RaceGame game({});
  // As a float 0.1 is about 0.1000000015, so the time since the last step comes out at about
  // -0.0000000015. It must be told as "0.0", without a minus.
  Profile().totalPlayTime = 0.1;  // as a float it is a little more
  Profile().funnelEventSendTime = 0.1f;
  EXPECT_EQ(New<ExtraBaseParametersProvider>()->GetValue("step_time").ToText(), "0.0");
}
