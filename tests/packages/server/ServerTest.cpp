// The back end as players reach it: over the network, all at once, killed, and lied to.
#include <sys/wait.h>

#include <thread>

#include "engine/core/Static.h"
#include "engine/core/Strings.h"
#include "engine/net/Answers.h"
#include "engine/net/HttpRequest.h"
#include "engine/net/WebSocket.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "tests/packages/server/Visitor.h"
#include "tests/support/KilledProgram.h"
#include "tests/support/RawLine.h"
#include "tests/support/RunFrames.h"
#include "tests/support/TestServer.h"

using namespace server;
using namespace engine;

struct Served {
  explicit Served(const std::filesystem::path& data)
      : backend({.data = data, .content = Folders::Content()}) {}
  Backend backend;
  WebServer web{backend, {}};
};

static std::string Credential(const std::string& value) {
  return R"({"Credential":{"Type":-1,"Value":")" + value + R"("},"App":"com.tarnwick.velodash"})";
}

/// Runs the script of docs/server.md that has these words, in a folder of its own. What it says, a line each.
static std::vector<std::string> RunScript(const std::filesystem::path& folder, std::string_view words,
                                          const std::string& argument) {
  const std::string page = Files::Read(Folders::Content().parent_path() / "docs/server.md");
  const size_t begin = page.rfind("```python\n", page.find(words)) + 10;
  Files::Write(folder / "script.py", page.substr(begin, page.find("```", begin) - begin));
  const std::string command = "cd " + folder.string() + " && env -u http_proxy -u HTTP_PROXY " +
                              "/usr/bin/python3 script.py " + argument + " > said 2>&1";
  EXPECT_EQ(std::system(command.c_str()), 0);
  return Split(Files::Read(folder / "said"), "\n");
}

TEST(ServerTest, ItsPageIsEnoughToLogInFromAnotherLanguage) {
  TemporaryFolder folder;
  Served served(folder.path / "data");
  const std::vector<std::string> lines =
      RunScript(folder.path, "import json, sys, urllib", served.web.Address());
  ASSERT_EQ(lines.size(), 4u) << Join(lines, "\n");
  EXPECT_TRUE(lines[0].starts_with("0{"));
  EXPECT_NE(lines[1].find(R"("Error":"ok")"), std::string::npos);
  EXPECT_TRUE(lines[2].starts_with("login {'Id': "));
}

TEST(ServerTest, ItsPageShowsADayOfReports) {
  TemporaryFolder folder;
  Backend backend({.data = folder.path});
  const std::string event = R"({"android_id":"device-1","nonce":"n","event_name":"LevelEnd","created_at":)";
  const std::string place = R"(,"publisher_parameters":{"place":"1"}})";
  for (const char* time : {"1798070400000", "1798156799000", "1798156800000"}) {  // 24 December, and the next
    backend.Answer(Visitor::Request("POST", "/v1/events", event + time + place));
  }
  EXPECT_EQ(RunScript(folder.path, "import json, sqlite3", "2026-12-24"),
            (std::vector<std::string>{"device-1 00:00:00 LevelEnd {'place': '1'}",
                                      "device-1 23:59:59 LevelEnd {'place': '1'}", ""}));
}

TEST(ServerTest, ATestPutsTroubleBeforeIt) {
  TemporaryFolder folder;
  Backend backend({.data = folder.path / "data"});
  TestServer server(backend);
  server.Answer("/runtime", {.status = 503});
  auto ask = [&](const char* path) {
    auto request = New<HttpRequest>("GET", server.Address(path));
    request->Start();
    EXPECT_TRUE(RunFramesUntil([&] { return request->Done(); }));
    return request->Status();
  };
  EXPECT_EQ(ask("/runtime"), 503);
  EXPECT_EQ(ask("/levels/reachability.test"), 200);
  server.Refuse(true);
  EXPECT_EQ(ask("/levels/reachability.test"), 0);
  server.Refuse(false);
  EXPECT_EQ(ask("/levels/reachability.test"), 200);
  ResetStatics();
}

// ---- Many at once ----

/// Logs in, saves and reads the ladder, as soon as each answer is there.
class Client final : public Object {
 public:
  Client(const std::string& server, int number) : number_(number) {
    request_ = New<HttpRequest>("POST", server + "/v2/auth/");
    request_->SetBody(Credential("player " + std::to_string(number)));
    request_->Start();
  }
  /// Once a frame, until it is true.
  bool IsDone() {
    if (!socket_ && request_->Done()) {
      const Value answer = json::Parse(request_->Text());
      token_ = answer["Authorization"]["Token"].AsText();
      socket_ = New<WebSocket>(answer["VersionMetadata"]["MetaHost"].AsText() +
                               "/socket.io/?EIO=4&transport=websocket");
      socket_->Received.Subscribe<&Client::OnReceived>(this);
      socket_->Connect();
    }
    return isDone_;
  }

 private:
  void OnReceived(const std::string& text) {
    if (text.starts_with("0")) {
      Say("login", R"("ID":1,"token":")" + token_ + "\"");
    } else if (text.find(R"("ID":1,"Error":"ok")") != text.npos) {
      std::string save(20'000, 'x');
      std::minstd_rand random(unsigned(number_) + 1);
      for (char& letter : save) letter = char('A' + random() % 26);
      Say("player_save", R"("ID":2,"Save":")" + save + "\"");
    } else if (text.find(R"("ID":2,"Error":"ok")") != text.npos) {
      Say("ladder_get", R"("ID":3,"Data":0)");
    } else if (text.find(R"("ID":3,"Error":"ok")") != text.npos) {
      isDone_ = text.size() > 50'000;
    }
  }
  void Say(const std::string& event, const std::string& data) {
    socket_->Send("42[\"" + event + "\",{" + data + "}]");
  }

  const int number_;
  Ref<HttpRequest> request_;
  Ref<WebSocket> socket_;
  std::string token_;
  bool isDone_ = false;
};

TEST(ServerTest, LongTwoHundredPlayersAtOnceWaitLessThanASecond) {
  TemporaryFolder folder;
  Served served(folder.path / "data");
  double best = 1000;
  for (int turn = 0; turn < 10 && best > 1; ++turn) {  // the machine may have other things to do
    std::vector<Ref<Client>> clients;
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 200; ++i) clients.push_back(New<Client>(served.web.Address(), turn * 1000 + i));
    EXPECT_TRUE(RunFramesUntil([&] {
      Answers::Wait(0.001);
      bool all = true;
      for (const Ref<Client>& client : clients) all &= client->IsDone();
      return all;
    }));
    best = std::min(best, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
  served.web.Run([] {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    std::printf("The server itself worked for %.2f s\n", double(used.tv_sec) + double(used.tv_nsec) / 1e9);
  });
  std::printf("200 players: the last one had everything after %.2f s\n", best);
  EXPECT_LT(best, 1);
  ResetStatics();
}

// ---- Killed ----

TEST(KilledProgram, ServesAPlayer) {
  const std::optional<std::filesystem::path> folder = KilledProgram::Folder();
  if (!folder) return;
  Backend backend({.data = *folder});
  Visitor visitor(backend, "player");
  const int64_t first = visitor.profile["Profile"]["Record"].AsWhole();
  for (int64_t number = first + 1;; ++number) {
    const std::string save = std::to_string(number) + std::string(20'000, ' ');
    if (visitor.Tell("player_save", Value::Object({{"Save", save}})) != "ok") return;
    if (visitor.Score(1) != "ok") return;
    KilledProgram::Tell(number);
  }
}

TEST(ServerTest, LongAKillCostsNothingThatWasConfirmed) {
  TemporaryFolder folder;
  std::minstd_rand random(7);
  int64_t told = 0;
  for (int kill = 0; kill < 50; ++kill) {
    told = std::max(told, KilledProgram::Run("KilledProgram.ServesAPlayer", folder.path, random));
    Backend backend({.data = folder.path});
    Visitor visitor(backend, "player");
    const int64_t record = visitor.profile["Profile"]["Record"].AsWhole();
    const Value saved = visitor.Ask("player_get", Value::Object())["player"];
    const int64_t save = saved.IsNull() ? 0 : std::atoll(saved.AsText().c_str());
    ASSERT_TRUE(record == told || record == told + 1) << record << " of " << told;
    ASSERT_TRUE(save == record || save == record + 1) << save << " of " << record;
    told = record;
  }
  EXPECT_GT(told, 50);
}

// ---- Lied to ----

class Liar {
 public:
  Liar(uint16_t port, std::string token, unsigned seed)
      : port_(port), token_(std::move(token)), random_(seed) {}

  void LieOnce() {
    RawLine line(port_);
    if (random_() % 3 == 0) {
      line.Send(Spoilt(Pick(requests)));
      if (random_() % 2) line.End();
      line.ReadUntil("\r\n\r\n", 0.002);
      return;
    }
    line.Send(
        "GET /socket.io/?EIO=4&transport=websocket HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\n"
        "Upgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
        "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n");
    line.ReadUntil("pingInterval", 0.5);
    line.Send(Frame(R"(42["login",{"ID":1,"token":")" + token_ + "\"}]", 0x81));
    for (unsigned count = random_() % 20; count > 0; --count) {
      const int opcode = random_() % 8 ? 0x81 : int(random_() % 256);
      const std::string frame = Frame(Spoilt(Pick(events)), opcode);
      line.Send(random_() % 8 ? frame : Spoilt(frame));
    }
    line.ReadUntil("nothing of the kind", 0.002);
  }

 private:
  static constexpr const char* requests[] = {
      "GET /runtime HTTP/1.1\r\nHost: localhost\r\n\r\n",
      "GET /configuration/A.json?crc=1 HTTP/1.1\r\nHost: localhost\r\n\r\n",
      "GET /levels/%2e%2e/players.db HTTP/1.1\r\nHost: localhost\r\nRange: bytes=0-\r\n\r\n",
      "GET /uploads/0f8fad5b-d9cb-469f-a165-70867728950e.zip HTTP/1.0\r\nHost: localhost\r\n\r\n",
      "GET /manifests/manifest_1.json HTTP/1.1\r\nHost: [::1]:80\r\n\r\n",
      "POST /v2/auth/ HTTP/1.1\r\nHost: localhost\r\nContent-Length: "
      "60\r\n\r\n{\"Credential\":{\"Type\":-1,\"Value\":\"liar\"},\"App\":\"x\"}        ",
      "POST /v1/events HTTP/1.1\r\nHost: localhost\r\nTransfer-Encoding: "
      "chunked\r\n\r\n30\r\n{\"android_id\":\"a\",\"created_at\":1,\"nonce\":\"b\"}  \r\n0\r\n\r\n",
      "POST /v1/events HTTP/1.1\r\nHost: localhost\r\nContent-Encoding: gzip\r\nContent-Length: "
      "10\r\n\r\n\x1f\x8b\x08\x01\x01\x01\x01\x01\x01\x03",
      "POST /public/api/v1/push HTTP/1.1\r\nHost: localhost\r\nContent-Type: multipart/form-data; "
      "boundary=x\r\nContent-Length: "
      "62\r\n"
      "\r\n--x\r\nContent-Disposition: form-data; filename=a\r\n\r\nab\r\n--x--\r\n",
  };
  static constexpr const char* events[] = {
      "2",
      "3",
      "40",
      "42[\"player_get\",{\"ID\":2}]",
      "42[\"ladder_get\",{\"ID\":3,\"Data\":0}]",
      "42[\"player_save\",{\"ID\":4,\"Save\":\"H4sIAAAA\"}]",
      "42[\"ladder_score\",{\"ID\":5,\"Data\":7,\"Key\":\"k\"}]",
      "42[\"profile_change_car\",{\"ID\":6,\"Car\":\"5;1;2;3;4;6;7;8\"}]",
      "42[\"profile_change_avatar\",{\"ID\":7,\"Avatar\":\"1\",\"Frame\":\"2\"}]",
      "42[\"profile_change_progress\",{\"ProgressCars\":0.5,\"ProgressWheels\":1e300,\"ProgressPaints\":-1}]",
      "42[\"live_event_collect\",{\"ID\":9223372036854775807,\"Data\":\"2026-12-28\"}]",
      "42[\"profile_change_name\",{\"ID\":[],\"Data\":\"\\u0000\\ud800\"}]",
  };
  template <size_t count>
  std::string Pick(const char* const (&list)[count]) {
    return list[random_() % count];
  }

  std::string Spoilt(std::string text) {
    for (unsigned count = random_() % 4; count > 0 && !text.empty(); --count) {
      const size_t at = random_() % text.size(), length = random_() % (text.size() - at + 1);
      switch (random_() % 5) {
        case 0:
          text[at] = char(random_());
          break;
        case 1:
          text.erase(at, length);
          break;
        case 2:
          text.insert(at, text.substr(at, length));
          break;
        case 3:
          text.insert(at, random_() % 5000, "[{\"9\n"[random_() % 5]);
          break;
        default:
          text.insert(at, "999999999999");
      }
    }
    return text;
  }

  static std::string Frame(const std::string& text, int opcode) {
    std::string frame = {char(opcode)};
    const size_t size = text.size();
    if (size < 126) {
      frame += char(0x80 | size);
    } else {
      frame += char(0x80 | 126);
      frame += char(size >> 8);
      frame += char(size);
    }
    return frame + std::string(4, '\0') + text;  // a mask that changes nothing
  }

  const uint16_t port_;
  const std::string token_;
  std::minstd_rand random_;
};

TEST(ServerTest, AfterAllLiesTheNextPlayerIsServed) {
  const char* told = std::getenv("VELODASH_LIES_SECONDS");  // ./check long wants ten minutes of them
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(told ? std::atoi(told) : 2);
  TemporaryFolder folder;
  Served served(folder.path / "data");
  struct Silence : LogHandler {
    void Write(const LogEntry&) override {}
  } silence;
  LogHandler* const before = SetLogHandler(&silence);
  auto token = [&] {
    RawLine line(served.web.Port());
    const std::string body = Credential("liar");
    line.Send("POST /v2/auth/ HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: " + std::to_string(body.size()) +
              "\r\n\r\n" + body);
    line.End();
    const std::string answer = line.ReadAll();
    return json::Parse(std::string_view(answer).substr(answer.find("\r\n\r\n") + 4))["Authorization"]["Token"]
        .AsText();
  };
  const unsigned seed = std::random_device()();
  std::vector<std::thread> liars;
  std::atomic<int> lies = 0;
  for (unsigned i = 0; i < 4; ++i) {
    liars.emplace_back([&, liar = Liar(served.web.Port(), token(), seed + i)]() mutable {
      while (std::chrono::steady_clock::now() < end) {
        liar.LieOnce();
        ++lies;
      }
    });
  }
  for (std::thread& liar : liars) liar.join();
  SetLogHandler(before);
  std::printf("%d connections of liars, seed %u\n", lies.load(), seed);

  auto next = New<Client>(served.web.Address(), 1);
  EXPECT_TRUE(RunFramesUntil([&] { return next->IsDone(); })) << "seed " << seed;
  next = nullptr;
  ResetStatics();
}
