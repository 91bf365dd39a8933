/*
 * Answers the game's web requests and passes its socket messages on to GameServer. A request is
 * first checked by IsFromAPage, then sorted by method and path. All but the time needs Open, which
 * makes Parts on first need and keeps it: the records, and what is built upon them. Settings are
 * not kept but read from disk whenever they are needed, so an edit counts without a restart.
 * Nothing here locks, so calls must not overlap.
 */
#include "packages/server/Runtime/Backend.h"

#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/storage/Checksum.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "packages/server/Runtime/Configuration.h"
#include "packages/server/Runtime/GameServer.h"
#include "packages/server/Runtime/Reports.h"
#include "packages/server/Runtime/Settings.h"

namespace server {

namespace fs = std::filesystem;
using engine::WebServer;
using engine::json::Value;
using Reply = WebServer::Reply;
using Request = WebServer::Request;

constexpr int64_t tokenLifetime = 30 * 24 * 3600;  // seconds; the clocks of devices are often wrong by days

constexpr const char* playersFile = "players.db";

static Reply Json(const Value& value) {
  return {.body = value.ToText(), .headers = {{"Content-Type", "application/json"}}};
}

// Members are made in the order of their declaration, not of the list in the constructor: records
// must stay above seasons and game, which are handed it, and is destroyed after them. Options is a
// reference into the Backend, and the function given to game captures this, so Parts must neither
// move nor outlive its Backend.
struct Backend::Parts {
  Parts(const Options& options, std::function<int64_t()> now)
      : options(options),
        Now(std::move(now)),
        records(options.data / playersFile),
        seasons(records, options.content,
                {options.data / "configuration/LeaderboardsParameters.json",
                 options.content / "Parameters/LeaderboardsParameters.json"}),
        configuration(options.data / "configuration"),
        game(records, seasons, Now, [this](const Request& request) { return Manifest(request); }) {
    const int64_t players = records.Players();
    // Written at the first start only; later starts find the fact and leave it, so the log goes on
    // telling the first date.
    if (records.Fact("since").empty()) {
      records.SetFact("since", engine::DateTime::FromUnixSeconds(Now()).ToText("yyyy-MM-dd HH:mm:ss"));
    }
    engine::LogInfo(engine::Format("The server has {0} players, and keeps them since {1} in {2}", players,
                                   records.Fact("since"), options.data.string()));
    seasons.Update(Now());
  }

  Settings ReadSettings() const { return Settings::Read(options.data / "settings.json"); }

  /// Where this player reaches the server, as "http://127.0.0.1:8080".
  std::string AddressFor(const Request& request) const {
    const Settings settings = ReadSettings();
    if (!settings.address.empty()) return settings.address;
    return (request.isSecure ? "https://" : "http://") + request.Header("Host");
  }
  Value Manifest(const Request& request) {
    // The same folder that Answer passes to configuration.File, so the two have to change
    // together.
    return configuration.Manifest(AddressFor(request) + "/configuration/");
  }

  Reply Authenticate(const Request& request);
  Value Status(const Request& request) const;
  Reply Level(const std::string& name) const;
  Reports& GetReports() {
    if (!reports) reports.emplace(options.data);
    return *reports;
  }

  const Options& options;
  const std::function<int64_t()> Now;
  Records records;
  Seasons seasons;
  Configuration configuration;
  GameServer game;
  std::optional<Reports> reports;  // once there is one
};

// Logs a device in: a malformed request gets 400, a good one a token and the addresses to go on
// with. The player is looked up by application and credential together.
Reply Backend::Parts::Authenticate(const Request& request) {
  std::string credential, application, version;
  try {
    // At most 64 << 10 = 65536 bytes and ten levels, so that a stranger's body can't cost much to
    // read.
    const Value asked = engine::json::Parse(request.body, {.bytes = 64 << 10, .depth = 10});
    if (asked["Credential"]["Type"].AsWhole() != -1)
      return {.status = 400};  // of a device; others need their makers
    credential = asked["Credential"]["Value"].AsText();
    application = asked["App"].AsText();
    // The version may be missing. It then stays empty, and StatusOf decides on that.
    if (asked["Version"].IsText()) version = asked["Version"].AsText();
  } catch (const engine::json::Error&) {
    return {.status = 400};
  }
  // Counted in bytes: 1000 still pass, 1001 don't.
  if (engine::IsBlank(credential) || credential.size() > 1000) return {.status = 400};

  const Settings settings = ReadSettings();
  const std::string country = settings.country.empty() ? options.country : settings.country;
  const int64_t now = Now(), expires = now + tokenLifetime;
  // The line break keeps the two parts apart. Without it, application "ab" with credential "c" and
  // application "a" with "bc" would be the same player.
  const int64_t player = records.PlayerOf(application + "\n" + credential, country);
  std::string address = AddressFor(request);
  const std::string socket = "ws" + address.substr(4);  // "http://" and "https://" both fit
  // One server plays all the hosts that the game asks for, so they share one address; MetaHost
  // alone gets the one for sockets.
  return Json(Value::Object({{"Authorization", Value::Object({{"Token", records.Issue(player, now, expires)},
                                                              {"ExpiredAt", expires},
                                                              {"ServerId", "1"},
                                                              {"AppId", application}})},
                             {"VersionMetadata", Value::Object({{"VersionStatus", settings.StatusOf(version)},
                                                                {"CountryCode", country},
                                                                {"MetaHost", socket},
                                                                {"Environment", ""},
                                                                {"CDN", address},
                                                                {"AuthHost", address},
                                                                {"PlatformHost", address},
                                                                {"LoggerHost", address},
                                                                {"LocalizationCDN", address},
                                                                {"ClearAll", settings.clearAll},
                                                                {"AppId", application}})}}));
}

Value Backend::Parts::Status(const Request& request) const {
  const Settings settings = ReadSettings();
  return Value::Object({{"AppId", ""},
                        {"Host", AddressFor(request)},
                        {"Status", 0},
                        {"NextStartDownTime", settings.closedFrom},
                        {"NextEndDownTime", settings.closedUntil},
                        {"ConfigPath", ""},
                        {"ConfigVersion", 0}});
}

Reply Backend::Parts::Level(const std::string& name) const {
  if (name == "reachability.test") return {.body = "ok"};
  std::error_code none;
  const fs::path own = options.data / "levels";
  // A catalog.json of its own switches the whole folder, not single files: a bundle that is
  // missing beside it gives 404 even if options.levels has it. The reference is to one of two
  // paths that outlive it, so nothing is copied.
  const fs::path& folder = fs::exists(own / "catalog.json", none) ? own : options.levels;
  try {
    // Computed from the catalog at each request, so the hash follows an edited catalog without a
    // file of its own to keep in step.
    if (name == "catalog.hash")
      return {.body = engine::Checksum::Crc32(engine::Files::Read(folder / "catalog.json"))};
    // The name comes from the request, so it is resolved by Files::Inside rather than joined to
    // the folder. An engine::Error from there ends as 404, just like a file that doesn't exist.
    const fs::path file = engine::Files::Inside(folder, name);
    return fs::is_regular_file(file, none) ? Reply{.file = file} : Reply{.status = 404};
  } catch (const engine::Error&) {
    return {.status = 404};
  }
}

Backend::Backend(Options options) : options_(std::move(options)) {}
// Defined here, where Parts is complete: the unique_ptr in the header can't delete a type that is
// only declared.
Backend::~Backend() = default;

void Backend::Prepare() {
  try {
    Open();
  } catch (const engine::Error& error) {
    engine::LogWarning("the server can't open its data: " + error.Message());
  }
}

/// By the language that it is set to: "DE"; empty when that tells none.
static std::string CountryOfMachine() {
  // LC_ALL goes first, as it overrides LANG on the system too. In "de_DE.UTF-8" the underscore is
  // at 2, and the two letters from 3 on are "DE". A value without one, such as "C", leads on to
  // the next variable.
  for (const char* variable : {"LC_ALL", "LANG"}) {
    const std::string_view locale = std::getenv(variable) ? std::getenv(variable) : "";  // "de_DE.UTF-8"
    const size_t country = locale.find('_');
    if (country != locale.npos) return std::string(locale.substr(country + 1, 2));
  }
  return "";
}

Backend::Options Backend::UsualOptions() {
  return {.data = engine::Folders::Data().string() + "-server",
          .content = engine::Folders::Content(),
          .levels = engine::Folders::Made() / "Bundles",
          .country = CountryOfMachine()};
}

int64_t Backend::Now() const { return options_.now ? options_.now() : int64_t(std::time(nullptr)); }

/// A page in a browser on this machine reaches the server, too, and mustn't speak for a player. It names its
/// origin, or the server by a name that leads to it.
bool Backend::IsFromAPage(const Request& request) const {
  // Any origin is refused, even the server's own address.
  if (!request.Header("Origin").empty()) return true;
  const std::string host = request.Header("Host");
  // Keeps slashes, among others, out of the host, which the search at the end relies on to compare
  // a whole name.
  const bool isPlain = host.find_first_not_of(
                           "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ"
                           "0123456789.-:[]") == host.npos;
  if (host.empty() || !isPlain) return true;
  if (request.isSecure) return false;  // the certificate says whose name it is
  const bool isNumber = host.starts_with('[') || host.find_first_not_of("0123456789.:") == host.npos;
  if (isNumber || host == "localhost" || host.starts_with("localhost:")) return false;
  const std::string own = Settings::Read(options_.data / "settings.json").address + "/";
  return own.find("//" + host + "/") == own.npos;
}

// parts_ is set only once the constructor has succeeded. After a failure it stays empty, so the
// next call starts over, and the exception goes to the caller.
Backend::Parts& Backend::Open() {
  if (parts_) return *parts_;
  std::error_code none;  // then opening it says why
  fs::create_directories(options_.data, none);
  fs::permissions(options_.data, fs::perms::others_all, fs::perm_options::remove, none);
  auto open = [this] { parts_ = std::make_unique<Parts>(options_, [this] { return Now(); }); };
  try {
    open();
  } catch (const engine::Database::DamagedError& error) {
    engine::LogError("the server's records are damaged, and begin anew: " + error.Message());
    engine::Database::PutAside(options_.data / playersFile);
    open();
  }
  return *parts_;
}

Reply Backend::Answer(const Request& request) {
  if (IsFromAPage(request)) return {.status = 403};
  const std::string path = request.Path();
  if (path == "/runtime") return Json(Value::Object({{"timestamp", Now()}}));  // also without a disk
  Parts& parts = Open();
  /// What follows, if the path begins so.
  auto below = [&](std::string_view folder) -> std::optional<std::string> {
    // Nothing and an empty rest differ: "/levels/" itself gives an empty name, which still counts
    // as found and goes to Level.
    if (!path.starts_with(folder)) return {};
    return path.substr(folder.size());
  };
  if (request.method == "POST") {
    if (path.ends_with("/v2/auth/"))
      return parts.Authenticate(request);  // each region has a folder of its own
    if (path == "/v1/events") return parts.GetReports().TakeEvents(request);
    if (path == "/public/api/v1/push")
      return parts.GetReports().TakeUpload(request, parts.AddressFor(request));
    return {.status = 404};
  }
  if (request.method != "GET" && request.method != "HEAD") return {.status = 405};
  if (path == "/public/api/server/status") return Json(parts.Status(request));
  // The rest of the path isn't looked at: whichever manifest is asked for, the answer depends only
  // on the configuration and the player's address.
  if (path.find("/manifests/manifest_") != path.npos && path.ends_with(".json"))
    return Json(parts.Manifest(request));
  if (auto name = below("/configuration/")) return parts.configuration.File(*name, request.Parameter("crc"));
  if (auto name = below("/levels/")) return parts.Level(*name);
  if (auto name = below("/uploads/")) return parts.GetReports().Upload(*name);
  return {.status = 404};
}

bool Backend::Accepts(const Request& request) {
  // Takes socket.io's websocket transport only, not its long polling. The check for pages is
  // needed here as well, since a socket is let in by this method and not by Answer.
  return request.Path() == "/socket.io/" && request.Parameter("transport") == "websocket" &&
         !IsFromAPage(request);
}
void Backend::Opened(const WebServer::SocketRef& socket, const Request& request) {
  // Goes through Open, too: if Prepare failed, a socket may be the first to need the data.
  Open().game.Open(socket, request);
}
void Backend::Received(const WebServer::SocketRef& socket, std::string text) {
  Open().game.Receive(socket, text);
}
void Backend::Closed(const WebServer::SocketRef& socket, int) { Open().game.Close(socket); }

}  // namespace server
