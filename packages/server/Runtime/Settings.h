// What whoever runs the server may change while it runs: settings.json in its folder.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>

namespace server {

struct Settings {
  int status = 0;          // of the game's version. 0: fine, 1: there is a newer one, 2: too old, 3: closed
  std::string statusUpTo;  // the last version that has it, as "1.2"; empty: all have it, also newer ones
  std::string country;     // of players, as "DE"
  int clearAll = 0;        // one more than before: everybody fetches the catalog of levels anew
  std::string address;     // "https://velodash.example", where players reach it; empty: as they ask for it
  int64_t closedFrom = 0;  // Unix seconds; 0: never
  int64_t closedUntil = 0;

  int StatusOf(std::string_view version) const;

  /// The file as it is now. Makes it where it is missing; one with faults is logged, and counts as far as it
  /// can be read.
  static Settings Read(const std::filesystem::path& file);
};

}  // namespace server
