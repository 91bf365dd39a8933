// Company on the ladder: drivers that nobody is, made of the game's own names, countries, pictures and cars.
#pragma once

#include <filesystem>
#include <vector>

#include "packages/server/Runtime/Records.h"

namespace server {

class Drivers {
 public:
  static constexpr int count = 200;

  /// There are none without the banks of that folder.
  explicit Drivers(const std::filesystem::path& content);

  /// As they stand at that moment of the season that began then, both in Unix seconds: the same whoever asks,
  /// and never less than before.
  std::vector<PlayerInfo> At(int64_t season, int64_t now) const;

 private:
  std::vector<PlayerInfo> drivers_;  // the strongest first
};

}  // namespace server
