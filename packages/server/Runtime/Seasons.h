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
  /// Several servers may have the same records.
  bool Update(int64_t now);

  /// "LadderPageCallback.Data" with everybody who has points, and this player whether he has or not. Others
  /// are seen as they were up to a second ago.
  std::string Ladder(const PlayerInfo& player, int64_t now);

 private:
  struct Place {
    std::string id, json;
    int record = 0;
  };

  int64_t Running() const;
  const std::vector<PlayerInfo>& DriversAt(int64_t now);
  const std::vector<Place>& PlacesAt(int64_t now);
  void End();

  Records& records_;
  const std::filesystem::path content_;
  const std::array<std::filesystem::path, 2> leagues_;
  int64_t start_ = 0;  // of the season that runs

  std::optional<Drivers> drivers_;  // made when somebody wants to see them
  std::vector<PlayerInfo> standing_;
  int64_t standingAt_ = -1;
  std::vector<Place> places_;  // the ladder, the best first
  int64_t placesAt_ = -1;
};

}  // namespace server
