/*
 * Tests the whole backend in one process and without sockets: requests go straight to Answer, and
 * a Visitor plays a game on an open line. The fixture owns a temporary folder, a clock that tests
 * move by hand and the backend itself. What must survive is checked by a Restart over the same
 * folder. Seasons last a week and end when somebody is heard after their time, so those tests move
 * the clock first and then let a visitor speak. Files are edited beneath the running server, which
 * has to notice them at the next request.
 */
#include "packages/server/Runtime/Backend.h"

#include "engine/core/Strings.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Database.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Gzip.h"
#include "tests/packages/server/Visitor.h"

using namespace server;
using engine::Files;

// Midnight in UTC, so a season begins exactly at it.
constexpr int64_t day = 24 * 3600, monday = 1'798'416'000;  // 28 December 2026

class BackendTest : public testing::Test {
 protected:
  BackendTest() { Restart(); }
  // The old backend goes first, so two never have the folder open here. A Visitor that lives on
  // still points to the old one and must be given the new.
  void Restart() {
    backend.reset();
    backend = std::make_unique<Backend>(Backend::Options{.data = folder.path / "data",
                                                         .content = engine::Folders::Content(),
                                                         .now = [this] { return now; },
                                                         .country = "PT"});
  }
  WebServer::Reply Get(const std::string& target) { return backend->Answer(Visitor::Request("GET", target)); }
  WebServer::Reply Post(const std::string& target, std::string body, WebServer::Headers headers = {}) {
    return backend->Answer(Visitor::Request("POST", target, std::move(body), std::move(headers)));
  }
  Value GetJson(const std::string& target) { return engine::json::Parse(Get(target).body); }
  // The path is relative to the data folder. Tests use this both for settings and for replacing
  // files of the server itself.
  void Edit(const std::string& file, const std::string& text) {
    Files::Write(folder.path / "data" / file, text);
  }

  TemporaryFolder folder;
  int64_t now = monday + 1000;
  std::unique_ptr<Backend> backend;
};

TEST_F(BackendTest, EveryRegionLeadsToTheSameRecordAndSaysWhere) {
  Edit("settings.json", R"({"status": 1, "country": "DE", "clearAll": 7})");
  std::set<std::string> tokens;
  for (const char* region : {"", "/eu", "/us", "/asia"}) {
    const Value answer = Visitor::Authenticate(*backend, "device", region);
    tokens.insert(answer["Authorization"]["Token"].AsText());
    EXPECT_GT(answer["Authorization"]["ExpiredAt"].AsWhole(), now + 7 * day);
    const Value& version = answer["VersionMetadata"];
    EXPECT_EQ(version["MetaHost"].AsText(), "ws://127.0.0.1:8080");
    EXPECT_EQ(version["VersionStatus"].AsWhole(), 1);
    EXPECT_EQ(version["CountryCode"].AsText(), "DE");
    EXPECT_EQ(version["ClearAll"].AsWhole(), 7);
  }
  // Each login gets a token of its own, while all four belong to one account, as the set of
  // accounts shows below.
  EXPECT_EQ(tokens.size(), 4u);
  std::set<std::string> accounts;
  for (const std::string& token : tokens) {
    Visitor visitor(*backend);
    EXPECT_EQ(visitor.Tell("login", Value::Object({{"token", token}})), "ok");
    accounts.insert(visitor.TakePush("login")["AccountId"].AsText());
  }
  EXPECT_EQ(accounts.size(), 1u);

  // The parts are compared as numbers. The visitor's 1.0 is above 0.9.12 and gets no status,
  // equals 1.0.0 and lies below 1.10, so there it gets the 2.
  for (auto [last, status] : {std::pair("0.9.12", 0), std::pair("1.0.0", 2), std::pair("1.10", 2)}) {
    Edit("settings.json", R"({"status": 2, "statusUpTo": ")" + std::string(last) + "\"}");
    EXPECT_EQ(Visitor::Authenticate(*backend, "device")["VersionMetadata"]["VersionStatus"].AsWhole(), status)
        << "1.0 while all up to " << last << " are too old";
  }

  // A final slash is dropped, and both https and a missing scheme become wss.
  for (const char* address : {"https://velodash.example/", "velodash.example"}) {
    Edit("settings.json", R"({"address": ")" + std::string(address) + "\"}");
    EXPECT_EQ(Visitor::Authenticate(*backend, "device")["VersionMetadata"]["MetaHost"].AsText(),
              "wss://velodash.example")
        << address;
  }
  // What can't be used as an address is passed over for the default one, so a typing error doesn't
  // lead games astray.
  for (const char* address : {"ws://velodash.example", "velodash example", "https:///"}) {
    Edit("settings.json", R"({"address": ")" + std::string(address) + "\"}");
    EXPECT_EQ(Visitor::Authenticate(*backend, "device")["VersionMetadata"]["MetaHost"].AsText(),
              "ws://127.0.0.1:8080")
        << address;
  }
}

TEST_F(BackendTest, APageInABrowserIsRefused) {
  // The host and port of this address join the local names among the accepted hosts.
  Edit("settings.json", R"({"address": "http://velodash.example:81"})");
  struct Case {
    WebServer::Headers headers;
    bool isSecure, isServed;
  };
  // Over a secure connection a foreign host is accepted, but "a/b" is no host at all. Names that
  // merely begin like a local one are refused. An Origin header is what browsers add to such
  // requests, so it refuses the request even when the host is right, and "null" counts as an
  // origin too.
  for (const Case& c : std::vector<Case>{
           {{{"Host", "127.0.0.1:8080"}}, false, true},
           {{{"Host", "[::1]:8080"}}, false, true},
           {{{"Host", "localhost:8080"}}, false, true},
           {{{"Host", "velodash.example:81"}}, false, true},
           {{{"Host", "other.example"}}, true, true},
           {{{"Host", "other.example"}}, false, false},
           {{{"Host", "127.0.0.1.other.example"}}, false, false},
           {{{"Host", "localhost.example"}}, false, false},
           {{{"Host", "a/b"}}, true, false},
           {{}, false, false},
           {{{"Host", "127.0.0.1:8080"}, {"Origin", "https://other.example"}}, false, false},
           {{{"Host", "127.0.0.1:8080"}, {"Origin", "null"}}, true, false},
       }) {
    WebServer::Request request{"GET", "/socket.io/?transport=websocket", "", c.headers, c.isSecure};
    const std::string host = c.headers.empty() ? "nobody" : c.headers.front().second;
    EXPECT_EQ(backend->Accepts(request), c.isServed) << host;
    // The same headers are tried on a plain request, as opening a line and answering a request are
    // separate ways in.
    request.target = "/runtime";
    EXPECT_EQ(backend->Answer(request).status, c.isServed ? 200 : 403) << host;
  }
}

// A credential needs a known type and a text that isn't blank. Type -1 is a good one, so the first
// and the last body that carry it fail by their values alone: a space and a list.
TEST_F(BackendTest, WhatIsNoLoginGetsNoToken) {
  for (const char* body : {"", "{}", "[]", R"({"Credential":{"Type":-1,"Value":" "},"App":"x"})",
                           R"({"Credential":{"Type":4,"Value":"a"},"App":"x"})",
                           R"({"Credential":{"Type":-1,"Value":["a"]},"App":"x"})"}) {
    EXPECT_EQ(Post("/v2/auth/", body).status, 400) << body;
  }
  EXPECT_EQ(Get("/v2/auth/").status, 404);
}

TEST_F(BackendTest, NobodyIsLoggedInWithoutAGoodToken) {
  const Value good = Visitor::Authenticate(*backend, "device")["Authorization"]["Token"];
  Visitor visitor(*backend);
  EXPECT_TRUE(visitor.line->texts.at(0).starts_with("0{\"sid\":"));
  backend->Received(visitor.line, "2");
  EXPECT_EQ(visitor.line->texts.back(), "3");
  const std::string unknown = "error_token_signature_key_not_found";
  EXPECT_EQ(visitor.Tell("player_get", Value::Object()), unknown);
  // Quotes in a token are plain text: it is looked up, not found and refused like another unknown
  // one. A number isn't even looked up.
  EXPECT_EQ(visitor.Tell("login", Value::Object({{"token", "' OR 1=1 --"}})), unknown);
  EXPECT_EQ(visitor.Tell("login", Value::Object({{"token", 7}})), "error_wrong_data");
  // Failed logins push nothing.
  EXPECT_TRUE(visitor.TakePush("login").IsNull());

  const Value answer = visitor.Ask("login", Value::Object({{"token", good}}));
  EXPECT_EQ(answer["DataType"].AsText(), "AuthorizationCallbackModel");
  EXPECT_EQ(answer["ErrorMessage"].AsText(), "");
  EXPECT_TRUE(answer["Manifest"].IsObject());
  EXPECT_NE(answer["UserId"].AsText(), "");
  EXPECT_EQ(visitor.Tell("player_get", Value::Object()), "ok");

  // More than the lifetime of a token. The line was logged in before, yet it is refused as well,
  // so an old login doesn't outlast its token on an open line.
  now += 31 * day;
  EXPECT_EQ(visitor.Tell("login", Value::Object({{"token", good}})), "error_token_expired");
  EXPECT_EQ(visitor.Tell("player_get", Value::Object()), unknown);
}

TEST_F(BackendTest, ASaveComesBackToItsPlayerOnly) {
  {
    // The block ends these visitors before the restart destroys the backend they point to.
    Visitor ann(*backend, "ann"), bob(*backend, "bob");
    EXPECT_EQ(ann.Ask("player_get", Value::Object())["DataType"].AsText(), "PlayerCallbackModel");
    // Without a save the member is absent, not null or empty.
    EXPECT_EQ(ann.Ask("player_get", Value::Object()).Find("player"), nullptr);
    // A quote and a backslash have to survive being packed into JSON and unpacked again, which the
    // comparison after the restart proves.
    EXPECT_EQ(ann.Tell("player_save", Value::Object({{"Save", "H4sI\"\\"}})), "ok");
    // Two mebibytes are more than a save may have, and the refusal leaves the first save in place.
    EXPECT_EQ(ann.Tell("player_save", Value::Object({{"Save", std::string(2 << 20, 'x')}})),
              "error_wrong_data");
    EXPECT_EQ(ann.Tell("player_save", Value::Object()), "error_wrong_data");
    EXPECT_EQ(bob.Ask("player_get", Value::Object()).Find("player"), nullptr);
  }
  Restart();
  EXPECT_EQ(Visitor(*backend, "ann").Ask("player_get", Value::Object())["player"].AsText(), "H4sI\"\\");
  for (const auto& entry : std::filesystem::directory_iterator(folder.path / "data")) {
    if (!entry.is_regular_file()) continue;
    // The credential mustn't stand readable in the database or in the files beside it.
    EXPECT_EQ(Files::Read(entry.path()).find("com.tarnwick.velodash\nann"), std::string::npos) << "a secret";
  }
}

TEST_F(BackendTest, DamagedRecordsArePutAside) {
  Visitor(*backend, "device").Score(7);
  // Closes the database before its file is overwritten.
  backend.reset();
  Edit("players.db", std::string(5000, 'x'));
  // The write-ahead log could still hold the old pages, so it goes too and the damaged file stands
  // alone.
  std::filesystem::remove(folder.path / "data/players.db-wal");
  Restart();
  EXPECT_EQ(Visitor(*backend, "device").profile["Profile"]["Record"].AsWhole(), 0);
  // The server starts anew with empty records but keeps the damaged bytes unchanged, for whoever
  // wants to rescue something.
  EXPECT_EQ(Files::Read(folder.path / "data/players.db.damaged"), std::string(5000, 'x'));
}

TEST_F(BackendTest, TheTimeNeedsNoDisk) {
  Edit("file", "no folder");
  // The data folder is an ordinary file here, so nothing can be stored. Preparing must bear that,
  // and the time comes from the clock alone, while a request that needs the folder throws.
  Backend other({.data = folder.path / "data/file", .now = [] { return 900; }});
  other.Prepare();
  EXPECT_EQ(other.Answer(Visitor::Request("GET", "/runtime")).body, R"({"timestamp":900})");
  EXPECT_THROW(other.Answer(Visitor::Request("GET", "/levels/x")), engine::Error);
}

TEST_F(BackendTest, AProfileTakesWhatOthersCanRead) {
  Visitor visitor(*backend, "device");
  EXPECT_EQ(visitor.profile["Profile"]["Country"].AsText(), "PT");
  struct Case {
    const char* event;
    Value data;
    const char* error;
  };
  // Names may hold letters beyond ASCII but no line break, and 41 characters are too many. Avatars
  // are numbers sent as text, and ten nines don't fit into 32 bits. A car needs its eight parts.
  // Progress outside 0 to 1 is accepted and cut, so the 2 is read back as 1, but a message without
  // all four values changes nothing, which is why 0.5 and not 0.7 is found below.
  for (const Case& c : std::vector<Case>{
           {"profile_change_name", Value::Object({{"Data", "Zoë"}}), "ok"},
           {"profile_change_name", Value::Object({{"Data", "a\nb"}}), "error_wrong_data"},
           {"profile_change_name", Value::Object({{"Data", std::string(41, 'x')}}), "error_wrong_data"},
           {"profile_change_avatar", Value::Object({{"Avatar", "3"}, {"Frame", "2"}}), "ok"},
           {"profile_change_avatar", Value::Object({{"Avatar", "x"}, {"Frame", "1"}}), "error_wrong_data"},
           {"profile_change_avatar", Value::Object({{"Avatar", "9999999999"}, {"Frame", "1"}}),
            "error_wrong_data"},
           {"profile_change_car", Value::Object({{"Car", "5;1;2;3;4;6;7;8"}}), "ok"},
           {"profile_change_car", Value::Object({{"Car", "5;1;2"}}), "error_wrong_data"},
           {"profile_change_progress",
            Value::Object({{"ProgressCars", 0.5},
                           {"ProgressWheels", 2},
                           {"ProgressPaints", -1},
                           {"ProgressLights", 0}}),
            "ok"},
           {"profile_change_progress", Value::Object({{"ProgressCars", 0.7}}), "error_wrong_data"},
           {"ladder_cheat_end", Value::Object(), "error_unknown_event"},
       }) {
    EXPECT_EQ(visitor.Tell(c.event, c.data), c.error) << c.event << " " << c.data.ToText().substr(0, 100);
  }
  EXPECT_TRUE(visitor.TakePush("player").IsNull()) << "it would synchronise everything anew, for ever";
  // A second visitor with the same device reads what was stored, not what the first one remembers.
  const Value profile = Visitor(*backend, "device").profile["Profile"];
  EXPECT_EQ(profile["Name"].AsText(), "Zoë");
  // Avatar 3 and frame 2, joined as text.
  EXPECT_EQ(profile["Avatar"].AsText() + profile["Frame"].AsText(), "32");
  EXPECT_EQ(profile["Car"].AsText(), "5;1;2;3;4;6;7;8");
  EXPECT_EQ(profile["ProgressCars"].AsReal(), 0.5);
  EXPECT_EQ(profile["ProgressWheels"].AsReal(), 1);
}

TEST_F(BackendTest, WhatIsNoEventHarmsNobody) {
  Visitor visitor(*backend, "device");
  // An event begins with 42 and needs a list whose first element is its name. What has another
  // shape is passed over and the line stays open.
  for (const char* text : {"", "5", "42", "42{}", "42[]", "42[7]", "42[null,{}]", "43[\"login\"]", "9999"}) {
    backend->Received(visitor.line, text);
  }
  EXPECT_EQ(visitor.Tell("player_get", Value::Object()), "ok");
  // JSON that breaks off is treated more strictly than JSON of the wrong shape: the line is
  // closed.
  backend->Received(visitor.line, "42[\"player_get\"");
  EXPECT_FALSE(visitor.line->isOpen);
}

// ---- The ladder ----

static Value Find(const Value& ladder, const Value& id) {
  // Goes through the list in order and returns an empty value when the id isn't in it.
  for (const Value& profile : ladder["profiles"].Elements()) {
    if (profile["Id"] == id) return profile;
  }
  return {};
}

TEST_F(BackendTest, PointsAreAddedOnce) {
  Visitor visitor(*backend, "device");
  const Value id = visitor.profile["Profile"]["Id"];
  auto record = [&] {
    const Value ladder = visitor.Ask("ladder_get", Value::Object({{"Data", 0}}))["ladder"];
    // The 200 invented drivers and the player himself.
    EXPECT_EQ(ladder["profiles"].Size(), 201u) << "with the player, whether he has points or not";
    return Find(ladder, id)["Record"].AsWhole();
  };
  EXPECT_EQ(record(), 0);
  EXPECT_EQ(visitor.Score(30), "ok");
  EXPECT_EQ(visitor.Score(12), "ok");
  for (int i = 0; i < 3; ++i) {
    // The key marks one race, so sending it again after a lost answer is accepted but adds
    // nothing: 30 + 12 + 100 = 142.
    EXPECT_EQ(visitor.Tell("ladder_score", Value::Object({{"Data", 100}, {"Key", "race 7"}})), "ok");
  }
  EXPECT_EQ(record(), 142);
  // Zero, a negative number and one far beyond 32 bits are refused, and the record stays as it
  // was.
  for (int64_t points : {int64_t(0), int64_t(-5), int64_t(1) << 40}) {
    EXPECT_EQ(visitor.Tell("ladder_score", Value::Object({{"Data", points}})), "error_wrong_data");
  }
  // 2200 million points pass the limit of 2,147,483,647, where the record stops instead of
  // wrapping round to a negative number.
  for (int i = 0; i < 2200; ++i) visitor.Score(1'000'000);
  EXPECT_EQ(record(), std::numeric_limits<int>::max());
}

TEST_F(BackendTest, InventedDriversRaceThroughTheWeek) {
  Visitor visitor(*backend, "device");
  std::map<std::string, int64_t> records;
  auto standing = [&] {
    std::map<std::string, int64_t> all;
    std::set<std::string> names;
    const Value ladder = visitor.Ask("ladder_get", Value::Object())["ladder"];
    EXPECT_EQ(ladder["startLadder"].AsText(), "2026-12-28T00:00:00Z");
    EXPECT_EQ(ladder["endLadder"].AsText(), "2027-01-04T00:00:00Z");
    for (const Value& profile : ladder["profiles"].Elements()) {
      // The player has no such mark and is left out, so the counts concern the invented ones.
      if (!profile.Find("IsInvented")) continue;
      all[profile["Id"].AsText()] = profile["Record"].AsWhole();
      names.insert(profile["Name"].AsText());
      EXPECT_EQ(engine::Split(profile["Car"].AsText(), ";").size(), 8u);
      EXPECT_EQ(profile["Country"].AsText().size(), 2u);
    }
    EXPECT_EQ(names.size(), 200u);
    return all;
  };
  int64_t before = 0, busyHours = 0;
  for (now = monday; now < monday + 7 * day; now += 3600) {
    int64_t sum = 0;
    for (const auto& [id, record] : standing()) {
      // An id not seen before starts at zero. Later a record may stand still but not fall, or
      // players would see others lose points.
      EXPECT_GE(record, records[id]);
      records[id] = record;
      sum += record;
    }
    // The exchange stores the new sum and returns the old one, so this adds one for each hour in
    // which somebody gained points.
    busyHours += sum > std::exchange(before, sum);
  }
  // Between 98 and 140 of the week's 168 hours, so there are pauses, but not for long.
  EXPECT_GT(busyHours, 7 * 14);
  EXPECT_LT(busyHours, 7 * 20) << "people sleep";

  // An hour a day is worth place 20, ten minutes place 85.
  std::vector<int64_t> final;
  // The last second of the season, because the next one begins at the full week and the records
  // would start again.
  now = monday + 7 * day - 1;
  for (const auto& [id, record] : standing()) final.push_back(record);
  std::ranges::sort(final, std::greater());
  for (int place : {1, 5, 20, 60, 85, 200}) {
    // The records fall off exponentially with the place: about 8753 points for the first and 5164
    // for the twentieth. The list counts from zero, hence the place less one.
    EXPECT_NEAR(double(final.at(size_t(place) - 1)), 9000 * std::exp(-place / 36.0), 1) << place;
  }
  const auto first = standing();
  Restart();
  // The visitor outlives the restart and must not keep a pointer to the destroyed backend.
  visitor.backend = backend.get();
  Visitor again(*backend, "device");
  // An invented driver has the same points after a restart at the same time, so his standing
  // doesn't depend on how long the server has been running.
  EXPECT_EQ(Find(again.Ask("ladder_get", Value::Object())["ladder"], "invented-1")["Record"].AsWhole(),
            first.at("invented-1"));
}

TEST_F(BackendTest, ASeasonEndsWithAPlaceAndIsCollectedOnce) {
  Visitor best(*backend, "best"), good(*backend, "good"), idle(*backend, "idle");
  Visitor late(*backend, "late");
  best.Score(20'000);
  good.Score(6'000);
  late.Score(5);
  now += 7 * day;
  // A ping is enough to end the season for all who took part. The one who sent it has no points
  // and so gets no finished season.
  backend->Received(idle.line, "2");  // whoever comes first
  EXPECT_EQ(idle.TakePush("player")["CompletedEvents"].Size(), 0u);
  const Value pushed = best.TakePush("player");
  // The record starts again from zero while the best one is kept.
  EXPECT_EQ(pushed["Profile"]["Record"].AsWhole(), 0);
  EXPECT_EQ(pushed["Profile"]["RecordTop"].AsWhole(), 20'000);
  EXPECT_EQ(pushed["Profile"]["Achiv1Count"].AsWhole(), 1);
  const Value season = pushed["CompletedEvents"][0];
  EXPECT_EQ(season["Place"].AsWhole(), 1);
  EXPECT_EQ(season["Record"].AsWhole(), 20'000);
  // Status 1 waits to be collected and 2 is settled.
  EXPECT_EQ(season["Status"].AsWhole(), 1);
  // A season is named after the day on which it began.
  EXPECT_EQ(season["Id"].AsText(), "2026-12-28");
  const Value other = good.TakePush("player");
  const int expected =
      int(std::ceil(36 * std::log(9000.0 / 6000))) + 1;  // below whom an invented driver has less
  EXPECT_EQ(other["CompletedEvents"][0]["Place"].AsWhole(), expected);
  EXPECT_EQ(other["Profile"]["AchivMCount"].AsWhole(), 1);
  const Value last = late.TakePush("player")["CompletedEvents"][0];
  // Even the last invented driver has about 35 points, so five points leave all 200 of them and
  // two players ahead: place 203.
  EXPECT_GT(last["Place"].AsWhole(), 100);
  EXPECT_EQ(last["Status"].AsWhole(), 2) << "there is no prize to collect";

  EXPECT_EQ(good.Tell("live_event_collect", Value::Object({{"Data", "2026-12-21"}})), "error_wrong_data");
  EXPECT_EQ(good.Tell("live_event_collect", Value::Object({{"Data", "2026-12-28"}})), "ok");
  // Collecting again is answered like the first time, so a game that missed the answer can repeat
  // it without harm.
  EXPECT_EQ(good.Tell("live_event_collect", Value::Object({{"Data", "2026-12-28"}})), "ok");
  EXPECT_EQ(Visitor(*backend, "good").profile["CompletedEvents"][0]["Status"].AsWhole(), 2);
  // Collecting touches just the player who asked.
  EXPECT_EQ(Visitor(*backend, "best").profile["CompletedEvents"][0]["Status"].AsWhole(), 1);

  now += 30 * day;  // nobody was there for weeks
  Restart();
  best.backend = good.backend = idle.backend = late.backend = backend.get();
  // The weeks in which he scored nothing add no finished seasons, so there is still the one.
  EXPECT_EQ(Visitor(*backend, "best").profile["CompletedEvents"].Size(), 1u);
  now -= 60 * day;  // a clock that is set back ends nothing
  EXPECT_EQ(Visitor(*backend, "best").profile["CompletedEvents"].Size(), 1u);
}

TEST_F(BackendTest, AClockThatWasAYearAheadStopsNoSeason) {
  now += 365 * day;
  // This visit makes the server see a season that lies a year ahead.
  Visitor(*backend, "early");
  now -= 365 * day;
  Visitor visitor(*backend, "device");
  // After the clock is put right the ladder is that of the present week, and the season seen too
  // early mustn't keep it from ending.
  EXPECT_EQ(visitor.Ask("ladder_get", Value::Object())["ladder"]["ladderId"].AsText(), "2026-12-28");
  visitor.Score(50);
  now += 7 * day;
  EXPECT_EQ(Visitor(*backend, "device").profile["CompletedEvents"].Size(), 1u);
}

TEST_F(BackendTest, TwoServersWithOneFolderEndASeasonOnce) {
  Backend other({.data = folder.path / "data", .now = [this] { return now; }});
  // Both servers have seen the season running before it ends, so each of them could believe that
  // ending it is its own task.
  Visitor visitor(*backend, "device"), elsewhere(other, "device");
  visitor.Score(20'000);
  now += 7 * day;
  Visitor(*backend, "device").Score(70);
  // The first server has ended the season and counted 70 points in the new one. If the second
  // ended it again, these would be gone.
  EXPECT_EQ(Visitor(other, "device").profile["Profile"]["Record"].AsWhole(), 70);
}

TEST_F(BackendTest, TwoDevicesHearOfEachOtherAndComeToRest) {
  Visitor phone(*backend, "device"), tablet(*backend, "device"), stranger(*backend, "stranger");
  phone.Tell("profile_change_name", Value::Object({{"Data", "Zoë"}}));
  int pushes = 0;
  // The limit keeps a fault from running for ever: two devices that answer each other's pushes
  // would never come to rest.
  for (bool isQuiet = false; !isQuiet && pushes < 100;) {
    isQuiet = true;
    // The devices report different progress on purpose. If such a report caused a push, each would
    // go on overwriting the other's values.
    for (auto [device, share] : {std::pair(&phone, 0.2), std::pair(&tablet, 0.9)}) {
      while (!device->TakePush("player").IsNull()) {
        isQuiet = false;
        ++pushes;
        // What a game sends after each push, with what it has itself.
        device->Tell("profile_change_progress", Value::Object({{"ProgressCars", share},
                                                               {"ProgressWheels", share},
                                                               {"ProgressPaints", share},
                                                               {"ProgressLights", share}}));
      }
    }
  }
  // The tablet hears of the new name once. The phone hears nothing of its own change, and the
  // report of the progress causes no push.
  EXPECT_EQ(pushes, 1);
  EXPECT_TRUE(stranger.TakePush("player").IsNull());
  phone.Tell("profile_change_name", Value::Object({{"Data", "Zoë"}}));
  EXPECT_TRUE(tablet.TakePush("player").IsNull()) << "nothing changed";
}

// ---- Files ----

TEST_F(BackendTest, AChangedFileOfTheConfigurationIsAnotherCode) {
  const std::string address = "/any/manifests/manifest_1.2.0.json";
  const Value empty = GetJson(address);
  // A folder without configuration still gives a valid manifest with an empty list.
  EXPECT_EQ(empty["files"].Size(), 0u);
  Edit("configuration/StoreParameters.json", R"({"price": 1})");
  Edit("configuration/Broken.json", R"({"price": )");
  // Two of the three files are left out: one because it can't be parsed, this one because it is no
  // JSON file.
  Edit("configuration/notes.txt", "for us");
  const Value first = GetJson(address);
  ASSERT_EQ(first["files"].Size(), 1u) << "a mistake of a designer reaches nobody";
  // Refers into the first manifest, which must live as long as the lambda below uses it.
  const Value& file = first["files"][0];
  EXPECT_EQ(file["name"].AsText(), "StoreParameters.json");
  EXPECT_EQ(file["crc32"].AsText(), engine::Checksum::Crc32(R"({"price": 1})"));
  EXPECT_EQ(first["url"].AsText(), "http://127.0.0.1:8080/configuration/");
  auto fetch = [&] {
    // Asks with the checksum of the first manifest, even after the file has changed.
    return Get("/configuration/" + file["path"].AsText() + "?crc=" + file["crc32"].AsText());
  };
  EXPECT_EQ(fetch().body, R"({"price": 1})");

  Edit("configuration/StoreParameters.json", R"({"price": 20})");
  // The checksum in the request no longer fits the content, so the game gets nothing rather than a
  // file that doesn't belong to the set it knows.
  EXPECT_EQ(fetch().status, 404) << "half of a set would be new";
  const Value second = GetJson(address);
  // The code depends on the content, so the same file name with another price gives another code.
  EXPECT_NE(first["code"], second["code"]);
  EXPECT_NE(first["code"], empty["code"]);
  EXPECT_EQ(engine::Trim(second["code"].AsText()).find_first_of("+#"), std::string::npos);
}

TEST_F(BackendTest, OnlyWhatIsMeantToBeSeenIsServed) {
  Edit("levels/catalog.json", "{}");
  Edit("levels/bundles/coast", "x");
  Edit("configuration/A.json", "{}");
  // Creates the records, so the names below that lead out of the folder point at a file that
  // exists.
  Visitor(*backend, "device");
  // Answered although no such file was written.
  EXPECT_EQ(Get("/levels/reachability.test").status, 200);
  // Computed from the catalog beside it, as no file of that name exists either.
  EXPECT_EQ(Get("/levels/catalog.hash").body, engine::Checksum::Crc32("{}"));
  // A bundle is answered by its path, not by its bytes in the body.
  EXPECT_EQ(Get("/levels/bundles/coast").file, folder.path / "data/levels/bundles/coast");
  for (const char* folder : {"/levels/", "/configuration/", "/uploads/"}) {
    // Tried plain and with the dots or slashes percent-encoded, since a check made before decoding
    // would miss those. One name leaves through a folder that does exist. The empty name must not
    // list the folder.
    for (const char* name : {"", "..", "../players.db", "%2e%2e/players.db", "..%2fplayers.db", "/etc/passwd",
                             "%2fetc%2fpasswd", "bundles/../../players.db", "none"}) {
      const WebServer::Reply reply = Get(std::string(folder) + name);
      EXPECT_EQ(reply.status, 404) << folder << name << " " << reply.file;
    }
  }
  EXPECT_EQ(backend->Answer(Visitor::Request("PUT", "/levels/x", "y")).status, 405);
}

// ---- Reports ----

TEST_F(BackendTest, AnEventIsKeptOnceHoweverOftenItComes) {
  auto event = [](int created, const char* nonce) {
    return R"({"android_id":"d","created_at":)" + std::to_string(created) + R"(,"nonce":")" + nonce +
           R"(","event_name":"race"})";
  };
  // Three events with different pairs of time and nonce, and two lines that are none. The bad
  // lines don't spoil the batch: it is accepted and they are left out.
  const std::string batch = event(1, "a") + "\n" + event(1, "b") + "\nno event\n{}\n" + event(2, "a");
  EXPECT_EQ(Post("/v1/events", batch).status, 200);
  EXPECT_EQ(
      Post("/v1/events", engine::Gzip::Compress(batch + "\n" + event(3, "a")), {{"Content-Encoding", "gzip"}})
          .status,
      200);
  EXPECT_EQ(Post("/v1/events", "no gzip", {{"Content-Encoding", "gzip"}}).status, 400);
  const std::string tooLong(9 << 20, '\n');
  EXPECT_EQ(Post("/v1/events", tooLong).status, 413);
  // The limit applies to the unpacked size: nine mebibytes of line ends shrink to very little and
  // would pass a check of the body alone.
  EXPECT_EQ(Post("/v1/events", engine::Gzip::Compress(tooLong), {{"Content-Encoding", "gzip"}}).status, 413);
  // So many empty or wrong lines make the server stop reading before it reaches the event behind
  // them. The request still succeeds, but that event isn't stored: otherwise the count below would
  // be 5.
  for (auto [line, count] : {std::pair("\n", 5000), std::pair("x\n", 100)}) {
    std::string lines;
    for (int i = 0; i < count; ++i) lines += line;
    EXPECT_EQ(Post("/v1/events", lines + event(9, "a")).status, 200);  // nobody reads on for it
  }
  // Closes the server's database before the test opens the file itself.
  backend.reset();
  engine::Database database(folder.path / "data/events.db");
  auto count = database.Ask("SELECT COUNT(*) FROM events WHERE name = 'race'");
  EXPECT_TRUE(count.Next());
  EXPECT_EQ(count.Whole(0), 4);
}

TEST_F(BackendTest, AnUploadIsFoundByWhoKnowsItsName) {
  // The length is given because the text contains a zero byte. It also holds a line that begins
  // like the boundary but breaks off before the 7, so a parser that compares too little would cut
  // the file short.
  const std::string zip("PK\r\n--x\0\r\n", 10);
  const WebServer::Headers form = {{"Content-Type", "multipart/form-data; boundary=\"x7\""}};
  const std::string body =
      "--x7\r\nContent-Disposition: form-data; name=project\r\n\r\nvelodash\r\n--x7\r\n"
      "Content-Disposition: form-data; name=files; filename=\"../../a.zip\"\r\n"
      "Content-Type: application/zip\r\n\r\n" +
      zip + "\r\n--x7--\r\n";
  const Value answer = engine::json::Parse(Post("/public/api/v1/push", body, form).body);
  const std::string url = answer[0]["Url"].AsText();
  const std::string host = "http://127.0.0.1:8080";
  ASSERT_TRUE(url.starts_with(host + "/uploads/"));
  // The bytes come back exactly, including the zero and the line end before the boundary.
  EXPECT_EQ(Files::Read(Get(url.substr(host.size())).file), zip);
  // The last ten bytes are exactly the closing boundary with its line ends, so the third body is
  // an upload that broke off just before its end.
  for (const std::string& wrong : {std::string(), std::string("--x7"), body.substr(0, body.size() - 10)}) {
    EXPECT_EQ(Post("/public/api/v1/push", wrong, form).status, 400);
  }
  // The body is complete, but without the header nobody knows its boundary.
  EXPECT_EQ(Post("/public/api/v1/push", body).status, 400);
}
