// Tables as texts.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

struct CSVParser {
  enum class Delimiter : int { Comma = 0, Tab = 1 };
  using Table = std::vector<std::vector<std::string>>;

  /// In UTF-8.
  static Table LoadFromPath(const std::filesystem::path& path, Delimiter delimiter);
  /// Cells in quotes may hold anything. Rows may differ in length.
  static Table LoadFromString(std::string_view data, Delimiter delimiter);
};
