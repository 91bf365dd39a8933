// The database that keeps the preferences. Only they know of it.
#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <variant>

#include "engine/storage/Database.h"

namespace engine {

using PreferenceValues = std::map<std::string, std::variant<std::string, int64_t, double>, std::less<>>;

class PreferencesFile {
 public:
  using Keys = std::set<std::string, std::less<>>;
  using DamagedError = Database::DamagedError;
  using TakenError = Database::TakenError;

  /// To read and write; makes it where it is missing. No other process gets it until this one ends.
  explicit PreferencesFile(const std::filesystem::path& file);
  /// Of a file that can't be written to.
  static PreferencesFile OpenToRead(const std::filesystem::path& file);

  /// DamagedError after all that can be read.
  void ReadInto(PreferenceValues& values) const;
  /// All of these keys or none. Those that have no value are deleted.
  void Write(const Keys& keys, const PreferenceValues& values);

 private:
  explicit PreferencesFile(Database database);
  void WriteOnce(const Keys& keys, const PreferenceValues& values);

  Database database_;
};

}  // namespace engine
