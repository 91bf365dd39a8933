/*
 * Runs weekly seasons and ranks players and drivers on one ladder. Update compares the time it is
 * given with the season it knows; when the week has changed it lets End write down places and
 * prizes and zero the records, and stores the new start, all in one transaction. Ladder builds on
 * PlacesAt, which builds on DriversAt, and these two keep their last result for a second and a
 * minute. start_ is this object's view of the stored season, and comparing the two tells whether
 * another server was quicker.
 */
#include "packages/server/Runtime/Seasons.h"

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/storage/Files.h"

namespace server {

using engine::json::Value;

constexpr int notCollected = 1, collected = 2;             // what has become of a season's prize
// 1 January 1970 was a Thursday, so the first Monday came 4 days later.
constexpr int64_t day = 24 * 3600, firstMonday = 4 * day;  // of 1970

static std::string Iso(int64_t time) {
  return engine::DateTime::FromUnixSeconds(time).ToText("yyyy-MM-ddTHH:mm:ss") + "Z";
}
/// "2026-12-21"
static std::string NameOf(int64_t season) { return Iso(season).substr(0, 10); }

Seasons::Seasons(Records& records, std::filesystem::path content,
                 std::array<std::filesystem::path, 2> leagues)
    : records_(records), content_(std::move(content)), leagues_(std::move(leagues)) {
  start_ = Running();
}

// 0 stands for no season yet: nothing is stored, or nothing that reads as a number.
int64_t Seasons::Running() const { return engine::TryParse<int64_t>(records_.Fact("season")).value_or(0); }

bool Seasons::Update(int64_t now) {
  if (now >= start_ - day && now < start_ + length) return false;  // clocks are put right by minutes
  // Rounds down to a Monday: 1,000,000 is 654,400 after the first one, which holds one whole week
  // of 604,800, so the season starts at 950,400, Monday 12 January 1970.
  const int64_t next = (now - firstMonday) / length * length + firstMonday;
  engine::Database::Transaction all(records_.database());
  int64_t running = Running();
  const bool isFirst = running == start_;  // else another server has done it
  if (isFirst) {
    // A clock that was far ahead comes back to this week, and nothing ends.
    if (start_ > 0 && next > start_) End();
    running = next;
    records_.SetFact("season", std::to_string(running));
  }
  all.Commit();
  // The start has moved and the records may be zeroed, so even a ladder of this same second is out
  // of date. No time matches -1.
  placesAt_ = standingAt_ = -1;
  // The old start decides: it is 0 before the first season, which gives false. A server that finds
  // the work done by another one returns true as well, since the records changed for it too.
  return std::exchange(start_, running) > 0;
}

struct League {
  int place = 0;  // in PlayerInfo::leagues
  int64_t from = 0, to = 0, least = 1;
};

/// The game's own file, or one as configurations bring it.
static std::vector<League> ReadLeagues(const std::filesystem::path& file) {
  std::vector<League> leagues;
  const Value read = engine::json::Parse(engine::Files::Read(file));
  const Value& own = read["LeaderboardsParameters"]["data"];
  const Value& list = (own.IsNull() ? read : own)["Leagues"];
  for (const engine::json::Member& member : list.Members()) {
    const Value& league = member.value;
    static const std::vector<std::string> names = {"FirstPlace", "SecondPlace", "ThirdPlace", "Master",
                                                   "Junior"};
    const Value& name = league["League"];
    // A name becomes its index, and a number from 1 to 5 one less. An unknown name gives 5, the
    // end of the list, and is dropped below.
    const auto found =
        name.IsText() ? std::ranges::find(names, name.AsText()) - names.begin() : name.AsWhole() - 1;
    if (found < 0 || found > 4) continue;
    const Value* least = league.Find("MinScore");
    leagues.push_back({int(found), league["MinPlace"].AsWhole(), league["MaxPlace"].AsWhole(),
                       least ? least->AsWhole() : 1});
  }
  return leagues;
}

void Seasons::End() {
  std::vector<League> leagues;
  for (const std::filesystem::path& file : leagues_) {
    std::error_code none;
    if (!leagues.empty() || !std::filesystem::exists(file, none)) continue;
    try {
      leagues = ReadLeagues(file);
    } catch (const engine::Error& error) {
      engine::LogWarning(file.string() + ": " + error.Message());
    }
  }

  std::vector<int> records;  // of all
  const std::vector<PlayerInfo> racers = records_.Racers();
  for (const PlayerInfo& driver : DriversAt(start_ + length)) records.push_back(driver.record);
  for (const PlayerInfo& racer : racers) records.push_back(racer.record);
  std::ranges::sort(records, std::greater());

  engine::Database& database = records_.database();
  for (const PlayerInfo& racer : racers) {
    // Counts the records that are strictly better, so equal ones share a place: of 90, 70, 70 and
    // 50 both 70s are second and the 50 is fourth.
    const auto place = std::ranges::lower_bound(records, racer.record, std::greater()) - records.begin() + 1;
    const auto league = std::ranges::find_if(leagues, [&](const League& each) {
      return place >= each.from && place <= each.to && racer.record >= each.least;
    });
    // Without any leagues everybody has a prize to collect. Otherwise a racer outside them all is
    // stored as if he had collected it, so nothing stays open.
    const bool hasPrize = leagues.empty() || league != leagues.end();
    database.Run(
        "INSERT OR IGNORE INTO seasons SELECT id, ?2, ?3, ?4, record, ?5 FROM players WHERE account = ?1",
        racer.id, NameOf(start_), start_, place, hasPrize ? notCollected : collected);
    if (database.ChangedRows() == 0) continue;  // it ended before, by a clock that was ahead
    if (league == leagues.end()) continue;
    // In the order of the names in ReadLeagues, whose index is used here. A column can't be a
    // bound parameter, so its name goes into the text.
    static const char* const columns[] = {"first", "second", "third", "master", "junior"};
    const std::string column = columns[league->place];
    database.Run(("UPDATE players SET " + column + " = " + column + " + 1 WHERE account = ?1").c_str(),
                 racer.id);
  }
  // Must come after the loop, whose INSERT copies each record from this table.
  database.Run("UPDATE players SET record = 0");
  database.Run("DELETE FROM points WHERE at < ?1", start_ - 12 * length);
}

const std::vector<PlayerInfo>& Seasons::DriversAt(int64_t now) {
  if (!drivers_) drivers_.emplace(content_);
  constexpr int64_t step = 60;  // seconds
  if (standingAt_ != now / step) {
    standing_ = drivers_->At(start_, now);
    standingAt_ = now / step;
  }
  return standing_;
}

const std::vector<Seasons::Place>& Seasons::PlacesAt(int64_t now) {
  if (placesAt_ == now) return places_;
  std::vector<PlayerInfo> all = records_.Racers();
  const std::vector<PlayerInfo>& drivers = DriversAt(now);
  all.insert(all.end(), drivers.begin(), drivers.end());
  // Stable, so that players stay ahead of drivers with the same record, as they were put in first.
  std::ranges::stable_sort(all, std::greater(), &PlayerInfo::record);
  places_.clear();
  for (const PlayerInfo& each : all) places_.push_back({each.id, each.ToJson().ToText(), each.record});
  placesAt_ = now;
  return places_;
}

std::string Seasons::Ladder(const PlayerInfo& player, int64_t now) {
  std::string profiles;
  auto add = [&](const std::string& json) { profiles += (profiles.empty() ? "" : ",") + json; };
  bool isIn = false;
  for (const Place& place : PlacesAt(now)) {
    // The player goes in with his present record, before the first who has no more than he: with
    // 70 he stands between 90 and another 70. His kept entry is left out below, so he isn't listed
    // twice.
    if (!isIn && player.record > 0 && player.record >= place.record) {
      add(player.ToJson().ToText());
      isIn = true;
    }
    if (place.id != player.id) add(place.json);
  }
  if (!isIn) add(player.ToJson().ToText());
  return R"({"ladderId":")" + NameOf(start_) + R"(","startLadder":")" + Iso(start_) + R"(","endLadder":")" +
         Iso(start_ + length) + R"(","profiles":[)" + profiles + "]}";
}

}  // namespace server
