/*
 * Keeps players, tokens, saves, counted points and finished seasons in one SQLite file and reads
 * them from there each time, with no copy in memory. A credential leads to a player through
 * PlayerOf, Issue gives that player a token, and Check turns the token back into the player's
 * number, by which the other calls go. Credentials and tokens are stored and looked up only as
 * SHA-256 hashes. PlayerOf, Issue and AddPoints wrap their statements in a transaction, so that
 * they count together or not at all.
 */
#include "packages/server/Runtime/Records.h"

#include "engine/core/DateTime.h"
#include "engine/core/Guid.h"
#include "engine/storage/Checksum.h"

namespace server {

using engine::Checksum;
using engine::Database;
using engine::json::Value;

constexpr int64_t day = 24 * 3600;

Value PlayerInfo::ToJson() const {
  // GameServer compares two of these to see whether anything changed. A new field that is missing
  // here would look unchanged and not be stored.
  Value json = Value::Object({{"Id", id},
                              {"Name", name},
                              {"Avatar", avatar},
                              {"Frame", frame},
                              {"Country", country},
                              {"Car", car},
                              {"Record", record},
                              {"RecordTop", top},
                              {"Achiv1Count", leagues[0]},
                              {"Achiv2Count", leagues[1]},
                              {"Achiv3Count", leagues[2]},
                              {"AchivMCount", leagues[3]},
                              {"AchivJCount", leagues[4]},
                              {"ProgressCars", progress[0]},
                              {"ProgressWheels", progress[1]},
                              {"ProgressPaints", progress[2]},
                              {"ProgressLights", progress[3]}});
  // The member is there only when true; for real players it is left out.
  if (isInvented) json.Set("IsInvented", true);
  return json;
}

Value CompletedSeason::ToJson(const std::string& player) const {
  const auto thursday = engine::DateTime::FromUnixSeconds(start + 3 * day);  // whose year the week belongs to
  return Value::Object({{"Id", id},
                        {"PlayerId", player},
                        {"WeekDay", (thursday.DayOfYear() - 1) / 7 + 1},
                        {"Year", thursday.Year()},
                        {"Status", status},
                        {"Record", record},
                        {"Place", place},
                        {"MessageCount", 0}});
}

Records::Records(const std::filesystem::path& file) : database_(file) {
  // A table that exists stays as it is, so a column added here doesn't reach an older file. The
  // order of columns counts as well: some inserts below name none.
  for (const char* table : {
           "facts (name TEXT PRIMARY KEY, value TEXT NOT NULL)",
           "players (id INTEGER PRIMARY KEY, credential TEXT NOT NULL UNIQUE, account TEXT NOT NULL UNIQUE,"
           " name TEXT, avatar TEXT, frame TEXT, country TEXT, car TEXT, record INTEGER, top INTEGER,"
           " first INTEGER, second INTEGER, third INTEGER, master INTEGER, junior INTEGER,"
           " cars REAL, wheels REAL, paints REAL, lights REAL)",
           "tokens (hash TEXT PRIMARY KEY, player INTEGER NOT NULL, expires INTEGER NOT NULL)",
           "saves (player INTEGER PRIMARY KEY, text TEXT NOT NULL)",
           "points (player INTEGER, key TEXT, at INTEGER NOT NULL, PRIMARY KEY (player, key))",
           "seasons (player INTEGER, id TEXT, start INTEGER, place INTEGER, record INTEGER, status INTEGER,"
           " PRIMARY KEY (player, id))",
       }) {
    database_.Run(("CREATE TABLE IF NOT EXISTS " + std::string(table)).c_str());
  }
  // These two serve the deletions in Issue, by player and by end.
  database_.Run("CREATE INDEX IF NOT EXISTS tokens_of_player ON tokens (player)");
  database_.Run("CREATE INDEX IF NOT EXISTS tokens_by_end ON tokens (expires)");
  // Holds only players with points. Racers has the same condition, without which SQLite couldn't
  // use this index.
  database_.Run("CREATE INDEX IF NOT EXISTS racers ON players (record) WHERE record > 0");
}

int64_t Records::PlayerOf(const std::string& credential, const std::string& country) {
  const std::string hash = Checksum::Sha256(credential);
  auto known = database_.Ask("SELECT id FROM players WHERE credential = ?1", hash);
  // The country counts only for a new player; a known one keeps what is stored.
  if (known.Next()) return known.Whole(0);
  PlayerInfo info;
  info.id = engine::Guid::New().ToText();
  if (!country.empty()) info.country = country;
  // The insert fills two columns and Keep the rest. Without the transaction a failure between them
  // would leave a player whose other columns are NULL.
  Database::Transaction all(database_);
  database_.Run("INSERT INTO players (credential, account) VALUES (?1, ?2)", hash, info.id);
  const int64_t player = database_.LastId();
  Keep(player, info);
  all.Commit();
  return player;
}

std::string Records::Issue(int64_t player, int64_t now, int64_t expires) {
  // The only moment at which the token itself exists here: the caller gets it, the table just its
  // hash.
  const std::string token = Checksum::Sha256(engine::Guid::New().ToText() + engine::Guid::New().ToText());
  Database::Transaction all(database_);
  database_.Run("DELETE FROM tokens WHERE expires < ?1", now - day);  // until then it is told that it ended
  // Inserted before the trimming below, so the new token is among the 40 that stay and the oldest
  // goes.
  database_.Run("INSERT INTO tokens VALUES (?1, ?2, ?3)", Checksum::Sha256(token), player, expires);
  // A game asks several regions at each start; more than that nobody needs.
  database_.Run(
      "DELETE FROM tokens WHERE player = ?1 AND rowid NOT IN"
      " (SELECT rowid FROM tokens WHERE player = ?1 ORDER BY rowid DESC LIMIT 40)",
      player);
  all.Commit();
  return token;
}

Records::Login Records::Check(const std::string& token, int64_t now) const {
  auto row = database_.Ask("SELECT player, expires FROM tokens WHERE hash = ?1", Checksum::Sha256(token));
  if (!row.Next()) return {};
  // A token is still good in the very second it expires: with 1000 it passes at 1000 and is
  // expired at 1001. An expired one still names its player, so callers have to look at both
  // fields.
  return {row.Whole(0), row.Whole(1) < now};
}

// Read goes by position: 0 to 5 are texts, 6 and 7 the points, 8 to 12 the leagues, 13 to 16 the
// progress. A column put in between shifts all that follow.
static const char* const columns =
    "account, name, avatar, frame, country, car, record, top, first, second, third, master, junior,"
    " cars, wheels, paints, lights";

static PlayerInfo Read(const Database::Rows& row) {
  // The braces fill PlayerInfo in the order in which it declares its members.
  PlayerInfo info{row.Text(0), row.Text(1), row.Text(2),       row.Text(3),
                  row.Text(4), row.Text(5), int(row.Whole(6)), int(row.Whole(7))};
  for (int i = 0; i < 5; ++i) info.leagues[i] = int(row.Whole(8 + i));
  for (int i = 0; i < 4; ++i) info.progress[i] = row.Real(13 + i);
  return info;
}

PlayerInfo Records::Info(int64_t player) const {
  auto row =
      database_.Ask((std::string("SELECT ") + columns + " FROM players WHERE id = ?1").c_str(), player);
  // An unknown player gives the defaults, to be told by the empty id.
  return row.Next() ? Read(row) : PlayerInfo();
}

void Records::Keep(int64_t player, const PlayerInfo& info) {
  // Writes everything but the credential and the account, points included. So info has to come
  // fresh from Info, or points added since then are lost.
  const auto& [first, second, third, master, junior] = info.leagues;
  const auto& [cars, wheels, paints, lights] = info.progress;
  database_.Run(
      "UPDATE players SET name = ?2, avatar = ?3, frame = ?4, country = ?5, car = ?6, record = ?7, top = ?8,"
      " first = ?9, second = ?10, third = ?11, master = ?12, junior = ?13,"
      " cars = ?14, wheels = ?15, paints = ?16, lights = ?17 WHERE id = ?1",
      player, info.name, info.avatar, info.frame, info.country, info.car, info.record, info.top, first,
      second, third, master, junior, cars, wheels, paints, lights);
}

std::vector<PlayerInfo> Records::Racers() const {
  std::vector<PlayerInfo> racers;
  // Players with equal points come in no fixed order.
  const std::string sql =
      std::string("SELECT ") + columns + " FROM players WHERE record > 0 ORDER BY record DESC";
  for (auto rows = database_.Ask(sql.c_str()); rows.Next();) racers.push_back(Read(rows));
  return racers;
}

void Records::KeepSave(int64_t player, const std::string& save) {
  // The player is the primary key, so a new save takes the place of the old one.
  database_.Run("REPLACE INTO saves VALUES (?1, ?2)", player, save);
}
std::optional<std::string> Records::Save(int64_t player) const {
  auto row = database_.Ask("SELECT text FROM saves WHERE player = ?1", player);
  // No save and an empty save are different answers.
  if (!row.Next()) return {};
  return row.Text(0);
}

bool Records::AddPoints(int64_t player, int points, const std::string& key, int64_t now) {
  // If the key stayed while the points failed, a repeat would be taken for counted and the points
  // would be gone.
  Database::Transaction all(database_);
  if (!key.empty()) {
    // The primary key is player and key together: a repeat inserts nothing and leaves 0 changed
    // rows, while another player may use the same key.
    database_.Run("INSERT OR IGNORE INTO points VALUES (?1, ?2, ?3)", player, key, now);
    if (database_.ChangedRows() == 0) return false;
  }
  // Capped at the largest int, because Read casts the column to one.
  database_.Run("UPDATE players SET record = MIN(record + ?2, 2147483647) WHERE id = ?1", player, points);
  // Needs its own statement: within one UPDATE, SQLite reads the old values, and top would lag
  // behind by these points.
  database_.Run("UPDATE players SET top = MAX(top, record) WHERE id = ?1", player);
  all.Commit();
  return true;
}

std::vector<CompletedSeason> Records::Completed(int64_t player) const {
  std::vector<CompletedSeason> seasons;
  for (auto rows = database_.Ask(
           "SELECT id, start, place, record, status FROM seasons WHERE player = ?1 ORDER BY start", player);
       rows.Next();) {
    // In the order of CompletedSeason's members, like the columns of the query. Place and record
    // are both int, so swapping them would still compile.
    seasons.push_back(
        {rows.Text(0), rows.Whole(1), int(rows.Whole(2)), int(rows.Whole(3)), int(rows.Whole(4))});
  }
  return seasons;
}

bool Records::Collect(int64_t player, const std::string& season) {
  database_.Run("UPDATE seasons SET status = 2 WHERE player = ?1 AND id = ?2", player, season);
  // SQLite counts the rows that matched, even if the status was 2 already, so collecting twice
  // succeeds twice.
  return database_.ChangedRows() > 0;
}

std::string Records::Fact(const char* name) const {
  auto row = database_.Ask("SELECT value FROM facts WHERE name = ?1", name);
  // A fact stored as an empty text can't be told from one that was never set.
  return row.Next() ? row.Text(0) : "";
}
void Records::SetFact(const char* name, const std::string& value) {
  database_.Run("REPLACE INTO facts VALUES (?1, ?2)", name, value);
}

int64_t Records::Players() const {
  auto row = database_.Ask("SELECT COUNT(*) FROM players");
  return row.Next() ? row.Whole(0) : 0;
}

}  // namespace server
