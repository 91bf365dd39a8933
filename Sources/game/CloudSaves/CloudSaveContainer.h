// What the server keeps of a player: his progress, and what analytics remember of him.
#pragma once

#include <string>

#include "engine/core/Object.h"

namespace Ortavia::Analytics::Velodash {
class AnalyticPlayerProfile;
}

namespace Ortavia::Velodash {

class PlayerProfile;

struct CloudSaveContainer {
  engine::Ref<PlayerProfile> playerProfile;
  engine::Ref<Analytics::Velodash::AnalyticPlayerProfile> analyticPlayerProfile;

  static CloudSaveContainer OfThisPlayer();

  /// {"cloudSaveContainerMarker":"","playerProfile":{…},"analyticPlayerProfile":{…}}
  std::string ToJson() const;
  /// Older saves are a player's profile alone. One from a newer game has no profile, as nobody here can read
  /// it. Throws an Error for what is no save.
  static CloudSaveContainer FromJson(std::string_view text);

  bool IsFromNewerGame() const { return !playerProfile; }
  bool IsValid() const;
};

}  // namespace Ortavia::Velodash
