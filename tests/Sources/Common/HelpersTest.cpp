#include "Sources/Common/Collections/OptionList.h"
#include "Sources/Common/Collections/QueueList.h"
#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/Common/HelpersAndExtensions/ByteFormatter.h"
#include "Sources/Common/HelpersAndExtensions/CSVParser.h"
#include "Sources/Common/HelpersAndExtensions/Extensions.h"
#include "Sources/Common/Network/NetworkExtensions.h"
#include "Sources/Common/Network/ServerPingUtility.h"
#include "engine/net/HttpRequest.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

using namespace engine;
using Ortavia::Velodash::ExtensionsHelpers::TransformExtension;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;
using namespace RiruzuraVozav::Utilities;

using HelpersTest = Running;

TEST_F(HelpersTest, Bytes) {
  for (auto [bytes, text] : std::vector<std::pair<int64_t, const char*>>{{0, "0 B"},
                                                                         {1023, "1023 B"},
                                                                         {1024, "1 KB"},
                                                                         {1536, "1.5 KB"},
                                                                         {1048576, "1 MB"},
                                                                         {-2048, "-2 KB"}}) {
    EXPECT_EQ(ByteFormatter::FormatBytes(bytes), text);
  }
}

TEST_F(HelpersTest, CsvKeepsWhatStandsInQuotes) {
  struct Case {
    const char* text;
    CSVParser::Table table;
  };
  for (const Case& c :
       {Case{"a,b\nc\n", {{"a", "b"}, {"c"}}}, Case{"", {}}, Case{"\r", {{""}}}, Case{"a,", {{"a", ""}}},
        Case{"\"a,\"\"b\"\"\nc\",d\r\ne", {{"a,\"b\"\r\nc", "d"}, {"e"}}}, Case{"\"a\"\nb", {{"a"}, {"b"}}},
        Case{"\"a\"xyz,b", {{"ayz", "b"}}}, Case{"\"open\nend", {{"open\r\nend"}}}}) {
    EXPECT_EQ(CSVParser::LoadFromString(c.text, CSVParser::Delimiter::Comma), c.table) << c.text;
  }
  EXPECT_EQ(CSVParser::LoadFromString("a,b\tc", CSVParser::Delimiter::Tab), (CSVParser::Table{{"a,b", "c"}}));
  TemporaryFolder folder;
  Files::Write(folder.path / "table.csv",
               "\xEF\xBB\xBF"
               "a,b");
  EXPECT_EQ(CSVParser::LoadFromPath(folder.path / "table.csv", CSVParser::Delimiter::Comma),
            (CSVParser::Table{{"a", "b"}}));
}

TEST_F(HelpersTest, PingFiguresCountFromAMoment) {
  ServerPingUtility pings;
  for (int i = 0; i < 101; ++i) pings.Add(1000);
  EXPECT_EQ(pings.GetRecords().size(), 100u);
  int64_t before = ServerPingUtility::GetCurrentTimestampMs();
  EXPECT_EQ(pings.GetMetricsAfter(before).recordsCount, 0);
  Frames(1);
  for (int ping : {40, 10, 30, 20}) pings.Add(ping);
  ServerPingUtility::Metrics metrics = pings.GetMetricsAfter(before);
  EXPECT_EQ(metrics.recordsCount, 4);
  EXPECT_EQ(metrics.median, 25);
  EXPECT_EQ(metrics.min, 10);
  EXPECT_EQ(metrics.max, 40);
}

TEST_F(HelpersTest, ARequestIsShownWithoutItsSecrets) {
  Ref<HttpRequest> request = New<HttpRequest>("POST", "https://game.example/login");
  request->SetHeader("Authorization", "Bearer abc");
  request->SetHeader("Cookie", "session=abc");
  request->SetHeader("Accept", "text/plain");
  request->SetBody(R"({"name":"Bo","device":{"accessToken":"abc"}})");
  EXPECT_EQ(
      NetworkExtensions::ToStringDetailed(*request),
      "POST https://game.example/login HTTP/1.1\nAuthorization: Bearer\nCookie: ***\nAccept: text/plain\n\n"
      "{\"name\":\"Bo\",\"device\":{\"accessToken\":\"***\"}}\n");
}

TEST_F(HelpersTest, CredentialsWithoutAKindAreSecretToo) {
  Ref<HttpRequest> request = New<HttpRequest>("GET", "https://game.example/");
  request->SetHeader("Authorization", "abc");
  request->SetHeader("Proxy-Authorization", "Basic abc");
  EXPECT_EQ(NetworkExtensions::ToStringDetailed(*request),
            "GET https://game.example/ HTTP/1.1\nAuthorization: ***\nProxy-Authorization: ***\n\n");
}

TEST_F(HelpersTest, AnAddressKeepsItsSecrets) {
  for (auto [address, shown] : {std::pair{"https://game.example/cars?level=3&sort=up#top",
                                          "https://game.example/cars?level=3&sort=up#top"},
                                {"https://bo:abc@game.example/?accessToken=abc&level=3&password=#token=abc",
                                 "https://***@game.example/?accessToken=***&level=3&password=***#token=***"},
                                {"https://game.example/@bo?token", "https://game.example/@bo?token"},
                                {"game.example?secret=a=b", "game.example?secret=***"}}) {
    EXPECT_EQ(NetworkExtensions::ToStringDetailed(*New<HttpRequest>("GET", address)),
              "GET " + std::string(shown) + " HTTP/1.1\n\n");
  }
}

TEST_F(HelpersTest, StepsAreShownInsideEachOther) {
  auto step = [](std::string key, std::string parent, float from, float to) {
    return PerformanceLogger::Result{.Key = std::move(key),
                                     .Parent = std::move(parent),
                                     .Elapsed = TimeSpan::FromSeconds(to - from),
                                     .StartedAtRealtimeSec = from,
                                     .EndedAtRealtimeSec = to};
  };
  std::vector<PerformanceLogger::Result> results{step("in", "out", 2, 3), step("out", "", 0, 10),
                                                 step("in", "out", 1, 2)};
  EXPECT_EQ(PerformanceLogger::FormatResultAsString(results),
            "[PerformanceLogger] Results (3)\n[0.0000 -> 10.0000] out [10000.000 ms]\n"
            "  - [1.0000 -> 2.0000] in [1000.000 ms]\n  - [2.0000 -> 3.0000] in [1000.000 ms]\n");
  json::Value inner = PerformanceLogger::GetResultsAsJson(results)["out"]["children"]["in"];
  EXPECT_EQ(inner[0]["startedAt"].AsReal(), 1);
  EXPECT_EQ(inner[1]["startedAt"].AsReal(), 2);
  // Circles end.
  results = {step("a", "", 0, 1), step("a", "a", 0.5f, 1)};
  EXPECT_NE(PerformanceLogger::FormatResultAsString(results).find("! cycle detected for key 'a'"),
            std::string::npos);
  EXPECT_FALSE(PerformanceLogger::GetResultsAsJson(results)["a"]["children"]["a"].Find("children"));
}

TEST_F(HelpersTest, AScopeIsRecordedOnceAndFlushed) {
  PerformanceLogger::FlushRecords("Launch");
  Ref<Object> owner = New<Object>();
  std::vector<PerformanceLogger::Result> got;
  PerformanceLogger::OnFlushRecordsEvent() +=
      {owner, [&](const auto& results, const std::string&) { got = results; }};
  {
    auto scope = PerformanceLogger::Begin("login", "game_loading", "again");
    Frames(1, 0.25);
    scope.Dispose();
  }
  EXPECT_NE(TakeLog().find("] login again [250.000 ms]"), std::string::npos);
  PerformanceLogger::FlushRecords("InitialLoadCompleted");
  TakeLog();
  ASSERT_EQ(got.size(), 1u);
  EXPECT_EQ(got[0].Parent, "game_loading");
  EXPECT_TRUE(PerformanceLogger::GetResults().empty());
}

TEST_F(HelpersTest, Lists) {
  std::vector<std::string> ab{"a", "b"};
  EXPECT_EQ(Extensions::Add(ab, "x"), (std::vector<std::string>{"a", "b", "x"}));
  EXPECT_EQ(Extensions::Add(ab, "x", 0), (std::vector<std::string>{"x", "a", "b"}));
  EXPECT_THROW(Extensions::Add(ab, "x", 3), RangeError);
  EXPECT_THROW(Extensions::RemoveAt(ab, 2), RangeError);
  EXPECT_EQ(Extensions::Remove(std::vector{1, 2, 1}, 1), (std::vector{2, 1}));
  EXPECT_EQ(RandomUtils::SelectRandom(ab, {0, 0}), "");
  EXPECT_EQ(RandomUtils::SelectRandom(ab, {0.f, 1.f}), "b");
  EXPECT_THROW(RandomUtils::SelectRandom(ab, {1}), ArgumentError);

  OptionList<int> options({3, 5});
  EXPECT_EQ(options.Names, (std::vector<std::string>{"3", "5"}));
  options.Select(5);
  EXPECT_EQ(options.SelectedOption(), 5);
  options.SelectByIndex(2);
  EXPECT_FALSE(options.HasSelection());

  QueueList<int> queue;
  for (int i : {1, 2, 1}) queue.AddElement(i);
  EXPECT_EQ(queue.Dequeue(), 1);
  EXPECT_EQ(queue.Dequeue(), 2);
  EXPECT_TRUE(queue.IsEmpty());
}

TEST_F(HelpersTest, Versions) {
  EXPECT_EQ(Extensions::ParseProjectVersionToLong(nullptr, "1.2.3.4"), 1'002'003'000'004);
  EXPECT_EQ(Extensions::ParseProjectVersionToLong(nullptr, "2.5"), 2'005'000'000'000);
  EXPECT_EQ(Extensions::ParseProjectVersionToLong(nullptr, "2"), -1);
  EXPECT_EQ(Extensions::ParseProjectVersionToLong(nullptr, "a.b"), -1);
  Extensions::ParseProjectVersionToLong(nullptr, "2147483647.0");  // too much for its place, but no fault
  for (auto [value, digits] : {std::pair{0, 0}, {7, 2}, {10, 3}, {-5, 2}}) {
    EXPECT_EQ(Extensions::GetDecimalDigitsCount(value), digits);
  }
}

TEST_F(HelpersTest, ChildrenAreSortedAndLayersComeBack) {
  Ref<SceneObject> parent = SceneObject::Make("Parent");
  for (const char* name : {"d", "B", "c", "A", "b"}) SceneObject::Make(name, &parent->transform());
  for (int i : {1, 3}) parent->transform().Child(i).sceneObject().SetActive(false);
  TransformExtension::SortChildrenBy(
      parent->transform(), [](const Transform& t) { return t.Name(); }, true, false);
  std::string names;
  for (const auto& child : parent->transform().Children()) names += child->Name();
  EXPECT_EQ(names, "BAbcd");

  parent->transform().Child(0).sceneObject().SetLayer(3);
  Extensions::LayersData before = Extensions::SetLayerForAllInChildAndParent(*parent, 5);
  EXPECT_EQ(parent->transform().Child(0).sceneObject().Layer(), 5);
  Extensions::SetLayersForAllInChildAndParent(*parent, before);
  EXPECT_EQ(parent->transform().Child(0).sceneObject().Layer(), 3);
  EXPECT_EQ(parent->Layer(), 0);
}

TEST_F(HelpersTest, ADelayedCallEndsWithItsHostOrByHand) {
  Ref<SceneObject> host = SceneObject::Make("Host");
  Ref<Component> component = host->Components().front();
  std::string calls;
  auto call = [&](float delay, const char* name) {
    return Extensions::CallDelayedWithCoroutine(component, delay, {host, [&calls, name] { calls += name; }});
  };
  call(0.5f, "a").Forget();
  Routine stopped = call(0.5f, "b");
  call(2, "c").Forget();
  Frames(1, 0.25);
  EXPECT_EQ(calls, "");
  stopped.Stop();
  Frames(2, 0.25);
  EXPECT_EQ(calls, "a");
  host->SetActive(false);
  Frames(4, 1);
  EXPECT_EQ(calls, "a");
}
