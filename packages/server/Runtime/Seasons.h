// The ladder: a season lasts a week, from Monday to Monday in UTC.
#pragma once

#include <memory>
#include <optional>

#include "packages/server/Runtime/Drivers.h"

namespace server {

class Seasons {
 public:
  static constexpr int64_t length = 7 * 24 * 3600;

  /// `leagues` are two places where LeaderboardsParameters may stand, the second for when there is no first.
  Seasons(Records& records, std::filesystem::path content, std::array<std::filesystem::path, 2> leagues);

  /// Ends the season whose time has come. True when one did: then the records of all who had points changed.
  bool Update(int64_t now);

  /// "LadderPageCallback.Data" with everybody who has points, and this player whether he has or not.
  std::string Ladder(const PlayerInfo& player, int64_t now);
  /// Somebody's record isn't what it was.
  void Forget() { others_.clear(); }

 private:
  const std::vector<PlayerInfo>& DriversAt(int64_t now);
  void End();

  Records& records_;
  const std::filesystem::path content_;
  const std::array<std::filesystem::path, 2> leagues_;
  int64_t start_ = 0;  // of the season that runs

  std::optional<Drivers> drivers_;  // made when somebody wants to see them
  std::vector<PlayerInfo> standing_;
  int64_t standingAt_ = -1;
  std::string others_;  // the ladder's profiles; empty: to be written anew
};

}  // namespace server
