// Zip archives.
#pragma once

#include <cstddef>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/storage/Gzip.h"

namespace engine {

class Zip {
 public:
  struct Entry {
    std::string name;  // with its folders: "tables/Events.csv"
    std::string content;
  };

  /// An archive with the entries in their order. The same ones give the same bytes at any time.
  static std::string Pack(const std::vector<Entry>& entries);

  /// All files of an archive in their order; PackedDataError also when they hold more than `limit` bytes.
  static std::vector<Entry> Unpack(std::string_view archive, size_t limit = 256 << 20);

  /// Writes all files of an archive below a new folder, which appears complete or not at all. ArgumentError
  /// when a name would lead out of it.
  static void Extract(std::string_view archive, const std::filesystem::path& folder, size_t limit = 1 << 30);
};

}  // namespace engine
