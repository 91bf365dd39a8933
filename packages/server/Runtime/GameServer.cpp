/*
 * Speaks Socket.IO over text messages with the game clients. Open greets a socket and makes its
 * session, Receive deals with the protocol's own packets and passes events to Answer, and Answer
 * logs in, reads or changes something and sends one callback. What a change means for the same
 * player's other sockets goes out as a push. sessions_ ties sockets to players: Open has to come
 * before Receive, and a login before all other events.
 */
#include "packages/server/Runtime/GameServer.h"

#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"

namespace server {

using engine::json::Value;

constexpr size_t longestSave = 1 << 20, longestWord = 100, longestName = 40;  // bytes
constexpr int mostPoints = 1'000'000;                                         // at once

// As the client knows them.
constexpr const char* fine = "ok";
constexpr const char* tokenExpired = "error_token_expired";
constexpr const char* tokenUnknown = "error_token_signature_key_not_found";
// It only shows these.
constexpr const char* wrongData = "error_wrong_data";
constexpr const char* unknownEvent = "error_unknown_event";
constexpr const char* failed = "error_server";

GameServer::GameServer(Records& records, Seasons& seasons, std::function<int64_t()> now,
                       std::function<Value(const engine::WebServer::Request&)> manifest)
    : records_(records), seasons_(seasons), now_(std::move(now)), manifest_(std::move(manifest)) {}

// Both parts go in as they are: the name has to need no escaping, and json has to be complete JSON
// already. The 42 marks a message that carries an event.
static std::string Event(const char* name, const std::string& json) {
  return std::string("42[\"") + name + "\"," + json + "]";
}

void GameServer::Open(const SocketRef& socket, const engine::WebServer::Request& request) {
  // The request is kept for Login, whose manifest depends on how the client came in.
  sessions_[socket].request = request;
  // The client asks for signs of life itself.
  socket->Say("0" + Value::Object({{"sid", engine::Guid::New().ToText()},
                                   {"upgrades", Value::Array()},
                                   {"pingInterval", 86'400'000},
                                   {"pingTimeout", 60'000},
                                   {"maxPayload", 4 << 20}})
                        .ToText());
}

void GameServer::Receive(const SocketRef& socket, const std::string& text) {
  // Comes first so that a season's end is pushed before this message gets its answer.
  Update();
  // A ping is answered with its own payload: "2probe" becomes "3probe".
  if (text.starts_with("2")) return socket->Say("3" + text.substr(1));
  if (text == "1" || text == "41") return socket->Close();
  if (text.starts_with("40")) return socket->Say(R"(40{"sid":")" + engine::Guid::New().ToText() + "\"}");
  if (!text.starts_with("42")) return;

  Value event;
  try {
    // In 4217["login",{}] the array begins at index 4. Without a bracket find gives npos, on which
    // substr would throw; the size gives the parser an empty text instead.
    const size_t array =
        std::min(text.find('['), text.size());  // the number of an acknowledgement may come first
    event = engine::json::Parse(std::string_view(text).substr(array), {.bytes = 4 << 20, .depth = 20});
    // Valid JSON that is no event is passed over and the connection stays.
    if (event.Size() == 0 || !event.IsArray() || !event[0].IsText()) return;
  } catch (const engine::json::Error&) {
    // 1007 is the WebSocket code for a payload that doesn't fit its type.
    return socket->Close(1007, "no JSON");
  }
  Answer(socket, sessions_.at(socket), event[0].AsText(), event.Size() > 1 ? event[1] : Value());
}

static std::string Reply(const Value& data, const char* type, const std::string& error,
                         const std::string& more = "") {
  // The client's ID comes back so that it can match the answer to its question; anything but a
  // whole number becomes 0. `more` is pasted in before the closing brace, so it has to start with
  // a comma.
  const Value& id = data["ID"];
  return Event("callback", R"({"DataType":")" + std::string(type) + R"(","ID":)" +
                               (id.kind() == engine::json::Kind::Whole ? id.ToText() : "0") +
                               R"(,"Error":")" + error + R"(","Body":"")" + more + "}");
}

void GameServer::Answer(const SocketRef& socket, Session& session, const std::string& name,
                        const Value& data) {
  const int64_t player = session.player;
  // Values of the wrong kind and words that the checks below refuse arrive here as exceptions, so
  // each of them still gets an answer and the connection goes on.
  try {
    if (name == "login") {
      Login(socket, session, data);
    } else if (player == 0) {
      socket->Say(Reply(data, "RemoteModel", tokenUnknown));
    } else if (name == "player_get") {
      const std::optional<std::string> save = records_.Save(player);
      // ToText turns the save into a quoted JSON string, so quotes inside it can't end the field.
      // Without a save the member is left out altogether.
      socket->Say(
          Reply(data, "PlayerCallbackModel", fine, save ? ",\"player\":" + Value(*save).ToText() : ""));
    } else if (name == "ladder_get") {
      const std::string ladder = seasons_.Ladder(records_.Info(player), now_());
      socket->Say(Reply(data, "LadderPageCallback", fine, ",\"ladder\":" + ladder));
    } else {
      // Change runs before Say, so the records are written and the other sockets told before the
      // sender reads "ok".
      socket->Say(Reply(data, "RemoteModel", Change(socket, player, name, data)));
    }
  } catch (const engine::json::Error&) {
    socket->Say(Reply(data, "RemoteModel", wrongData));
  } catch (const engine::FileError& error) {
    engine::LogError("the server can't keep its records: " + error.Message());
    socket->Say(Reply(data, "RemoteModel", failed));
  }
}

void GameServer::Login(const SocketRef& socket, Session& session, const Value& data) {
  const Records::Login login = records_.Check(data["token"].AsText(), now_());
  if (login.player == 0 || login.isExpired) {
    // A failed login also ends an earlier one on the same socket.
    session.player = 0;
    socket->Say(Reply(data, "AuthorizationCallbackModel", login.isExpired ? tokenExpired : tokenUnknown,
                      R"(,"ErrorMessage":"authenticate again","Manifest":null,"UserId":"")"));
    return;
  }
  session.player = login.player;
  socket->Keep();
  socket->Say(Reply(data, "AuthorizationCallbackModel", fine,
                    R"(,"ErrorMessage":"","Manifest":)" + manifest_(session.request).ToText() +
                        R"(,"UserId":")" + records_.Info(login.player).id + "\""));
  // The profile and the completed seasons aren't in the callback; they follow in this event.
  Push(socket, "login", login.player);
}

// ---- Changes ----

static std::string Word(const Value& value, size_t longest = longestWord) {
  const std::string& word = value.AsText();
  // As plain char, the bytes of letters beyond ASCII could be negative and count as control
  // characters. The length is in bytes too: a name of 40 has room for 20 Cyrillic letters.
  const bool isPlain = std::ranges::none_of(word, [](unsigned char c) { return c < ' ' || c == 127; });
  if (word.empty() || word.size() > longest || !isPlain) throw engine::json::Error("no word");
  return word;
}
/// What other clients read as a number.
static std::string Number(const Value& value) {
  const std::string word = Word(value, 10);
  // Ten digits can still be too many for an int: 2147483648 is refused. The sign fails the first
  // test.
  if (word.find_first_not_of("0123456789") != word.npos || !engine::TryParse<int>(word))
    throw engine::json::Error("no number");
  return word;
}
static std::string Car(const Value& value) {
  const std::string car = Word(value);
  const std::vector<std::string> parts = engine::Split(car, ";");
  const bool isCar = parts.size() == 8 && std::ranges::all_of(parts, [](const std::string& part) {
                       return engine::TryParse<int>(part).has_value();
                     });
  if (!isCar) throw engine::json::Error("no car");
  return car;
}
// A share out of range isn't refused but brought to the nearer end: 1.7 is kept as 1.
static double Share(const Value& value) { return std::clamp(value.AsReal(), 0.0, 1.0); }

/// False for an event that isn't about what others see of a player.
static bool ChangeInfo(PlayerInfo& info, const std::string& name, const Value& data) {
  if (name == "profile_change_name") {
    info.name = Word(data["Data"], longestName);
  } else if (name == "profile_change_avatar") {
    // info is the caller's copy, so a bad frame after a good avatar leaves nothing half changed:
    // the exception skips the Keep.
    info.avatar = Number(data["Avatar"]);
    info.frame = Number(data["Frame"]);
  } else if (name == "profile_change_car") {
    info.car = Car(data["Car"]);
  } else if (name == "profile_change_progress") {
    // In the order of PlayerInfo::progress: cars, wheels, paints, lights.
    info.progress = {Share(data["ProgressCars"]), Share(data["ProgressWheels"]),
                     Share(data["ProgressPaints"]), Share(data["ProgressLights"])};
  } else {
    return false;
  }
  return true;
}

std::string GameServer::Change(const SocketRef& socket, int64_t player, const std::string& name,
                               const Value& data) {
  PlayerInfo info = records_.Info(player);
  const Value before = info.ToJson();
  if (ChangeInfo(info, name, data)) {
    // What changes nothing is neither written nor pushed, which also keeps games from answering
    // each other's echoes.
    if (info.ToJson() == before) return fine;
    records_.Keep(player, info);
    // Each game sends its progress after each push. Two with different ones would never end.
    if (name != "profile_change_progress") PushToOthers(socket, player);
    return fine;
  }
  if (name == "ladder_score") {
    const int64_t points = data["Data"].AsWhole();
    const Value* key = data.Find("Key");
    // The upper bound also makes the cast to int below lossless.
    if (points < 1 || points > mostPoints) return wrongData;
    // A key lets a client send the same points again when it missed the answer: they count once,
    // and the repeat gets "ok" too. Without a key, or with null, they count each time.
    if (!records_.AddPoints(player, int(points), key && !key->IsNull() ? Word(*key) : "", now_()))
      return fine;
    PushToOthers(socket, player);
    return fine;
  }
  if (name == "live_event_collect") {
    if (!records_.Collect(player, Word(data["Data"]))) return wrongData;
    PushToOthers(socket, player);
    return fine;
  }
  if (name == "player_save") {
    // Not through Word, which would refuse line breaks and anything longer than 100 bytes.
    const std::string& save = data["Save"].AsText();
    if (save.size() > longestSave) return wrongData;
    records_.KeepSave(player, save);
    return fine;
  }
  return unknownEvent;
}

// ---- Pushes ----

void GameServer::Push(const SocketRef& socket, const char* event, int64_t player) {
  const PlayerInfo info = records_.Info(player);
  Value completed = Value::Array();
  // The whole list goes out each time, not just what is new.
  for (const CompletedSeason& season : records_.Completed(player)) completed.Add(season.ToJson(info.id));
  socket->Say(Event(event, Value::Object({{"PlayerId", player},
                                          {"AccountId", info.id},
                                          {"Profile", info.ToJson()},
                                          {"CompletedEvents", std::move(completed)}})
                               .ToText()));
}

void GameServer::PushToOthers(const SocketRef& socket, int64_t player) {
  for (const auto& [other, session] : sessions_) {
    // One player may be logged in on several sockets, each with its own session.
    if (other != socket && session.player == player) Push(other, "player", player);
  }
}

void GameServer::Update() {
  if (!seasons_.Update(now_())) return;
  // Here the socket whose message is being handled gets the push as well, since the change didn't
  // come from it.
  for (const auto& [socket, session] : sessions_) {
    if (session.player != 0) Push(socket, "player", session.player);
  }
}

}  // namespace server
