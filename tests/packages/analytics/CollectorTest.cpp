/*
 * Runs the analytics service with the collector's real provider against a local server and checks
 * what is sent, when, and what the files keep through restarts, kills and damage. Reporter builds
 * the service and numbers its events; the fixture scripts the server's answers and runs frames
 * until requests arrive. Game time moves by the steps of frames while workers and requests take
 * real time, so the waiting helpers run frames and sleep in turn. At the end a second program is
 * killed a hundred times, and the events it told of are compared with those in the server's
 * database.
 */
#include <deque>
#include <set>
#include <thread>

#include "engine/core/Strings.h"
#include "engine/net/Certificates.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Database.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Gzip.h"
#include "engine/storage/Preferences.h"
#include "packages/analytics/Runtime/AnalyticsProviders/Tarnwick/TarnwickProvider.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/engine/Running.h"
#include "tests/packages/analytics/Recorder.h"
#include "tests/support/KilledProgram.h"
#include "tests/support/RunFrames.h"
#include "tests/support/TestServer.h"
#include "tests/support/WhatIsLeft.h"

using namespace engine;
using namespace RiruzuraVozav;
using namespace RiruzuraVozav::AnalyticService;
using json::Value;

namespace {

struct Settings final : Object, ITarnwickProviderSettings, ITarnwickAnalyticsClientSettings {
  std::string url;
  bool isPacked = false;
  std::string BaseUrl() const override { return url; }
  bool UseGzipCompression() const override { return isPacked; }
  Ref<ITarnwickAnalyticsClientSettings> DefaultAnalyticsClientSettings() const override {
    // The object serves as both kinds of settings, so a test that changes a field after the
    // provider was made still reaches the client.
    return const_cast<Settings*>(this);
  }
};

/// The service with nothing but the collector's provider.
struct Reporter {
  explicit Reporter(const std::string& url) {
    settings->url = url;
    auto container = New<EventsContainer>();
    auto profile = New<EventProfile>();
    profile->eventId = "Race";
    profile->providers = {"Tarnwick"};
    container->eventProfiles = {profile};
    container->usedEvents = {"Race"};
    auto logger = Base::MakeAreaLogger("[Analytics]", "", "");
    service = New<AnalyticsService>(logger, container);
    provider = New<TarnwickProvider>(logger, settings, "apptoken1234", "com.ortavia.race");
    service->RegisterAnalyticsProvider(provider);
    // Kept and not waited for, so that events can be sent before the provider is ready. Begin in
    // the fixture waits for it.
    ready = service->Initialize(nullptr);
  }
  ~Reporter() { service->Dispose(); }

  // The number goes on from call to call, so it tells events apart and shows their order. The
  // first one sent is sent + 1.
  void Send(int count = 1) {
    while (count-- > 0) service->SendEvent("Race", {{"number", ++sent}});
  }

  Ref<Settings> settings = New<Settings>();
  Ref<AnalyticsService> service;
  Ref<TarnwickProvider> provider;
  Task<> ready;
  int64_t sent = 0;
};

// A body has one JSON text per line. Line breaks inside a value are escaped there and don't split
// it. A packed body has to be unpacked first.
std::vector<Value> Lines(const TestServer::Request& request) {
  std::vector<Value> lines;
  for (const std::string& line : Split(request.body, "\n")) lines.push_back(json::Parse(line));
  return lines;
}

class CollectorTest : public testing::Test, protected Driver {
 protected:
  CollectorTest() { Collect({200}); }
  // The answers are given in turn, and the last one serves for all requests after it: {500, 200}
  // fails once and then succeeds.
  void Collect(const std::vector<int>& statuses) {
    std::vector<TestServer::Reply> replies;
    for (int status : statuses) replies.push_back({.status = status});
    server.Answer("/v1/events", replies);
  }
  std::string Address() const { return server.Address("/v1/events"); }
  /// Starts the game again; what was there is kept by files only.
  void Restart(bool isKilled = false) {
    // The service is disposed of while its application still runs, and only then is that one
    // ended.
    reporter.reset();
    isKilled ? Kill() : End();
    Start();
    Begin();
  }
  void Begin() {
    // Replaces a reporter that is still there; emplace destroys the old one first, so its service
    // is disposed of before the new one is made.
    reporter.emplace(Address());
    GiveTimeUntil([this] { return reporter->ready.Done(); });
  }
  /// How many lines each request has had, from this one on.
  std::vector<size_t> Counts(size_t from = 0) const {
    std::vector<size_t> counts;
    for (const auto& request : server.Requests()) counts.push_back(Lines(request).size());
    // Cuts off the requests of earlier rounds. There must have been at least that many.
    counts.erase(counts.begin(), counts.begin() + long(from));
    return counts;
  }
  /// Frames until there are so many.
  void WaitForRequests(size_t requests, double step = 0.05) { WaitForRequests(server, requests, step); }
  void WaitForRequests(const TestServer& collector, size_t requests, double step = 0.05, double limit = 100) {
    // The limit is in game time. When it is reached this returns without a word, and the
    // expectation after the call has to notice.
    const double end = Time::Game() + limit;
    while (collector.Requests().size() < requests && Time::Game() < end) {
      Frames(1, step);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));  // a request takes real time
    }
  }
  /// Hardly any time for the game, but as much as workers and requests take.
  template <class Condition>
  void GiveTimeUntil(Condition condition) {
    // At most 5000 rounds take ten real seconds or more but half a second of game time, so no
    // interval of the provider runs out meanwhile.
    for (int i = 0; i < 5000 && !condition(); ++i) {
      Frames(1, 0.0001);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
  }
  /// Until the latest request has its answer.
  void GiveTimeForAnswers() {
    // As long as a request object lives, one is still on its way.
    GiveTimeUntil([] { return !ObjectsAlive().contains("engine::HttpRequest"); });
  }
  /// However long it is on its way. Nothing else may be, or its answer would hold up this one.
  void ExpectRequestAfter(double seconds) {
    // A request due in 6 seconds must not be seen before 5.1 and must have been sent by 6.9. The
    // wait ends at the later bound, and a request sent by then gets real time to arrive.
    constexpr double tolerance = 0.9;
    const size_t next = server.Requests().size() + 1;
    const double due = Time::Game() + seconds;
    WaitForRequests(server, next, 0.05, seconds + tolerance);
    EXPECT_GT(Time::Game(), due - tolerance);
    GiveTimeUntil([&] { return server.Requests().size() >= next; });
    EXPECT_EQ(server.Requests().size(), next);
    // The next interval counts from the answer, so this has to be over before a test measures
    // again.
    GiveTimeForAnswers();
  }
  std::filesystem::path File(const std::string& name) const {
    return Folders::Data() / "AnalyticsCache" / name;
  }

  TestServer server;
  std::optional<Reporter> reporter;
};

}  // namespace

TEST_F(CollectorTest, ALineHasAllThatTheCollectorWants) {
  Begin();
  reporter->settings->isPacked = true;
  struct Case {
    ParameterValue amount, currency;
    const char* end;
  };
  // "revenue" is in the currency's smallest unit: 1.99 USD * 100 = 199, yen have no decimals, 1.5
  // KWD * 1000 = 1500 and 2.5 CLF * 10000 = 25000. If the amount or the currency can't be read,
  // both are left out and the line ends with the member before them.
  const Case cases[] = {
      {1.99, "usd", R"("currency":"USD","revenue":199.0,"revenue_float":1.99})"},
      {nullptr, nullptr, R"("tracking_limited":0})"},
      {300, "JPY", R"("currency":"JPY","revenue":300.0,"revenue_float":300.0})"},
      {"1.5", "KWD", R"("currency":"KWD","revenue":1500.0,"revenue_float":1.5})"},
      {2.5, "CLF", R"("currency":"CLF","revenue":25000.0,"revenue_float":2.5})"},
      {2.5, "US", R"("tracking_limited":0})"},
      {"2,5", "USD", R"("tracking_limited":0})"},
  };
  for (const Case& c : cases) {
    reporter->service->SendEvent("Race", {{"revenue_amount", c.amount}, {"revenue_currency", c.currency}});
  }
  // One value of each kind. The quotes and the line break in the name have to be escaped, or the
  // event would take up two lines.
  reporter->service->SendEvent(
      "Race", {{"won", true}, {"time", 0.1f}, {"place", 3}, {"name", "Zoë \"Z\"\n"}, {"club", nullptr}});
  WaitForRequests(1);

  TestServer::Request request = server.Requests().at(0);
  EXPECT_EQ(request.method, "POST");
  EXPECT_EQ(request.Header("Content-Type"), "application/x-ndjson");
  EXPECT_EQ(request.Header("User-Agent"), "tw-analytics-sdk/1.0.34");
  request.body = Gzip::Decompress(request.body);
  const std::vector<std::string> lines = Split(request.body, "\n");
  ASSERT_EQ(lines.size(), std::size(cases) + 1);
  for (size_t i = 0; i < std::size(cases); ++i) EXPECT_TRUE(lines[i].ends_with(cases[i].end)) << lines[i];

  // Put together in the order of the line, so a member that moves fails as well as one that is
  // missing.
  std::string names;
  const Value last = Lines(request).back();
  for (const json::Member& member : last.Members()) names += member.name + " ";
  EXPECT_EQ(
      names,
      "adid app_token app_id app_name app_version app_version_short sdk_version os_name store android_id "
      "gps_adid activity_kind publisher_parameters event_name created_at sent_at nonce sid cedid "
      "time_spent tracking_enabled tracking_limited ");
  EXPECT_EQ(last["android_id"].AsText(), Device::InstallationId());
  EXPECT_EQ(last["app_token"].AsText(), "apptoken1234");
  EXPECT_GT(last["sent_at"].AsWhole(), last["created_at"].AsWhole());
  Value parameters = last["publisher_parameters"];
  EXPECT_EQ(parameters["cedid"], last["cedid"]);
  // The parameters repeat the line's own cedid, which differs from event to event. It is compared
  // first and then taken out, so the rest can be compared as text.
  parameters.Remove("cedid");
  EXPECT_EQ(parameters.ToText(),
            R"({"won":"1","time":"0.1","place":"3","name":"Zoë \"Z\"\n","club":"null"})");
}

TEST_F(CollectorTest, FortyGoOutEverySixSecondsOfTheGamesTime) {
  reporter.emplace(Address());
  reporter->Send(100);
  // The events are sent before the provider is ready and the game ends at once, so the hundred
  // counted afterwards come from the file.
  Restart();
  EXPECT_EQ(reporter->provider->CacheEventsCount(), 100u);
  // With a scale of 0 the frames run for 30 seconds but game time stands still, so no interval
  // ends.
  Time::SetScale(0);
  Seconds(30, 0.1);
  EXPECT_TRUE(server.Requests().empty());
  Time::SetScale(1);
  for (int request = 0; request < 3; ++request) ExpectRequestAfter(6);
  Seconds(20, 0.1);
  EXPECT_EQ(Counts(), (std::vector<size_t>{40, 40, 20}));
  EXPECT_EQ(reporter->provider->CacheEventsCount(), 0u);
  // The second batch begins with the 41st event, so the oldest go first.
  EXPECT_EQ(Lines(server.Requests()[1])[0]["publisher_parameters"]["number"].AsText(), "41");
}

TEST_F(CollectorTest, WhatFailsIsTriedAgainLaterAndLater) {
  Collect({500, 500, 503, 200});
  reporter.emplace(Address());
  reporter->Send(41);
  WaitForRequests(1);
  GiveTimeForAnswers();
  // Three failures are followed by waits of 2, 4 and 8 seconds. The fourth request succeeds, and
  // the one event left over follows after the usual 6.
  for (double seconds : {2, 4, 8, 6}) ExpectRequestAfter(seconds);
  EXPECT_EQ(Counts(), (std::vector<size_t>{40, 40, 40, 40, 1}));
}

TEST_F(CollectorTest, ABatchThatIsRefusedForItsContentIsPutAside) {
  for (int status : {400, 413, 422}) {
    const size_t before = server.Requests().size();
    // The same 40 events are refused five times and then put aside, so that the sixth request
    // carries the 10 behind them.
    Collect({status, status, status, status, status, 200});
    reporter.emplace(Address());
    reporter->Send(50);
    WaitForRequests(before + 6, 0.2);
    EXPECT_EQ(Counts(before), (std::vector<size_t>{40, 40, 40, 40, 40, 10})) << status;
    GiveTimeUntil([&] { return reporter->provider->CacheEventsCount() == 0; });
    EXPECT_EQ(reporter->provider->CacheEventsCount(), 0u);
    reporter.reset();
  }
  EXPECT_NE(TakeLog().find("The collector refuses 40 events."), std::string::npos);
  auto refused = New<EventsCache>(nullptr, "Tarnwick-refused", 1000);
  // After Save the count includes what the file held, so another cache of the same name shows the
  // file's content without a frame. Here that is 3 statuses * 40 events.
  refused->Save();
  EXPECT_EQ(refused->EventsCount(), 120u);
}

TEST_F(CollectorTest, ACollectorThatMovedIsFoundThereAlsoByTheNextRun) {
  server.Answer("/moved", {{.status = 301, .headers = {{"Location", server.Address("/new")}}}});
  server.Answer("/for-now", {{.status = 307, .headers = {{"Location", server.Address("/new")}}}});
  server.Answer("/round", {{.status = 302, .headers = {{"Location", server.Address("/round")}}}});
  // The three successes are used up by the first three calls of send. From then on this address
  // fails.
  server.Answer("/new", {{.status = 200}, {.status = 200}, {.status = 200}, {.status = 500}});
  size_t seen = 0;
  auto send = [&](const char* path, size_t count) {
    reporter.emplace(server.Address(path));
    reporter->Send();
    WaitForRequests(seen + count, 0.1);
    // A second more, so that a request beyond the expected number would show up in the paths.
    Seconds(1);
    std::string paths;
    const auto requests = server.Requests();
    for (; seen < requests.size(); ++seen) paths += requests[seen].target + " ";
    return paths;
  };
  EXPECT_EQ(send("/for-now", 2), "/for-now /new ");
  EXPECT_EQ(send("/moved", 2), "/moved /new ");
  reporter.reset();
  End();
  Start();
  // The permanent move (301) was remembered across the restart, so the old address isn't asked at
  // all.
  EXPECT_EQ(send("/moved", 1), "/new ");
  // It isn't there any more: after a while the first address is asked again.
  EXPECT_EQ(send("/v1/events", 4), "/new /new /new /v1/events ");
  // The address leads back to itself. It is asked five times in all and then left alone for now.
  EXPECT_EQ(send("/round", 5), "/round /round /round /round /round ");
}

TEST_F(CollectorTest, NothingLeadsAwayFromASecureAddress) {
  TestServer secure{TestCertificate()};
  Certificates::SetAuthorities(secure.Authority());
  // The first answer points to the server without encryption, the second accepts. The provider has
  // to ignore the first and ask the same address again.
  secure.Answer("/v1/events", {{.status = 301, .headers = {{"Location", Address()}}}, {.status = 200}});
  auto send = [&](size_t requests) {
    reporter.emplace(secure.Address("/v1/events"));
    reporter->Send();
    WaitForRequests(secure, requests);
    EXPECT_EQ(secure.Requests().size(), requests);
    Seconds(1);
  };
  send(2);
  EXPECT_NE(TakeLog().find("No valid URLs found in header Location"), std::string::npos);
  // An address remembered from an earlier run is held to the same rule. This one is plain, so the
  // third request must go to the secure server too; send is given the total since the server
  // began.
  Preferences::SetText(TarnwickAnalyticsClient::UrlCacheKey, Address());
  send(3);
  EXPECT_TRUE(server.Requests().empty());
}

TEST_F(CollectorTest, APauseSendsAllThereIsAndThenItGoesOn) {
  Begin();
  Seconds(1);  // until the client knows all ids
  for (bool isPause : {true, false}) {
    const size_t before = server.Requests().size();
    reporter->Send(90);
    isPause ? Application::SetPaused(true) : Application::SetFocused(false);
    // All three batches come within hardly any game time, so they don't wait six seconds for one
    // another.
    GiveTimeUntil([&] { return server.Requests().size() >= before + 3; });
    EXPECT_EQ(Counts(before), (std::vector<size_t>{40, 40, 10}));
    reporter->Send(2);  // such as the session's end
    Frames(30);
    // Both are set back whichever was changed, so the second round begins like the first.
    Application::SetPaused(false);
    Application::SetFocused(true);
    Seconds(15, 0.1);
    GiveTimeUntil([&] { return reporter->provider->CacheEventsCount() == 0; });
    // One more after the return shows that the usual interval still works: 90 + 2 + 1 = 93 events
    // in a round.
    reporter->Send();
    Seconds(7, 0.1);
    GiveTimeUntil([&] { return reporter->provider->CacheEventsCount() == 0; });
    std::set<std::string> nonces;
    size_t lines = 0;
    const auto requests = server.Requests();
    for (size_t i = before; i < requests.size(); ++i) {
      for (const Value& line : Lines(requests[i])) nonces.insert(line["nonce"].AsText()), ++lines;
    }
    // As many different nonces as were sent means that none is lost, and as many lines means that
    // none came twice.
    EXPECT_EQ(nonces.size(), 93u);
    EXPECT_EQ(lines, 93u) << "none goes out twice";
  }
}

TEST_F(CollectorTest, WithoutANetworkTheyWaitAndTheOldestMakeRoom) {
  DeviceProfile profile = Device::Profile();
  profile.network = Reachability::None;
  Device::SetProfile(profile);
  Begin();
  // Three more than the cache holds. Numbers 1 to 3 are dropped, so the first line sent later has
  // number 4.
  reporter->Send(10'003);
  EXPECT_EQ(reporter->provider->CacheEventsCount(), 10'000u);
  // Longer than two intervals of six seconds, so a request would have been tried by now.
  Seconds(13, 0.1);
  EXPECT_TRUE(server.Requests().empty());
  profile.network = Reachability::Carrier;
  Device::SetProfile(profile);
  WaitForRequests(1);
  EXPECT_EQ(Lines(server.Requests()[0])[0]["publisher_parameters"]["number"].AsText(), "4");
}

TEST_F(CollectorTest, NothingIsSentBeforeTheDeviceHasItsIds) {
  sdk::StandIns::Attribution().advertisingId = "";
  reporter.emplace(Address());
  reporter->Send();
  // Five intervals go by without a request, although the event is there.
  Seconds(30, 0.1);
  EXPECT_TRUE(server.Requests().empty());
  sdk::StandIns::Attribution().advertisingId = "ad";
  WaitForRequests(1);
  EXPECT_EQ(Lines(server.Requests()[0])[0]["gps_adid"].AsText(), "ad");
}

TEST_F(CollectorTest, TheFileOutlastsAKillAndDamage) {
  // The collector refuses everything, so no event leaves the cache and the counts below stay
  // exact.
  Collect({500});
  Begin();
  reporter->Send(3);
  Seconds(5.1);
  // New events are first written to a small file of their own. The pause further down gathers them
  // into the main file and removes the small one.
  GiveTimeUntil([&] { return std::filesystem::exists(File("cache-Tarnwick.new")); });
  EXPECT_FALSE(std::filesystem::exists(File("cache-Tarnwick.json")));
  reporter->Send();
  Application::SetPaused(true);
  Application::SetPaused(false);
  EXPECT_FALSE(std::filesystem::exists(File("cache-Tarnwick.new")));
  const std::string stored = Files::Read(File("cache-Tarnwick.json"));
  EXPECT_EQ(json::Parse(stored)["events"].Size(), 4u);

  const std::string good = json::Parse(stored)["events"][2].ToText();
  // Single entries that make no sense are passed over and the file still counts as good. A text
  // that is cut off, or whose "events" is no list, is set aside as damaged.
  const std::pair<std::string, bool> files[] = {{R"({"events":[5,{},{"id":7},)" + good + "]}", false},
                                                {stored.substr(0, stored.size() / 2), true},
                                                {"", true},
                                                {R"({"events":7})", true}};
  for (const auto& [text, isDamaged] : files) {
    reporter.reset();
    std::filesystem::remove(File("cache-Tarnwick.json.damaged"));
    Files::Write(File("cache-Tarnwick.json"), text);
    // The good event stands here as well, so it survives a damaged main file, and in the first
    // case it must not count twice. The line that was cut off is ignored.
    Files::Write(File("cache-Tarnwick.new"), "\n" + good + "\n{\"id\":\"Race");  // once more, and one cut off
    reporter.emplace(Address());
    reporter->Send();
    // The pause saves before the files have been read, which must not overwrite what they hold.
    Application::SetPaused(true);  // before anything was read
    Application::SetPaused(false);
    GiveTimeUntil([&] { return reporter->provider->CacheEventsCount() >= 2; });
    // The good event and the one just sent.
    EXPECT_EQ(reporter->provider->CacheEventsCount(), 2u) << text;
    EXPECT_EQ(std::filesystem::exists(File("cache-Tarnwick.json.damaged")), isDamaged) << text;
  }
}

TEST_F(CollectorTest, AStepThatIsToldOnceIsSavedAtOnce) {
  Begin();
  reporter->Send(2);
  // Handed straight to the provider, as a funnel's step. No pause and no frame follows, so the
  // file can hold it only because it is written at once, together with the two events before it.
  reporter->provider->SendEvent(
      New<AnalyticService::Event>("Step", EventType::Funnel, std::vector<std::string>{"Tarnwick"},
                                  Parameters(), Attributes(), 1, "session", "nonce", "cedid", 0));
  auto stored = New<EventsCache>(nullptr, "Tarnwick", 10);
  stored->Save();
  EXPECT_EQ(stored->EventsCount(), 3u);
}

TEST_F(CollectorTest, ThousandsOfEventsComeBackFromTheirFileInTheirOrder) {
  auto texts = [](const Ref<EventsCache>& cache) {
    std::string all;
    for (const EventsCache::Text& text : cache->Oldest(2000)) all += *text + "\n";
    return all;
  };
  auto cache = New<EventsCache>(nullptr, "Many", 2000);
  for (int i = 0; i < 2000; ++i) {
    // The texts are 0 to 299 letters long, so the lines differ in length, and the running number
    // as nonce shows any change of order.
    cache->Add({New<AnalyticService::Event>("Race", EventType::Generic, std::vector<std::string>{"Tarnwick"},
                                            Parameters{{"text", std::string(size_t(i % 300), 'a')}},
                                            Attributes(), 1, "session", std::to_string(i), "cedid", 0)});
  }
  cache->Save();
  auto stored = New<EventsCache>(nullptr, "Many", 2000);
  stored->Save();
  EXPECT_EQ(stored->EventsCount(), 2000u);
  // Compared outside of EXPECT_EQ, which would print both texts of 2000 lines on a failure.
  EXPECT_TRUE(texts(stored) == texts(cache));
}

// ---- Killed ----

/// Twenty seconds in one.
struct FastClock final : Clock {
  int64_t Ticks() override { return machine.Ticks() * 20; }
  DateTime UtcNow() override { return start + TimeSpan(Ticks() - startTicks); }
  // The order of the members matters: both start values are read from machine, so it has to be
  // made before them.
  SystemClock machine;
  const DateTime start = machine.UtcNow();
  const int64_t startTicks = Ticks();
};

TEST(KilledProgram, TellsOfRaces) {
  const std::optional<std::filesystem::path> folder = KilledProgram::Folder();
  // Without a folder nobody has started this as the program to be killed, and it ends at once.
  // Otherwise the loop below runs until the kill.
  if (!folder) return;
  FastClock clock;
  // Set before the start, so that the provider's intervals run twenty times as fast from the
  // beginning.
  Time::SetClock(&clock);
  Application::Start({.window = false, .picture = false, .dataFolder = *folder / "player"});
  Reporter reporter(Files::Read(*folder / "address"));
  reporter.sent = std::stoll(Files::Read(*folder / "first"));
  // What is older than 6 seconds must not be lost. A disk that others use may take a little longer.
  constexpr double old = 6 + 0.2 * 20;
  // The times of the events that were sent but not yet told of, the oldest in front. They become
  // old after 6 + 4 = 10 seconds of this clock, half a real second.
  std::deque<double> young;
  for (int64_t told = reporter.sent;;) {
    FrameLoop::RunFrame();
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    // An event every 0.3 seconds of the fast clock, about 15 real milliseconds. An empty queue is
    // filled here, so front() below has something to read.
    if (young.empty() || Time::Real() > young.back() + 0.3) {
      reporter.Send();
      young.push_back(Time::Real());
    }
    if (Time::Real() > young.front() + old) {
      young.pop_front();
      // Events grow old in the order in which they were sent, so the next number belongs to the
      // one just taken off. Once told, it must survive the kill.
      KilledProgram::Tell(++told);
    }
  }
}

TEST(CollectorKillTest, LongAHundredKillsLoseNothingAndNothingComesTwice) {
  TemporaryFolder folder;
  server::Backend backend({.data = folder.path / "server"});
  TestServer server(backend);
  Files::Write(folder.path / "address", server.Address("/v1/events"));
  // The seed is fixed, so the generator gives the same sequence in every run of the test.
  std::minstd_rand random(7);
  std::set<int64_t> told;
  for (int64_t kill = 1; kill <= 100; ++kill) {
    // Each run gets numbers of its own: the third begins at 3001. They stay apart as long as a run
    // sends fewer than a thousand.
    const int64_t first = kill * 1000;
    Files::Write(folder.path / "first", std::to_string(first));
    const int64_t last = KilledProgram::Run("KilledProgram.TellsOfRaces", folder.path, random);
    for (int64_t number = first + 1; number <= last; ++number) told.insert(number);
  }
  // Keeps the test from passing when the programs hardly got to tell of anything.
  EXPECT_GT(told.size(), 500u);

  // The same folder as that of the killed programs, so what the last of them left behind is found
  // and sent.
  Application::Start({.window = false, .picture = false, .dataFolder = folder.path / "player"});
  {
    // Lives in a block of its own, so that it is disposed of before the application ends.
    Reporter reporter(server.Address("/v1/events"));
    EXPECT_TRUE(RunFramesUntil([&] { return reporter.provider->CacheEventsCount() > 0; }));
    Application::SetPaused(true);  // sends all
    EXPECT_TRUE(RunFramesUntil([&] { return reporter.provider->CacheEventsCount() == 0; }));
  }
  Application::End();

  Database events(folder.path / "server" / "events.db");
  std::set<int64_t> arrived;
  int count = 0;
  for (auto rows = events.Ask("SELECT event FROM events"); rows.Next(); ++count) {
    arrived.insert(std::stoll(json::Parse(rows.Text(0))["publisher_parameters"]["number"].AsText()));
  }
  // The set keeps a number once, so equal counts mean that no event was stored twice.
  EXPECT_EQ(arrived.size(), size_t(count));
  // More may have arrived than was told of, since an event can be sent before it counts as old.
  // Both sets are sorted, as includes needs them to be.
  EXPECT_TRUE(std::ranges::includes(arrived, told));
  std::printf("%zu events were older than 6 seconds, %d arrived\n", told.size(), count);
}
