/*
 * Checks how the analytics service turns an event's id into an event with parameters and hands it
 * to the providers named in its profile. Profiles and funnels come from a container, values from a
 * parameter provider, and two recorders take the place of the receivers. A test defines its events
 * first and then calls Make, which leaves the recorders unready, or Begin, which also starts the
 * service and makes them ready. Frames, Seconds and the clock move time on; what has arrived is
 * read from the recorders.
 */
#include "packages/analytics/Runtime/Implementation/AnalyticsService.h"

#include <thread>

#include "engine/json/General.h"
#include "engine/storage/Preferences.h"
#include "packages/analytics/Runtime/AnalyticsSessionWatcher.h"
#include "tests/engine/Running.h"
#include "tests/packages/analytics/Recorder.h"

using namespace engine;
using namespace RiruzuraVozav;
using namespace RiruzuraVozav::AnalyticService;

namespace {

struct Speed final : Object, IAnalyticsParametersProvider {
  std::vector<std::string> ParametersId() const override { return {"speed", "broken"}; }
  ParameterValue GetValue(const std::string& key) const override {
    // The error takes the place of the value and doesn't stop the event: it arrives with "value
    // provider error" under this key.
    if (key == "broken") throw StateError("no speedometer");
    return 88;
  }
  void Initialize() override { ++initialized; }
  int initialized = 0;
};

class AnalyticsServiceTest : public testing::Test, protected Driver {
 protected:
  AnalyticsServiceTest() {
    container->funnelProfiles = {New<FunnelProfile>("first_race", std::vector<std::string>{"start", "finish"},
                                                    std::vector<std::string>{"1", "2"})};
  }
  ~AnalyticsServiceTest() override { service->Dispose(); }
  // Adds the profile and also its id to the used events, because an event whose id isn't listed
  // there can't be sent. The container holds the profile, so a test can go on changing it through
  // the returned reference.
  EventProfile& Define(const std::string& id, std::vector<std::string> parameters = {},
                       std::vector<std::string> providers = {"Tarnwick", "Log"}) {
    auto profile = New<EventProfile>();
    profile->eventId = id;
    profile->parameters = std::move(parameters);
    profile->providers = std::move(providers);
    container->usedEvents.push_back(id);
    return *container->eventProfiles.emplace_back(profile);
  }
  void Make() {
    service = New<AnalyticsService>(Base::MakeAreaLogger("[Analytics]", "", ""), container);
    server = New<Recorder>("Tarnwick");
    log = New<Recorder>("Log");
    service->RegisterAnalyticsProvider(server).RegisterAnalyticsProvider(log).RegisterParameterProvider(
        speed);
  }
  void Begin() {
    Make();
    // The start can't finish before both recorders are ready, so it is left to run, they are set
    // ready after it, and one frame lets it go on.
    service->Initialize(nullptr).Forget();
    server->ready.Set();
    log->ready.Set();
    Frames(1);
  }
  // A missing parameter reads as "nothing", so a test can check for absence in the same way as for
  // a value.
  static std::string Text(const IEvent& event, const std::string& key) {
    const ParameterValue* value = event.Parameters().TryGet(key);
    return value ? ParametersConverter::ToString(*value) : "nothing";
  }
  const IEvent& Last() const { return *server->events.at(server->events.size() - 1); }

  Ref<EventsContainer> container = New<EventsContainer>();
  Ref<Speed> speed = New<Speed>();
  Ref<AnalyticsService> service;
  Ref<Recorder> server, log;
};

}  // namespace

TEST_F(AnalyticsServiceTest, WhatComesTooEarlyIsSentOnceAllProvidersAreReady) {
  Define("Start", {"speed"});
  Define("Broken", {"nobody knows"});
  Make();
  service->SendEvent("Start", {{"number", 1}});
  service->SendEvent("Broken");
  service->SendEvent("Start", {{"number", 2}});
  // Taken before three seconds pass, and compared with the event's own time below: an event that
  // had to wait keeps the time at which it was sent, not that of its delivery.
  const int64_t sent = UnixMilliseconds();
  Task<> start = service->Initialize(nullptr);
  server->ready.Set();
  Seconds(3);
  EXPECT_TRUE(server->events.empty()) << "one of them isn't ready";
  log->ready.Set();
  Frames(2);
  EXPECT_TRUE(start.Done());
  ASSERT_EQ(server->events.size(), 2u) << "the broken one doesn't hold up the next";
  EXPECT_EQ(log->events, server->events);
  EXPECT_EQ(Text(*server->events[0], "number"), "1");
  EXPECT_EQ(Text(Last(), "number"), "2");
  EXPECT_EQ(Text(Last(), "speed"), "88");
  EXPECT_EQ(Last().CreatedAtTimestamp, sent);
  EXPECT_NE(TakeLog().find("Can't resolve parameter: nobody knows for event: Broken"), std::string::npos);
  // Once the service has started, it takes no further parameter providers.
  EXPECT_THROW(service->RegisterParameterProvider(New<Speed>()), AnalyticsServiceException);
}

TEST_F(AnalyticsServiceTest, AnEventHasWhatItsDefinitionSaysAndWhatTheSenderAdds) {
  // "level" is listed twice and arrives once. The attached "Player" makes "name" a parameter of
  // this event as well.
  Define("Race", {"speed", "level", "broken", "level"}).attachedEvents = {"Player"};
  Define("Player", {"speed", "name"});
  Define("Local", {}, {"Log"});
  Define("Unused");
  // Takes the id of "Unused" off the list again and leaves its profile, so the service knows the
  // event but refuses to send it.
  container->usedEvents.pop_back();
  Begin();
  // "speed" is overruled by its provider, "time" is in no definition and is added all the same,
  // and the value with an empty key is dropped. 0.1f has to be written as 0.1, not with the digits
  // it gets as a double.
  service->SendEvent("Race", {{"speed", 7}, {"level", 3}, {"name", "Ann"}, {"time", 0.1f}, {"", 1}});
  const IEvent& race = Last();
  const std::tuple<const char*, const char*> expected[] = {
      {"speed", "88"},  // the provider knows better
      {"level", "3"},  {"broken", "value provider error"}, {"name", "Ann"}, {"time", "0.1"}, {"", "nothing"}};
  for (const auto& [key, value] : expected) EXPECT_EQ(Text(race, key), value) << key;
  EXPECT_EQ(Text(race, "cedid"), race.Cedid);
  EXPECT_EQ(race.SessionId, server->sessions->SessionId());
  EXPECT_EQ(race.Nonce.size(), 9u);
  EXPECT_EQ(race.Nonce.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789"), std::string::npos);

  service->SendEvent("Local");
  EXPECT_EQ(Text(*log->events.back(), "cedid"), "nothing");
  EXPECT_THROW(service->SendEvent("Unused"), AnalyticsServiceException);
  // "Log" is registered and "Nobody" isn't. One unknown provider is enough for the event to be
  // refused.
  service->EventProfiles().at(0)->OverrideProviders({"Log", "Nobody"});
  EXPECT_THROW(service->SendEvent("Race", {{"level", 3}, {"name", "Ann"}}), AnalyticsServiceException);
}

TEST_F(AnalyticsServiceTest, AnyThreadMaySend) {
  Define("Crash");
  Begin();
  int told = 0;
  service->OnEventSent() += {service, [&](const EventSendingInfo& info) {
                               EXPECT_TRUE(Application::IsMainThread());
                               // Counts the events that went to both providers, 4 threads * 25
                               // events = 100.
                               told += info.Providers.size() == 2;
                             }};
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([this] {
      for (int n = 0; n < 25; ++n) service->SendEvent("Crash", {{"number", n}});
    });
  }
  for (std::thread& thread : threads) thread.join();
  // The threads are done but no frame has run, so nothing may have arrived: events of other
  // threads wait for the main thread. An event sent on the main thread, as at the end of this
  // test, arrives without a frame.
  EXPECT_TRUE(server->events.empty());
  Frames(2);
  EXPECT_EQ(server->events.size(), 100u);
  EXPECT_EQ(told, 100);
  service->SendEvent("Crash");
  EXPECT_EQ(server->events.size(), 101u);
}

TEST_F(AnalyticsServiceTest, AStepOfAFunnelIsToldOnce) {
  Define("Funnel", {"funnel_id", "step_id", "index"}).eventType = EventType::Funnel;
  Begin();
  // Tells whether the step got through, by the number of events before and after. It reads the
  // member anew each time, because Begin puts another recorder there.
  auto pass = [&](const char* step) {
    const size_t before = server->events.size();
    service->SendFunnelEvent("Funnel", "first_race", step);
    return server->events.size() > before;
  };
  EXPECT_TRUE(pass("start"));
  EXPECT_EQ(Text(Last(), "index"), "1");
  EXPECT_FALSE(pass("start"));
  EXPECT_THROW(pass("garage"), AnalyticsServiceException);
  // The funnel itself gives the index, so a sender may not. The failed call doesn't use up
  // "finish", which passes later.
  EXPECT_THROW(service->SendFunnelEvent("Funnel", "first_race", "finish", {{"index", 5}}), ArgumentError);

  service->Dispose();
  Begin();  // as after a restart
  EXPECT_FALSE(pass("start"));
  EXPECT_TRUE(pass("finish"));
  const std::string report = json::Write(service->GetFunnelsReport());
  EXPECT_EQ(report, R"([{"FunnelId":"first_race","CompletedSteps":["start","finish"]}])");

  // Clearing makes "start" new again. The report taken before then marks both steps as done, so
  // "finish" is refused although it wasn't passed since the clearing.
  service->ClearFunnel("first_race");
  EXPECT_TRUE(pass("start"));
  service->ApplyFunnelCompletionReports(json::Read<std::vector<FunnelCompletionReport>>(report));
  EXPECT_FALSE(pass("finish"));
}

TEST_F(AnalyticsServiceTest, ASessionOutlastsAPauseOfHalfAnHour) {
  Define("Any");
  Begin();
  auto session = [&] {
    service->SendEvent("Any");
    return Last().SessionId;
  };
  // No frame runs while the clock moves on, unlike in Seconds, so the service sees one long gap.
  // The frame at the end lets it notice the return.
  auto pause = [&](double minutes) {
    Application::SetPaused(true);
    clock.Advance(minutes * 60);
    Application::SetPaused(false);
    Frames(1);
  };
  const std::string first = session();
  EXPECT_EQ(first.size(), 36u);
  pause(29);
  EXPECT_EQ(session(), first);
  // The pause counts as time spent: 29 * 60 = 1740 seconds.
  EXPECT_NEAR(Last().TimeSpent, 29 * 60, 1);
  Application::SetFocused(false);
  Seconds(50 * 60, 1);  // in a window the game goes on
  Application::SetFocused(true);
  EXPECT_EQ(session(), first);
  Application::SetFocused(false);
  pause(31);
  const std::string second = session();
  EXPECT_NE(second, first);
  EXPECT_EQ(Last().TimeSpent, 0);
  Application::SetFocused(true);
  EXPECT_EQ(session(), second) << "a window gets the focus after it has come back";

  // After 45 minutes of play the session's beginning lies more than half an hour back. It can go
  // on after the kill only if a later time was noted meanwhile.
  Seconds(45 * 60, 1);
  Preferences::Save();
  // Everything from the old run is let go before the kill; Begin makes the service and the
  // recorders again.
  container = nullptr, speed = nullptr, service = nullptr, server = nullptr, log = nullptr;
  Kill();
  Start();
  clock.Advance(60);
  container = New<EventsContainer>(), speed = New<Speed>();
  Define("Any");
  Begin();
  EXPECT_EQ(session(), second) << "while the game ran, somebody noted it from time to time";

  clock.Advance(-24 * 3600);
  // With the clock a day back the session goes on at first and the time spent is 0, not negative.
  // The next pause ends it, though it lasts one minute.
  EXPECT_EQ(session(), second);
  EXPECT_EQ(Last().TimeSpent, 0);
  pause(1);
  EXPECT_NE(session(), second) << "its time would stand still for a day";
}

TEST_F(AnalyticsServiceTest, ThePanelSendsEachEventByItsButton) {
  Define("Race", {"level", "speed", "broken"});
  Define("Funnel", {"funnel_id", "step_id", "index"}).eventType = EventType::Funnel;
  Begin();
  service->OpenDiagnosticsPanel();
  // A second opening does no harm: one close at the end takes all buttons away.
  service->OpenDiagnosticsPanel();
  Press("Event");
  ASSERT_EQ(server->events.size(), 1u);
  // Nobody provides "level", so the panel puts in a number of its own.
  EXPECT_EQ(Text(Last(), "level"), "3.141592653589793");
  EXPECT_NE(Obstacle(Ref<SceneObject>(&Find("SendAll"))), "") << "for a second no button answers";
  Seconds(1.1);
  Press("SendAll");
  // One event from the first button and two from "SendAll", which goes through both definitions;
  // the funnel comes last, with its first step.
  ASSERT_EQ(server->events.size(), 3u);
  EXPECT_EQ(Text(Last(), "step_id"), "start");
  service->CloseDiagnosticsPanel();
  Frames(1);
  EXPECT_THROW(Find("SendAll"), KeyError);
}
