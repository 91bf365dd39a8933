// What the server keeps of each player, in one file. Everything is on the disk before anybody hears of it.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/Value.h"
#include "engine/storage/Database.h"

namespace server {

/// What others see of a player.
struct PlayerInfo {
  std::string id, name, avatar = "0", frame = "1", country = "unknown", car;
  int record = 0, top = 0;           // points of this season, and the most of any
  std::array<int, 5> leagues{};      // how often he ended a season first, second, third, master, junior
  std::array<double, 4> progress{};  // cars, wheels, paints, lights: the share that he has, 0 to 1
  bool isInvented = false;

  engine::json::Value ToJson() const;
};

struct CompletedSeason {
  std::string id;
  int64_t start = 0;  // Unix seconds
  int place = 0, record = 0, status = 0;

  engine::json::Value ToJson(const std::string& player) const;
};

class Records {
 public:
  explicit Records(const std::filesystem::path& file);

  /// The player with that credential; a new one where there is none. The credential itself isn't kept.
  int64_t PlayerOf(const std::string& credential, const std::string& country);
  /// A new token, good until then.
  std::string Issue(int64_t player, int64_t now, int64_t expires);
  struct Login {
    int64_t player = 0;  // 0: nobody
    bool isExpired = false;
  };
  Login Check(const std::string& token, int64_t now) const;

  PlayerInfo Info(int64_t player) const;
  void Keep(int64_t player, const PlayerInfo& info);
  /// Those with points, the best first.
  std::vector<PlayerInfo> Racers() const;

  void KeepSave(int64_t player, const std::string& save);
  std::optional<std::string> Save(int64_t player) const;

  /// False when the same key was counted before.
  bool AddPoints(int64_t player, int points, const std::string& key, int64_t now);

  std::vector<CompletedSeason> Completed(int64_t player) const;
  /// False when the player has no such season.
  bool Collect(int64_t player, const std::string& season);

  std::string Fact(const char* name) const;  // empty: none
  void SetFact(const char* name, const std::string& value);

  int64_t Players() const;
  engine::Database& database() { return database_; }

 private:
  engine::Database database_;
};

}  // namespace server
